/*
 * Translates play requests into calls on a skeleton and remembers the name that counts as current.
 * playSeq builds on change() for the first animation and add() for the rest, then listens for
 * completions.
 */
#include "ui/common/AnimationPlayer.h"

#include "util/SpineUtil.h"

using Report = engine::AnimationReport;

void AnimationPlayer::change(const std::string& name, bool loop, const std::string& next) {
  spine_util::changeAnimation(skeleton_, name, loop, next);
  // The follow-up counts as current from the start: change("hit", false, "idle") gives "idle"
  // while "hit" still plays.
  state_ = next.empty() ? name : next;
}

void AnimationPlayer::add(const std::string& name, bool loop) {
  spine_util::addAnimation(skeleton_, name, loop);
}

void AnimationPlayer::playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd,
                              bool loopLast) {
  if (names.empty() || !skeleton_) return;
  const std::string& last = names.back();
  change(names.front(), loopLast && names.size() == 1);
  for (std::size_t i = 1; i < names.size(); ++i) add(names[i], loopLast && names[i] == last);
  // Completions are matched by name, so those of differently named earlier animations pass
  // unheard. The lambda holds its own copy of `last`, since `names` may be gone by then.
  skeleton_->setListener(Report::Kind::Completed, {skeleton_, [last, onEnd](const Report& report) {
                                                     if (report.animation == last) onEnd();
                                                   }});
}

void AnimationPlayer::unregisterEvent() {
  if (skeleton_) skeleton_->setListener(Report::Kind::Completed, {});
}
