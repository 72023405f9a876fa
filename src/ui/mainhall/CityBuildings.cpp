/*
 * Keeps the levels of the player's buildings and technologies and answers questions about them
 * with the help of the config tables. The read methods merge what the server sends into two maps,
 * and the getters give a default for an id that isn't there. Level and type together make the key
 * of a config row, so names, limits and trees are looked up through getLvid and its relatives.
 */
#include "ui/mainhall/CityBuildings.h"

#include <algorithm>
#include <array>

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/StringCfgCom.h"
#include "rules/Technologies.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace {

/// The row whose level unlocks the building; null when it's there from the start.
const SlgBuildLvConfigRow* findUnlockingRow(int building) {
  const auto& rows = SlgBuildLvConfig.getRows();
  // The first matching row in the table's order is taken. A limit with amount 3 covers the indices
  // 1 to 3 of its type, so building 42 fits it and 44 doesn't.
  const auto found = std::ranges::find_if(rows, [building](const SlgBuildLvConfigRow& row) {
    return std::ranges::any_of(row.limit_param, [building](const Triple& limit) {
      return limit.type == E_BUILDING_LIMIT_TYPE::BUILDING_UNLOCK && limit.id == getBuildingType(building) &&
             limit.amount >= building % 10;
    });
  });
  return found == rows.end() ? nullptr : &*found;
}

}  // namespace

// Buildings of one type share their rows: the index in the id plays no part in the key.
std::int64_t BuildingData::getLvid() const { return getBuildingLvidByType(getBuildingType(id), lv); }
std::int64_t TechData::getLvid() const { return getTechLvid(id, lv); }

std::string getBuildingName(int id) {
  constexpr std::array kNumerals{"Ⅰ", "Ⅱ", "Ⅲ", "Ⅳ", "Ⅴ", "Ⅵ"};
  const int type = getBuildingType(id);
  // Index 1 becomes place 0. An id that ends in 0 gives -1, which turns into a huge unsigned
  // number and so fails the size check below: the name stays without a numeral.
  const auto place = static_cast<std::size_t>(id % 10 - 1);
  const std::string& name = SlgBuildLvConfig.name(getBuildingLvidByType(type, 1));
  return isProducing(type) && place < kNumerals.size() ? name + kNumerals[place] : name;
}

// --- buildings ---

BuildingData CityBuildings::getBuildingData(int id) const {
  const auto found = buildings_.find(id);
  return found == buildings_.end() ? BuildingData{.id = id} : found->second;
}

int CityBuildings::getBuildingLv(int id) const {
  const auto found = buildings_.find(id);
  return found == buildings_.end() ? 0 : found->second.lv;
}

int CityBuildings::getFirstBuildingId(int type) const {
  constexpr int kMost = 9;
  // Starts with the type's first id, which is also the answer when there is no building.
  int highest = type * 10 + 1;
  // The walk ends at the first gap, so indices must be given out without holes. With levels 2, 5
  // and 5 at 31, 32 and 33 the result is 32, as an equal level doesn't replace the earlier one.
  for (int id = highest; id <= type * 10 + kMost && getBuildingLv(id) > 0; ++id) {
    if (getBuildingLv(id) > getBuildingLv(highest)) highest = id;
  }
  return highest;
}

bool CityBuildings::checkBuildingLv(int type, int level) const {
  return getBuildingData(getFirstBuildingId(type)).lv >= level;
}

bool CityBuildings::isUnlocked(int id, bool withTip) const {
  if (buildings_.contains(id)) return true;
  // The table is searched only when a tip is wanted. A building that no row unlocks gives no tip.
  const auto* row = withTip ? findUnlockingRow(id) : nullptr;
  if (row) Game->tipMsg(stringCfgCom.contentfmt("slg_building_open_tips", row->name, row->id % 100));
  return false;
}

const std::vector<Triple>& CityBuildings::getBuildingLimit(int id, int kind) const {
  return SlgBuildLvConfig.limit_param(getBuildingData(id).getLvid(), kind);
}

void CityBuildings::readBuildings(const Value& list) {
  for (const Value& sent : list.items()) {
    const int id = sent["id"].toInt<int>();
    // Replaces the whole entry of this id; buildings that the list doesn't name keep theirs.
    buildings_[id] = {.id = id,
                      .lv = sent["lv"].toInt<int>(),
                      .isUnlocked = true,
                      .store = {sent["resource_had"].toInt(), sent["resource_time"].toReal()}};
  }
}

// --- technologies ---

TechData CityBuildings::getTechData(int id) const {
  const auto found = technologies_.find(id);
  return found == technologies_.end() ? TechData{.id = id} : TechData{id, found->second};
}

int CityBuildings::getTechTotalLv(int tree) const {
  int sum = 0;
  for (const auto& [id, level] : technologies_) {
    // A technology's tree stands in the row of its present level, so the key needs both numbers.
    if (SlgTechLvConfig.type(getTechLvid(id, level)) == tree) sum += level;
  }
  return sum;
}

double CityBuildings::getTechDevAttrVal(int kind, int id) const {
  return developmentBy(technologies_, kind, id);
}

void CityBuildings::readTechnologies(const Value& list) {
  for (const Value& sent : list.items()) technologies_[sent["id"].toInt<int>()] = sent["lv"].toInt<int>();
}

void CityBuildings::clearBuildings() {
  buildings_.clear();
  technologies_.clear();
}
