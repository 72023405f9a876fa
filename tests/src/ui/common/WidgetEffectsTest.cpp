#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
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
  engine_.play(0.1);
  EXPECT_EQ(label_->getString(), "100");
  scrollToNum(*label_, 0, 0.5, 0);  // from where it stands
  engine_.play(0.08);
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
  handleProgress(*bar, 12, 10, {.bOver = false});
  EXPECT_EQ(label_->getString(), "10/10");
  EXPECT_EQ(bar->getPercent(), 100);
  handleProgress(*bar, 29, 100);
  EXPECT_EQ(bar->getPercent(), 29);
}

}  // namespace
