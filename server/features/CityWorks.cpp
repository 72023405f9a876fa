/*
 * Raises buildings and technologies level by level through two queues that share one course, with
 * a Works record supplying what differs. order hands a request to carryOut, which adds an upgrade
 * or, through change, cancels, finishes or shortens a queued one; after success it lets waiting
 * ones begin and sends the queue. An upgrade whose end is 0 waits, and one that has begun carries
 * its end time. The agenda calls letNextBegin when that time is over, but the level rises in
 * raise, which takes a request from the player.
 */
#include <algorithm>
#include <cmath>

#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CityPrices.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace server {
namespace {

/// What the next level of a building or technology takes.
struct Step {
  bool isOpen = false;  // there is one, and all that must come before it is there
  std::vector<Triple> cost;
  double duration = 0;
};

/// One of the city's two queues, with what differs between them.
struct Works {
  std::vector<Upgrade> HomeCity::*queue;
  int push;
  Value (*describe)(const HomeCity& city);
  const char* places;  // beside the first: a field of the player's allowances, as the next one
  const char* freeTime;
  int tools;  // a key of `SystemParamConfig`: what speeds it up, and by how many minutes
  Step (*nextStep)(Player& player, int id);
  // Gives a reference so that raise can count up in place; a technology not yet known is entered
  // at 0 first.
  int& (*level)(HomeCity& city, int id);
};

bool hasBuildings(Player& player, const std::vector<Pair>& needed) {
  return std::ranges::all_of(needed, [&](const Pair& building) {
    return buildingLevelOf(player, static_cast<int>(building.first)) >= building.second;
  });
}

int levelOf(const std::map<int, int>& technologies, std::int64_t id) {
  const auto found = technologies.find(static_cast<int>(id));
  return found == technologies.end() ? 0 : found->second;
}

Step nextBuildingStep(Player& player, int id) {
  const auto& buildings = player.of<HomeCity>().buildings;
  const auto found = buildings.find(id);
  if (found == buildings.end() || found->second.level >= BuildingMaxLevel) return {};
  // The row of the present level holds what the step to the next one needs.
  const auto* row = SlgBuildLvConfig.find(getBuildingLvidByType(getBuildingType(id), found->second.level));
  if (!row) return {};
  constexpr double kWhole = 10000;
  // The bonus counts in ten-thousandths: 2500 gives 10000 / 12500, so 0.8 of the time.
  const double factor = kWhole / (kWhole + describeAllowances(player)["build_speed"].toReal());
  return {hasBuildings(player, row->up_need_builds), row->up_need_reource,
          getBuildingTime(static_cast<int>(row->id), factor)};
}

Step nextTechnologyStep(Player& player, int id) {
  const auto& technologies = player.of<HomeCity>().technologies;
  const int level = levelOf(technologies, id);
  const auto* row = SlgTechLvConfig.find(getTechLvid(id, level));
  // A row for the present level isn't enough: without one for the next, the technology is at its
  // top.
  if (!row || !SlgTechLvConfig.find(getTechLvid(id, level + 1))) return {};
  const bool isPrepared = std::ranges::all_of(row->up_need_tech, [&](const Pair& technology) {
    return levelOf(technologies, technology.first) >= technology.second;
  });
  return {isPrepared && hasBuildings(player, row->up_need_builds), row->up_need_reource,
          static_cast<double>(row->need_time)};
}

// Agenda entries refer to this and to kResearch after a request is over, and carryOut compares
// addresses, so pass both by reference and don't copy them.
const Works kBuilding{
    .queue = &HomeCity::buildingQueue,
    .push = Cmd::building_queue,
    .describe = describeBuildings,
    .places = "build_queue",
    .freeTime = "build_free",
    .tools = 104,
    .nextStep = nextBuildingStep,
    .level = [](HomeCity& city, int id) -> int& { return city.buildings[id].level; },
};
const Works kResearch{
    .queue = &HomeCity::technologyQueue,
    .push = Cmd::tech_queue,
    .describe = describeTechnologies,
    .places = "tech_queue",
    .freeTime = "tech_free",
    .tools = 105,
    .nextStep = nextTechnologyStep,
    .level = [](HomeCity& city, int id) -> int& { return city.technologies[id]; },
};

/// Builds the players' home cities up, and lets them research technologies.
class CityWorks : public Feature {
 public:
  explicit CityWorks(GameServer& server) : Feature(server) {
    commands<CityWorks>({{Cmd::building_queue, &CityWorks::tellBuildings},
                         {Cmd::tech_queue, &CityWorks::tellTechnologies},
                         {Cmd::upgrade_building, &CityWorks::build},
                         {Cmd::upgrade_tech, &CityWorks::research}});
  }

  /// Who has come far is always at work on something.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    constexpr double kHour = 3600;
    const double now = server_.now();
    // The fields are id, end and duration: two of the five hours are already over, and below one
    // of two.
    player.of<HomeCity>().buildingQueue = {{42, now + 3 * kHour, 5 * kHour}};
    player.of<HomeCity>().technologyQueue = {{104, now + kHour, 2 * kHour}};
  }

  void onStart() override {
    for (const auto& [account, player] : server_.players()) {
      for (const Works* works : {&kBuilding, &kResearch}) {
        for (const Upgrade& upgrade : (*player).of<HomeCity>().*works->queue) {
          if (upgrade.end > 0) followUp(*player, *works, upgrade.end);
        }
      }
    }
  }

 private:
  Value tellBuildings(Player& player, const Value&) { return describeBuildings(player.of<HomeCity>()); }
  Value tellTechnologies(Player& player, const Value&) { return describeTechnologies(player.of<HomeCity>()); }
  Value build(Player& player, const Value& request) { return code(order(player, kBuilding, request)); }
  Value research(Player& player, const Value& request) { return code(order(player, kResearch, request)); }

  /// The queue, and the new level if there is one, are with the client before the reply.
  int order(Player& player, const Works& works, const Value& request) {
    const int result = carryOut(player, works, request);
    if (result == 0) {
      // Comes before the push, so that the client sees a freshly queued upgrade already running if
      // it found a place.
      letNextBegin(player, works);
      player.push(works.push, works.describe(player.of<HomeCity>()));
    }
    return result;
  }

  int carryOut(Player& player, const Works& works, const Value& request) {
    const int id = request["id"].toInt<int>();
    auto& queue = player.of<HomeCity>().*works.queue;
    const auto found = std::ranges::find(queue, id, &Upgrade::id);
    // An id that is queued doesn't get a second entry, as new ones are added further down, after
    // this return.
    if (found != queue.end()) return change(player, works, *found, request);

    const Step step = works.nextStep(player, id);
    if (!step.isOpen) return kFailed;
    if (request["opt"].toInt() == E_BUILDING_OPT::UPGRADE) {
      if (queue.size() >= BuildingQueueMax) return kFailed;
      if (const int missing = player.spend(step.cost)) return missing;
      // Paid for when it is queued, not when it begins. The end of 0 makes it wait until order
      // calls letNextBegin.
      queue.push_back({id, 0, step.duration});
      return 0;
    }
    if (request["opt"].toInt() != E_BUILDING_OPT::UPGRADE_FINISH || &works != &kBuilding) return kFailed;
    if (const int missing = player.spend(priceAtOnce(player, step))) return missing;
    raise(player, works, id);
    return 0;
  }

  /// For one that is in the queue.
  int change(Player& player, const Works& works, Upgrade& upgrade, const Value& request) {
    constexpr double kSecond = 1;  // by which clients are early
    const double left = upgrade.end - server_.now();
    const bool isRunning = upgrade.end > 0;
    switch (request["opt"].toInt()) {
      case E_BUILDING_OPT::CANCEL:
        // For a waiting one left is far below 0 too, so isRunning has to be asked first; a waiting
        // one can be cancelled.
        if (isRunning && left <= 0) return kFailed;
        // Gives back the whole cost, read again from the tables for the level, which hasn't
        // changed yet. It must come before the erasure, after which upgrade may no longer be used.
        player.grant(works.nextStep(player, upgrade.id).cost);
        leaveQueue(player, works, upgrade.id);
        return 0;
      case E_BUILDING_OPT::FINISH:
        if (!isRunning || left > kSecond) return kFailed;
        break;
      case E_BUILDING_OPT::SPEED_UP: {
        if (!isRunning) return kFailed;
        if (request["costs"].size() > 0) return speedUp(player, works, upgrade, request["costs"]);
        // Without costs this finishes for free: with an allowance of 300 seconds, 240 left will do
        // and 400 won't.
        if (left > describeAllowances(player)[works.freeTime].toReal()) return kFailed;
        break;
      }
      default:
        return kFailed;
    }
    raise(player, works, upgrade.id);
    return 0;
  }

  int speedUp(Player& player, const Works& works, Upgrade& upgrade, const Value& costs) {
    std::vector<Triple> price;
    double saved = 0;
    for (const Value& cost : costs.items()) {
      const Triple paid{cost["type"].toInt<int>(), cost["id"].toInt<int>(), cost["num"].toReal()};
      const double each = secondsFor(works, paid);
      // One unfit entry refuses the whole request before anything is spent. A negative number
      // would lengthen the upgrade.
      if (each <= 0 || paid.amount <= 0) return kFailed;
      // Three tools of five minutes save 900 seconds; what goes beyond the end is lost.
      saved += each * paid.amount;
      price.push_back(paid);
    }
    if (const int missing = player.spend(price)) return missing;
    upgrade.end -= saved;
    if (upgrade.end <= server_.now()) {
      raise(player, works, upgrade.id);
    } else {
      // The entry for the old end isn't taken back here; when it comes up, letNextBegin looks at
      // the queue afresh and begins no more than there are places for.
      followUp(player, works, upgrade.end);
    }
    return 0;
  }

  /// By how much one of it shortens an upgrade; 0 when it doesn't.
  static double secondsFor(const Works& works, const Triple& cost) {
    using namespace E_CURRENCY_ATTR;
    constexpr double kMinute = 60;
    if (cost.type == E_ROLE_ATTR_TYPE::ASSETS) {
      const bool isMoney = cost.id == GOLD || cost.id == DIAMOND || cost.id == GOLD_AND_DIAMOND;
      // Seconds for one unit of money, whereas the tools below are listed in minutes.
      return isMoney ? SystemParamConfig.value(103).toReal() : 0;
    }
    for (const Value& tool : SystemParamConfig.value(works.tools).items()) {
      if (cost.type == E_ROLE_ATTR_TYPE::TOOL && cost.id == tool[0].toInt())
        return tool[1].toReal() * kMinute;
    }
    return 0;
  }

  /// The resources that he has, and money for those that he lacks and for the time.
  static std::vector<Triple> priceAtOnce(Player& player, const Step& step) {
    const double free = describeAllowances(player)["build_free"].toReal();
    std::vector<Triple> price;
    std::vector<Triple> missing;
    for (const Triple& cost : step.cost) {
      // With 100 needed and 70 held, he pays 70, and the other 30 are turned into money.
      const double held = std::min(static_cast<double>(player.has(cost.type, cost.id)), cost.amount);
      price.push_back({cost.type, cost.id, held});
      missing.push_back({cost.type, cost.id, cost.amount - held});
    }
    price.push_back(getPriceOfTime(step.duration - free));
    // Goes onto the entry for the time, pushed just before, so one item holds both sums.
    price.back().amount += static_cast<double>(getUpgradeResDiamondCost(missing));
    return price;
  }

  static void leaveQueue(Player& player, const Works& works, int id) {
    std::erase_if(player.of<HomeCity>().*works.queue, [id](const Upgrade& each) { return each.id == id; });
  }

  /// A new level may change all that the city yields and allows.
  void raise(Player& player, const Works& works, int id) {
    auto& city = player.of<HomeCity>();
    leaveQueue(player, works, id);
    // Has to precede the new level, or the time that is past would be reckoned at the new one.
    settleOutput(player, server_.now());
    ++works.level(city, id);
    addUnlocked(player, 1, server_.now());
    player.push(Cmd::prosperity, describeProsperity(city));
    player.push(Cmd::slg_params, describeAllowances(player));
    player.push(Cmd::convergers, Value::record({{"conveger", listTraining(city)}}));
    // order sends the queue of works itself, so after research the buildings need a push of their
    // own.
    if (works.push != Cmd::building_queue) player.push(Cmd::building_queue, describeBuildings(city));
  }

  /// One whose time is over needs no place any more, though the player has yet to finish it.
  void letNextBegin(Player& player, const Works& works) {
    auto& queue = player.of<HomeCity>().*works.queue;
    const double now = server_.now();
    const std::int64_t places = 1 + describeAllowances(player)[works.places].toInt();
    std::int64_t running =
        std::ranges::count_if(queue, [now](const Upgrade& each) { return each.end > now; });
    // Goes in the order of the queue. With two places, one upgrade finished, one running and two
    // waiting, the first that waits begins and the second stays at 0.
    for (Upgrade& upgrade : queue) {
      if (upgrade.end > 0 || running >= places) continue;
      upgrade.end = now + upgrade.duration;
      ++running;
      followUp(player, works, upgrade.end);
    }
  }

  void followUp(Player& player, const Works& works, double end) {
    // Player and works are held by reference and must outlive the entry. An upgrade that begins
    // arranges the next call this way, so the queue moves on without requests.
    server_.world.agenda.at(end, {&player, [this, &player, &works] { letNextBegin(player, works); }});
  }
};

const FeatureEntry<CityWorks> cityWorksEntry;

}  // namespace
}  // namespace server
