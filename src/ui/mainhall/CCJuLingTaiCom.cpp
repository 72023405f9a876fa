/*
 * Keeps the unlocked places of the training ground and works out what its screens and hints show.
 * The requests don't touch slots_; it changes when Cmd::convergers is pushed, which updates single
 * places, or through setGridInfo, which replaces them all. The lists and counts are computed anew
 * at each call from slots_, the configuration and the data of player, companions and tools. In
 * slots_ a companion of 0 means that the place is free.
 */
#include "ui/mainhall/CCJuLingTaiCom.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/ConvergerConfig.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

static const GameModule ccJuLingTaiComModule("ui.mainhall.CCJuLingTaiCom", &GameClass::ccJuLingTaiCom);

namespace {

constexpr double kTraining = 12 * 3600;
constexpr int kExpCard = 10250;

/// He can learn nothing more before the player raises his limit.
bool isFull(const AttendantData& companion) {
  // Both must hold: with a limit of level 20, a companion of level 20 who has 300 of 500
  // experience can still learn.
  return companion.level >= getCurMaxLevelLimit().level &&
         companion.exp >= getAttendantLevelExp(companion.level);
}

}  // namespace

double TrainingSlot::getEndTime() const { return startTime + kTraining; }

CCJuLingTaiCom::CCJuLingTaiCom() {
  commands({
      {Cmd::train_companion, {[](const Reply& reply) {
         // The request that was sent tells who came. 0 means that the place was emptied, which
         // gets no message.
         const int attendant = reply.sent["att_tid"].toInt<int>();
         if (attendant == 0) return;
         Game->tipMsg(stringCfgCom.contentfmt("slg_jlt_att_train", BaseAttendantConfig.name(attendant)));
       }}},
      {Cmd::use_exp_cards, {toast("slg_jlt_tool_succ")}},
  });
  pushes({{Cmd::convergers, {[this](const Reply& push) { readSlots(push.data["conveger"]); }}}});
}

void CCJuLingTaiCom::setGridInfo(const Value& slots) {
  slots_.clear();
  readSlots(slots);
}

void CCJuLingTaiCom::readSlots(const Value& slots) {
  for (const Value& slot : slots.items()) {
    // Overwrites the places it is given and leaves the others, so a push need not carry them all.
    // Only setGridInfo clears first.
    slots_[slot["id"].toInt<int>()] = {slot["att_tid"].toInt<int>(), slot["start_time"].toReal()};
  }
}

void CCJuLingTaiCom::reqSelectToTrain(int slot, int attendant) {
  request(Cmd::train_companion, {slot, attendant});
}

std::vector<TrainingSlot> CCJuLingTaiCom::getPosDataList() const {
  std::vector<TrainingSlot> list;
  for (const auto& [pos, slot] : slots_) {
    const int state = slot.companion == 0 ? JLT_ITEM_STATE::NEED_TRAIN : JLT_ITEM_STATE::TRAINING;
    list.push_back({.pos = pos, .state = state, .attId = slot.companion, .startTime = slot.since});
  }

  const CCBuildingCom& city = *Game->ccBuildingCom;
  const int level = city.getBuildingData(city.getFirstBuildingId(E_BUILDING_TYPE::JULINGTAI)).lv;
  const int vip = Game->playerDB->getVip();
  // Each flag lets through only the first row, in the order of the configuration, that lacks just
  // this one condition. At level 5 and VIP 2, of two rows needing levels 6 and 8 only the 6 is
  // listed; one needing VIP 3 is listed too, and one that lacks both is skipped.
  bool waitsForLevel = false;
  bool waitsForVip = false;
  for (const ConvergerConfigRow& row : ConvergerConfig.getRows()) {
    const int pos = static_cast<int>(row.id);
    if (slots_.contains(pos)) continue;
    const bool hasLevel = row.converger_lv <= level;
    const bool hasVip = row.vip_lv <= vip;
    TrainingSlot slot{
        .pos = pos,
        .state = JLT_ITEM_STATE::LOCKED,
        .cost = {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, static_cast<double>(row.cost)}};
    if (hasLevel && hasVip) {
      slot.state = JLT_ITEM_STATE::NEED_UNLOCK;
      slot.condition = stringCfgCom.content("slg_jlt_can_unlock");
    } else if (hasVip && !std::exchange(waitsForLevel, true)) {
      slot.condition = stringCfgCom.contentfmt("slg_jlt_unlock_lv", row.converger_lv);
    } else if (hasLevel && !std::exchange(waitsForVip, true)) {
      slot.condition = stringCfgCom.contentfmt("slg_jlt_unlock_vip", row.vip_lv);
    } else {
      continue;
    }
    list.push_back(std::move(slot));
  }

  const auto place = [](const TrainingSlot& slot) {
    // Unlocked places all get 0 and, as the sort is stable, stay ordered by position. Below
    // NEED_TRAIN, the lower the state, the further back the place goes.
    return slot.state >= JLT_ITEM_STATE::NEED_TRAIN ? 0 : JLT_ITEM_STATE::NEED_TRAIN - slot.state;
  };
  std::ranges::stable_sort(list, {}, place);
  return list;
}

std::vector<AttendantPtr> CCJuLingTaiCom::getSortedAttList() const {
  std::vector<AttendantPtr> list = Game->attendantDB->getAttendantsList();
  std::erase_if(list, [this](const AttendantPtr& companion) {
    return std::ranges::any_of(slots_,
                               [&](const auto& slot) { return slot.second.companion == companion->tid; });
  });
  std::ranges::stable_sort(list, {}, [](const AttendantPtr& companion) {
    // False sorts before true, and the minus signs put high numbers first: level 30 comes before
    // level 20 whatever their experience, and a full companion of level 40 comes after both.
    return std::tuple(isFull(*companion), -companion->level, -companion->exp);
  });
  return list;
}

Triple CCJuLingTaiCom::getUpgradeToNextLvCostTool(int attendant, bool quick) const {
  constexpr double kMinutesOfCard = 120;
  Triple cost{E_ROLE_ATTR_TYPE::TOOL, kExpCard, 1};
  const double perCard = kMinutesOfCard * static_cast<double>(getAttAddExpPerMin());
  // Without a rate there is nothing to divide by, so the answer is one card. The companion is
  // looked up only for `quick`.
  if (!quick || perCard <= 0) return cost;
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(attendant);
  const auto missing = static_cast<double>(getAttendantLevelExp(companion->level) - companion->exp);
  const auto held = static_cast<double>(Game->toolDB->getToolNum(kExpCard));
  // At 10 experience a minute a card is worth 1200, so 3000 missing take 2.5, rounded up to 3
  // cards, or 2 if only 2 are held. With none held the cost is still 1.
  cost.amount = std::max(std::min(std::ceil(missing / perCard), held), 1.0);
  return cost;
}

std::int64_t CCJuLingTaiCom::getAttAddExpPerMin() const { return Game->slgCom->getParams().exp_min; }

// --- what waits there for the player ---

int CCJuLingTaiCom::getNeedTrainNum() const {
  return static_cast<int>(
      std::ranges::count_if(slots_, [](const auto& slot) { return slot.second.companion == 0; }));
}

bool CCJuLingTaiCom::canSomebodyCome() const {
  const std::vector<AttendantPtr> others = getSortedAttList();
  // Companions at their limit are sorted last, so if the first is full, all of them are.
  return !others.empty() && !isFull(*others.front());
}

int CCJuLingTaiCom::getTrainOverAttNum() const {
  // A training that began exactly twelve hours ago counts as over.
  const double latest = TimeUtil->getCurTimeStamp() - kTraining;
  return static_cast<int>(std::ranges::count_if(slots_, [latest](const auto& slot) {
    return slot.second.companion != 0 && slot.second.since <= latest;
  }));
}

int CCJuLingTaiCom::getTrainFullExpAttNum() const {
  return static_cast<int>(std::ranges::count_if(slots_, [](const auto& slot) {
    const int tid = slot.second.companion;
    // Free places are ruled out first, as there is no companion to look up for 0.
    return tid != 0 && isFull(*Game->attendantDB->getAttendantDataByTid(tid));
  }));
}
