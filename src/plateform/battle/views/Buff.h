#pragma once

#include <array>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "plateform/battle/models/BattleReport.h"

class BattleSide;
class BattleView;
class BuffEffects;
class BuffIcons;
class BuffShouts;

/// States in which all figures of a side can be.
enum class BuffState { Nihility, Freeze };

/// Plays what buffs do: HP, icons with the rounds left, announcements, and what shows on the figures.
class Buff : public engine::Object {
 public:
  explicit Buff(BattleView& view);
  ~Buff() override;

  void play(const std::vector<BuffStep>& steps);
  bool checkIsSideState(SideEnum::Type side, BuffState state) const;
  /// What shows on the figures of a beaten side fades.
  void onDie(SideEnum::Type side);

 private:
  struct Side {
    explicit Side(BattleSide& side);
    ~Side();
    BattleSide& widgets;
    std::unique_ptr<BuffIcons> icons;
    std::unique_ptr<BuffEffects> effects;
    std::unique_ptr<BuffShouts> shouts;
    std::set<int> buffs;
    std::set<BuffState> states;
  };
  Side& getSide(SideEnum::Type side) const { return *sides_[side == SideEnum::ENEMY ? 1 : 0]; }

  static void handleBuffDamage(const Side& side, const BuffStep& step);
  void handleBuffOP(Side& side, const BuffStep& step);
  void handleAddStateBuff(Side& side, const BuffStep& step);
  void handleRemoveBuff(Side& side, int buff);
  /// What the buff does to the figures: one of the states, an animation, or both.
  void showOnFigures(Side& side, const std::string& visual, bool on);
  void setState(Side& side, BuffState state, bool on);

  BattleView& view_;
  std::array<std::unique_ptr<Side>, 2> sides_;
};
