/*
 * Holds the waiting visitor, as the last `visitor` push told it, and a reward until its tip has
 * been shown.
 */
#include "ui/interaction/InteractionDB.h"

#include "GameClass.h"
#include "config/InteractionEventConfig.h"
#include "data/AttrCom.h"
#include "engine/core/Log.h"
#include "lib/protocol/Commands.h"

static const GameModule interactionDBModule("ui.interaction.InteractionDB", &GameClass::interactionDB);

void InteractionDB::onProtocol(int command, const engine::Value& data) {
  if (command != Cmd::visitor) return;
  event_ = data["event"].toInt<int>();
  index_ = data["index"].toInt<int>();
  // An event unknown to the config is logged and becomes 0, as if nobody waited.
  if (event_ == 0 || InteractionEventConfig.find(event_)) return;
  engine::printRelease("no visitor has the number %d", event_);
  event_ = 0;
}

void InteractionDB::showCurRewardTips() {
  if (reward_) Game->attrCom->showGetToolTip(*reward_);
  clearCurReward();
}
