#pragma once

#include "plateform/battle/models/BattleReport.h"

class BattleView;

/// The banners that name what is being played: a companion and its skill, or a talisman.
class SkillBanners : public engine::Object {
 public:
  explicit SkillBanners(BattleView& view) : view_(view) {}

  void onShowSkillName(const BattleAttack& attack);
  void onHideSkillName(SideEnum::Type side);
  /// The talisman flies from its gauge to the middle, and all else darkens.
  void onShowFabaoSkillName(const BattleAttack& attack);
  void onHideFabaoSkillName(SideEnum::Type side);

 private:
  BattleView& view_;
};
