#include "plateform/battle/views/BattleFigures.h"

#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleCircle.h"

BattleFigures::BattleFigures(BattleView& view) : view_(view), circle_(std::make_shared<BattleCircle>()) {}
BattleFigures::~BattleFigures() = default;

BattleActor* BattleFigures::getShowPlayer(SideEnum::Type /*side*/) const { return nullptr; }
BattleActor* BattleFigures::getMainRoleSpine(SideEnum::Type /*side*/) const { return nullptr; }
void BattleFigures::stepAside() {}
void BattleFigures::initMiddleRole() {}
void BattleFigures::changeMiddleRole(SideEnum::Type /*side*/) {}
void BattleFigures::onShowBegin(const BattleAttack& /*attack*/, const TimelineAct& /*act*/) {}
void BattleFigures::onAttack(const BattleAttack& /*attack*/) {}
void BattleFigures::onShowEnd(const BattleAttack& /*attack*/, const TimelineAct& /*act*/) {}
void BattleFigures::showHurt(const TimelineAct& /*act*/, const BattleDamage& /*damage*/) {}
void BattleFigures::setLeaderLight(SideEnum::Type /*side*/, float /*light*/) {}
void BattleFigures::onDie(SideEnum::Type /*side*/) {}
