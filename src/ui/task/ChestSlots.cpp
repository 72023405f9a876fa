/*
 * Keeps the chests in a map by slot and works out from their times and the clock which ones wait,
 * open or are complete. None of these states is stored, so a chest becomes complete without any
 * call being made. Each list from the server replaces the map, and the red mark weighs the chests
 * against the number of open slots.
 */
#include "ui/task/ChestSlots.h"

#include <algorithm>

#include "GameClass.h"
#include "config/CultivatedChestConfig.h"
#include "data/GameSystemCom.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "rules/CityPrices.h"
#include "types/SystemFuncType.h"

using engine::Value;

double ChestSlot::getLeftTime() const {
  // Without an end time the whole configured time is left. Otherwise an end of 1000 gives 60 at
  // 940, and 0 rather than -10 at 1010.
  if (end_time == 0) return static_cast<double>(CultivatedChestConfig.need_time(tid));
  return std::max(end_time - TimeUtil->getCurTimeStamp(), 0.0);
}

// A waiting chest costs the price of its full time, an opening one that of the rest.
std::int64_t ChestSlot::getCostGold() const { return getChestPrice(tid, getLeftTime()); }

void ChestSlots::clearChests() {
  chests_.clear();
  value_ = 0;
}

void ChestSlots::setSlgAwardBoxList(const Value& entries) {
  chests_.clear();
  for (const Value& entry : entries.items()) {
    const int tid = entry["tid"].toInt<int>();
    // Times and prices are looked up by tid, so an entry unknown to the config is dropped.
    if (!CultivatedChestConfig.find(tid)) {
      engine::printError("there is no chest %d", tid);
      continue;
    }
    chests_[entry["order"].toInt<int>()] = {.id = entry["id"].toInt(),
                                            .tid = tid,
                                            .start_time = entry["start_time"].toReal(),
                                            .end_time = entry["end_time"].toReal()};
  }
}

const ChestSlot* ChestSlots::getSlgAwardBox(int slot) const {
  const auto found = chests_.find(slot);
  return found == chests_.end() ? nullptr : &found->second;
}

bool ChestSlots::isOpeningSlgAwardBox() const {
  return std::ranges::any_of(chests_, [](const auto& chest) { return chest.second.isOpening(); });
}

bool ChestSlots::hasStartedSlgAwardBox() const {
  return std::ranges::any_of(chests_, [](const auto& chest) { return chest.second.isStarted(); });
}

int ChestSlots::getSlgAwardBoxMaxCnt() const {
  // Counting stops at the first closed system: open, open, closed, open gives 2.
  const auto closed = std::ranges::find_if_not(
      SYS_TO_SLG_AWARD_BOX, [](int system) { return Game->gameSystemCom->isOpenBySystemId(system); });
  return static_cast<int>(closed - SYS_TO_SLG_AWARD_BOX.begin());
}

void ChestSlots::swapSlgAwardBox(int from, int to) {
  // Both nodes leave the map before either returns, so no insert meets a taken key. An empty slot
  // yields an empty node, and equal slots put the chest back where it was.
  auto chest = chests_.extract(from);
  auto other = chests_.extract(to);
  const auto put = [this](auto& node, int slot) {
    if (node.empty()) return;
    node.key() = slot;
    chests_.insert(std::move(node));
  };
  put(chest, to);
  put(other, from);
}

bool ChestSlots::getSlgAwardBoxRedFlag() const {
  const int open = getSlgAwardBoxMaxCnt();
  return isSlgAwardBoxIdle() || std::ranges::any_of(chests_, [open](const auto& chest) {
           return chest.first <= open && chest.second.isComplete();
         });
}

bool ChestSlots::isSlgAwardBoxIdle() const {
  const int open = getSlgAwardBoxMaxCnt();
  bool hasWaiting = false;
  for (const auto& [slot, chest] : chests_) {
    if (slot > open) continue;
    // One opening chest settles the answer; a complete one neither blocks nor counts as waiting.
    if (chest.isOpening()) return false;
    hasWaiting = hasWaiting || !chest.isStarted();
  }
  return hasWaiting;
}
