#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "rules/CityOutput.h"
#include "types/Triple.h"

namespace engine {
class Value;
}

/// A building of the player's city, or one that he could have. The rest stands in its row.
struct BuildingData {
  int id = 0;
  int lv = 1;
  bool isUnlocked = false;
  CityStore store;

  /// The key of `SlgBuildLvConfig`.
  std::int64_t getLvid() const;
};

/// "仙泉Ⅱ": those of which there are several have a numeral.
std::string getBuildingName(int id);

/// A technology, with level 0 when it was never researched.
struct TechData {
  int id = 0;
  int lv = 0;

  /// The key of `SlgTechLvConfig`.
  std::int64_t getLvid() const;
};

/// The buildings and technologies that the player has. Buildings are numbered by type × 10 + index.
class CityBuildings {
 public:
  // --- buildings ---
  const std::map<int, BuildingData>& getBuildings() const { return buildings_; }
  /// One that the player doesn't have is at level 1 and locked.
  BuildingData getBuildingData(int id) const;
  /// 0 when the player doesn't have it.
  int getBuildingLv(int id) const;
  /// The highest building of a type, an `E_BUILDING_TYPE`; the type's first one while there is none.
  int getFirstBuildingId(int type) const;
  /// Whether that one is at the level.
  bool checkBuildingLv(int type, int level) const;
  /// With the tip the player hears what unlocks it.
  bool isUnlocked(int id, bool withTip = false) const;
  /// What it gives at its level, of one `E_BUILDING_LIMIT_TYPE`.
  const std::vector<Triple>& getBuildingLimit(int id, int kind) const;

  // --- technologies ---
  TechData getTechData(int id) const;
  bool checkTechLv(int id, int level) const { return getTechData(id).lv >= level; }
  /// All levels in a tree, 1 or 2.
  int getTechTotalLv(int tree) const;
  const std::map<int, int>& getTechLevels() const { return technologies_; }
  /// What all technologies add to an `E_TECHDEV_ATTR_TYPE`.
  double getTechDevAttrVal(int kind, int id) const;

 protected:
  /// Those in the list are new or have changed.
  void readBuildings(const engine::Value& list);
  void readTechnologies(const engine::Value& list);
  void clearBuildings();

 private:
  std::map<int, BuildingData> buildings_;
  std::map<int, int> technologies_;  // levels
};
