#pragma once

#include <cstdint>
#include <map>

#include "NotBuilt.h"
#include "data/BaseCom.h"

/// The home city: buildings, technologies and resources.
class CCBuildingCom : public BaseCom {
 public:
  CCBuildingCom();
  void clear() override;

  /// Asks for the whole city.
  void reqBuidingsInfo(Done done = {}) { request(31000, {0}, std::move(done)); }

  /// Closes all screens, leaves the world map and moves the home view to a building, an `E_BUILDING`, which
  /// gets the argument.
  void jumpToBuilding(int /*building*/, int /*argument*/) { NOT_BUILT(); }

  /// Shows a technology in its tree.
  void openTechTreePanel(int /*tree*/, int /*technology*/, int /*level*/) { NOT_BUILT(); }

  /// The highest building of a type, an `E_BUILDING_TYPE`; the type's first one while there is none.
  int getFirstBuildingId(int type) const;
  /// 0 when the player doesn't have it.
  int getBuildingLv(int building) const;
  /// Whether the highest building of the type, an `E_BUILDING_TYPE`, is at the level. One that the player
  /// doesn't have counts as level 1.
  bool checkBuildingLv(int type, int level) const;
  /// The level is 0 when it was never researched.
  bool checkTechLv(int technology, int level) const;
  std::int64_t getResourceNum(int resource) const;

  // --- soldiers ---
  std::int64_t getSoldierNum() const { return soldierNum_; }
  std::int64_t getSoldierMaxNum() const;
  int getSoldierGrade() const;
  void openMakeSoldierPanel() { NOT_BUILT(); }
  /// Tells the player that there are too few, and leads him to more.
  void askToMakeSoldiers();

 private:
  void readCity(const engine::Value& city);

  std::map<int, int> buildings_;  // levels
  std::map<int, int> technologies_;
  std::map<int, std::int64_t> resources_;
  std::int64_t soldierNum_ = 0;
};
