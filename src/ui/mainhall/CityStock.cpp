/*
 * Holds the city's resources and notes what has come in. fillStock starts afresh, while
 * updateStock compares each new number with the old one, collects the gains in gained_ and raises
 * events.
 */
#include "ui/mainhall/CityStock.h"

#include "GameClass.h"
#include "types/GlobalEvent.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

std::int64_t CityStock::getResourceNum(int resource) const {
  const auto found = held_.find(resource);
  return found == held_.end() ? 0 : found->second;
}

std::int64_t CityStock::getResCapacity(int resource) const {
  const auto& capacities = Game->slgCom->getParams().res_max;
  const auto found = capacities.find(resource);
  // A resource without an entry has no room, so isResFull is true for it even at a stock of 0.
  return found == capacities.end() ? 0 : found->second;
}

void CityStock::fillStock(const Value& list) {
  clearStock();
  for (const Value& sent : list.items()) held_[sent["id"].toInt<int>()] = sent["num"].toInt();
}

void CityStock::updateStock(const Value& list) {
  for (const Value& sent : list.items()) {
    const int resource = sent["id"].toInt<int>();
    const std::int64_t number = sent["num"].toInt();
    // Must be worked out before held_ is overwritten. From 100 to 130 it adds 30 to gained_; a
    // later fall to 90 takes nothing away.
    const std::int64_t gain = number - getResourceNum(resource);
    if (gain > 0) gained_[resource] += gain;
    held_[resource] = number;
    // Sent after both maps are up to date, so listeners read the new number.
    Game->dispatchCustomEvent(GlobalEvent::BUILDING_RESOURCE_CHANGE, sent);
  }
  Game->dispatchCustomEvent(GlobalEvent::ON_RESOURCES_UPDATE);
}

void CityStock::clearStock() {
  held_.clear();
  gained_.clear();
}
