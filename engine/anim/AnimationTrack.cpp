/*
 * Plays a queue of animations on one track. The first entry is the one that plays, step moves its
 * time and collects reports, and apply writes its pose at that time. A finished entry stays at the
 * front so that its last pose holds until another one is queued.
 */
#include "engine/anim/AnimationTrack.h"

#include <cmath>

namespace engine {
namespace {

using Kind = AnimationReport::Kind;

}  // namespace

void AnimationTrack::set(std::string name, const Animation* animation, bool loop) {
  entries_.clear();
  add(std::move(name), animation, loop);
}

void AnimationTrack::add(std::string name, const Animation* animation, bool loop) {
  entries_.push_back({std::move(name), animation, loop});
}

void AnimationTrack::change(const SkeletonData& data) {
  for (Entry& entry : entries_) {
    // The old pointers lead into the data that is being replaced, so each is looked up again by
    // name. Time is kept.
    entry.animation = data.findAnimation(entry.name);
    entry.over = entry.over && !entry.loop;  // what wasn't there before could not repeat itself
    if (entry.over && entry.animation) entry.time = entry.animation->length;
  }
}

bool AnimationTrack::step(double dt, std::vector<AnimationReport>& reports) {
  if (entries_.empty()) return false;
  if (entries_.front().over) {
    if (entries_.size() == 1) return false;
    entries_.pop_front();
  }
  const Entry& now = entries_.front();
  // Past the last key the pose can't change, so the caller is spared a new one.
  const bool isStill = now.started && now.animation && now.time >= now.animation->stillFrom;
  // Copied before play, which may remove the entry that now refers to.
  const double time = now.time;
  const std::size_t count = entries_.size();
  play(dt, reports);
  // Even a still animation has moved if the next one took over or a new round set its time back.
  return !isStill || entries_.size() != count || entries_.front().time < time;
}

void AnimationTrack::play(double dt, std::vector<AnimationReport>& reports) {
  Entry& entry = entries_.front();
  const auto reportEvents = [&](double after) {
    if (!entry.animation) return;
    for (const auto& event : entry.animation->events) {
      if (event.time > after && event.time <= entry.time)
        reports.push_back({Kind::Event, entry.name, event.name});
    }
  };
  constexpr double kBeforeStart = -1;  // an event at 0 is heard
  const double before = entry.started ? entry.time : kBeforeStart;
  if (!entry.started) reports.push_back({Kind::Started, entry.name});
  entry.started = true;
  entry.time += dt;
  reportEvents(before);

  // A missing animation has length 0 and so completes at once.
  const double length = entry.animation ? entry.animation->length : 0;
  if (entry.time < length) return;
  reports.push_back({Kind::Completed, entry.name});
  if (entries_.size() > 1) {
    // The next one gets the time left over: at 1.25 in an animation of length 1 it starts with
    // 0.25. The entry reference is dead after the removal.
    const double left = entry.time - length;
    entries_.pop_front();
    play(left, reports);
  } else if (entry.loop && length > 0) {
    // At 2.3 with length 1 it goes on at 0.3, with one Completed for both rounds, then reports the
    // events from 0 to 0.3. Length 0 never gets here, as fmod needs a divisor.
    entry.time = std::fmod(entry.time, length);
    reportEvents(kBeforeStart);
  } else {
    entry.time = length;
    entry.over = true;
  }
}

void AnimationTrack::apply(const SkeletonData& data, std::vector<Pose>& poses) const {
  if (entries_.empty() || !entries_.front().animation) return;
  for (const Timeline& timeline : entries_.front().animation->timelines) {
    // The bone index counts in the data that the animation came from, so data must be the same
    // one, and poses must hold a pose for each bone.
    timeline.apply(static_cast<float>(entries_.front().time), data.bones[timeline.bone].rest,
                   poses[timeline.bone]);
  }
}

}  // namespace engine
