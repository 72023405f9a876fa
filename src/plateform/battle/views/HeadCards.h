#pragma once

#include <list>
#include <optional>

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleReport.h"
#include "plateform/battle/views/HeadCard.h"

class BattleSide;

/// The cards of a side, up to five: its companions, or the skills of a boss. The first one is the next
/// attacker. It flies to the middle, and returns to the end.
class HeadCards : public engine::Object {
 public:
  explicit HeadCards(BattleSide& side);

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
  /// The card of the player's next attacker takes the light.
  void lightNext(std::optional<int> previous = {});

 private:
  HeadCard* find(int id);
  void arrive(const engine::Callback& arrived);
  /// Behind all others, from now on.
  void putLast(HeadCard& card);
  void goBack(HeadCard& card);
  /// All but the one that is out move up.
  void sortHead(double delay = 0);
  engine::Vec2 getPlace(std::size_t place) const;

  BattleSide& side_;
  std::list<HeadCard> cards_;  // the next attacker first
  HeadCard* out_ = nullptr;    // in the field
  std::optional<int> lit_;     // whose attack shows
  int z_ = 9999;
};
