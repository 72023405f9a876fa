#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The state of the travel board.
class TravelDB : public Module {
 public:
  void onProtocol(int /*command*/, const engine::Value& /*data*/) { NOT_BUILT(); }
  /// Whether the player is on the board, which shows by itself what he gains there.
  bool isTraveling() const { NOT_BUILT({}); }
  /// Journeys whose award waits.
  int getTravelRecordUngetNum() const { NOT_BUILT(0); }
  /// How often others have invited the player today.
  int getInvitedTimes() const { NOT_BUILT(0); }
};
