#pragma once

#include <vector>

#include "plateform/battle/models/BattleReport.h"

class BattleView;

/// States in which all figures of a side can be.
enum class BuffState { Nihility, Freeze };

/// Plays what buffs do: HP, icons with the rounds left, announcements, and what shows on the figures.
class Buff : public engine::Object {
 public:
  explicit Buff(BattleView& view) : view_(view) {}

  void play(const std::vector<BuffStep>& steps);
  bool checkIsSideState(SideEnum::Type side, BuffState state) const;
  /// What shows on the figures of a beaten side fades.
  void onDie(SideEnum::Type side);

 private:
  BattleView& view_;
};
