#include "plateform/battle/models/TurnReplay.h"

#include "plateform/battle/models/BattleDB.h"
#include "plateform/battle/models/BattleShow.h"

TurnReplay::TurnReplay(BattleDB& battle, BattleRules& rules, BattleShow& show, engine::Callback finished)
    : battle_(battle), rules_(rules), show_(show), finished_(std::move(finished)) {}

void TurnReplay::start() {
  isRunning_ = true;
  turnBattleShow(1);
}

void TurnReplay::stop() { isRunning_ = false; }

void TurnReplay::turnBattleShow(int step) {
  if (!isRunning_) return;
  step_ = step;
  show_.refreshRoundShow(round_);
  show_.wait(1, finished_);
}

const BattleAttack* TurnReplay::getCurrentAtkInfo() const { return nullptr; }

bool TurnReplay::checkIsLastRnd() const {
  return round_ >= static_cast<int>(battle_.getReport().rounds.size());
}

bool TurnReplay::isDecided() const {
  const SideEnum::Type loser = battle_.getReport().isWon ? SideEnum::ENEMY : SideEnum::ME;
  return checkIsLastRnd() && battle_.getCurHP(loser) <= 0;
}

void TurnReplay::onDamage(const TimelineAct& /*act*/) {}
void TurnReplay::setFuryValue() {}
bool TurnReplay::playChained() { return false; }
bool TurnReplay::isChaining() const { return false; }
