#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "plateform/battle/models/BattleReport.h"

class BattleActor;
class BattleBars;
class BattleView;
class HeadCards;
class HurtNumbers;
namespace engine {
class Widget;
}

/// Where things of a side stand and move, in design units. `rises` is the share of the room that a taller
/// screen has to spare by which they stand higher.
struct SideLayout {
  const char* prefix;  // of its widgets' names in the layout
  engine::Vec2 firstCard;
  float cardStep;  // up to the card behind it
  struct Place {
    float y;
    float rises;
  };
  Place cardRow;     // of all cards, before the battle begins
  Place cardFlight;  // where an attacker's card flies to, on the screen
  float cardFlightScale;
  Place talismanRow;     // of the talismans that present themselves
  float talismanBanner;  // how far above the screen's middle
};

/// One side of the battle screen: its widgets, and the parts that show it. Player, enemy and boss differ in
/// their `SideLayout` alone.
class BattleSide : public engine::Object {
 public:
  BattleSide(BattleView& view, SideEnum::Type side);
  ~BattleSide() override;

  const SideEnum::Type side;
  BattleView& view;
  const SideLayout& at;
  bool isMe() const { return side == SideEnum::ME; }
  /// The enemy is a boss: it stands in the middle throughout, and its cards are its skills.
  bool isBoss() const;
  const BattleTeam& getTeam() const;
  /// Where a place lies on this screen.
  static float getY(const SideLayout::Place& place);

  // --- widgets ---
  engine::Widget& panel;   // "Panel_bottom": name, HP, fury, buffs
  engine::Widget& panelR;  // "Panel_bottom_r": the first-attack value
  engine::Widget& heads;   // the stack of cards
  engine::Widget& headArea;
  engine::Widget& fury;  // the gauge, in which the main talisman floats
  engine::Widget& buffList;
  engine::Widget& numbersArea;  // where numbers rise and buffs are announced
  engine::Widget& front;        // effects before its figures
  engine::Widget& back;         // effects behind them
  engine::Widget& skillBanner;
  engine::Widget& talismanBanner;

  // --- parts ---
  HeadCards& getCards() const { return *cards_; }
  BattleBars& getBars() const { return *bars_; }
  HurtNumbers& getNumbers() const { return *numbers_; }

 private:
  /// "%s" in the path stands for the prefix of the side.
  engine::Widget& find(const char* path) const;

  std::unique_ptr<HeadCards> cards_;
  std::unique_ptr<BattleBars> bars_;
  std::unique_ptr<HurtNumbers> numbers_;
};
