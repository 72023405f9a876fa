#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The way up the Lingshan.
class LingShanCom : public Module {
 public:
  void reqInitInfo() { NOT_BUILT(); }
  void reqBattle() { NOT_BUILT(); }
  /// Whether a treasure can be taken.
  bool CheckHasAwardCanGain() const { NOT_BUILT({}); }
  /// Asks for the lineup of another player, and tells it then.
  void reqOtherInfo(std::int64_t /*player*/, engine::Callback done) { NOT_BUILT(, done); }
  engine::Value GetBattleOtherInfo() const { NOT_BUILT({}); }
  /// How many attempts are left.
  std::int64_t GetRedNum() const { NOT_BUILT({}); }
  void openLingShanUI() { NOT_BUILT(); }
};
