#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Action.h"
#include "plateform/battle/models/BattleReport.h"

class BattleSide;
namespace engine {
class Widget;
}

/// The numbers that fly up from a side when it is hurt or healed. The side's figure reacts with them.
class HurtNumbers : public engine::Object {
 public:
  explicit HurtNumbers(BattleSide& side);

  /// The amount of a damage or a heal. Without a place it takes the next free one.
  void hpEffect(const BattleDamage& damage, std::optional<engine::Vec2> place = {});
  /// What a shield has kept off, of a `BatDmgHurtType`.
  void showAbsorbed(std::int64_t amount, int kind);
  /// Within the area of the side: any x, and above the last one.
  engine::Vec2 getRandomPos();
  engine::Vec2 getRandomPosInRect() const;

 private:
  std::shared_ptr<engine::Widget> makeNumber() const;
  /// A fresh one that shows only this kind of it, with its text.
  engine::Widget& take(const char* kind, const std::string& text, engine::Vec2 place);
  void showHurt(const BattleDamage& damage, engine::Vec2 place);
  void react() const;
  /// The player is hit: the screen's edges are red for a moment.
  void flashEdges() const;

  /// Above the last one, until it starts again at the bottom.
  float getNextHeight() const;
  /// The place, or above the last number while that one can still be read.
  engine::Vec2 keepClear(engine::Vec2 place) const;

  // --- how they move ---
  static void popUp(engine::Widget& number);
  /// The player's own come flying from below.
  struct Flight {
    double seconds;  // for 400 units, and to grow
    float startScale;
    float scale;
    double shrink;
  };
  static void flyIn(engine::Widget& number, const Flight& flight);

  BattleSide& side_;
  std::vector<std::shared_ptr<engine::Widget>> ready_;  // made ahead, used once each
  engine::Weak<engine::Widget> last_;                   // that has flown up
  float height_ = 0;                                    // the last one that was taken
  int order_ = 0;                                       // later ones cover those before
};
