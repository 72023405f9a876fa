/*
 * Works out how far a player is with a task by finding its row and applying the rules of its
 * table. progressOf is the way in: it checks that the task has rules, hands the row to the
 * function for its type, and caps the result at the target. Those functions either look at what
 * the player has now, often through heldOf, or read a counter of Deeds, the day's for daily tasks
 * and the lasting one elsewhere. An empty result means that the task can't be counted, which
 * differs from a progress of 0.
 */
#include "server/TaskGoals.h"

#include <algorithm>
#include <map>
#include <set>
#include <vector>

#include "config/BaseTalismanConfig.h"
#include "config/Products.h"
#include "config/TaskAchConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TaskDailyConfig.h"
#include "config/TaskMainConfig.h"
#include "config/TaskWorldAreaConfig.h"
#include "config/WorldMonsterConfig.h"
#include "rules/TaskRules.h"
#include "server/Attainments.h"
#include "server/Cards.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/DevilTown.h"
#include "server/Equipment.h"
#include "server/EventRecords.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "server/TowerClimb.h"
#include "server/world/Encounters.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "types/TaskType.h"

namespace server {
namespace {

using Goal = std::vector<std::int64_t>;  // the target stands last, and before it what is meant
using Progress = std::optional<std::int64_t>;

/// How much the player has of what a task asks for, an `E_ROLE_ATTR_TYPE` with its subtype.
std::int64_t heldOf(Player& player, int type, int id, const Goal& goal) {
  // A goal of {5, 3} means 5 with a target of 3. A goal of {3} is a target alone, so nothing
  // particular is meant and 0 stands for that.
  const auto meant = goal.size() > 1 ? static_cast<int>(goal.front()) : 0;
  switch (type) {
    case E_ROLE_ATTR_TYPE::BUILDING:
      return buildingLevelOf(player, meant);
    case E_ROLE_ATTR_TYPE::SLG_TECH:
      return technologyLevelOf(player, meant);
    case E_ROLE_ATTR_TYPE::EQUIP:
      return countEquipment(player, meant);
    case E_ROLE_ATTR_TYPE::TALISMAN:
      return talismansOf(player, meant);
    case E_ROLE_ATTR_TYPE::TOOL:
      return pelletsOf(player);  // the item is what they are made of
    case E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT:
      // Adding 1 or 0 for each companion counts those who qualify. With a goal of {20, 3},
      // companions of levels 18, 20 and 25 give 2 of 3.
      return sumOfCompanions(player, [=](const AttendantData& each) { return each.level >= meant ? 1 : 0; });
    case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
      return sumOfCompanions(player, [=](const AttendantData& each) { return each.breach >= meant ? 1 : 0; });
    default:
      break;
  }
  const std::int64_t held = player.has(type, id);
  // This attribute is a yes-or-no question, not an amount: with 4 meant, holding 5 gives 1 and
  // holding 3 gives 0. All else that gets here returns the plain amount.
  return type == E_ROLE_ATTR_TYPE::PLAYER && id == E_BASE_ATTR::DH_ID ? std::int64_t{held >= meant} : held;
}

// --- by what the tables say of each group ---

/// By the column `event`.
Progress progressOfDaily(Player& player, const TaskDailyConfigRow& row, std::int64_t today) {
  static const std::map<std::int64_t, Deed> deeds{{1, Deed::winStage},
                                                  {2, Deed::quickFight},
                                                  {3, Deed::winHardStage},
                                                  {4, Deed::enterDevilTown},
                                                  {5, Deed::challengeSixWays},
                                                  {6, Deed::huntBounty},
                                                  {7, Deed::enterGhostTower},
                                                  {8, Deed::sweepTower},
                                                  {9, Deed::raiseCompanion},
                                                  {10, Deed::fightBoss},
                                                  {57, Deed::speak},
                                                  {58, Deed::recruit},
                                                  {60, Deed::refine},
                                                  {61, Deed::pray},
                                                  {62, Deed::fightOnLadder},
                                                  {63, Deed::fightInRankArena},
                                                  {64, Deed::giveSpirit},
                                                  {66, Deed::travel},
                                                  {67, Deed::strengthenTalisman},
                                                  {68, Deed::climbLingshan},
                                                  {77, Deed::washPellet},
                                                  {117, Deed::collectOutput},
                                                  {118, Deed::build},
                                                  {119, Deed::research},
                                                  {120, Deed::makeSoldiers},
                                                  {121, Deed::train},
                                                  {122, Deed::huntOnMap},
                                                  {123, Deed::gatherOnMap},
                                                  {65, Deed::donate}};
  // Cards and the VIP level are states rather than deeds, so both are settled before the map is
  // searched.
  if (row.event == kCardEvent) {
    const bool isMonth = row.type == E_PRODUCT_TYPE::MONTH_CARD;
    // The cast gives both branches the common type Card, so the reference binds to the player's
    // own card. Any row type other than the month card is taken for the week card.
    const Card& card = isMonth ? static_cast<const Card&>(player.of<MonthCard>()) : player.of<WeekCard>();
    return card.isActiveOn(today) ? 1 : 0;
  }
  constexpr std::int64_t kForVips = 14;
  if (row.event == kForVips) {
    const std::int64_t target = row.value.back();
    // All or nothing, so that a lower level doesn't show as partial progress. With a target of 5,
    // level 4 gives 0, and level 7 gives 5.
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) >= target ? target : 0;
  }
  const auto found = deeds.find(row.event);
  // Empty rather than 0: the caller can tell an event that isn't counted from one that the player
  // hasn't begun.
  if (found == deeds.end()) return {};
  return player.of<Deeds>().today.on(today)[found->second];
}

std::int64_t progressOfMain(Player& player, const TaskMainConfigRow& row) {
  constexpr std::int64_t kBuilding = 116;
  // Every event but the building one is measured by the stage. The id of 0 is unused here, because
  // heldOf takes the building from the row's values.
  return row.event == kBuilding ? heldOf(player, E_ROLE_ATTR_TYPE::BUILDING, 0, row.value) : stageOf(player);
}

std::int64_t gatheredOf(Player& player) {
  std::int64_t all = 0;
  // Relies on the resources being numbered without gaps from SPRING to CRYSTAL, and on gatheringOf
  // knowing each of them. A resource added outside this range would be left out of the sum.
  for (int resource = E_BUILDING_SOURCE::SPRING; resource <= E_BUILDING_SOURCE::CRYSTAL; ++resource) {
    all += player.of<Deeds>().ever[gatheringOf(resource)];
  }
  return all;
}

/// What players have, by the lines of achievements that ask for it.
const std::map<std::int64_t, std::int64_t (*)(Player&)> kHeldByLine{
    {2, [](Player& player) { return powerOf(player); }},
    {3, [](Player& player) { return stageOf(player); }},
    {4, [](Player& player) { return std::int64_t{buildingLevelOf(player, E_BUILDING_TYPE::DONGFU)}; }},
    {5, [](Player& player) { return sumOfCompanions(player, [](const AttendantData&) { return 1; }); }},
    {6, [](Player& player) { return sumOfCompanions(player, [](const auto& each) { return each.level; }); }},
    {7, [](Player& player) { return sumOfCompanions(player, [](const auto& each) { return each.star; }); }},
    {8, pelletsOf},
    {9, [](Player& player) { return talismansOf(player, 0); }},
    {10, [](Player& player) { return std::int64_t{refinementOf(player)}; }},
    {11, [](Player& player) { return learnedOf(player, false); }},
    {12, [](Player& player) { return learnedOf(player, true); }},
    {15, gatheredOf},
    {20, [](Player& player) { return friendsOf(player); }},
    {21, [](Player& player) { return std::int64_t{player.of<TowerClimbs>().ancientTower.passed}; }},
    {22, [](Player& player) { return std::int64_t{player.of<TowerClimbs>().treasureCaves.passed}; }},
};

constexpr std::int64_t kWeakest = 1;  // the grade of the monsters that tasks mean by their level alone

/// Whether he has beaten a monster of this grade, at this level or above.
std::int64_t hasHunted(Player& player, std::int64_t level, std::int64_t grade) {
  // The grade must match exactly while the level may be higher. For level 10 and grade 1, a beaten
  // monster of level 12 and grade 1 gives 1, but one of level 12 and grade 2 doesn't count.
  // Monsters that the table doesn't list are passed over.
  return std::int64_t{std::ranges::any_of(player.of<Hunts>().killed, [=](int monster) {
    const auto* row = WorldMonsterConfig.find(monster);
    return row && row->subtype == grade && row->lv >= level;
  })};
}

/// By the column `name`, which tells what all of a line ask for.
Progress progressOfAchievement(Player& player, const TaskAchConfigRow& row) {
  // These name something, and ask for it once.
  constexpr std::int64_t kPlace = 17;  // in the rank arena
  constexpr std::int64_t kHall = 24;   // of the devil town
  constexpr std::int64_t kMonster = 56;
  if (row.name == kPlace) {
    const int best = player.of<EventRecords>().arenaPlace;
    // A smaller place is better, and 0 stands for none yet, hence the first test. If place 100 is
    // asked for, a best of 37 gives 1, while 0 and 150 both give 0.
    return std::int64_t{best > 0 && best <= row.value.front()};
  }
  if (row.name == kMonster) return hasHunted(player, row.value.front(), kWeakest);
  if (row.name == kHall) {
    // Asks for exactly this hall, whereas progressInDevilTown takes the furthest one.
    return player.of<DevilTownHalls>().cleared.contains(static_cast<int>(row.value.front())) ? 1 : 0;
  }
  // These lines count what was done over all time. No key here is also in kHeldByLine, so the
  // order of the two lookups doesn't decide anything; a line put into both would be answered by
  // kHeldByLine.
  static const std::map<std::int64_t, Deed> deeds{
      {1, Deed::logIn},   {13, Deed::makeSoldiers}, {14, Deed::huntOnMap},      {18, Deed::recruit},
      {51, Deed::pray},   {52, Deed::quickFight},   {53, Deed::raiseCompanion}, {54, Deed::washPellet},
      {55, Deed::train},  {57, Deed::winHardStage}, {58, Deed::winSixWays},     {59, Deed::doDailyTask},
      {62, Deed::build},  {16, Deed::winOnLadder},  {19, Deed::travel},         {23, Deed::enterGhostTower},
      {60, Deed::donate}, {61, Deed::fightOnLadder}};
  // Computed anew from the player's present state at each call, so nothing has to be recorded when
  // that state changes.
  if (const auto state = kHeldByLine.find(row.name); state != kHeldByLine.end()) return state->second(player);
  const auto deed = deeds.find(row.name);
  if (deed == deeds.end()) return {};
  return player.of<Deeds>().ever[deed->second];
}

/// The last hall that he has cleared, in their order. For the first it is enough to have been there.
std::int64_t progressInDevilTown(Player& player) {
  const DevilTownHalls& halls = player.of<DevilTownHalls>();
  // The set is ordered, so this is the first cleared hall at or above kTrainingHall, and the one
  // before it is the highest below. Training halls thus never count as progress here.
  const auto end = halls.cleared.lower_bound(kTrainingHall);
  // At the beginning there is no lower hall, and stepping back from there would be undefined. With
  // halls 1, 2 and 3 cleared below the limit, the result is 3.
  if (end != halls.cleared.begin()) return *std::prev(end);
  return halls.entered.empty() ? 0 : 1;
}

/// What can be looked up stands in `asks`; all else is told by the place that the task leads to.
Progress progressOfCore(Player& player, const TaskCoreConfigRow& row) {
  static const std::map<std::int64_t, Deed> deeds{
      {21, Deed::travel},           {22, Deed::fightOnLadder},  {27, Deed::winHardStage},
      {28, Deed::collectLeaves},    {58, Deed::quickFight},     {65, Deed::fightInTower},
      {66, Deed::challengeSixWays}, {67, Deed::huntBounty},     {84, Deed::fightBoss},
      {86, Deed::enterGhostTower},  {98, Deed::climbLingshan},  {90, Deed::doDaoHangTask},
      {92, Deed::fightInCaves},     {94, Deed::buyFromPeddler}, {1006, Deed::recruit},
      {1010, Deed::collectSpring},  {1017, Deed::makeSoldiers}, {1036, Deed::train}};
  constexpr std::int64_t kTrainingCard = 100033;  // leads to the same place as the training itself
  constexpr std::int64_t kFullSet = 101370;
  constexpr std::int64_t kLeagueArt = 100565;  // leads to the same place as joining a league
  constexpr std::int64_t kGodEquipment = 1038;
  constexpr std::int64_t kFirstVisit = 100150;  // others send him to the same map for something
  constexpr std::int64_t kMonsters = 1020;
  // The tasks known by their id come before the general rules. Judged by its place alone, this one
  // would share the counter of the training itself.
  if (row.id == kTrainingCard) return player.of<Deeds>().ever[Deed::useTrainingCard];
  if (row.id == kFullSet) return talismanPlacesOf(player);
  if (row.id == kLeagueArt) {
    const auto isLearned = [](const auto& skill) { return skill.second > 0; };
    // A skill may be listed at 0, which isn't learned yet, so the presence of an entry isn't
    // enough.
    return std::int64_t{std::ranges::any_of(player.of<Membership>().skills, isLearned)};
  }
  // Has to come before the test for the map below, which would take the row's first value for a
  // resource and count gathering instead.
  if (row.id == kFirstVisit) return player.of<Deeds>().ever[Deed::visitWorld];
  // Only the first entry of `asks` is looked at, and it goes before the place. The row's values
  // still say what is meant, as heldOf reads them.
  if (!row.asks.empty()) return heldOf(player, row.asks.front().type, row.asks.front().id, row.value);
  // A task that leads nowhere gets 0, which isn't a key of the map above.
  const std::int64_t place = row.Goto.empty() ? 0 : row.Goto.front();
  if (place == E_SYSTEM_TYPE::DEVIL_TOWN) return progressInDevilTown(player);
  if (place == kGodEquipment) return countGodEquipment(player);
  // A league id of 0 means that he is in none, so this gives 1 for a member and 0 for others.
  if (place == E_SYSTEM_TYPE::LEAGUE) return std::int64_t{player.league != 0};
  if (place == kMonsters) return hasHunted(player, row.value.front(), kWeakest);
  // The row's first value names the resource here, so each such task has the counter of its own
  // resource.
  if (place == E_SYSTEM_TYPE::SLG_MAP) return player.of<Deeds>().ever[gatheringOf(row.value.front())];
  const auto found = deeds.find(place);
  if (found == deeds.end()) return {};
  return player.of<Deeds>().ever[found->second];
}

Progress progressOfArea(Player& player, const TaskWorldAreaConfigRow& row) {
  using namespace E_ROLE_ATTR_TYPE;
  constexpr std::size_t kHunt = 3;  // {level, grade, how many}
  // The number of values tells a hunt from the rest, before the place is looked at. {10, 2, 1}
  // asks for a monster of grade 2 at level 10 or above, and the answer is 1 or 0.
  if (row.value.size() == kHunt) return hasHunted(player, row.value[0], row.value[1]);
  // Each place stands for a type and an id to hand to heldOf. Equipment and buildings have 0 as
  // their id, since heldOf ignores it for them and goes by the row's values.
  static const std::map<std::int64_t, std::pair<int, int>> held{{7, {PLAYER, E_BASE_ATTR::POWER}},
                                                                {12, {PLAYER, E_ROLE_ATTR::DUP_PROCESS}},
                                                                {53, {PLAYER, E_BASE_ATTR::DH_ID}},
                                                                {91, {EQUIP, 0}},
                                                                {1007, {BUILDING, 0}}};
  const auto found = held.find(row.Goto.empty() ? 0 : row.Goto.front());
  // A place without an entry, or a row without a place, has no progress at all rather than 0.
  if (found == held.end()) return {};
  return heldOf(player, found->second.first, found->second.second, row.value);
}

/// The first pieces lie on the world map. Whoever has none isn't asked to wear or refine them.
bool lacksEquipment(Player& player, int type, const TaskRules& rules) {
  const bool asksForSome = !rules.jump.empty() && rules.jump.front() == E_SYSTEM_ID::ATTENDANT_EQUIP;
  // True makes progressOf return nothing. Tasks of the world area are exempt, so that a player
  // without equipment can still follow them to his first piece.
  return asksForSome && type != TaskType::WorldArea && !hasEquipment(player);
}

}  // namespace

std::optional<std::int64_t> progressOf(Player& player, int type, int task, std::int64_t today) {
  const auto rules = findTaskRules(type, task);
  // The order matters, as `rules` may only be dereferenced once it is known to be there. The row
  // lookups below are dereferenced unchecked, so they rely on rules being found only for tasks
  // that their table has.
  if (!rules || lacksEquipment(player, type, *rules)) return {};
  Progress progress;
  switch (type) {
    case TaskType::Main:
      progress = progressOfMain(player, *TaskMainConfig.find(task));
      break;
    case TaskType::Daily:
      progress = progressOfDaily(player, *TaskDailyConfig.find(task), today);
      break;
    case TaskType::Achieve:
      progress = progressOfAchievement(player, *TaskAchConfig.find(task));
      break;
    case TaskType::Core:
      progress = progressOfCore(player, *TaskCoreConfig.find(task));
      break;
    case TaskType::WorldArea:
      progress = progressOfArea(player, *TaskWorldAreaConfig.find(task));
      break;
    default:
      break;
  }
  // Going beyond the target doesn't show: 14 of 10 becomes 10. An empty progress is passed on as
  // it is, since it has no value to compare.
  return progress ? std::min(*progress, rules->target) : progress;
}

}  // namespace server
