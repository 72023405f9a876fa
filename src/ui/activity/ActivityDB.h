#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Value.h"

/// How an item of an activity stands, as the server counts.
namespace ActState {
enum Type {
  CanGet = 1,
  Got = 2,        // under way
  CanSubmit = 3,  // its reward can be taken
  Finish = 4,
};
}  // namespace ActState

/// An item of an activity, a row of `ActivityContentConfig`.
struct ActContent {
  int content_id = 0;
  ActState::Type state = ActState::Got;
  std::int64_t progress = 0;
};

/// How far the player is in the activities. It belongs to `ActivityCom`.
class ActivityDB {
 public:
  void clear() { *this = {}; }

  /// The whole list, or only what has changed.
  void setActLst(const engine::Value& records);
  void updateActLst(const engine::Value& records);

  /// The items of an activity: first what can be taken, last what has been.
  std::vector<ActContent> getActData(int activity) const;
  bool checkActiveContenCanSubmit(int activity) const;

 private:
  std::vector<ActContent> contents_;
};
