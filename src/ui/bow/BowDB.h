#pragma once

#include <cstdint>
#include <string>

#include "Module.h"
#include "NotBuilt.h"

namespace engine {
class Value;
}

/// The arenas.
class BowDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  /// The score at the last daily grading, 0 for none.
  std::int64_t getLastRankScore() const { NOT_BUILT({}); }

  // --- what the player calls out ---
  int getMySloganId() const { return sloganId_; }
  /// Words of his own, which need not be.
  const std::string& getMySloganContent() const { return sloganWords_; }

 private:
  int sloganId_ = 1;
  std::string sloganWords_;
};
