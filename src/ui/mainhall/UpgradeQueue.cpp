/*
 * Keeps a list of upgrade jobs as the server last sent it and answers questions by comparing their
 * times with the current one. Nothing here moves a job on: read replaces the whole list, and a
 * completeTime of 0 marks a job that waits. The prices for speeding up start from getPaidTime, the
 * time left without the free part at the end.
 */
#include "ui/mainhall/UpgradeQueue.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "lib/TimeEx.h"
#include "rules/CityPrices.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

namespace {

constexpr double kMinute = 60;

bool isRunning(const UpgradeJob& job) { return job.completeTime > TimeUtil->getCurTimeStamp(); }

/// How many of an item save the time.
double countFor(double seconds, const Triple& tool) { return std::ceil(seconds / (tool.amount * kMinute)); }

double heldOf(const Triple& tool) { return static_cast<double>(Game->toolDB->getToolNum(tool.id)); }

}  // namespace

void UpgradeQueue::read(const Value& entries) {
  jobs_.clear();
  for (const Value& entry : entries.items()) {
    jobs_.push_back(
        {entry["id"].toInt<int>(), entry["complete_time"].toReal(), entry["total_time"].toReal()});
  }
  // The new list may become outdated in its turn, so isOutdated may answer true once more.
  isAsked_ = false;
}

std::vector<UpgradeJob> UpgradeQueue::getProcessingList() const {
  std::vector<UpgradeJob> list = jobs_;
  std::erase_if(list, [](const UpgradeJob& job) { return job.isWaiting(); });
  return list;
}

const UpgradeJob* UpgradeQueue::find(int id) const {
  const auto found = std::ranges::find(jobs_, id, &UpgradeJob::id);
  // Points into jobs_, so it holds only until the next read or clear.
  return found == jobs_.end() ? nullptr : &*found;
}

int UpgradeQueue::getState(int id) const {
  const UpgradeJob* job = find(id);
  if (!job) return E_BUILDING_STATE::IDLE;
  return job->isWaiting() ? E_BUILDING_STATE::WAITING : E_BUILDING_STATE::PROCESSING;
}

int UpgradeQueue::getWaitingIndex(int id) const {
  int index = 0;
  for (const UpgradeJob& job : jobs_) {
    // With one running job followed by two that wait, the last gets 2 and the running one 0. An id
    // that isn't in the queue gets the number of all that wait.
    if (job.isWaiting()) ++index;
    if (job.id == id) break;
  }
  return index;
}

// Jobs whose time is over still take a place until the server's list drops them.
bool UpgradeQueue::isFull() const { return getProcessingList().size() >= BuildingQueueMax; }

UpgradeQueue::Time UpgradeQueue::getTime(int id) const {
  constexpr double kSecond = 1;  // a bar that is full has ended
  const UpgradeJob* job = find(id);
  if (!job) return {};
  // The time left goes below zero once a job is over, and far below for one that waits, so neither
  // has a price.
  return {job->completeTime - TimeUtil->getCurTimeStamp() - kSecond, job->totalTime};
}

double UpgradeQueue::getFreeTime() const { return Game->slgCom->getParams().*kind_.freeTime; }

bool UpgradeQueue::isFreeToComplete(int id) const {
  const UpgradeJob* job = find(id);
  // Without the test for waiting, a completeTime of 0 would pass as long over.
  return job && !job->isWaiting() && job->completeTime - TimeUtil->getCurTimeStamp() <= getFreeTime();
}

bool UpgradeQueue::isOutdated() {
  if (isAsked_ || std::ranges::any_of(jobs_, isRunning)) return false;
  isAsked_ = std::ranges::any_of(jobs_, &UpgradeJob::isWaiting);
  return isAsked_;
}

// --- speeding a job up ---

std::vector<Triple> UpgradeQueue::getSpeedUpTools() const {
  std::vector<Triple> tools;
  for (const Value& tool : SystemParamConfig.value(kind_.tools).items()) {
    // At least one minute each, because countFor divides by it.
    tools.push_back({E_ROLE_ATTR_TYPE::TOOL, tool[0].toInt<int>(), std::max(tool[1].toReal(), 1.0)});
  }
  return tools;
}

std::vector<Triple> UpgradeQueue::getSpeedUpPrice(int id) const {
  const double seconds = getPaidTime(id);
  return seconds > 0 ? std::vector{getPriceOfTime(seconds)} : std::vector<Triple>();
}

std::vector<Triple> UpgradeQueue::getSpeedUpPrice(int id, const Triple& tool) const {
  const double seconds = getPaidTime(id);
  if (seconds <= 0) return {};
  // 400 seconds with items of 5 minutes take 2; whoever holds 1 or none is asked for 1.
  return {{tool.type, tool.id, std::max(std::min(countFor(seconds, tool), heldOf(tool)), 1.0)}};
}

std::vector<Triple> UpgradeQueue::getSpeedUpPriceInTools(int id) const {
  double seconds = getPaidTime(id);
  const std::vector<Triple> tools = getSpeedUpTools();
  if (seconds <= 0 || tools.empty()) return {};
  std::vector<Triple> price;
  for (const Triple& tool : tools) {
    const double count = std::min(countFor(seconds, tool), heldOf(tool));
    if (count <= 0) continue;
    price.push_back({tool.type, tool.id, count});
    // For 1000 seconds, two held items of 5 minutes leave 400; one of 10 minutes then covers them
    // and ends the loop. When the items run out first, the price covers only part of the time.
    seconds -= count * tool.amount * kMinute;
    if (seconds <= 0) break;
  }
  // Whoever has none is led to the first.
  return price.empty() ? std::vector<Triple>{{tools.front().type, tools.front().id, 1}} : price;
}
