#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/anim/SkeletonData.h"

namespace engine {

/// What a skeleton reports while it plays.
struct AnimationReport {
  enum class Kind {
    Started,
    Event,      ///< Something that the animation names, such as the moment of a blow.
    Completed,  ///< At the end of every round.
  };
  Kind kind;
  std::string animation;
  std::string event = {};
};

/// An animation that plays, and the ones that wait for its end.
class AnimationTrack {
 public:
  /// An animation that there isn't counts as over on the next step, once.
  void set(std::string name, const Animation* animation, bool loop);
  /// Starts once what is before it has ended; a repeated one ends with the round it is in.
  void add(std::string name, const Animation* animation, bool loop);
  /// Goes on with the animations that this data has under the same names.
  void change(const SkeletonData& data);
  /// Answers whether anything has moved.
  bool step(double dt, std::vector<AnimationReport>& reports);
  void apply(const SkeletonData& data, std::vector<Pose>& poses) const;
  /// Empty when nothing plays.
  std::string getName() const { return entries_.empty() ? std::string() : entries_.front().name; }

 private:
  struct Entry {
    std::string name;
    const Animation* animation;
    bool loop;
    double time = 0;
    bool started = false;
    bool over = false;
  };
  void play(double dt, std::vector<AnimationReport>& reports);

  std::deque<Entry> entries_;  // the first one plays
};

}  // namespace engine
