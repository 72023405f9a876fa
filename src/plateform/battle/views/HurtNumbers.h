#pragma once

#include <optional>

#include "engine/core/Geometry.h"
#include "plateform/battle/models/BattleReport.h"

class BattleSide;

/// The numbers that fly up from a side when it is hurt or healed.
class HurtNumbers : public engine::Object {
 public:
  explicit HurtNumbers(BattleSide& side) : side_(side) {}

  /// The amount of a damage or a heal. Without a place it takes the next free one.
  void hpEffect(const BattleDamage& damage, std::optional<engine::Vec2> place = {});
  /// What a shield has kept off, of a `BatDmgHurtType`.
  void showAbsorbed(std::int64_t amount, int kind);
  /// Within the area of the side: any x, and y higher each time, until it starts again at the bottom.
  engine::Vec2 getRandomPos();
  engine::Vec2 getRandomPosInRect() const;

 private:
  BattleSide& side_;
};
