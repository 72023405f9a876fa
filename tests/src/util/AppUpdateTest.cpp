/*
 * Checks that a downloaded package or library patch is used only if its content matches the
 * signature file beside it. put() writes such pairs, matching or not, and the scripted phone
 * records which of its functions are called, in order. calls() hands over that record and clears
 * it, so each check covers only what came after the one before.
 */
#include "ClientVersion.h"
#include "engine/system/Files.h"
#include "server/Downloads.h"
#include "support/TestGame.h"
#include "util/AppUpdate.h"

namespace {

using ::testing::ElementsAre;

class AppUpdateTest : public ::testing::Test {
 protected:
  AppUpdateTest() {
    game_.engine.phone().platform = "android";
    game_.engine.phone().answers = {{"fileRename", 1}, {"updateApp", {}}, {"doReStartGame", {}}};
  }

  /// Writes a file whose description is about the content that the maker meant.
  std::string put(const std::string& name, const std::string& content, const std::string& meant) {
    const std::string path = getUpdatePath() + name;
    server::Downloads maker;
    maker.put("/" + name, meant, "1");
    engine::files().createDirectory(path.substr(0, path.rfind('/')));
    engine::files().write(path, content);
    engine::files().write(path + ".sig", maker.answer({.path = "/" + name + ".sig"})->body);
    return path;
  }

  std::vector<std::string> calls() {
    std::vector<std::string> names;
    for (const auto& call : std::exchange(game_.engine.phone().calls, {})) names.push_back(call.function);
    return names;
  }

  TestGame game_;
};

TEST_F(AppUpdateTest, OnlyTheMakersPackageIsInstalled) {
  const std::string package = put("a.apk", "app", "app");
  EXPECT_TRUE(platform_util::updateApp(package));
  EXPECT_THAT(calls(), ElementsAre("updateApp"));
  game_.engine.phone().platform = "windows";
  EXPECT_FALSE(platform_util::updateApp(package));  // nothing here installs it
  // A matching package is kept even where it can't be installed; one that doesn't match is
  // deleted.
  EXPECT_TRUE(engine::files().exists(package));
  put("a.apk", "other", "app");
  EXPECT_FALSE(platform_util::updateApp(package));
  EXPECT_THAT(calls(), ElementsAre());
  EXPECT_FALSE(engine::files().exists(package));
}

TEST_F(AppUpdateTest, TheLibraryIsReplacedWhenPatchAndResultAreTheMakers) {
  struct Case {
    const char* patch;
    const char* patched;
    bool isReplaced;
  };
  // Only the first case has both the right patch and the right result. The others have a wrong
  // patch, a wrong result and no result.
  for (const Case& one : {Case{"patch", "new", true}, Case{"other", "new", false},
                          Case{"patch", "other", false}, Case{"patch", nullptr, false}}) {
    put("res/so/libgame.patch", one.patch, "patch");
    put("res/so/libgameNew.so", "", "new");
    game_.engine.phone().patched.reset();
    if (one.patched) game_.engine.phone().patched = one.patched;
    EXPECT_EQ(platform_util::updateSo(), one.isReplaced);
    if (one.isReplaced) {
      // The rename puts the new library in place, so it may appear only here.
      EXPECT_THAT(calls(), ElementsAre("delFilesProcess", "fileRename", "delFilesProcess"));
    } else {
      EXPECT_THAT(calls(), ElementsAre("delFilesProcess", "delFilesProcess", "delFilesProcess"));
    }
    // The restart follows about two seconds after success: nothing by 1.9, one call by 2.1. After
    // a failure there is none.
    game_.engine.play(1.9);
    EXPECT_THAT(calls(), ElementsAre());
    game_.engine.play(0.2);
    EXPECT_EQ(calls().size(), one.isReplaced ? 1 : 0);
  }
}

}  // namespace
