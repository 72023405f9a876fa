#pragma once

#include <optional>

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleReport.h"

class BattleSide;

/// The cards of a side, up to five: its companions, or the skills of a boss. The first one is the next
/// attacker. It flies to the middle, and returns to the end.
class HeadCards : public engine::Object {
 public:
  explicit HeadCards(BattleSide& side) : side_(side) {}

  // --- the opening ---
  /// In a row in the middle, but beside the screen.
  void putHeadCenter();
  /// They slide in, one after another. Answers how long that takes.
  double playHeadCenterAction(double delay);
  /// To their places; `done` is called when they stand there.
  void allBackHead(const engine::Callback& done);

  // --- attacks ---
  void cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived);
  void cardBack();
  void cardBackTopNode();
  /// A companion, or a skill of the boss, is shown in the field, and its card lights up.
  void onAtk(int id);
  void onAtkFinsh();
  /// The first card takes the light without an attack.
  void lightFirst();

 private:
  BattleSide& side_;
};
