#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/mainhall/CityBuildings.h"
#include "ui/mainhall/CityStock.h"
#include "ui/mainhall/UpgradeQueue.h"

struct TechCell;

/// The home city: its buildings and technologies with their queues, what it yields, its castle and soldiers.
/// What upgrades take stands in `UpgradeRules.h`.
class CCBuildingCom : public BaseCom, public CityBuildings, public CityStock {
 public:
  CCBuildingCom();
  void clear() override;

  /// Asks for the whole city.
  void reqBuidingsInfo(Done done = {}) { request(Cmd::building_info, {0}, std::move(done)); }

  // --- the queues, by `E_UPGRADE_KIND` ---
  const UpgradeQueue& getQueue(int kind) const;
  /// What is researched in a technology tree, 1 or 2, or else what waits there first. Without either its id
  /// is 0.
  UpgradeJob getTechJob(int tree) const;
  /// An `E_BUILDING_OPT`.
  void reqUpgrade(int kind, int id, int operation, const std::vector<Triple>& costs = {});
  /// Puts it into the queue when the player's VIP level leaves a place there.
  void startUpgrade(int kind, int id);
  /// Once the player has agreed.
  void cancelUpgrade(int kind, int id);
  /// What the button beside a running job does: ends it when it can end, or leads to what speeds it up.
  void hurryUpgrade(int kind, int id);

  // --- output ---
  CityOutput getBuildingOutput(int building) const;
  /// What it makes; 0 for nothing.
  int getOutputResource(int building) const;
  /// The factor that technologies, privileges and caves make.
  double getBuildingOutputSpeed(int resource) const;
  /// Of all buildings of a type.
  std::int64_t getBuildingTypeOutput(int type) const;
  /// It's worth a way from a third of the most on.
  bool isBuildingCanCollect(int building) const;
  /// Whether the warehouse has room for what the building makes.
  bool checkBuildingResCanBeCollect(int building) const;
  /// An hour, of all buildings.
  double getResOutPutSpeed(int resource) const;
  /// From one building, or all of its type.
  void reqCollect(int building, bool ofAll = false);
  /// What raiders would find: the warehouse hides the rest.
  std::vector<Triple> getCanBeRobRes() const;

  // --- the castle ---
  const Prosperity& getProsperity() const { return prosperity_; }
  std::int64_t getCurProsperity() const;
  /// Seconds until all of it is back.
  double getProsperityNextRecoverFullTime() const;
  bool isBuildingRuins() const;
  bool isShowHpBar() const;
  /// Offers to buy back what is missing.
  void checkBuyLingqi();
  /// What the player should have at the castle's level, by the power manual.
  const std::vector<std::int64_t>& getPowerManualConfig() const;

  // --- its shield, which tires the player ---
  double getSafeLeftTime() const;
  void reqTurnSafe(int hours, const engine::Callback& done = {});
  std::int64_t getFatigue() const;
  std::int64_t getMaxFatigue() const;

  // --- soldiers ---
  std::int64_t getSoldierNum() const { return soldierNum_; }
  std::int64_t getSoldierMaxNum() const;
  int getSoldierGrade() const;
  void reqMakeSoldier(std::int64_t count);
  /// Tells the player that there are too few, and leads him to more.
  void askToMakeSoldiers();

  // --- screens ---
  /// Closes all screens, leaves the world map and goes to a place of the home view, an `E_BUILDING`. A finger
  /// shows where to tap there; the tap opens the place with the argument.
  void jumpToBuilding(int place, int argument);
  /// What a place is for. Where buildings stand the argument counts them, from 1, and a finger points at that
  /// one; for technologies it's technology × 100 + level.
  void openBuilding(int place, int argument = 0);
  /// The buildings of a place of the home view, an `E_BUILDING`. Of these it begins with the given one; a
  /// finger points at the one of the guide, which counts from 1.
  void openLevelUpPanel(int place, int building = 0, int guide = 0);
  void openLevelUpPanelBySlgBuildgingType(int type, int building);
  /// What one building stores and makes.
  void openBuildingTips(int building);
  /// Tree 1 or 2; a finger points at the technology, if one is given, where it rises from this level.
  void openTechTreePanel(int tree, int technology = 0, int level = 0);
  void openTechLevelUpPanel(const TechCell& stretch);
  void openBuildingSpeedUpView(int kind, int id);
  /// What a new level has brought.
  void openBuildingTechUpTips(int kind, int id);
  /// What the protagonist can do at his desk; a finger points at the button of the guide, which counts
  /// from 1.
  void openFishOptPanel(int guide = 0);
  void openMakeSoldierPanel();
  void openFuBingTips(int grade);
  /// The shield, and what helps against the fatigue that it costs.
  void openPingZhangPanel();
  void openEatPanel();

 private:
  void update(double dt) override;
  void readCity(const engine::Value& city);
  void readProsperity(const engine::Value& data);
  void onUpgrade(int kind, int id, int operation, int levelBefore);
  int getLevel(int kind, int id) const;

  UpgradeQueue buildingQueue_;
  UpgradeQueue techQueue_;
  std::map<int, std::int64_t> outputs_;  // as they were last told of
  Prosperity prosperity_;
  double safeTime_ = 0;  // until when the shield holds
  std::int64_t soldierNum_ = 0;
  engine::Timer shieldTold_;
  engine::Timer soldiersTold_;
};

/// The one of the game.
CCBuildingCom& city();
