/*
 * Keeps the server's figures on the player's progress and works out the next stage, the quick
 * fights left and which hard stages are open. `record_` is empty until `setData`, and the getters
 * have fallback values for that time. Progress moves through a whole record or through a single
 * win, and either way a changed `beat_id` is announced with `ON_DUP_PASS`. Hard stages are loaded
 * as a list and then updated row by row; one that isn't in it counts as untried.
 */
#include "ui/dungeon/DungeonDB.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/DupFastBattleConfig.h"
#include "config/VipConfig.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/tables/Steps.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

HardDup::HardDup(const Value& entry)
    : id(entry["id"].toInt<int>()),
      beat_time(entry["beat_time"].toInt<int>()),
      reset_time(entry["reset_time"].toInt<int>()),
      thru(entry["thru"].toInt() == 1) {}

// --- the main dungeon ---

void DungeonDB::setData(const Value& record) {
  // The first record is compared with itself, so loading the progress doesn't look like a win.
  // Later a step from 12 to 13 dispatches 13, after `record_` has been replaced.
  const int before = record_ ? record_->beat_id : record["beat_id"].toInt<int>();
  record_ = Record{.beat_id = record["beat_id"].toInt<int>(),
                   .handupStage = record["handup_info"]["dup_id"].toInt<int>(),
                   .q_times = record["q_times"].toInt<int>()};
  if (record_->beat_id != before) Game->dispatchCustomEvent(GlobalEvent::ON_DUP_PASS, record_->beat_id);
}

void DungeonDB::setHandUpId(int stage) {
  if (record_) record_->handupStage = stage;
}

void DungeonDB::appendBeatId(int stage) {
  // Progress never goes back here: winning stage 10 again with 12 beaten changes nothing and sends
  // no event.
  if (!record_ || record_->beat_id >= stage) return;
  record_->beat_id = stage;
  Game->dispatchCustomEvent(GlobalEvent::ON_DUP_PASS, stage);
}

// With nothing beaten yet this is stage 1, not 0.
int DungeonDB::getCurSectionId() const { return record_ ? std::max(record_->beat_id, 1) : 0; }

int DungeonDB::getSectionId() const {
  constexpr int kHundred = 100;
  const int beaten = getBeatId();
  // Stage numbers may have a gap up to the next hundred. After 130 the loop tries 131 and then
  // (130 / 100 + 1) * 100 + 1 = 201; if neither exists, 130 is returned.
  const int nextHundred = (beaten / kHundred + 1) * kHundred + 1;
  for (const int next : {beaten + 1, nextHundred}) {
    if (DungeonConfig.find(next)) return next;
  }
  return beaten;
}

// Unlike `getSectionId` this doesn't jump over a gap: without a stage 131 it stays at 130.
int DungeonDB::getShowId() const {
  const int next = getBeatId() + 1;
  return DungeonConfig.find(next) ? next : getBeatId();
}

// --- quick fights ---

int DungeonDB::getQuickTimes() const {
  constexpr int kPrivilege = 1;
  constexpr int kQuickFights = 3;
  return static_cast<int>(VipConfig.findPrvgeCount(Game->playerDB->getVip(), kPrivilege, kQuickFights));
}

int DungeonDB::getQFTimes() const { return record_ ? getQuickTimes() - record_->q_times : 0; }

const std::vector<Triple>& DungeonDB::getQuickFightCost() const {
  // The price goes by the number of the coming fight: after 2 fights it is that of the third.
  return stepOf(DupFastBattleConfig.getRows(), record_ ? record_->q_times + 1 : 1).consume;
}

bool DungeonDB::getQuickFightRed() const {
  return Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::QUICK_FIGHT) && getQFTimes() > 0 &&
         Game->checkConditionList(getQuickFightCost());
}

// --- what gathers while the player is away ---

void DungeonDB::setOfflineHandupData(const Value& record) {
  idleSince_ = record["off_time"].toReal();
  idleGains_ = gainsOf(record["info"]);
}

double DungeonDB::getElapsedTime() const {
  // The clock is cut to whole seconds: 1000.9 with an `off_time` of 940 gives 60.
  return idleSince_ ? std::floor(TimeUtil->getCurTimeStamp()) - *idleSince_ : 0;
}

// --- the chapter whose opening this device has shown last ---

static std::string openChapterKey() { return "OpenDupChapId" + Game->playerDB->getPlayerUid().print(); }

int DungeonDB::getOpenChapId() const {
  // Read from the device once and then kept. `clear` drops the copy, so the next player's own key
  // is read.
  if (!openChapter_) openChapter_ = static_cast<int>(Game->localDB->getIntForKey(openChapterKey(), 1));
  return *openChapter_;
}

void DungeonDB::setOpenChapId(int chapter) {
  openChapter_ = chapter;
  Game->localDB->setIntForKey(openChapterKey(), chapter);
}

// --- hard stages ---

void DungeonDB::setHardDupList(const Value& entries) {
  constexpr std::size_t kLeast = 5;
  hardDups_.clear();
  for (const Value& entry : entries.items()) hardDups_.emplace_back(entry);
  const auto addNext = [this] {
    // The id follows from the size of the list, which relies on rows numbered from 200001 without
    // gaps: after 3 rows comes 200004.
    const int next = kNoHardDup + static_cast<int>(hardDups_.size()) + 1;
    hardDups_.emplace_back(next);
  };
  while (hardDups_.size() < kLeast) addNext();
  // One more row follows if the config has that stage. Three rows from the server are filled up to
  // 200005, and then 200006 is added.
  if (DungeonConfig.find(kNoHardDup + static_cast<int>(hardDups_.size()) + 1)) addNext();
}

void DungeonDB::refreshHardDup(const Value& entry) {
  const HardDup now(entry);
  if (HardDup* known = findHardDup(now.id)) {
    *known = now;
  } else {
    hardDups_.push_back(now);
  }
}

void DungeonDB::refreshHardDupTimes(int stage) {
  // `reset_time` stays as it is until a new row arrives from the server.
  if (HardDup* known = findHardDup(stage)) known->beat_time = 0;
}

int DungeonDB::getMaxPassHardDup() const {
  int highest = kNoHardDup;
  for (const HardDup& each : hardDups_) {
    if (each.thru) highest = std::max(highest, each.id);
  }
  return highest;
}

bool DungeonDB::checkHardDupOpen(int stage) const {
  // If 200003 is the highest passed, 200004 is open and 200005 isn't. With none passed,
  // `kNoHardDup` makes 200001 the first.
  return DungeonConfig.dup_limit(stage) <= getBeatId() && stage - getMaxPassHardDup() <= 1;
}

// The pointer leads into the vector, so it must not be kept once rows are added or the list is
// loaded anew.
HardDup* DungeonDB::findHardDup(int stage) {
  const auto found = std::ranges::find(hardDups_, stage, &HardDup::id);
  return found == hardDups_.end() ? nullptr : &*found;
}

HardDup DungeonDB::getHardDup(int stage) const {
  const auto found = std::ranges::find(hardDups_, stage, &HardDup::id);
  return found == hardDups_.end() ? HardDup(stage) : *found;
}
