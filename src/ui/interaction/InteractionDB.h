#pragma once

#include <optional>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/Triple.h"

/// Who has come to see the player.
class InteractionDB : public Module {
 public:
  void clear() override { *this = {}; }
  void onProtocol(int command, const engine::Value& data);

  /// A key of `InteractionEventConfig`; 0 while nobody waits.
  int getCurEventId() const { return event_; }
  int getCurIndex() const { return index_; }

  /// What the visit has brought, until it has been shown.
  void setCurReward(const Triple& reward) { reward_ = reward; }
  const std::optional<Triple>& getCurReward() const { return reward_; }
  void clearCurReward() { reward_.reset(); }
  void showCurRewardTips();

 private:
  int event_ = 0;
  int index_ = 0;
  std::optional<Triple> reward_;
};
