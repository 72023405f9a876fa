/*
 * Checks the scale and the design size that fitDisplay works out for screens of different shapes.
 */
#include "framework/Display.h"

TEST(Display, FitsTheDesignSizeIntoEveryScreen) {
  struct Case {
    engine::Size pixels;
    float scale;
    engine::Size size;
  };
  // Each size is the pixels divided by the scale: 720 / 1.12 = 642.857 and 1280 / 1.12 = 1142.857.
  // In these cases neither side falls below 640 by 1136, whether the screen is narrow or wide.
  const Case cases[] = {
      {{640, 1136}, 1, {640, 1136}},
      {{720, 1280}, 1.12F, {642.857F, 1142.857F}},
      {{736, 1308}, 1.15F, {640, 1137.391F}},
      {{1080, 1920}, 1.68F, {642.857F, 1142.857F}},
      {{1125, 2436}, 1.75F, {642.857F, 1392}},
      {{1536, 2048}, 1.8F, {853.333F, 1137.778F}},
      {{640, 960}, 0.84F, {761.905F, 1142.857F}},
  };
  for (const Case& screen : cases) {
    const Display fitted = fitDisplay(screen.pixels);
    EXPECT_FLOAT_EQ(fitted.fitScale, screen.scale) << screen.pixels.width;
    EXPECT_NEAR(fitted.size.width, screen.size.width, 0.001F) << screen.pixels.width;
    EXPECT_NEAR(fitted.size.height, screen.size.height, 0.001F) << screen.pixels.width;
  }
}
