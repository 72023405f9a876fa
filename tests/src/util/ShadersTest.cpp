/*
 * Draws a plain colour through each shader and compares the pixel read back from the screen with
 * the one that the shader's formula should give.
 */
#include "support/DrawnColor.h"
#include "util/Shaders.h"

namespace {

TEST(ShadersTest, ChangeColorsByTheirFormulas) {
  struct Case {
    ShaderPtr shader;
    engine::Color expected;
  };
  DrawnColor drawn({128, 255, 0});
  for (const auto& [shader, expected] : {
           // An offset of 0.2 is 51 of 255: 128 becomes 179, 0 becomes 51, and 255 stays at its
           // limit.
           Case{ComShaderProgram(0), {128, 255, 0}},
           Case{ComShaderProgram(0.000001F), {191, 255, 0}},
           Case{normalShader(-0.5F), {64, 128, 0}},
           Case{normalShader(1), {255, 255, 255}},
           Case{normalShader(0, 0.2F), {179, 255, 51}},
           Case{ColorAdditionalProgram({0, 0, 0, 1}), {128, 255, 0}},
           Case{ColorAdditionalProgram({1, 1, 1, 0.5F}), {128, 128, 128}},
           Case{hslShader(0, 0, 0), {128, 255, 0}},
           Case{hslShader(120, 0, 0), {0, 128, 255}},
           Case{hslShader(0, -1, 0), {128, 128, 128}},
       }) {
    drawn.sprite().setShader(shader);
    EXPECT_THAT(drawn.seen(), IsAbout(expected.r, expected.g, expected.b));
  }
}

}  // namespace
