/*
 * Boils a player's state down to single numbers that others can hold against a target. The small
 * functions each read one part of the player, such as his companions, talismans or technologies.
 * `countOf` stands above them: from the number of an event it picks either such a present amount
 * or the lifetime counter of a deed. No target is compared here.
 */
#include "server/Attainments.h"

#include <algorithm>
#include <map>
#include <set>

#include "config/BaseTalismanConfig.h"
#include "config/DhConfig.h"
#include "server/Deeds.h"
#include "server/Equipment.h"
#include "server/HomeCity.h"
#include "server/Talismans.h"
#include "server/TowerClimb.h"
#include "types/AttrType.h"
#include "types/SlgType.h"

namespace server {

std::int64_t stageOf(const Player& player) {
  return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
}
std::int64_t powerOf(const Player& player) {
  return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
}
// Ties without the `isFriend` flag are kept in the same map and don't count.
std::int64_t friendsOf(const Player& player) {
  return std::ranges::count_if(player.ties, [](const auto& tie) { return tie.second.isFriend; });
}
std::int64_t pelletsOf(Player& player) {
  return sumOfCompanions(player, [](const AttendantData& each) { return std::ssize(each.pellet); });
}

std::int64_t talismansOf(Player& player, int level) {
  return std::ranges::count_if(player.of<Talismans>().owned,
                               [level](const auto& each) { return each.second.level >= level; });
}
/// One is worn as the main talisman and two beside it. A player has a full set once he has one for each
/// place.
std::int64_t talismanPlacesOf(Player& player) {
  // The set drops duplicates: talismans for the places 1, 1 and 2 give 2, however many he owns.
  std::set<std::int64_t> places;
  for (const auto& [id, each] : player.of<Talismans>().owned) places.insert(BaseTalismanConfig.pos(each.tid));
  return std::ssize(places);
}

/// How many realms he has entered.
static std::int64_t realmsOf(const Player& player) {
  // Relies on realm ids rising in the order of entry: with the ids 1 to 4, a player in realm 3 has
  // entered 3.
  const std::int64_t realm = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID);
  return std::ranges::count_if(DhConfig.getIds(), [realm](std::int64_t id) { return id <= realm; });
}

/// The second has the numbers from 101 on.
std::int64_t learnedOf(Player& player, bool isSecond) {
  std::int64_t sum = 0;
  for (const auto& [technology, level] : player.of<HomeCity>().technologies) {
    // Adds up levels, not technologies: {5: 3, 101: 2} gives 3 for the first art and 2 for the
    // second. Number 100 still belongs to the first.
    sum += (technology > 100) == isSecond ? level : 0;
  }
  return sum;
}

// Looks at buildings first, then at present amounts, then at deeds. An empty result means that the
// event is unknown here, which differs from a count of 0.
std::optional<std::int64_t> countOf(Player& player, std::int64_t event,
                                    const std::vector<std::int64_t>& values) {
  constexpr std::int64_t kBuilding = 116;
  if (event == kBuilding) {
    // The last value is the target, so {3, 10} asks for the level of building type 3. With fewer
    // than two values no type is given.
    return values.size() < 2 ? 0 : buildingLevelOf(player, static_cast<int>(values.front()));
  }
  using State = std::int64_t (*)(Player&);
  // Amounts that can be read off the player now, so they may also fall. The lambdas bring
  // differing signatures to the one that `State` needs; `pelletsOf` already has it.
  static const std::map<std::int64_t, State> states{
      {1, [](Player& who) { return stageOf(who); }},
      {202, [](Player& who) { return sumOfCompanions(who, [](const auto& each) { return each.level; }); }},
      {203, [](Player& who) { return sumOfCompanions(who, [](const auto&) { return 1; }); }},
      {204, [](Player& who) { return sumOfCompanions(who, [](const auto& each) { return each.breach; }); }},
      {205, [](Player& who) { return std::int64_t{refinementOf(who)}; }},
      {206, [](Player& who) { return realmsOf(who); }},
      {207, [](Player& who) { return powerOf(who); }},
      {208, [](Player& who) { return talismansOf(who, 0); }},
      {209, pelletsOf},
      {211, [](Player& who) { return std::int64_t{who.of<TowerClimbs>().ancientTower.passed}; }}};
  if (const auto state = states.find(event); state != states.end()) return state->second(player);
  // Deeds leave no amount to read off, so they are counted as they happen. A new event needs its
  // line here or above, or it stays uncounted.
  static const std::map<std::int64_t, Deed> deeds{
      {5, Deed::challengeSixWays},  {7, Deed::enterGhostTower}, {9, Deed::raiseCompanion},
      {58, Deed::recruit},          {60, Deed::refine},         {61, Deed::pray},
      {63, Deed::fightInRankArena}, {212, Deed::winOnLadder},   {67, Deed::strengthenTalisman},
      {77, Deed::washPellet},       {119, Deed::research},      {120, Deed::makeSoldiers},
      {122, Deed::huntOnMap},       {123, Deed::gatherOnMap},   {201, Deed::logIn},
      {213, Deed::spendGold},       {214, Deed::topUp}};
  const auto deed = deeds.find(event);
  if (deed == deeds.end()) return {};
  return player.of<Deeds>().ever[deed->second];
}

}  // namespace server
