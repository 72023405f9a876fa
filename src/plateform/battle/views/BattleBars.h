#pragma once

#include <cstdint>

#include "engine/core/Handler.h"

class BattleSide;
namespace engine {
class LoadingBar;
class Node;
class Text;
class Widget;
}  // namespace engine

/// What the panel of a side tells in bars and numbers: HP, fury and the first-attack value.
class BattleBars : public engine::Object {
 public:
  explicit BattleBars(BattleSide& side);

  /// Shows the HP as the report stands now; the bars move there, or jump.
  void refreshHP(bool atOnce = false);
  /// The mark rides on the end of the bar.
  void onHPBarPercentChange(double percent);
  /// At the start the bar fills from nothing; `filled` is called at the end.
  void runHPBarZeroToFull(const engine::Callback& filled);
  /// The water in the gauge rises to the fury as it stands now.
  void refreshFury();
  void setAtkSpeed(std::int64_t value);

  engine::LoadingBar& getHP() const { return hp_; }
  /// The one behind it.
  engine::LoadingBar& getHPBack() const { return back_; }

 private:
  void jumpTo(double percent);
  void initFury();

  BattleSide& side_;
  engine::LoadingBar& hp_;
  engine::LoadingBar& back_;
  engine::Text& number_;
  engine::Widget& mark_;
  engine::Text& firstAttack_;
  engine::Weak<engine::Node> water_;
  engine::Weak<engine::Node> glow_;  // around a full gauge
};
