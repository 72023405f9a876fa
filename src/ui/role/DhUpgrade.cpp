/*
 * Runs one rise in rank from the tap to the list of gains. `start` checks the conditions and turns
 * the board if needed, `begin` plays the pearls and then asks the server, and `takeResult` notices
 * that the rank in the record has changed and leads to `present`. `risesFrom_` ties these steps
 * together: it holds the old rank while a result may still come, and 0 otherwise.
 */
#include "ui/role/DhUpgrade.h"

#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "data/AttrHelper.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/scene/Node.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/DhBoard.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

void DhUpgrade::start() {
  if (isBusy_ || isPresenting_) return;
  releaseMessages();
  const int rank = Game->playerDB->getCurDHId();
  const auto* next = DhConfig.find(DhConfig.next_id(rank));
  if (!next) return;
  const auto rise = [this, rank] {
    const auto beginNow = [this, rank] { begin(rank); };
    const bool isShown =
        DhRank::splitCurDhId(board_.getShownRank()).bigLevel == DhRank::splitCurDhId(rank).bigLevel;
    // The slot that flashes must be in view, so the board turns first and the rise begins
    // afterwards. Locking has to wait until the turn is accepted, because a locked board refuses
    // to turn. If it refuses, nothing has been changed yet.
    if (!isShown && !board_.turnTo(rank, {this, beginNow})) return;
    isBusy_ = true;
    board_.setLocked(true);
    if (isShown) beginNow();
  };
  Game->checkEnoughAndTips(DhRank::getNextDhCondition(rank), {this, rise}, next->ex_cdn_des);
}

void DhUpgrade::begin(int rank) {
  constexpr double kPearls = 0.8;
  messages_ = Game->pfmMgr->holdMsg();
  risesFrom_ = rank;
  // The slot after the present one is lit: 1100 has slot 1 and lights 2. For 1500 the sum 6 is
  // held at 5, the last slot.
  board_.playRise(std::min(DhRank::splitCurDhId(rank).slot + 1, DhBoard::kSlots));
  const auto onReply = [this](const engine::Value& reply) {
    // Acceptance frees only the board. `isBusy_` stays set until `present`, so a second tap can't
    // start another rise in between.
    isRefused(reply) ? giveUp() : board_.setLocked(false);
  };
  const auto ask = [this, onReply] {
    // The second callback keeps `risesFrom_`, unlike `giveUp`, and that is how `takeResult` can
    // still recognise a late result.
    Game->playerCom->reqToDHUpgrade({this, onReply}, {this, [this] { unlock(); }});
  };
  // The button still waits for what its tap has begun.
  screen_.doSthDelay({this, [this, ask] { TapRequest::click(button_, {this, ask}); }}, kPearls);
}

void DhUpgrade::giveUp() {
  risesFrom_ = 0;
  unlock();
}

void DhUpgrade::unlock() {
  isBusy_ = false;
  board_.setLocked(false);
  releaseMessages();
}

bool DhUpgrade::takeResult() {
  constexpr double kSlotShow = 0.2;
  constexpr double kBigLevelShow = 0.95;
  const int rank = Game->playerDB->getCurDHId();
  if (risesFrom_ == 0 || risesFrom_ == rank) return false;
  if (std::exchange(isPresenting_, true)) return true;  // the push has come before the reply
  // From 1100 to 1200 the big level stays 1 and the short delay is enough. From 1500 to a rank of
  // big level 2 the slots gather first, which takes the longer one.
  const bool isBigLevel = DhRank::splitCurDhId(risesFrom_).bigLevel < DhRank::splitCurDhId(rank).bigLevel;
  if (isBigLevel) board_.playBigLevel();
  // The old rank is copied into the callback, as the member may be reset before the delay is over.
  screen_.doSthDelay({this, [this, before = risesFrom_] { present(before); }},
                     isBigLevel ? kBigLevelShow : kSlotShow);
  return true;
}

void DhUpgrade::present(int before) {
  isBusy_ = false;
  isPresenting_ = false;
  risesFrom_ = 0;
  board_.returnSlots();
  board_.showCurrent();
  Game->playerCom->openDHUpgradeUI(before);
}

void DhUpgrade::tellGains(int before) {
  // Comes before the early return, so that messages are let go even if there is nothing to tell.
  releaseMessages();
  const auto* from = DhConfig.find(before);
  const auto* to = from ? DhConfig.find(from->next_id) : nullptr;
  if (!to) return;
  std::vector<AttrTip> tips;
  for (std::size_t i = 0; i < std::min(from->attr_accu.size(), to->attr_accu.size()); ++i) {
    const Triple& old = from->attr_accu[i];
    const Triple& now = to->attr_accu[i];
    // The lists are compared place by place, and only the same attribute can be subtracted: 120
    // before and 150 now tells 30.
    if (old.type != now.type || old.id != now.id) continue;
    tips.push_back({.val = now.amount - old.amount, .type = now.type, .sub_type = now.id});
  }
  if (!to->xunxing_add.empty()) {
    constexpr int kAllRaces = 5;
    const auto& [race, bonus] = to->xunxing_add.front();
    // Race 5 has a text of its own; race 3 takes "dh_tips173". The bonus is in hundredths, so 250
    // is told as 2.5.
    const std::string key = race == kAllRaces ? "dh_tips22" : "dh_tips17" + std::to_string(race);
    tips.push_back({.sContent = stringCfgCom.contentfmt(key, static_cast<double>(bonus) / 100)});
  }
  Game->tinyCom->playCustomAttrTip(tips);
}
