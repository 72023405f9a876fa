/*
 * Checks that a scene change starts the new scene at once, while a picture of the old one fades on
 * top.
 */
#include "engine/scene/Director.h"
#include "framework/Transitions.h"
#include "support/TestEngine.h"

TEST(Transitions, TheNewSceneRunsAtOnceAndTheOldPictureGoes) {
  TestEngine engine;
  const auto first = std::make_shared<engine::Scene>();
  const auto second = std::make_shared<engine::Scene>();
  const auto third = std::make_shared<engine::Scene>();
  runScene(first, Transition::Fade);
  EXPECT_EQ(first->getChildren().size(), 0U);  // there was nothing to come from

  runScene(second, Transition::Fade);
  EXPECT_TRUE(second->isRunning());
  EXPECT_FALSE(first->isRunning());
  // The one child is the old scene's picture; it has to remove itself when the fade is over.
  EXPECT_EQ(second->getChildren().size(), 1U);
  engine.play(0.3);
  EXPECT_EQ(second->getChildren().size(), 0U);

  pushScene(third, Transition::Fade, 0.1);
  EXPECT_EQ(third->getChildren().size(), 1U);
  engine.play(0.2);
  EXPECT_EQ(third->getChildren().size(), 0U);
  // The pushed scene only covered the second one, which runs again after the pop.
  engine::director().popScene();
  EXPECT_TRUE(second->isRunning());
}
