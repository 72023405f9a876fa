#pragma once

#include <array>
#include <optional>

namespace engine {
class Node;
}

/// Red, green, blue and alpha from 0 to 1; each may go beyond.
using BrightColor = std::array<float, 4>;

/// The colour effects of an `Actor`. All of them share one shader; without any the node draws in the usual
/// way.
class ActorLook {
 public:
  void setNode(engine::Node* node);

  /// Multiplies the colours: 1 is the usual look, less is darker.
  void setGrayNum(float amount);
  /// Adds light.
  void setBright(float amount);
  /// Adds a colour, by its alpha, in place of the light; none brings the light back.
  void setBrightColorShader(const std::optional<BrightColor>& color);
  void setDark(bool dark);
  /// Turns every hue around the grey axis; red goes towards green.
  void changeSpineColor(float degrees);
  void clearChangeSpineColor();
  /// A frozen look in this colour; none thaws.
  void setFreeze(const std::optional<BrightColor>& color);
  /// A white silhouette.
  void changeWhite();

  /// Starts a pulse of a colour, whose strength changes by `step` with every `updateBright`, until it reaches
  /// 0 or `end`. Then the resting colour shows again.
  void setBrightColor(const BrightColor& color, float step = -0.1F, float end = 1.2F);
  void updateBright();
  bool isBrighting() const { return isBrighting_; }
  void setCurColor(const std::optional<BrightColor>& color) { resting_ = color.value_or(BrightColor{}); }

 private:
  void apply();

  engine::Node* node_ = nullptr;
  float gray_ = 1;
  float bright_ = 0;
  bool dark_ = false;
  BrightColor added_{};
  BrightColor freeze_{};
  BrightColor hue_{};  // the three different numbers of the turn, and whether there is one

  BrightColor resting_{};
  bool isBrighting_ = false;
  float fullIntensity_ = 0;
  float intensity_ = 0;
  float step_ = -0.03F;
  float end_ = 1.2F;
};
