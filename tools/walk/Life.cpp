/*
 * Plays one day of a player's life on a clock that it moves itself. liveADay() waits for each
 * visit, and a visit takes the daily round, then fights, then sends the team out. What happens
 * during the fights goes straight into the Day, while note() fills in the rest from the player's
 * state once the last visit is over. lastVictory_ outlives the day, so a wait can span several.
 */
#include "walk/Life.h"

#include <algorithm>

#include "config/ActivityConfig.h"
#include "config/DhConfig.h"
#include "config/DungeonConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TaskDailyConfig.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/scene/Scheduler.h"
#include "rules/OpeningTimes.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/fight/Fight.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "types/TaskType.h"

using engine::Value;

namespace {

constexpr double kMinute = 60;
constexpr double kHour = 60 * kMinute;

// Goes in steps of a minute so that the scheduler can run what falls due on the way. A started
// minute counts in full: 90 seconds move the clock by 120, and zero or less doesn't move it.
void pass(double seconds) {
  for (; seconds > 0; seconds -= kMinute) {
    dynamic_cast<engine::SteppedClock&>(engine::deviceClock()).advance(kMinute);
    engine::realTimeScheduler().startFrame();
    engine::realTimeScheduler().update(kMinute);
  }
}

/// How many fights of a hundred his lineup wins there, if it has this power.
int chanceOf(server::Player& player, int stage, std::int64_t power) {
  if (!DungeonConfig.find(stage)) return 0;  // the road ends
  server::Lineup lineup = server::lineupOf(player);
  lineup.power = power;
  const server::Lineup monsters = server::monstersOf(stage);
  int victories = 0;
  for (std::uint64_t seed = 0; seed < 100; ++seed)
    victories += server::fight(lineup, monsters, seed)["result"] == 1 ? 1 : 0;
  return victories;
}

}  // namespace

Life::Life(server::GameServer& server, const char* account, Purse purse)
    : server_(server), walker_(server, account, purse), round_(server, walker_), lastVictory_(server.now()) {}

Day Life::liveADay() {
  constexpr int kVisits[] = {9, 12, 15, 18, 21};
  // Days begin eight hours before those of UTC: day 1 starts at 86400 - 28800 = 57600 seconds. It
  // is worked out before the visits, since they move the clock.
  const double midnight = static_cast<double>(server_.today()) * 24 * kHour - 8 * kHour;
  Day day;
  for (const int hour : kVisits) {
    waitUntil(midnight + hour * kHour);
    visit(day);
  }
  // Has to come before the wait for midnight, or the opening day would already be the next one.
  note(day);
  waitUntil(midnight + 24 * kHour);
  return day;
}

void Life::waitUntil(double time) { pass(time - server_.now()); }

void Life::visit(Day& day) {
  round_.go();
  fightOn(day);
  walker_.prepare();
  round_.march();
  round_.end();
}

/// Until he has lost too often, or is too tired.
void Life::fightOn(Day& day) {
  constexpr int kPatience = 3;
  constexpr int kInARow = 4;  // victories, before he looks what else there is
  int victories = 0;
  for (int losses = 0; losses < kPatience;) {
    // True at the start, after every fourth victory in a row and after each loss, which sets the
    // count back to 0. Losses themselves add up over the whole visit.
    if (victories % kInARow == 0) {
      walker_.prepare();
      round_.march();
    }
    pass(kMinute);
    const Walker::Fight fight = walker_.fightNext();
    if (fight == Walker::Fight::refused) return;
    // Taken before lastVictory_ moves on, so that a victory too counts the time that led up to it.
    const double waited = server_.now() - lastVictory_;
    if (waited > day.longestWait) {
      day.longestWait = waited;
      // After a victory beaten() is the stage just fought, after a defeat the one before it: with
      // 12 beaten, a lost fight was for 13.
      day.hardest = walker_.beaten() + (fight == Walker::Fight::won ? 0 : 1);
    }
    if (fight == Walker::Fight::won) {
      lastVictory_ = server_.now();
      ++day.victories;
      ++victories;
    } else {
      victories = 0;
      ++losses;
      ++day.defeats;
    }
  }
}

void Life::note(Day& day) {
  server::Player& player = walker_.player();
  const auto heldOf = [&player](int attribute) { return player.has(E_ROLE_ATTR_TYPE::PLAYER, attribute); };
  day.stage = walker_.beaten();
  day.yuan = round_.yuan();
  day.power = heldOf(E_BASE_ATTR::POWER);
  day.askedPower = std::max(DungeonConfig.commend_power(day.stage + 1), DungeonConfig.power(day.stage + 1));
  day.castle = server::buildingLevelOf(player, E_BUILDING_TYPE::DONGFU);
  day.rank = DhConfig.name(heldOf(E_BASE_ATTR::DH_ID));
  for (const auto& [tid, companion] : player.of<server::Companions>().owned)
    day.level = std::max(day.level, companion.level);
  // Fights with his own lineup but the recommended power, so it tells how fair the recommendation
  // is, not how he would do today.
  day.chance = chanceOf(player, day.stage + 1, day.askedPower);
  day.news = walker_.takeNews();
  for (const ActivityConfigRow& activity : ActivityConfig.getRows()) {
    if (activity.time_type == E_TIME_TYPE::SERVER_DAYS && activity.start_time == server_.openDay())
      day.events.push_back(activity.name);
  }
  const Value tasks = walker_.ask(21000);
  for (const Value& task : tasks["task_daily"]["accept_task"].items()) {
    const TaskDailyConfigRow& row = *TaskDailyConfig.find(task["id"].toInt());
    const bool isForPayers = row.vip_lv > 0 || row.type != 1;
    if (!isForPayers && task["state"].toInt() != TaskState::CanSubmit) day.left.push_back(row.name);
  }
  day.asked = TaskCoreConfig.name(walker_.coreTask());
  day.obstacles = walker_.obstacles();
  // Empties the day's sums, so note() may run only once a day.
  day.money = walker_.ledger().closeDay();
}
