#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/core/Value.h"
#include "rules/CityOutput.h"
#include "server/Kept.h"
#include "types/Triple.h"

KEPT(Prosperity, total, lost, since)
KEPT(CityStore, amount, since)

namespace server {

class Player;

struct Building {
  int level = 1;
  CityStore store;  // only those that produce something
};
KEPT(Building, level, store)

/// A building or technology on its way to the next level, or waiting for its turn.
struct Upgrade {
  int id = 0;
  double end = 0;  // 0 while it waits
  double duration = 0;
};
KEPT(Upgrade, id, end, duration)

/// A place in the training ground, and who trains there.
struct TrainingPlace {
  int companion = 0;  // 0 for nobody
  double since = 0;
  double paidUntil = 0;  // by when he has got his experience
};
KEPT(TrainingPlace, companion, since, paidUntil)

/// A player's home city.
struct HomeCity {
  std::map<int, Building> buildings;   // by type × 10 + index
  std::map<int, int> technologies;     // levels
  std::vector<Upgrade> buildingQueue;  // those that wait keep their order
  std::vector<Upgrade> technologyQueue;
  std::map<int, TrainingPlace> training;  // the unlocked ones
  std::int64_t soldiers = 0;
  double shieldEnd = 0;
  Prosperity castle;
  std::map<int, std::int64_t> caveBonuses;  // `setCaveBonuses`
};
KEPT(HomeCity, buildings, technologies, buildingQueue, technologyQueue, training, soldiers, shieldEnd, castle,
     caveBonuses)

/// The highest of his buildings of a type, an `E_BUILDING_TYPE`; 0 while he has none.
int buildingLevelOf(Player& player, int type);
/// 0 while he hasn't researched it.
int technologyLevelOf(Player& player, int technology);
/// What the highest building of a type allows: of one `E_BUILDING_LIMIT_TYPE`, for the id.
std::int64_t buildingLimitOf(Player& player, int type, int kind, int id = 0);
/// The sum of what his technologies add to an `E_TECHDEV_ATTR_TYPE`.
std::int64_t technologyEffectOf(Player& player, int kind, int id = 0);

/// The highest level to which his blacksmith refines equipment; 0 while he has none.
int equipLimitOf(Player& player);
/// How high his companions can rise in his training ground.
int companionLimitOf(Player& player);
/// What raiders can take: the warehouse hides the rest.
std::vector<Triple> openStockOf(Player& player);
std::int64_t soldiersOf(Player& player);
std::int64_t soldierGradeOf(Player& player);

// --- what changes the city ---
/// A city whose buildings have the level of their castle, with soldiers and stores to match, in place of what
/// he has had.
void foundCity(Player& player, int level, double now);
/// From now on it holds this share of what it can, of each resource.
void fillWarehouse(Player& player, double share);
/// Adds the buildings that the castle's level unlocks, at a level of their own, and the places in the
/// training ground that cost nothing.
void addUnlocked(Player& player, int level, double now);
/// So many come home, or have been won.
void addSoldiers(Player& player, std::int64_t count);
/// What buildings have stored so far stays as it is, whatever changes their output from now on.
void settleOutput(Player& player, double now);
/// What the caves of his league add to his output from now on: by city resources, in ten-thousandths.
void setCaveBonuses(Player& player, const std::map<int, std::int64_t>& bonuses, double now);

// --- messages ---
/// What all this allows him: the client's world parameters.
engine::Value describeAllowances(Player& player);
engine::Value describeProsperity(const HomeCity& city);
/// Buildings and technologies, each with their queue.
engine::Value describeBuildings(const HomeCity& city);
engine::Value describeTechnologies(const HomeCity& city);
engine::Value listTraining(const HomeCity& city);
/// How his castle stands, and what its buildings have stored by now: from there his client reckons on.
void tellProsperity(Player& player);

}  // namespace server
