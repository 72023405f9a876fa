/*
 * Plays two shader effects as timed sequences of actions on a node. Both run `change`, which moves
 * the shader's value of that name between two ends, and finish with `plain`, which takes the
 * shader off again. The flare uses x as added brightness, the blur uses x and y as its reach in
 * texture coordinates.
 */
#include "util/EffectUtil.h"

#include "engine/draw/Shader.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"

namespace action = engine::action;

namespace effect_util {
namespace {

// Scaled by alpha, so that fully transparent pixels gain no light.
constexpr const char* kFlare = "texel = texture2D(picture, uv); texel.rgb += change.x * texel.a;";

/// 81 samples around the pixel, those nearby count most.
constexpr const char* kBlur = R"(
  vec4 sum = vec4(0.0);
  for (int x = -4; x <= 4; ++x) {
    for (int y = -4; y <= 4; ++y) {
      vec2 way = vec2(float(x), float(y)) / 5.0;
      vec2 weight = 1.0 - abs(way);
      sum += texture2D(picture, uv + way * change.xy) * weight.x * weight.y;
    }
  }
  texel = sum / 25.0;
)";

/// Moves a value of the shader from one end to the other.
engine::ActionPtr change(double seconds, const char* source, engine::Vec2 from, engine::Vec2 to) {
  return action::tween(seconds, [source, from, to](engine::Node&) {
    return [source, from, to](engine::Node& node, float share) {
      const engine::Vec2 value = from + (to - from) * share;
      const auto shader = std::make_shared<engine::Shader>(source);
      shader->setValue("change", {value.x, value.y, 0, 0});
      node.setShader(shader);
    };
  });
}

engine::ActionPtr plain(engine::Node& node) {
  return action::call({&node, [&node] { node.setShader(nullptr); }});
}

}  // namespace

void setBrightEffec(engine::Node& parent, engine::Callback done) {
  constexpr int kOnTop = 1000;
  constexpr double kRise = 1.25;
  constexpr double kFall = 1;
  const auto picture = std::make_shared<engine::Sprite>("gameres/bg/effecbg.png");
  picture->setTag(kOnTop);
  picture->setPosition({320, 568});
  parent.addChild(picture, kOnTop);
  // The fall ends at -0.1, a little darker than the picture itself; halfway it is at 1 - 1.1 * 0.5
  // = 0.45. `done` runs once the shader is gone.
  picture->runSeq({change(kRise, kFlare, {}, {1, 0}), change(kFall, kFlare, {1, 0}, {-0.1F, 0}),
                   plain(*picture), action::call(std::move(done))});
}

void blurEffect(engine::Node& node) {
  constexpr float kRadius = 15;
  constexpr float kLeft = 3;
  constexpr double kSeconds = 1.5;
  const engine::Size size = node.getContentSize();
  if (size.width <= 0 || size.height <= 0) return;
  // Turns pixels into texture coordinates: at a width of 300, a radius of 15 becomes 0.05. The
  // outermost samples lie at 4/5 of it, 12 pixels away at first and 2.4 at the end.
  const engine::Vec2 pixel{1 / size.width, 1 / size.height};
  node.runSeq({change(kSeconds, kBlur, pixel * kRadius, pixel * kLeft), plain(node)});
}

}  // namespace effect_util
