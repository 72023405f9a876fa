/*
 * Shows and hides the spark twice, because hiding fades it and the next show must bring its
 * opacity back to 255.
 */
#include "support/UiTest.h"
#include "ui/common/TouchSpark.h"

namespace {

using TouchSparkTest = UiTest;

TEST_F(TouchSparkTest, ShinesAgainAfterItHasFaded) {
  engine::Node& scene = *Game->getNowScenceObj();
  auto& spark = scene.attach<TouchSpark>();
  for (int i = 0; i < 2; ++i) {
    spark.show({100, 200});
    play(0.1);
    const engine::Node* shown = scene.getChildByName("touchEff");
    ASSERT_TRUE(shown);
    EXPECT_TRUE(shown->isVisible());
    EXPECT_EQ(shown->getOpacity(), 255);
    spark.hide();
    play(1);
    EXPECT_FALSE(shown->isVisible());
  }
}

}  // namespace
