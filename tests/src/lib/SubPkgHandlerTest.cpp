#include <asio/io_context.hpp>

#include "BuildSettings.h"
#include "ClientVersion.h"
#include "Settings.h"
#include "data/ConfigCom.h"
#include "data/StringCfgCom.h"
#include "engine/anim/Skeleton.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "lib/SubPkgHandler.h"
#include "server/MakerService.h"
#include "support/TestGame.h"
#include "ui/common/Actor.h"

namespace {

constexpr const char* kModel = "battle/model/2103/skeleton";

// Being the first member of the fixture, it sets the flag before TestGame is built.
struct LikeAPhone {
  LikeAPhone() { DebugCfg.WinTestSubPkgDL = true; }
};

class SubPkgHandlerTest : public ::testing::Test, public engine::Object {
 protected:
  SubPkgHandlerTest() {
    // Without this the server would never get to run, as it has no thread of its own here.
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    settings().set("download_host=" + maker_.address());
    maker_.downloads.putSubPackages(ClientAppVersion);
    maker_.downloads.putModels(engine::DeviceOptions::resourcesBesideProgram() + "/../downloads/model");
    engine::files().addSearchPathInFront(getUpdatePath());
    // The path added last is searched first, so "res/" comes before the update folder itself.
    engine::files().addSearchPathInFront(getUpdatePath() + "res/");
  }
  bool isInstalled(const char* package) const {
    return engine::files().exists(std::string("subPkgVerFile/") + package + ".txt");
  }
  void play(double seconds) { game_.engine.play(seconds, 0.05); }

  LikeAPhone likeAPhone_;
  TestGame game_;
  asio::io_context context_;
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, ""};
  SubPkgHandler& packages_ = *Game->subPkgHandler;
};

TEST_F(SubPkgHandlerTest, AStepMakesAFolderOrFetchesTheNextPackage) {
  // The list names two folders. The first step makes them and fetches nothing, and only the second
  // step fetches a package, and just one.
  game_.engine.putFile("subPkgVerFile/subdir1.txt", R"(["res/a", "res/b"])");
  packages_.JustDoRepeatCreateOrDown(2);
  play(1);
  EXPECT_TRUE(engine::files().exists(getUpdatePath() + "res/b"));
  EXPECT_FALSE(isInstalled("1.zip"));
  packages_.JustDoRepeatCreateOrDown(2);
  play(1);
  EXPECT_TRUE(isInstalled("1.zip"));
  EXPECT_FALSE(isInstalled("2.zip"));
}

TEST_F(SubPkgHandlerTest, AskingForTheListIsTriedAgain) {
  EXPECT_TRUE(packages_.checkAllSubPkgFinish());  // as long as nothing is known
  play(1.5);
  EXPECT_FALSE(packages_.checkAllSubPkgFinish());
  for (int i = 0; i < 13; ++i) {
    packages_.JustDoRepeatCreateOrDown(1);
    play(1);
  }
  EXPECT_TRUE(packages_.checkAllSubPkgFinish());
}

TEST_F(SubPkgHandlerTest, AFigureStandsInUntilItsModelHasCome) {
  ConfigCom::PreInit();
  stringCfgCom.load();
  const auto scene = std::make_shared<engine::Scene>();
  engine::director().replaceScene(scene);
  const auto figure = std::make_shared<Actor>(kModel);
  scene->addChild(figure);
  const engine::Rect standIn = figure->getSkeleton()->getBounds();
  play(3);
  EXPECT_TRUE(SubPkgHandler::checkSpineFilesExist(kModel));
  EXPECT_NE(figure->getSkeleton()->getBounds(), standIn);
}

TEST_F(SubPkgHandlerTest, ScreensWaitForTheirModelButNotForever) {
  const std::string path = "/game_model/2103.zip";
  maker_.behaviours[path].status = 404;
  int asked = 0;
  const auto count = [&](const engine::Value&) { ++asked; };
  engine::events().listen("HTTP_FAIL_EVENT", {this, count});
  int opened = 0;
  const auto open = [&] { ++opened; };
  packages_.checkFilePathForDL(kModel);
  packages_.checkSubPkgSpine(kModel, {this, open});
  packages_.checkSubPkgSpine(kModel, {this, open});
  EXPECT_EQ(opened, 0);
  play(60);
  EXPECT_EQ(opened, 2);  // with a stand-in, once each
  // The waits double from 1 to 16 seconds, so the next attempt would come at about 63 seconds,
  // after the 60 played. Both waiting callbacks share these attempts, otherwise there would be
  // twelve.
  EXPECT_EQ(asked, 6);   // after 0, 1, 3, 7, 15 and 31 seconds, and a little
  // The attempt at about 63 seconds falls into the next ten and now succeeds, so the model still
  // arrives after the screens have opened.
  maker_.behaviours.clear();
  play(10);
  EXPECT_TRUE(SubPkgHandler::checkSpineFilesExist(kModel));
}

}  // namespace
