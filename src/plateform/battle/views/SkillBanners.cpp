#include "plateform/battle/views/SkillBanners.h"

void SkillBanners::onShowSkillName(const BattleAttack& /*attack*/) {}
void SkillBanners::onHideSkillName(SideEnum::Type /*side*/) {}
void SkillBanners::onShowFabaoSkillName(const BattleAttack& /*attack*/) {}
void SkillBanners::onHideFabaoSkillName(SideEnum::Type /*side*/) {}
