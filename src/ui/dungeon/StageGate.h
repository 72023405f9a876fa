#pragma once

#include <optional>
#include <string>

#include "engine/core/Handler.h"
#include "types/AttrType.h"
#include "types/Triple.h"

namespace engine {
class Text;
class Widget;
}  // namespace engine

// What stands between the player and a fight in a stage of `DungeonConfig`, whatever dungeon it belongs to.

/// Whether the stage is open.
struct StageGate {
  std::string reason;                  // why it isn't; empty when it is
  std::optional<Triple> missing = {};  // the condition that isn't met, if it is that

  bool isOpen() const { return reason.empty(); }
};
/// Each dungeon knows itself whether the stage is the next one there, or lies behind the player.
StageGate checkStage(int stage, bool isReached);
/// Answers whether it is open; if not, the player is led to what is missing, or told.
bool passGate(const StageGate& gate);

/// What a fight costs.
inline const Triple kMana{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA};
/// Whether the player has the mana that the stage costs; leads him to more if he hasn't.
bool checkMana(int stage);
/// The mana that he has in "panMana", and what the stage costs in "panManaCost".
void showMana(engine::Widget& panel, int stage);

/// Goes on at once, or after a question when the player is much weaker than the stage asks for.
void warnIfWeak(int stage, const engine::Callback& goOn);
/// The strength that the stage asks for, in the colour that tells how far the player has it. Answers false
/// when it asks for none.
bool showRecommendedPower(engine::Text& label, int stage);
