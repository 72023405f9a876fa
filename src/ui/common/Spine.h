#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/anim/Skeleton.h"
#include "ui/common/AnimationPlayer.h"

namespace spine_util {
struct SpineSource;
}

/// What an effect starts with.
struct SpineParams {
  std::optional<std::string> ani = {};  // the effect's own animation when not given, none when empty
  bool isLoop = true;
  std::optional<float> x = {};
  std::optional<float> y = {};
  std::optional<float> scale = {};
  std::string file_name = {};  // for names that `EffMgrConfig` doesn't have
};

/// A skeletal effect of the screen: what `Actor` plays, without its colours.
class Spine : public engine::Skeleton {
 public:
  using Params = SpineParams;

  /// By the effect's name; null when neither its table nor the parameters know a file.
  static std::shared_ptr<Spine> create(const std::string& effect, const Params& params = {},
                                       const std::string& state = {});
  explicit Spine(const spine_util::SpineSource& source);

  /// Starts the animation, also when it plays already.
  void changeAnimation(const std::string& name, bool loop = false, const std::string& next = {});
  /// Loops the animation from now on. One that plays already goes on without a jerk.
  void keepPlaying(const std::string& name);
  void playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd = {},
               bool loopLast = false);
  void playAnimationOnce(const std::string& name, bool removeAfter = false,
                         const engine::Callback& onEnd = {});
  /// Goes through the list without end; `start` counts from 1.
  void loopPlayAnimation(const std::vector<std::string>& names, std::size_t start = 1);
  const std::string& getState() const { return player_.getState(); }

  void fixParentCenterPos() { alignCenter(); }
  void hideFirstFrame();
  /// A mirrored effect stays mirrored through later scales.
  void setFlippedX(bool flipped);
  void setFlippedY(bool flipped);
  void setScale(float scale);
  void setScaleX(float scale);
  void setScaleY(float scale);
  /// What it covers in its parent.
  engine::Rect getBoundSize() const { return getTransform().bounds(getBounds()); }
  /// As `Actor` answers.
  engine::Skeleton* getDisplayNode() { return this; }

 private:
  void applyScale();

  AnimationPlayer player_;
  bool flippedX_ = false;
  bool flippedY_ = false;
  float origScaleX_ = 1;
  float origScaleY_ = 1;
};
