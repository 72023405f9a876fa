/*
 * Fills the world with players who have no client, from a fixed table, and lets them grow day by
 * day. settleNeighbours brings each row in as a Player and adds him to server.neighbours in table
 * order, so that row i of kNeighbours and entry i of that list are the same person; joinLeagues
 * and trainNeighbours rely on this. It must therefore run once and before trainNeighbours, as a
 * second run would add entries past the end of the table. Power and stage decide nearly all that a
 * new one owns.
 */
#include "server/Neighbours.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/DhConfig.h"
#include "config/DungeonConfig.h"
#include "rules/FightPower.h"
#include "server/Companions.h"
#include "server/DevilTown.h"
#include "server/EventRecords.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Looks.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "server/TowerClimb.h"
#include "server/fight/Lineup.h"
#include "types/AttrType.h"
#include "types/CommType.h"

namespace server {
namespace {

struct Neighbour {
  const char* name;
  int gender;
  int rank;
  int vip;
  int power;
  int stage;  // how far he has come in the dungeon
  int avatar;
  int pendant;
  // 0 for none, otherwise the place in kLeagues counted from 1.
  int league;
  int daysAway;  // 0: he is always there
};

// The order counts: the first row of a league founds it, and leagues have to come up as 1, 2, 3,
// with 1 in the first row, so that it exists before somebody applies to it. A name is also the key
// by which a player is found again, so a changed one brings in a new player.
constexpr Neighbour kNeighbours[] = {
    {"听雨楼主", 1, 5300, 6, 482'600, 71, 1002, 2003, 1, 0},
    {"半盏清茶", 2, 4200, 3, 301'400, 58, 1004, 2002, 1, 0},
    {"山中小鹿", 2, 2300, 1, 96'200, 27, 14, 2001, 0, 0},
    {"剑挑灯花", 1, 4500, 5, 355'800, 63, 82101, 2004, 2, 0},
    {"煮雪烹茶", 2, 3200, 2, 178'300, 41, 82302, 2002, 1, 1},
    {"不吃萝卜的兔子", 2, 2100, 0, 74'900, 22, 82406, 0, 0, 0},
    {"打更人老周", 1, 3500, 0, 203'700, 47, 82104, 0, 2, 2},
    {"月下独酌", 1, 5100, 4, 441'000, 68, 82307, 2003, 3, 0},
    {"青梅煮酒", 2, 3100, 1, 165'100, 39, 82407, 2001, 3, 0},
    {"渡口等船", 1, 1500, 0, 41'300, 14, 1003, 0, 0, 9},
    {"云深不知处", 1, 4100, 2, 287'500, 55, 1001, 2002, 2, 3},
    {"榴仔的饭碗", 2, 1400, 0, 33'800, 12, 82304, 0, 0, 0},
    {"一剑霜寒", 1, 7200, 12, 1'264'000, 87, 82508, 2004, 1, 0},
    {"西窗听竹", 2, 6400, 9, 903'500, 84, 13, 2003, 1, 0},
    {"醉卧松风", 1, 6200, 8, 846'200, 82, 82111, 2003, 3, 0},
    {"白衣卿相", 1, 6100, 7, 798'800, 80, 12, 2003, 2, 1},
    {"南山采薇", 2, 5500, 6, 571'900, 76, 14, 2002, 3, 0},
    {"踏雪寻梅", 2, 5400, 5, 530'400, 74, 1006, 2002, 2, 0},
    {"风雪夜归人", 1, 5200, 4, 463'700, 70, 1002, 2001, 1, 4},
    {"小楼昨夜", 2, 4400, 3, 340'200, 62, 82203, 2002, 0, 0},
    {"抱琴看鹤", 2, 4300, 3, 322'600, 60, 82506, 2001, 1, 0},
    {"江上清风", 1, 3400, 2, 196'400, 45, 82310, 2001, 2, 0},
    {"摘星客", 1, 3300, 1, 187'900, 43, 82511, 0, 0, 12},
    {"忘川摆渡", 1, 2500, 1, 119'600, 33, 1003, 0, 3, 0},
    {"长安酒徒", 1, 2400, 0, 108'300, 30, 82110, 2001, 0, 2},
    {"拾柴的道士", 1, 2200, 0, 85'500, 25, 82405, 0, 2, 0},
    {"桃花流水", 2, 2200, 1, 83'100, 24, 82202, 2002, 3, 0},
    {"不系之舟", 1, 1500, 0, 44'700, 15, 11, 0, 0, 0},
    {"画眉深浅", 2, 1400, 0, 36'200, 13, 1005, 2001, 0, 15},
    {"梦里不知", 2, 1300, 0, 25'900, 10, 82410, 0, 0, 0},
    {"烂柯人", 1, 1200, 0, 18'400, 7, 82210, 0, 0, 30},
    {"扫花童子", 1, 1100, 0, 9'700, 3, 1, 0, 0, 0},
};

/// How full their warehouses are each day: raids find more than what is hidden there.
constexpr double kStocked = 0.5;

/// Five of all that there are, which he has trained as far as he has come himself.
void gatherCompanions(Player& player) {
  std::vector<int> all;
  for (const BaseAttendantConfigRow& row : BaseAttendantConfig.getRows()) {
    if (row.can_recruit == 1) all.push_back(static_cast<int>(row.id));
  }
  auto& owned = player.of<Companions>().owned;
  owned.clear();
  if (all.empty()) return;  // a test goes without tables
  for (std::size_t i = 0; i < 5; ++i) {
    // Steps of 11 through the list spread the five, and the id moves the start: with id 3 and 40
    // candidates the places are 33, 4, 15, 26 and 37. Two that met on one tid would share an entry
    // of owned.
    const int tid = all[(static_cast<std::size_t>(player.id) + i) * 11 % all.size()];
    const auto fighter = companionOf(tid, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER));
    AttendantData companion = makeCompanion(tid, fighter.level, fighter.breach);
    std::vector<Pellet> pellets;
    for (int hole = 1; hole <= fighter.level / 2; ++hole) {
      // From 2 to 5: tid 7 and hole 2 give 2 + 9 % 4 = 3, and then 45 as the last number.
      const int quality = 2 + (tid + hole) % 4;
      pellets.push_back({hole, quality, quality * 15});
    }
    putPellets(companion, pellets);
    updateCompanion(player, owned[tid] = std::move(companion));
  }
}

/// One of each kind, with more stars the further he has come.
void gatherTalismans(Player& player) {
  const auto number = static_cast<std::size_t>(player.id);
  const auto stage = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
  Talismans& all = player.of<Talismans>();
  all = {};
  for (const int kind : {1, 2, 3}) {
    std::vector<int> fitting;
    for (const BaseTalismanConfigRow& row : BaseTalismanConfig.getRows()) {
      if (row.pos == kind) fitting.push_back(static_cast<int>(row.id));
    }
    if (fitting.empty()) return;  // without tables
    // One star more for every 60 stages, up to 7: stage 71 gives 1 + 1 = 2, and stage 360 or more
    // gives 7.
    all.owned[++all.lastId] = {.tid = fitting[number % fitting.size()],
                               .star = 1 + static_cast<int>(std::min<std::int64_t>(stage / 60, 6))};
  }
}

/// Those who show a companion's portrait also go about in its shape.
int figureOf(const Neighbour& neighbour) {
  constexpr int kPortraits = 80000;
  // 82101 becomes 2101, while 1002 falls through to the shape for the gender.
  if (neighbour.avatar > kPortraits) return neighbour.avatar - kPortraits;
  return neighbour.gender == 2 ? 6002 : 6001;
}

/// Who has come far on the main road has been about elsewhere as well.
void lookAround(Player& player, int stage) {
  // Stage 71 gives 35 and 23 passed, halls 1 to 7 and 1065 of ACHIEVE.
  player.of<TowerClimbs>() = {.ancientTower = {.passed = stage / 2}, .treasureCaves = {.passed = stage / 3}};
  for (int hall = 1; hall <= stage / 10; ++hall) player.of<DevilTownHalls>().cleared.insert(hall);
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::ACHIEVE, stage * 15.0}});
}

// Letters are emptied each time, but everything else is given just once: a neighbour who is known
// already keeps what he has gained since.
void settle(GameServer& server, const Neighbour& neighbour) {
  using namespace E_ROLE_SHAPE_TYPE;
  // Asked before getPlayer, which has to give a player for an unknown name too.
  const bool isNew = !server.players().contains(neighbour.name);
  Player& player = server.getPlayer(neighbour.name);
  server.neighbours.push_back(&player);
  player.of<Letters>() = {};  // nobody reads them
  if (!isNew) return;
  player.gender = neighbour.gender;
  player.worn[AVATAR] = neighbour.avatar;
  player.worn[PENDANT] = neighbour.pendant;
  if (neighbour.pendant != 0) giveLook(player, neighbour.pendant);  // for good
  player.worn[FIGURE] = figureOf(neighbour);
  // Infinity lies after any time, so he never counts as gone; the others are set back from now,
  // 86400 seconds a day.
  player.lastSeen = neighbour.daysAway == 0 ? std::numeric_limits<double>::infinity()
                                            : server.now() - neighbour.daysAway * 86400.0;
  // grant adds, so only the difference to what he has is granted, and he ends at exactly the
  // value.
  const auto add = [&player](int attribute, std::int64_t value) {
    const std::int64_t missing = value - player.has(E_ROLE_ATTR_TYPE::PLAYER, attribute);
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, attribute, static_cast<double>(missing)}});
  };
  add(E_BASE_ATTR::DH_ID, neighbour.rank);
  for (const int attribute : {E_FIGHT_ATTR::UPPER_HAND, E_FIGHT_ATTR::CRTICAL_RATE, E_FIGHT_ATTR::BLOCK_RATE})
    player.grant(
        {{E_ROLE_ATTR_TYPE::FIGHT, attribute, amountOf(DhConfig.attr_accu(neighbour.rank), attribute)}});
  add(E_BASE_ATTR::POWER, neighbour.power);
  add(E_ROLE_ATTR::VIP, neighbour.vip);
  add(E_ROLE_ATTR::DUP_PROCESS, neighbour.stage);
  player.of<EventRecords>() = {.lingshanRound = neighbour.stage / 6,
                               .ghostFloor = neighbour.stage,
                               .bossDamage = neighbour.power * std::int64_t{12},
                               .bossFights = 12};
  constexpr int kStagesOfALevel = 6;
  // Stage 71 gives 1 + 11 = 12.
  foundCity(player, 1 + neighbour.stage / kStagesOfALevel, server.now());
  fillWarehouse(player, kStocked);
  lookAround(player, neighbour.stage);
  // Companions are trained by his power and talismans get stars by his stage, so both have to be
  // granted before.
  gatherCompanions(player);
  gatherTalismans(player);
}

struct NeighbourLeague {
  const char* name;
  int exp;
  int lowestRank;
  bool isOpen;
};
/// Theirs, by the numbers above.
constexpr NeighbourLeague kLeagues[] = {
    {"青崖书院", 61'300, 0, false}, {"白鹿山门", 22'400, 0, true}, {"听松阁", 7'900, 7100, false}};

/// The first of each league has founded it, and the others came after him. Some still wait at the first door.
void joinLeagues(GameServer& server) {
  // Only the first three without a league apply, all to league 1.
  int waiting = 3;
  for (std::size_t i = 0; i < server.neighbours.size(); ++i) {
    const int id = kNeighbours[i].league;
    Player& player = *server.neighbours[i];
    if (id == 0) {
      if (waiting-- > 0) server.leagues.find(1)->applicants.push_back({server.leagues.nextId(), player.id});
      continue;
    }
    const NeighbourLeague& kind = kLeagues[id - 1];
    // If it isn't found, he is the first of it in the table and founds it.
    if (League* league = server.leagues.find(id)) {
      server.leagues.join(player, *league);
    } else {
      League& own = server.leagues.found(player, kind.name);
      own.exp = kind.exp;
      own.lowestRank = kind.lowestRank;
      own.isOpen = kind.isOpen;
    }
    player.of<Membership>().contribution = kNeighbours[i].power / 40;
    player.of<Membership>().active = kNeighbours[i].stage * 4;
  }
}

}  // namespace

void settleNeighbours(GameServer& server) {
  for (const Neighbour& neighbour : kNeighbours) settle(server, neighbour);
  // Leagues that exist already, whoever founded them, keep this from happening again.
  if (server.leagues.all().empty()) joinLeagues(server);
}

/// They grow stronger as long as there are stages ahead of them that ask for more.
void trainNeighbours(GameServer& server) {
  constexpr double kADay = 0.02;
  const auto& stages = DungeonConfig.getNormalIds();
  // Without tables the goal is 0, and each one's own power in kNeighbours becomes his limit.
  const std::int64_t goal = stages.empty() ? 0 : DungeonConfig.commend_power(stages.front());
  for (std::size_t i = 0; i < server.neighbours.size(); ++i) {
    Player* const player = server.neighbours[i];
    fillWarehouse(*player, kStocked);
    // Never below his power in kNeighbours, which is above 0, so the division below is defined and
    // growth can't turn negative.
    const auto most = static_cast<double>(std::max<std::int64_t>(goal, kNeighbours[i].power));
    const auto before = static_cast<double>(player->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER));
    double power = std::min(before, most);
    // Growth slows near the limit: 482'600 with a limit of 1'000'000 gains 9'652 * 0.5174, rounded
    // up to 4'994, and at the limit nothing is added. One who stood above it is brought down to it
    // by a negative difference.
    power += std::ceil(power * kADay * (1 - power / most));
    player->grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, power - before}});
    for (auto& [tid, companion] : player->of<Companions>().owned) {
      // Levels only rise, even if his power was cut.
      companion.level = std::max(companion.level, companionOf(tid, std::llround(power)).level);
      updateCompanion(*player, companion);
    }
  }
}

}  // namespace server
