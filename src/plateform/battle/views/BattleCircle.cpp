#include "plateform/battle/views/BattleCircle.h"

#include "plateform/battle/views/BattleActor.h"

BattleCircle::BattleCircle() = default;
void BattleCircle::showFirst() {}
const BattleAttendant* BattleCircle::changeToNext() { return nullptr; }
void BattleCircle::enemyHurt(const HurtLook& /*look*/) {}
void BattleCircle::enemyDodge() {}
void BattleCircle::enemyDie() {}
void BattleCircle::enemyNihility(bool /*on*/) {}
void BattleCircle::enemyFreeze(bool /*on*/) {}
