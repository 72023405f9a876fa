#include "plateform/battle/views/Skill.h"

#include "plateform/battle/views/BattleView.h"

void Skill::doSkill(const BattleAttack& /*attack*/, const engine::Callback& finished) {
  view_.wait(0.5, finished);
}
void Skill::stopAllSkillAct() {}
