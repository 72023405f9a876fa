/*
 * Follows the black cover and the clouds through their phases by playing time and noting which
 * callbacks have run. Both lie over the scene while it changes underneath.
 */
#include <gmock/gmock.h>

#include "data/GameCom.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/PlayTest.h"
#include "ui/common/Mask.h"
#include "ui/common/UIManager.h"

namespace {

using testing::ElementsAre;

/// What covers the screen while others change.
class CoverTest : public PlayTest {
 protected:
  CoverTest() {
    engine::director().replaceScene(scene_);
    Game->setNowScenceObj(scene_.get());
  }
  engine::Callback note(const std::string& step) {
    return {this, [this, step] { steps_.push_back(step); }};
  }

  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::vector<std::string> steps_;
};

TEST_F(CoverTest, BlackFadesInAndOut) {
  // The callback comes once the screen is black, between 0.45 s and 0.55 s. The cover is then
  // still a child of the scene, and half a second later it has removed itself.
  Mask::cover(note("black"));
  play(0.45);
  EXPECT_THAT(steps_, ElementsAre());
  play(0.1);
  EXPECT_THAT(steps_, ElementsAre("black"));
  EXPECT_EQ(scene_->getChildren().size(), 1);
  play(0.5);
  EXPECT_EQ(scene_->getChildren().size(), 0);
}

TEST_F(CoverTest, CloudsOpenOnceTheNewScreenIsReady) {
  bool isReady = false;
  // Starts a passage and plays it until the clouds have closed, 1.6 s in. The steps are cleared
  // first, so each use begins with an empty list.
  const auto open = [&](const engine::Handler<bool()>& check) {
    steps_.clear();
    Game->tinyCom->transSceneWithCloud(note("closed"), check, note("done"));
    play(1.6);
    EXPECT_THAT(steps_, ElementsAre("closed"));
  };
  open({this, [&] { return isReady; }});
  play(2);
  EXPECT_THAT(steps_, ElementsAre("closed"));
  // The check holds a reference to isReady and is asked again while the clouds wait, so this
  // change is enough to open them.
  isReady = true;
  play(1.4);
  EXPECT_THAT(steps_, ElementsAre("closed", "done"));
  EXPECT_FALSE(Game->uiManager->isOpen("CCTranSceneView"));

  open({this, [] { return false; }});
  // A check that never succeeds still holds the clouds at 5.6 s, but by 8.1 s they have opened
  // without it.
  play(4);
  EXPECT_THAT(steps_, ElementsAre("closed")) << "it waits, but not for ever";
  play(2.5);
  EXPECT_THAT(steps_, ElementsAre("closed", "done"));

  open({});
  play(1.4);
  EXPECT_THAT(steps_, ElementsAre("closed", "done"));
}

}  // namespace
