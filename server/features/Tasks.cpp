/*
 * Counts what players do, works out from the counts which tasks are open and finished, and hands
 * out the rewards for tasks, activity boxes, achievement levels and world areas. A request that is
 * done is matched against kCounted and adds to the sums in Deeds; progress is read from there
 * whenever the tasks are described. What the client was last told stays in TaskBook, so that just
 * the differences are sent. The same record shows at the end of a day what a player had finished
 * and not taken, so endDay has to run before it is overwritten.
 */
#include <algorithm>
#include <map>
#include <set>
#include <vector>

#include "config/DailyDungeonConfig.h"
#include "config/TaskAchAwardConfig.h"
#include "config/TaskAchConfig.h"
#include "config/TaskActiveAwardConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TaskDailyConfig.h"
#include "config/WorldAreaConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/TaskRules.h"
#include "server/Areas.h"
#include "server/Deeds.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/TaskGoals.h"
#include "server/world/Castles.h"
#include "types/AttrType.h"
#include "types/BoxState.h"
#include "types/ChatType.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "types/TaskType.h"

using engine::Value;

namespace server {
namespace {

/// The groups as the server has them, with their names in the list of all.
const std::map<int, const char*> kGroups{{TaskType::Main, "task_main"},
                                         {TaskType::Daily, "task_daily"},
                                         {TaskType::Achieve, "task_ach"},
                                         {TaskType::Core, "task_core"},
                                         {TaskType::WorldArea, "task_world_area"}};

/// What counts as a deed: a request that has been done, and how often it counts.
struct Counted {
  int command;
  Deed deed;
  // A rule without a function of its own counts one for each request. Zero leaves the sum as it
  // is, and a negative number lowers it, though count doesn't let it fall below zero.
  std::int64_t (*count)(const Value& request, const Value& reply) = [](const Value&, const Value&) {
    return std::int64_t{1};
  };
};
/// Daily dungeons are of two kinds, which share their requests.
template <int kind>
std::int64_t isDungeonOf(const Value& request, const Value&) {
  return DailyDungeonConfig.type(request["id"].toInt()) == kind ? 1 : 0;
}
constexpr int kSixWays = 1;
constexpr int kBounties = 2;

/// Who cancels an order has given none, and to speed one up isn't another.
std::int64_t countOrder(const Value& request, const Value&) {
  // An order that is given and then cancelled adds up to nothing: 3 becomes 4 and then 3 again.
  switch (request["opt"].toInt()) {
    case E_BUILDING_OPT::UPGRADE:
    case E_BUILDING_OPT::UPGRADE_FINISH:
      return 1;
    case E_BUILDING_OPT::CANCEL:
      return -1;
    default:
      return 0;
  }
}

// A command may stand in several rows, and each row that matches counts: one hard_challenge that
// is won adds to winStage and to winHardStage. onDone goes through the whole table, so a new row
// can stand anywhere in it.
const Counted kCounted[] = {
    {Cmd::pray, Deed::pray},
    {Cmd::chat, Deed::speak,
     [](const Value& request, const Value&) {
       return std::int64_t{request["channel"].toInt() == E_CHAT_CHANNEL::CN_WORLD};
     }},
    {Cmd::shop_buy, Deed::buyFromPeddler,
     [](const Value& request, const Value&) {
       constexpr int kPeddler = 3;
       return std::int64_t{request["page"].toInt() == kPeddler};
     }},
    {Cmd::wash_pellet, Deed::washPellet},
    {Cmd::draw, Deed::recruit,
     [](const Value&, const Value& reply) { return std::ssize(reply["luck_award"].items()); }},
    {Cmd::dup_quick, Deed::quickFight},
    {Cmd::dup_challenge, Deed::winStage,
     [](const Value&, const Value& reply) { return reply["res"].toInt(); }},
    {Cmd::hard_challenge, Deed::winStage,
     [](const Value&, const Value& reply) { return reply["res"].toInt(); }},
    {Cmd::hard_challenge, Deed::winHardStage,
     [](const Value&, const Value& reply) { return reply["res"].toInt(); }},
    {Cmd::hard_sweep, Deed::winStage},
    {Cmd::hard_sweep, Deed::winHardStage},
    {Cmd::daily_challenge, Deed::challengeSixWays, isDungeonOf<kSixWays>},
    {Cmd::daily_sweep, Deed::challengeSixWays, isDungeonOf<kSixWays>},
    {Cmd::daily_challenge, Deed::winSixWays,
     [](const Value& request, const Value& reply) {
       // A res of zero or a dungeon of the other kind makes the product zero, so both have to hold
       // for a win to count.
       return reply["res"].toInt() * isDungeonOf<kSixWays>(request, reply);
     }},
    {Cmd::daily_sweep, Deed::winSixWays, isDungeonOf<kSixWays>},
    {Cmd::daily_challenge, Deed::huntBounty, isDungeonOf<kBounties>},
    {Cmd::daily_sweep, Deed::huntBounty, isDungeonOf<kBounties>},
    {Cmd::devil_enter, Deed::enterDevilTown},
    {Cmd::devil_sweep, Deed::enterDevilTown},
    {Cmd::ancient_tower_sweep, Deed::sweepTower},
    {Cmd::ancient_tower_fight, Deed::fightInTower},
    {Cmd::treasure_caves_fight, Deed::fightInCaves},
    {Cmd::ghost_begin, Deed::enterGhostTower},
    {Cmd::ladder_fight, Deed::fightOnLadder},
    {Cmd::ladder_fight, Deed::winOnLadder,
     [](const Value&, const Value& reply) { return reply["res"].toInt(); }},
    {Cmd::arena_fight, Deed::fightInRankArena},
    {Cmd::arena_sweep, Deed::fightInRankArena},
    {Cmd::lingshan_battle, Deed::climbLingshan},
    {Cmd::league_donate, Deed::donate},
    {Cmd::boss_battle, Deed::fightBoss},
    {Cmd::travel_roll, Deed::travel},
    {Cmd::travel_walk, Deed::travel},
    {Cmd::strengthen_talisman, Deed::strengthenTalisman},
    {Cmd::upgrade_building, Deed::build, countOrder},
    {Cmd::upgrade_tech, Deed::research, countOrder},
    {Cmd::collect_output, Deed::collectOutput},
    {Cmd::collect_output, Deed::collectSpring,
     [](const Value& request, const Value&) {
       return std::int64_t{request["type"].toInt() == E_BUILDING_TYPE::SPRING};
     }},
    {Cmd::collect_output, Deed::collectLeaves,
     [](const Value& request, const Value&) {
       return std::int64_t{request["type"].toInt() == E_BUILDING_TYPE::TREE};
     }},
    {Cmd::make_soldiers, Deed::makeSoldiers,
     [](const Value& request, const Value&) { return request["num"].toInt(); }},
    {Cmd::train_companion, Deed::train},
    {Cmd::use_exp_cards, Deed::useTrainingCard},
    {Cmd::world_blocks, Deed::visitWorld},
};

/// What a player has taken, and what his client knows.
struct TaskBook {
  // Set by bookOf once the player's gender isn't 0. Until then tellSoon sends nothing.
  bool hasBegun = false;
  std::map<int, std::set<int>> taken;  // tasks, by group; but for those of the day
  Daily<std::set<int>> takenToday;
  Daily<std::set<int>> boxes;
  std::set<int> levels;
  std::set<int> areas;
  // Groups and commands share the keys of this map, so a group must not have the number of a
  // command that is stored here. endDay also reads from it what a player had left when the day
  // ended.
  std::map<int, Value> told;  // by group, or by the command that tells it
  std::int64_t toldOn = 0;    // the day
};
KEPT(TaskBook, hasBegun, taken, takenToday, boxes, levels, areas, told, toldOn)

/// The tasks. It hears of everything that players do, and counts what tasks ask for.
class Tasks : public Feature {
 public:
  explicit Tasks(GameServer& server) : Feature(server) {
    commands<Tasks>({
        {Cmd::task_list, &Tasks::list},
        {Cmd::submit_task, &Tasks::submit},
        {Cmd::activity_box, &Tasks::takeBox},
        {Cmd::activity_boxes, &Tasks::listBoxes},
        {Cmd::achieve_levels, &Tasks::listLevels},
        {Cmd::achieve_level, &Tasks::takeLevel},
        {Cmd::area_award, &Tasks::takeArea},
        {Cmd::area_awards, &Tasks::listAreas},
    });
    eachMidnight(server, {this, [this] { tellEverybody(); }});
  }

  void enter(Player& player) override {
    // Comes before the list is made, so that the day is already counted in the progress it shows.
    countDay(player);
    player.push(Cmd::task_list, list(player, {}));
  }

  void onAdvance(Player& player) override { tellSoon(player); }

  void onDeed(Player& player, Deed deed, std::int64_t times) override {
    count(player, deed, times);
    tellSoon(player);
  }
  void onDone(Player& player, int command, const Value& request, const Value& reply) override {
    for (const Counted& rule : kCounted) {
      if (rule.command == command) count(player, rule.deed, rule.count(request, reply));
    }
    tellSoon(player);
  }

 private:
  /// He has come, or stayed over midnight.
  void countDay(Player& player) const {
    Deeds& deeds = player.of<Deeds>();
    // The sum of today grows each time, but the one of ever grows once a day: three visits on one
    // day make 3 in today and add 1 to ever.
    if (++deeds.today.on(server_.today())[Deed::logIn] == 1) ++deeds.ever[Deed::logIn];
  }
  void count(Player& player, Deed deed, std::int64_t times = 1) {
    Deeds& deeds = player.of<Deeds>();
    for (auto* const sums : {&deeds.ever, &deeds.today.on(server_.today())}) {
      std::int64_t& sum = (*sums)[deed];
      // If today's sum is 0 and the one of ever is 5, cancelling an order of yesterday leaves 0
      // and 4.
      sum = std::max<std::int64_t>(sum + times, 0);  // the order that he cancels may be of yesterday
    }
  }

  /// The tasks of the day begin anew.
  void tellEverybody() {
    for (const auto& [account, player] : server_.players()) {
      // Done for those who are away as well, so that they get what they left behind. Their new day
      // is counted when they enter.
      endDay(*player);
      if (!player->session) continue;
      countDay(*player);
      player->push(Cmd::task_list, list(*player, {}));
      player->push(Cmd::activity_boxes, listBoxes(*player, {}));
    }
  }

  /// What he had done and not taken follows him, and so do the boxes that it would have filled.
  void endDay(Player& player) const {
    TaskBook& book = player.of<TaskBook>();
    // The day is set and compared in one step, so further calls on the same day return here. The
    // first call has to come before told receives the new day's tasks, or those of the day before
    // would be lost.
    if (std::exchange(book.toldOn, server_.today()) == server_.today()) return;
    // Taking the entries out leaves empty ones behind, so nothing is paid from them a second time.
    const Value tasks = std::exchange(book.told[TaskType::Daily], {});
    const Value boxes = std::exchange(book.told[Cmd::activity_boxes], {});
    std::vector<Triple> left;
    std::int64_t points = 0;
    for (const Value& taken : tasks["sumbit_list"].items()) points += TaskDailyConfig.score(taken.toInt());
    for (const Value& task : tasks["accept_task"].items()) {
      if (task["state"] != Value(TaskState::CanSubmit)) continue;
      // Finished tasks score as if he had submitted them: 40 points from submitted ones and 20
      // from a finished one make 60, which brings him a box of 50 that he hasn't taken, but not
      // one of 80.
      points += TaskDailyConfig.score(task["id"].toInt());
      addTriples(left, TaskDailyConfig.award(task["id"].toInt()));
    }
    for (const Value& box : boxes["info"].items()) {
      const auto* const row = TaskActiveAwardConfig.find(box["id"].toInt());
      if (row && row->score <= points && box["state"] != Value(BoxState::Got)) addTriples(left, row->award);
    }
    sendLeft(player, "昨日的功课", left, server_.now());
  }

  // --- what the player is at ---

  /// Who has come far has taken what lies behind him, but for the last reward of each line.
  TaskBook& bookOf(Player& player) {
    TaskBook& book = player.of<TaskBook>();
    // While the gender is 0 nothing is settled, and the next call tries again.
    if (book.hasBegun || player.gender == 0) return book;
    // Set before the work below, so that a call that comes back here in the meantime gets the book
    // at once and doesn't begin again.
    book.hasBegun = true;
    if (player.isNewcomer) return book;
    for (const int type : {TaskType::Main, TaskType::Core}) takeReached(player, type);
    double points = 0;
    for (const TaskAchConfigRow& row : TaskAchConfig.getRows()) {
      // Reaching an achievement marks the one before it as taken. In a line of A, B and C with B
      // reached and C not, A is marked and B is left for him to take. Of the award of A, just the
      // achievement points are made up for, in the grant below.
      if (row.next_id == 0 || !isReached(player, TaskType::Achieve, static_cast<int>(row.next_id))) continue;
      book.taken[TaskType::Achieve].insert(static_cast<int>(row.id));
      for (const Triple& gain : row.award) points += isAchievePoint(gain) ? gain.amount : 0;
    }
    player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::ACHIEVE, points}});
    for (const TaskAchAwardConfigRow& row : TaskAchAwardConfig.getRows()) {
      const auto* next = TaskAchAwardConfig.find(row.id + 1);
      // With steps at 10, 20 and 30 and 25 points, the first is marked as taken and the second can
      // still be fetched. This relies on ids that follow one another without gaps.
      if (next && static_cast<double>(next->score) <= points) book.levels.insert(static_cast<int>(row.id));
    }
    return book;
  }
  static bool isAchievePoint(const Triple& gain) {
    return gain.type == E_ROLE_ATTR_TYPE::ASSETS && gain.id == E_CURRENCY_ATTR::ACHIEVE;
  }
  /// Of tasks that come one after another.
  void takeReached(Player& player, int type) const {
    const std::vector<int> tasks = taskIdsOf(type);
    std::set<int>& taken = player.of<TaskBook>().taken[type];
    // A task is taken when the next one is reached or can't be judged, and the first next task
    // that fails both ends the walk. Say 2 is reached, 3 is a core task that asks for nothing and
    // 4 isn't reached: 1 and 2 are taken, and 3 stays open. The last task of the list is never
    // taken here.
    for (std::size_t i = 0; i + 1 < tasks.size(); ++i) {
      // What nobody has counted until now is done as well.
      const bool isNextKnown = isReached(player, type, tasks[i + 1]) || !isState(type, tasks[i + 1]);
      if (!isNextKnown) break;
      taken.insert(tasks[i]);
    }
  }
  static bool isState(int type, int task) {
    return type != TaskType::Core || !TaskCoreConfig.asks(task).empty();
  }

  // Tasks of the day live apart from the other groups, so go through here and not through
  // book.taken. The reference leads into the book, and an insert into it marks a task as taken.
  std::set<int>& takenOf(Player& player, int type) const {
    TaskBook& book = player.of<TaskBook>();
    return type == TaskType::Daily ? book.takenToday.on(server_.today()) : book.taken[type];
  }

  bool isReached(Player& player, int type, int task) const {
    const auto rules = findTaskRules(type, task);
    // A task without rules isn't reached, and progress that nobody counts stands as zero.
    return rules && progressOf(player, type, task, server_.today()).value_or(0) >= rules->target;
  }

  /// Main and core tasks come one after another, and so do the achievements of a line. What nobody counts
  /// would never end, so players aren't asked for it.
  std::vector<int> acceptedOf(Player& player, int type) const {
    const bool isSeries = type == TaskType::Main || type == TaskType::Core;
    const std::set<int>& taken = takenOf(player, type);
    std::vector<int> accepted;
    // Skipped tasks don't end a series, but the first accepted one does: with main task 1 taken
    // and 2 not enabled, the list holds just 3, even if 4 is open too.
    for (const int task : taskIdsOf(type)) {
      if (taken.contains(task) || !findTaskRules(type, task)->isEnabled || !isOpen(player, type, task))
        continue;
      // Asks whether there is a count at all, so a task with a progress of zero is still accepted.
      if (!progressOf(player, type, task, server_.today())) continue;
      accepted.push_back(task);
      if (isSeries) break;
    }
    return accepted;
  }
  bool isOpen(Player& player, int type, int task) const {
    if (type == TaskType::Achieve) {
      // The achievement before has to be taken, not merely reached, so the rewards of a line are
      // fetched in order.
      const int before = static_cast<int>(TaskAchConfig.pre_id(task));
      return before == 0 || takenOf(player, type).contains(before);
    }
    if (type != TaskType::Daily) return true;
    const TaskDailyConfigRow& row = *TaskDailyConfig.find(task);
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID) >= row.dh_lv &&
           player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS) >= row.dup &&
           buildingLevelOf(player, E_BUILDING_TYPE::DONGFU) >= row.castle_limit;
  }

  Value describe(Player& player, int type) const {
    Value::List accepted;
    for (const int task : acceptedOf(player, type)) {
      const std::int64_t progress = progressOf(player, type, task, server_.today()).value_or(0);
      const bool isDone = progress >= findTaskRules(type, task)->target;
      // Got stands here for a task that is still short of its target. endDay looks for CanSubmit
      // to find the finished ones.
      accepted.push_back(Value::record(
          {{"id", task}, {"state", isDone ? TaskState::CanSubmit : TaskState::Got}, {"progress", progress}}));
    }
    const std::set<int>& taken = takenOf(player, type);
    return Value::record(
        {{"accept_task", accepted}, {"sumbit_list", Value::List(taken.begin(), taken.end())}});
  }

  // --- what the client is told ---

  Value list(Player& player, const Value&) {
    // Has to come first, because the loop below overwrites the daily tasks that endDay pays from.
    endDay(player);
    TaskBook& book = bookOf(player);
    Value all = Value::record({});
    // What is sent is stored as well, so that tellChanges can pass over groups that are still the
    // same.
    for (const auto& [type, name] : kGroups) all.set(name, book.told[type] = describe(player, type));
    return all;
  }

  /// Once the reply is out that says what has been done.
  void tellSoon(Player& player) {
    // One request may bring several deeds, but a player who is already in the set gets no second
    // call. The insert stands last on purpose: if it came before the other checks, a player could
    // be marked with no call on its way, and nothing would take him out again.
    if (!player.session || !bookOf(player).hasBegun || !toldSoon_.insert(player.id).second) return;
    server_.at(server_.now(), {this, [this, &player] { tellChanges(player); }});
  }
  void tellChanges(Player& player) {
    endDay(player);
    TaskBook& book = player.of<TaskBook>();
    // From here on a new deed can ask for another call.
    toldSoon_.erase(player.id);
    for (const auto& [type, name] : kGroups) {
      Value now = describe(player, type);
      if (now == book.told[type]) continue;
      book.told[type] = now;
      player.push(Cmd::update_task, Value::record({{"type", type}, {"task", now}}));
    }
    tellIfNew(player, Cmd::activity_boxes, listBoxes(player, {}));
    tellIfNew(player, Cmd::achieve_levels, listLevels(player, {}));
    tellIfNew(player, Cmd::area_awards, describeAreas(player));
  }
  static void tellIfNew(Player& player, int command, const Value& now) {
    Value& told = player.of<TaskBook>().told[command];
    if (now == told) return;
    told = now;
    player.push(command, now);
  }

  // --- rewards ---

  Value submit(Player& player, const Value& request) {
    const int type = request["type"].toInt<int>();
    const int task = request["id"].toInt<int>();
    // Called for its effect: it marks the tasks that lie behind him before the accepted ones are
    // worked out.
    bookOf(player);
    if (!kGroups.contains(type)) return code(kFailed);
    const std::vector<int> accepted = acceptedOf(player, type);
    // Being reached isn't enough. A main task further down the series is refused until those
    // before it are out of the way, and so is one that has been taken, since acceptedOf leaves it
    // out.
    if (std::ranges::count(accepted, task) == 0 || !isReached(player, type, task)) return code(kFailed);
    // Marked before the reward is granted, so that the same task can't be accepted again from here
    // on.
    takenOf(player, type).insert(task);
    // Submitting is a deed of its own, which other tasks may ask for.
    if (type == TaskType::Daily) count(player, Deed::doDailyTask);
    if (taskGroupOf(type, task) == TaskType::DaoHang) count(player, Deed::doDaoHangTask);
    player.grant(findTaskRules(type, task)->award, E_SOURCE::TASK);
    return code(0);
  }

  /// Rewards by steps: which have been taken, and how far the player is.
  template <class Table>
  static Value listSteps(const Table& table, const std::set<int>& taken, std::int64_t points) {
    Value::List steps;
    for (const auto& row : table.getRows()) {
      const int id = static_cast<int>(row.id);
      // Taken goes before reached. With 50 points, a step at 30 that was taken is Got, one at 50
      // is CanGet and one at 80 is CantGet.
      const BoxState state = taken.contains(id)    ? BoxState::Got
                             : row.score <= points ? BoxState::CanGet
                                                   : BoxState::CantGet;
      steps.push_back(Value::record({{"id", id}, {"state", state}}));
    }
    return Value::record({{"info", steps}});
  }
  template <class Table>
  Value takeStep(Player& player, const Table& table, std::set<int>& taken, std::int64_t points, int id) {
    const auto* row = table.find(id);
    // The insert comes last, so a step refused for want of points isn't marked as taken. It fails
    // for a step that was taken before, which keeps the reward from being paid twice.
    if (!row || row->score > points || !taken.insert(id).second) return code(kFailed);
    player.grant(row->award, E_SOURCE::TASK);
    return code(0);
  }

  std::int64_t activityOf(Player& player) const {
    std::int64_t score = 0;
    // Summed up anew from the tasks taken today and stored nowhere, so it can't drift away from
    // them.
    for (const int task : takenOf(player, TaskType::Daily)) score += TaskDailyConfig.score(task);
    return score;
  }
  static std::int64_t pointsOf(const Player& player) {
    return player.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::ACHIEVE);
  }

  Value listBoxes(Player& player, const Value&) {
    return listSteps(TaskActiveAwardConfig, player.of<TaskBook>().boxes.on(server_.today()),
                     activityOf(player));
  }
  Value takeBox(Player& player, const Value& request) {
    return takeStep(player, TaskActiveAwardConfig, player.of<TaskBook>().boxes.on(server_.today()),
                    activityOf(player), request["id"].toInt<int>());
  }
  Value listLevels(Player& player, const Value&) {
    return listSteps(TaskAchAwardConfig, bookOf(player).levels, pointsOf(player));
  }
  Value takeLevel(Player& player, const Value& request) {
    return takeStep(player, TaskAchAwardConfig, bookOf(player).levels, pointsOf(player),
                    request["id"].toInt<int>());
  }

  Value listAreas(Player& player, const Value&) { return describeAreas(player); }
  Value takeArea(Player& player, const Value& request) {
    const int area = request["id"].toInt<int>();
    const auto* row = WorldAreaConfig.find(area);
    const auto isDone = [&](std::int64_t id) {
      const int task = static_cast<int>(id);
      // A task that is reached but not submitted is enough for the area's award, while
      // highestAreaOf asks for tasks that were taken.
      return takenOf(player, TaskType::WorldArea).contains(task) ||
             isReached(player, TaskType::WorldArea, task);
    };
    // The test for an empty list is needed because all_of holds for one, and an area without tasks
    // would otherwise pay at once.
    if (!row || row->tasks.empty() || !std::ranges::all_of(row->tasks, isDone)) return code(kFailed);
    if (!player.of<TaskBook>().areas.insert(area).second) return code(kFailed);
    player.grant(row->all_awards, E_SOURCE::TASK);
    // Sent at once and stored in told, so the call that tellSoon sets up doesn't repeat it unless
    // something else has changed.
    tellIfNew(player, Cmd::area_awards, describeAreas(player));
    return code(0);
  }

  // Those for whom a call of tellChanges is on its way. tellSoon puts them in and tellChanges
  // takes them out; it isn't part of what TaskBook keeps.
  std::set<int> toldSoon_;  // players
};

const FeatureEntry<Tasks> tasksEntry;

}  // namespace

int highestAreaOf(Player& player) {
  const std::set<int>& taken = player.of<TaskBook>().taken[TaskType::WorldArea];
  const auto isDone = [&taken](std::int64_t task) { return taken.contains(static_cast<int>(task)); };
  int highest = 1;
  // Climbs one area at a time from 1 and stops at the first that is missing, has no tasks or has
  // one that isn't taken. With the tasks of 2 and 4 taken but not those of 3, the answer is 2.
  while (const auto* next = WorldAreaConfig.find(highest + 1)) {
    if (next->tasks.empty() || !std::ranges::all_of(next->tasks, isDone)) break;
    ++highest;
  }
  return highest;
}

Value describeAreas(Player& player) {
  // Holds the areas whose award was fetched, which may differ from the highest area, as that
  // depends on submitted tasks alone.
  const std::set<int>& awarded = player.of<TaskBook>().areas;
  return Value::record({{"area_now", calcGridAreaIdByKey(Castles::posOf(player))},
                        {"area_max", highestAreaOf(player)},
                        {"area_award_got", Value::List(awarded.begin(), awarded.end())}});
}

}  // namespace server
