/*
 * Creates skeletal effects by name and plays their animations. `create` takes the file and the
 * first animation from the effect's table row or from the parameters, and playback then goes
 * through `player_`. Scales and flips are kept apart in fields, and `applyScale` joins them.
 */
#include "ui/common/Spine.h"

#include "config/EffMgrConfig.h"
#include "util/SpineUtil.h"

std::shared_ptr<Spine> Spine::create(const std::string& effect, const Params& params,
                                     const std::string& state) {
  const EffMgrConfigRow* row = EffMgrConfig.find(effect);
  // A row's file name wins even when it is empty, and the result is then null; `params.file_name`
  // counts only without a row.
  const std::string& file = row ? row->file_name : params.file_name;
  if (file.empty()) return nullptr;
  const auto spine = std::make_shared<Spine>(spine_util::findSpine(file));
  spine->setPosition({params.x.value_or(0), params.y.value_or(0)});
  if (params.scale) spine->setScale(*params.scale);
  // A given `ani` hides the row's animation even when it is empty, and then `state` plays.
  const std::string ani = params.ani ? *params.ani : row ? row->anim_name : "";
  spine->changeAnimation(ani.empty() ? state : ani, params.isLoop);
  return spine;
}

Spine::Spine(const spine_util::SpineSource& source) : Skeleton(source.data, source.scale) {
  setName("displayNode");
  setAnchorPoint({0.5F, 0.5F});
  player_.setSkeleton(this);
}

void Spine::changeAnimation(const std::string& name, bool loop, const std::string& next) {
  player_.change(name, loop, next);
}

void Spine::keepPlaying(const std::string& name) {
  if (getState() != name) changeAnimation(name, true);
}

void Spine::playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd, bool loopLast) {
  player_.playSeq(names, onEnd, loopLast);
}

void Spine::playAnimationOnce(const std::string& name, bool removeAfter, const engine::Callback& onEnd) {
  playSeq({name}, {this, [this, removeAfter, onEnd] {
                     onEnd();
                     // The removal waits for a timer, so that the spine doesn't go while its
                     // player is still inside this callback.
                     if (removeAfter) doSthDelay({this, [this] { removeSelf(); }}, 0);
                   }});
}

void Spine::loopPlayAnimation(const std::vector<std::string>& names, std::size_t start) {
  if (names.empty()) return;
  // With three names, `start` 3 plays index 2; the next call gets 4, which wraps round to index 0.
  const std::size_t index = (start - 1) % names.size();
  playSeq({names[index]}, {this, [this, names, index] { loopPlayAnimation(names, index + 2); }});
}

void Spine::hideFirstFrame() { spine_util::hideFirstFrame(*this); }

void Spine::setFlippedX(bool flipped) {
  flippedX_ = flipped;
  applyScale();
}

void Spine::setFlippedY(bool flipped) {
  flippedY_ = flipped;
  applyScale();
}

void Spine::setScale(float scale) {
  origScaleX_ = origScaleY_ = scale;
  applyScale();
}

void Spine::setScaleX(float scale) {
  origScaleX_ = scale;
  applyScale();
}

void Spine::setScaleY(float scale) {
  origScaleY_ = scale;
  applyScale();
}

void Spine::applyScale() {
  // Only the sign carries the flip: a scale of 2 becomes -2. The class is named because
  // `Spine::setScale` hides the version with two arguments.
  Node::setScale(flippedX_ ? -origScaleX_ : origScaleX_, flippedY_ ? -origScaleY_ : origScaleY_);
}
