#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Handler.h"

struct FriendData;

/// The travel board's controller.
class TravelCom : public Module {
 public:
  void openTravelUI() { NOT_BUILT(); }
  /// Asks a friend to come along on the next journey.
  void invite(const FriendData& /*companion*/) { NOT_BUILT(); }
  /// What the player does at the event that he has met.
  void reqToSelectChoice(int /*choice*/) { NOT_BUILT(); }
  /// Takes what a journey with that player has brought.
  void reqToGetTravelRecordAward(std::int64_t /*player*/, engine::Callback done) { NOT_BUILT(, done); }
};
