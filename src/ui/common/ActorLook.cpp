/*
 * Keeps the colour effects of a node and draws them with one shader. Setters store their value and
 * call `apply`, which sends the whole state again, so effects set at different times combine. A
 * pulse runs on top of this: `setBrightColor` starts it, and calls of `updateBright` move it step
 * by step until the resting colour returns.
 */
#include "ui/common/ActorLook.h"

#include <algorithm>
#include <numbers>

#include "engine/draw/Shader.h"
#include "engine/scene/Node.h"
#include "util/HueMatrix.h"

namespace {

/// Below these sums a colour counts as none, and a pixel as clear.
constexpr const char* kSource = R"(
  vec4 plain = vec4(texel.rgb * look.x, texel.a);
  texel = plain;
  if (look.z > 0.5) {
    texel = vec4(0.0, 0.0, 0.0, plain.a);
  } else if (plain.a > 0.01) {
    vec3 extra = added.r + added.g + added.b > 0.001 ? added.rgb * added.a : vec3(look.y);
    texel.rgb += extra * plain.a;
    if (hue.a > 0.5) texel.rgb = hue.r * texel.rgb + hue.g * texel.brg + hue.b * texel.gbr;
    if (freeze.r + freeze.g + freeze.b > 0.001) {
      float cover = texture2D(picture, uv).a;
      vec4 tone = vec4(freeze.rgb, 1.0);
      vec4 cold = mix(tone + (1.0 - tone) * (texel - 0.5), 2.0 * tone * texel, step(texel, vec4(0.5)));
      texel = vec4(1.2 * cold.rgb + 0.12 * cover * tone.rgb, cold.a * cover);
      texel.b += 0.24 * cover * cold.b;
    }
  }
)";

}  // namespace

// With a null node the setters still store their values, and the next real node gets them at once.
void ActorLook::setNode(engine::Node* node) {
  node_ = node;
  apply();
}

void ActorLook::setGrayNum(float amount) {
  gray_ = amount;
  apply();
}

void ActorLook::setBright(float amount) {
  bright_ = amount;
  apply();
}

void ActorLook::setBrightColorShader(const std::optional<BrightColor>& color) {
  added_ = color.value_or(BrightColor{});
  apply();
}

void ActorLook::setDark(bool dark) {
  dark_ = dark;
  apply();
}

void ActorLook::changeSpineColor(float degrees) {
  // One row of the matrix is enough, as the shader gets the other two by shifting the channels.
  // The fourth number switches the turn on, since the shader tests it against 0.5.
  const auto [a, b, c] = g_buildHMat(degrees * std::numbers::pi_v<float> / 180)[0];
  hue_ = {a, b, c, 1};
  apply();
}

void ActorLook::clearChangeSpineColor() {
  hue_ = {};
  apply();
}

void ActorLook::setFreeze(const std::optional<BrightColor>& color) {
  freeze_ = color.value_or(BrightColor{});
  apply();
}

void ActorLook::changeWhite() {
  // Colours shrink to a hundredth and white is added at 0.7, so without other effects opaque
  // pixels of usual colours end between 0.70 and 0.71.
  gray_ = 0.01F;
  added_ = {1, 1, 1, 0.7F};
  apply();
}

void ActorLook::setBrightColor(const BrightColor& color, float step, float end) {
  step_ = step;
  end_ = end;
  fullIntensity_ = color[3];
  isBrighting_ = true;
  if (intensity_ == 0) {
    intensity_ = fullIntensity_;
    setBrightColorShader(color);
  } else if (intensity_ <= fullIntensity_ && intensity_ > fullIntensity_ * 0.2F) {
    // With a full strength of 1, a pulse that is down to 0.5 rises to 0.5 + 0.5 / 2 = 0.75.
    intensity_ = std::min(fullIntensity_, intensity_ + (fullIntensity_ - intensity_ / fullIntensity_) / 2);
    setBrightColorShader(BrightColor{color[0], color[1], color[2], color[3] * intensity_});
  }
}

// Without a running pulse a call puts the resting colour in place of the added one.
void ActorLook::updateBright() {
  if (intensity_ > 0 && intensity_ < end_) {
    intensity_ = std::max(0.0F, intensity_ + step_);
    // The alpha is multiplied by each new intensity: from 1 with a step of -0.1 it goes to 0.9,
    // then to 0.9 * 0.8 = 0.72.
    added_[3] *= intensity_;
    setBrightColorShader(added_);
    return;
  }
  intensity_ = 0;
  isBrighting_ = false;
  setBrightColorShader(resting_);
}

void ActorLook::apply() {
  if (!node_) return;
  // These are the default values of the fields. A further effect has to be tested here too, or it
  // wouldn't show when set alone.
  if (gray_ == 1 && bright_ == 0 && !dark_ && added_ == BrightColor{} && freeze_ == BrightColor{} &&
      hue_ == BrightColor{}) {
    node_->setShader(nullptr);
    return;
  }
  const auto shader = std::make_shared<engine::Shader>(kSource);
  shader->setValue("look", {gray_, bright_, dark_ ? 1.0F : 0.0F, 0});
  shader->setValue("added", added_);
  shader->setValue("hue", hue_);
  shader->setValue("freeze", freeze_);
  node_->setShader(shader);
}
