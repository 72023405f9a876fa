#pragma once

#include "engine/scene/Action.h"
#include "plateform/battle/models/BattleReport.h"

class BattleSide;
namespace engine {
class Widget;
}

/// The card of a companion, or of a boss's skill.
class HeadCard {
 public:
  HeadCard(engine::Widget& card, const BattleSide& side, const BattleAttendant& companion);
  HeadCard(engine::Widget& card, const BattleSide& side, int skill);

  engine::Widget& card;
  const int id;  // of the companion or the skill

  /// Its turn is next, or now.
  void light();
  void setFire(bool burns);
  /// Goes there, and no longer where it was going before.
  void move(double delay, double seconds, engine::Vec2 place);

 private:
  void setUp(const BattleSide& side, const std::string& frame, const std::string& portrait, int skill);

  engine::ActionPtr way_;
};
