/*
 * Saves values of several types through one store and reads them back through another on the same
 * path, so that what counts is what reached the file. The other tests start from a file that is
 * broken and from one that can't be opened for a while.
 */
#include "engine/system/Files.h"
#include "engine/system/UserStore.h"
#include "support/SystemLimit.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

TEST(UserStore, FindsItsValuesAgain) {
  TestEngine engine;
  const std::string path = files().getWritablePath() + "store.json";
  {
    UserStore store(files(), path);
    store.set("name", "青崖");
    store.set("id", INT64_MAX);
    store.set("volume", 0.5);
    store.set("muted", true);
    store.set("gone", 1);
    // An empty value takes gone away again, which the second store must see too.
    store.set("gone", {});
  }
  UserStore store(files(), path);
  EXPECT_EQ(store.get("name"), "青崖");
  EXPECT_EQ(store.get("id"), INT64_MAX);
  EXPECT_EQ(store.get("volume"), 0.5);
  EXPECT_EQ(store.get("muted"), true);
  EXPECT_TRUE(store.get("gone").isNothing());
}

TEST(UserStore, StartsEmptyAfterABrokenFile) {
  TestEngine engine;
  const std::string path = files().getWritablePath() + "store.json";
  files().write(path, "{\"name\":");
  UserStore store(files(), path);
  EXPECT_TRUE(store.get("name").isNothing());
  EXPECT_TRUE(engine.hasLogged("store.json.broken"));
}

TEST(UserStore, AFileThatCantBeReadNowKeepsItsValues) {
  TestEngine engine;
  const std::string path = files().getWritablePath() + "store.json";
  files().write(path, R"({"name": "青崖", "volume": 1})");
  // No file can be opened now, so reading a well-formed one fails. The volume set meanwhile must
  // win over the file's 1 once the limit is lifted.
  auto none = std::make_unique<SystemLimit>(RLIMIT_NOFILE, 0);
  UserStore store(files(), path);
  EXPECT_TRUE(store.get("name").isNothing());
  store.set("volume", 2);
  none.reset();
  EXPECT_EQ(store.get("name"), "青崖");
  EXPECT_EQ(store.get("volume"), 2);
  UserStore next(files(), path);
  EXPECT_EQ(next.get("name"), "青崖");
  EXPECT_EQ(next.get("volume"), 2);
}

}  // namespace
}  // namespace engine
