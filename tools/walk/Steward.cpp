/*
 * Looks after the player's city: gathers its output, makes soldiers, builds, researches and
 * trains. work() sets the order, and each job acts by sending commands through walker_.does(),
 * whose result tells whether to go on. Building and research both call finish() first, to clear
 * their queue, then sort what could grow by rank or price and plan up to three upgrades. City and
 * queues are held by reference, so checks between commands see their present state.
 */
#include "walk/Steward.h"

#include <algorithm>
#include <tuple>

#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/TaskCoreConfig.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace {

namespace Command {
enum Type {
  build = 31020,
  research = 31021,
  collect = 31022,
  makeSoldiers = 31023,
  train = 31031,
  useTrainingCards = 31032,
};
}  // namespace Command

}  // namespace

Steward::Steward(server::GameServer& server, Walker& walker)
    : server_(server), walker_(walker), player_(walker.player()) {}

void Steward::work() {
  walker_.turnTo(Pastime::castle);
  collectOutput();
  walker_.turnTo(Pastime::soldiers);
  makeSoldiers();
  walker_.turnTo(Pastime::castle);
  buildCity();
  // Research is the one job that is left out when turnTo() says no.
  if (walker_.turnTo(Pastime::research)) research();
  walker_.turnTo(Pastime::training);
  train();
}

int Steward::askedFor(int kind) {
  const auto* task = TaskCoreConfig.find(walker_.coreTask());
  if (!task) return 0;
  // Only the first ask of this kind counts. 0 means that there is no such ask, or no core task.
  const auto found = std::ranges::find(task->asks, kind, &Triple::type);
  return found == task->asks.end() ? 0 : found->id;
}

/// The building that has to grow before one of this type can: itself when nothing else is missing.
int Steward::beforeGrowing(int type) {
  for (;;) {
    const int level = server::buildingLevelOf(player_, type);
    // The row of the present level lists what the next one needs. Without a row there is nothing
    // to look up, and the type itself is the answer.
    const auto* row = SlgBuildLvConfig.find(getBuildingLvidByType(type, level));
    if (!row) return type;
    const auto missing = std::ranges::find_if(row->up_need_builds, [this](const Pair& need) {
      return server::buildingLevelOf(player_, static_cast<int>(need.first)) < need.second;
    });
    if (missing == row->up_need_builds.end()) return type;
    // Goes on with the missing building, which may have needs of its own: if A waits for B and B
    // for C, the result is C. This ends only because needs don't run in a circle.
    type = static_cast<int>(missing->first);
  }
}

int Steward::highestOf(int type) {
  int highest = 0;
  int level = 0;
  for (const auto& [id, building] : player_.of<server::HomeCity>().buildings) {
    // Level 0 doesn't count, and among equals the first one stays. The result is 0 if no building
    // of this type has a level.
    if (getBuildingType(id) == type && building.level > level)
      std::tie(highest, level) = std::pair(id, building.level);
  }
  return highest;
}

void Steward::collectOutput() {
  // A copy, so that the loop doesn't depend on what the commands do to the city.
  const auto buildings = player_.of<server::HomeCity>().buildings;
  for (const auto& [id, building] : buildings) {
    if (isProducing(getBuildingType(id)))
      walker_.does(Command::collect, {{"type", getBuildingType(id)}, {"index", id % 10}});
  }
}

/// What the core task asks for comes first, then where companions grow, the castle, the blacksmith and what
/// stands lowest.
void Steward::buildCity() {
  const server::HomeCity& city = player_.of<server::HomeCity>();
  finish(Command::build, city.buildingQueue, {10303, 10302, 10301});
  constexpr std::size_t kPlanned = 3;  // as many as are built until he comes back
  const int asked = askedFor(E_ROLE_ATTR_TYPE::BUILDING);
  const auto isHeldUp = [this](int tid) {
    const AttendantData& companion = *server::findCompanion(player_, tid);
    return companion.level >= server::companionLimitOf(player_);
  };
  const std::vector<int> team = walker_.team();
  std::vector<int> wanted;
  if (asked != 0) wanted.push_back(asked);
  if (std::ranges::any_of(team, isHeldUp)) wanted.push_back(E_BUILDING_TYPE::JULINGTAI);
  for (const int type : {E_BUILDING_TYPE::DONGFU, E_BUILDING_TYPE::TIEJIANGPU}) wanted.push_back(type);
  std::vector<std::pair<int, int>> order;  // rank and building
  // The 100 keeps these behind all that is wanted, whose ranks start at 0. A building at level 2
  // gets 102 and goes before one at level 7 with 107. A wanted building is in the list twice, once
  // with each rank.
  for (const auto& [id, building] : city.buildings) order.emplace_back(100 + building.level, id);
  for (std::size_t i = 0; i < wanted.size(); ++i)
    order.emplace_back(static_cast<int>(i), highestOf(beforeGrowing(wanted[i])));
  std::ranges::sort(order);
  // Only wanted buildings are finished at once; the others have ranks from 100 up and wait in the
  // queue like anybody's.
  if (walker_.purse == Purse::heavy) {
    for (const auto& [rank, id] : order) {
      if (rank < static_cast<int>(wanted.size()))
        walker_.does(Command::build, {{"id", id}, {"opt", E_BUILDING_OPT::UPGRADE_FINISH}});
    }
  }
  for (const auto& [rank, id] : order) {
    // Asked anew for each building, as the queue may have grown with the last command. The count
    // keeps a building that is listed twice from being planned twice.
    if (city.buildingQueue.size() < kPlanned &&
        std::ranges::count(city.buildingQueue, id, &server::Upgrade::id) == 0)
      walker_.does(Command::build, {{"id", id}, {"opt", E_BUILDING_OPT::UPGRADE}});
  }
}

void Steward::train() {
  const std::vector<int> team = walker_.team();
  const auto places = player_.of<server::HomeCity>().training;
  // All places are cleared before any is filled, so that nobody is still training in one place
  // when he is sent to another.
  for (const auto& [place, who] : places) walker_.does(Command::train, {{"id", place}, {"att_tid", 0}});
  for (const auto& [place, who] : places) {
    // Places count from 1 and go round the team: with five companions, place 6 gets (6 - 1) % 5 =
    // 0, the first again. The team must have at least one member.
    const auto next = static_cast<std::size_t>(place - 1) % team.size();
    walker_.does(Command::train, {{"id", place}, {"att_tid", team[next]}});
  }
  constexpr int kCard = 10250;
  if (const std::int64_t cards = player_.has(E_ROLE_ATTR_TYPE::TOOL, kCard); cards > 0) {
    walker_.does(Command::useTrainingCards, {{"att_tid", team.front()}, {"num", cards}});
  }
}

/// A team without soldiers is much weaker. And there is a task for them each day.
void Steward::makeSoldiers() {
  constexpr int kAtOnce = 100;
  const server::HomeCity& city = player_.of<server::HomeCity>();
  const auto made = player_.of<server::Deeds>().today.on(server_.today())[server::Deed::makeSoldiers];
  // One batch for the daily task, whatever the team needs: with 40 made today he still orders 100.
  if (made < kAtOnce) walker_.does(Command::makeSoldiers, {{"num", kAtOnce}});
  std::int64_t needed = 0;
  for (const int tid : walker_.team()) {
    const AttendantData& companion = *server::findCompanion(player_, tid);
    needed += calcSoldierMax(tid, companion.level, companion.breach);
  }
  const auto* task = TaskCoreConfig.find(walker_.coreTask());
  // Worked out once, before the loop. If the core task leads to the soldiers, their number no
  // longer ends the loop, only a refused command does.
  const bool areAskedFor = task && !task->Goto.empty() && task->Goto.front() == Pastime::soldiers;
  while ((city.soldiers < needed || areAskedFor) && walker_.does(Command::makeSoldiers, {{"num", kAtOnce}})) {
  }
}

/// What the core task asks for, and otherwise whatever makes him stronger.
void Steward::research() {
  const server::HomeCity& city = player_.of<server::HomeCity>();
  finish(Command::research, city.technologyQueue, {10306, 10305, 10304});
  std::vector<std::pair<double, int>> order;  // price and technology
  const int asked = askedFor(E_ROLE_ATTR_TYPE::SLG_TECH);
  for (const SlgTechLvConfigRow& row : SlgTechLvConfig.getRows()) {
    // A row's id is the technology times 100 plus the level: 1203 is technology 12 at level 3.
    const auto id = static_cast<int>(row.id / 100);
    // Keeps the row of the level he has now, so each technology comes up once at most, and drops
    // it if it names no price.
    if (row.id % 100 != server::technologyLevelOf(player_, id) || row.up_need_reource.empty()) continue;
    // The price is the amount of the first resource alone, whichever that is. What the core task
    // asks for gets 0 and so sorts to the front.
    order.emplace_back(id == asked ? 0 : row.up_need_reource.front().amount, id);
  }
  std::ranges::sort(order);
  constexpr std::size_t kPlanned = 3;
  for (const auto& [price, id] : order) {
    // A refused command leaves the queue as it was, and the next dearer technology gets its turn.
    if (city.technologyQueue.size() >= kPlanned) return;
    walker_.does(Command::research, {{"id", id}, {"opt", E_BUILDING_OPT::UPGRADE}});
  }
}

/// When its time is over, or nearly so; and sooner with what shortens it: eight hours, one hour, five
/// minutes, or much gold.
void Steward::finish(int command, const std::vector<server::Upgrade>& queue,
                     const std::array<int, 3>& tools) {
  // Runs over a copy, because finished work leaves the very queue that was passed in.
  for (const server::Upgrade& upgrade : std::vector(queue)) {
    const int id = upgrade.id;
    const auto shorten = [&](int type, int what, int amount) {
      const Value cost = Value::record({{"type", type}, {"id", what}, {"num", amount}});
      return walker_.does(command,
                          {{"id", id}, {"opt", E_BUILDING_OPT::SPEED_UP}, {"costs", Value::list({cost})}});
    };
    // Tries the plain finish, then a speed-up without costs, which serves for work that is nearly
    // over.
    const auto isDone = [&] {
      return walker_.does(command, {{"id", id}, {"opt", E_BUILDING_OPT::FINISH}}) ||
             walker_.does(command, {{"id", id}, {"opt", E_BUILDING_OPT::SPEED_UP}});
    };
    for (const int tool : tools) {
      // Asks whether the work is done before it pays with each tool, and moves on to the next
      // smaller one when a payment is refused.
      while (!isDone() && shorten(E_ROLE_ATTR_TYPE::TOOL, tool, 1)) {
      }
    }
    if (walker_.purse == Purse::heavy && upgrade.end > server_.now()) {
      // One piece for each started minute: 150 seconds are cut to 2 minutes, and the 1 makes it 3.
      const auto minutes = static_cast<int>((upgrade.end - server_.now()) / 60) + 1;
      shorten(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, minutes);
    }
  }
}
