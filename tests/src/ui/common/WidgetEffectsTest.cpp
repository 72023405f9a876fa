/*
 * Checks counting numbers, progress bars and bars in layers on bare widgets, without a game around
 * them. The label is put into the running scene so that engine_.play() moves its counting; the
 * bars are read straight after the call.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "support/TestEngine.h"
#include "ui/common/WidgetEffects.h"

namespace {

class WidgetEffectsTest : public testing::Test {
 protected:
  void SetUp() override {
    engine::director().replaceScene(scene_);
    scene_->addChild(label_);
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::Text> label_ = std::make_shared<engine::Text>();
};

TEST_F(WidgetEffectsTest, ANumberCountsInEqualStepsAfterItsDelay) {
  scrollToNum(*label_, 1000);
  engine_.play(0.48);
  EXPECT_EQ(label_->getString(), "0");
  // The default delay ends between 0.48 s and 0.58 s, in time for the first step of a tenth.
  engine_.play(0.1);
  EXPECT_EQ(label_->getString(), "100");
  scrollToNum(*label_, 0, 0.5, 0);  // from where it stands
  engine_.play(0.08);
  // Counts down from the 100 that shows. Ten steps in 0.5 s take 0.05 s each, so 0.08 s hold one
  // step of 10.
  EXPECT_EQ(label_->getString(), "90");
  engine_.play(1);
  EXPECT_EQ(label_->getString(), "0");
}

TEST_F(WidgetEffectsTest, ANumberInStepsReachesItsTargetAtTheEnd) {
  scrollToNum(*label_, 95, 0.5, 0, 20);
  engine_.play(0.48);
  EXPECT_EQ(label_->getString(), "0");
  engine_.play(0.1);
  EXPECT_EQ(label_->getString(), "95");
}

TEST_F(WidgetEffectsTest, ABarShowsNoMoreThanItHolds) {
  const auto bar = std::make_shared<engine::LoadingBar>();
  label_->setName("txt");
  bar->addChild(label_);
  // With bOver off, 12 of 10 is written as 10/10.
  handleProgress(*bar, 12, 10, {.bOver = false});
  EXPECT_EQ(label_->getString(), "10/10");
  EXPECT_EQ(bar->getPercent(), 100);
  handleProgress(*bar, 29, 100);
  // 29 / 100 * 100 comes out slightly below 29 in floating point, so cutting off the fraction
  // would give 28.
  EXPECT_EQ(bar->getPercent(), 29);
}

TEST_F(WidgetEffectsTest, ALongBarLiesInLayers) {
  const auto lower = std::make_shared<engine::ImageView>();
  const auto upper = std::make_shared<engine::ImageView>();
  lower->setName("imgProgress1");
  upper->setName("imgProgress2");
  scene_->addChild(lower);
  scene_->addChild(upper);
  const LayerLooks looks{.limit = 300,
                         .width = 200,
                         .pictures = {"gameres/pieces/plus.png", "gameres/pieces/minus.png"},
                         .first = "gameres/pieces/dot.png"};
  // A bar is recognised by its picture: the path is loaded once more and must give the same one.
  const auto shows = [](const engine::ImageView& bar, const std::string& path, float width) {
    engine::ImageView picture;
    picture.loadTexture(path);
    return bar.getPicture() == picture.getPicture() && bar.getContentWidth() == width;
  };
  // 1000 make four layers of 250.
  updateMultiProgress(*scene_, 600, 1000, looks);
  // 600 is two full layers and 100 of the third, so the upper bar is 100 / 250 * 200 = 80 wide and
  // the full second layer lies below it.
  EXPECT_TRUE(shows(*lower, looks.pictures[1], 200));
  EXPECT_TRUE(shows(*upper, looks.pictures[0], 80));
  updateMultiProgress(*scene_, 500, 1000, looks);
  // 500 fills the second layer exactly. It shows as a full upper bar, not as an empty third layer.
  EXPECT_TRUE(shows(*lower, looks.first, 200));
  EXPECT_TRUE(shows(*upper, looks.pictures[1], 200));
  // Up to 250 the first layer is alone, and values below zero count as empty.
  for (const auto& [value, width] : {std::pair{250, 200.0F}, {0, 0.0F}, {-5, 0.0F}}) {
    updateMultiProgress(*scene_, value, 1000, looks);
    EXPECT_FALSE(upper->isVisible());
    EXPECT_TRUE(shows(*lower, looks.first, width)) << value;
  }
  // This call only has to return: a total and a limit of 0 must not end up as divisors.
  updateMultiProgress(*scene_, 0, 0, {.limit = 0, .pictures = {"gameres/pieces/plus.png"}});
}

}  // namespace
