/*
 * Works out who stands where on each ranking board and answers the client's questions about it.
 * `standingsOf` is the path that listing and asking for one's rank share: a board number leads to
 * a function that measures afresh, those with nothing to show are dropped, boards that change with
 * the day get back the figures first taken that day, and `inOrder` sorts the rest. Boards from the
 * table below and from other features meet in one map, filled by building a `BoardEntry`. The
 * day's figures are kept with each player, and midnight calls `standingsOf` so that they are
 * written then.
 */
#include "server/Boards.h"

#include <algorithm>
#include <map>

#include "config/DhConfig.h"
#include "config/RankConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "server/Attainments.h"
#include "server/Companions.h"
#include "server/Daily.h"
#include "server/DevilTown.h"
#include "server/Equipment.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Midnight.h"
#include "server/Neighbours.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Talismans.h"
#include "server/TowerClimb.h"
#include "types/AttrType.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {
namespace {

using namespace E_ROLE_ATTR_TYPE;

std::map<int, BoardEntry::List>& lists() {
  static std::map<int, BoardEntry::List> all;
  return all;
}

std::vector<Standing> measureAll(GameServer& server, const BoardEntry::Measure& measure) {
  std::vector<Standing> standings;
  for (const auto& [account, player] : server.players()) {
    standings.push_back(measure(*player));
    // Measures such as `single` name no player, so he is filled in here. `isOf` and the power that
    // parts equal scores depend on it. The pointer is borrowed from the server.
    standings.back().player = player.get();
  }
  return standings;
}

std::vector<Standing> measureAll(GameServer& server, int board) {
  // Looked up with `find`, because the number may come from a request: an unknown board gives an
  // empty list and adds nothing to the map.
  const auto found = lists().find(board);
  return found == lists().end() ? std::vector<Standing>() : found->second(server);
}

// The answer points into the list that was passed, so a caller has to keep that list alive while
// he uses it.
auto findOwn(const std::vector<Standing>& standings, const Player& player) {
  return std::ranges::find_if(standings, [&player](const Standing& each) { return each.isOf(player); });
}

/// With what a player stands on the boards that change only with the day. Who had nothing to show when the
/// day began joins them with his first points, but where places are held: his was somebody else's then.
struct TakenStanding {
  double score = 0;
  // Stored before sorting, so it is zero unless the board gave a place itself. Places that come
  // from sorting are counted anew at each reading, since a newcomer may shift them.
  int place = 0;
  Value value;
  Value second;
  Value::List param;
  // Kept with the score, so that two who are equal on points do not swap places when one grows
  // stronger during the day.
  std::int64_t power = 0;
};
// `standingsOf` copies these fields by position to and from a `std::tie`, so both must list them
// in the same order.
KEPT(TakenStanding, score, place, value, second, param, power)
struct Taken {
  // By board number.
  Daily<std::map<int, TakenStanding>> today;
};
KEPT(Taken, today)

/// Most boards show a single number.
Standing single(std::int64_t number) { return {.score = static_cast<double>(number), .second = number}; }

std::int64_t attributeOf(const Player& player, int id) { return player.has(PLAYER, id); }

/// Nobody has less experience than his rank took.
Standing byRank(Player& player) {
  const std::int64_t rank = attributeOf(player, E_BASE_ATTR::DH_ID);
  double days = static_cast<double>(attributeOf(player, E_BASE_ATTR::DH_EXP));
  // What the rank itself asked for is the floor: if it took 500 and he shows 120, 500 counts.
  for (const Triple& condition : DhConfig.up_cdn(rank)) {
    if (condition.type == PLAYER && condition.id == E_BASE_ATTR::DH_EXP)
      days = std::max(days, condition.amount);
  }
  // Rank weighs first and experience parts equals: rank 3 with 250 scores 3000000250, above rank 2
  // with 999999. This holds as long as experience stays below 1e9.
  return {.score = static_cast<double>(rank) * 1e9 + days,
          .value = rank,
          .second = static_cast<std::int64_t>(days)};
}

std::int64_t powerOf(const Talisman& it) { return calcTalismanPower(it.tid, it.star, it.level); }

/// By the best one that he has.
Standing talismansOf(Player& player) {
  const auto& owned = player.of<Talismans>().owned;
  const auto best = std::ranges::max_element(owned, {}, [](const auto& it) { return powerOf(it.second); });
  // Who owns none gets an empty standing, whose score of zero keeps him off the board.
  if (best == owned.end()) return {};
  const Talisman& talisman = best->second;
  const std::int64_t power = powerOf(talisman);
  // The link takes level before star, while `calcTalismanPower` takes star before level.
  return {.score = static_cast<double>(power),
          .second = power,
          .param = {param(E_CONTENT_TYPE::TALISMAN, {talisman.tid, talisman.level, talisman.star})}};
}

std::int64_t powerOfTalismans(Player& player) {
  std::int64_t sum = 0;
  for (const auto& [id, it] : player.of<Talismans>().owned) sum += powerOf(it);
  return sum;
}

// Counts the quality of each pellet, for one companion; `sumOfCompanions` gets it as the measure
// of board 109.
std::int64_t levelsOfPellets(const AttendantData& companion) {
  std::int64_t sum = 0;
  for (const auto& [hole, pellet] : companion.pellet) sum += pellet.quality;
  return sum;
}

Standing castleOf(Player& player) {
  const int level = buildingLevelOf(player, E_BUILDING_TYPE::DONGFU);
  const std::int64_t prosperity = player.of<HomeCity>().castle.total;
  // Packed as in `byRank`: level 5 with a prosperity of 1200 scores 5000001200, so a higher level
  // wins whatever the prosperity, up to 1e9.
  return {.score = level * 1e9 + static_cast<double>(prosperity), .value = level, .second = prosperity};
}

Standing levelOf(Player& player) {
  const int level = buildingLevelOf(player, E_BUILDING_TYPE::DONGFU);
  // The league is sent along but takes no part in the score; equal levels are parted by power in
  // `inOrder`.
  return {.score = static_cast<double>(level), .value = level, .second = player.of<Membership>().league};
}

// One measure may serve several board numbers. Board 106 goes through `byRank` as well, so that
// its experience has the same floor as on board 3.
const struct {
  std::vector<int> boards;
  BoardEntry::Measure measure;
} kCommonBoards[] = {
    {{1}, levelOf},
    {{2, 107, 114}, [](Player& it) { return single(powerOf(it)); }},
    {{3}, byRank},
    {{106}, [](Player& it) { return single(byRank(it).second.toInt()); }},
    {{4, 104, 110},
     [](Player& it) { return single(static_cast<std::int64_t>(it.of<Companions>().owned.size())); }},
    {{5, 102},
     [](Player& it) { return single(sumOfCompanions(it, [](const auto& each) { return each.level; })); }},
    {{109}, [](Player& it) { return single(sumOfCompanions(it, levelsOfPellets)); }},
    {{6}, [](Player& it) { return single(it.has(ASSETS, E_CURRENCY_ATTR::ACHIEVE)); }},
    {{7, 101}, [](Player& it) { return single(attributeOf(it, E_ROLE_ATTR::DUP_PROCESS)); }},
    {{9},
     [](Player& it) { return single(static_cast<std::int64_t>(it.of<DevilTownHalls>().cleared.size())); }},
    {{16}, talismansOf},
    {{108}, [](Player& it) { return single(powerOfTalismans(it)); }},
    {{21, 111}, [](Player& it) { return single(it.of<TowerClimbs>().ancientTower.passed); }},
    {{22}, [](Player& it) { return single(it.of<TowerClimbs>().treasureCaves.passed); }},
    {{23}, castleOf},
    {{103}, [](Player& it) { return single(buildingLevelOf(it, E_BUILDING_TYPE::DONGFU)); }},
    {{105}, [](Player& it) { return single(calcFightPower(equipmentOf(it))); }},
    {{112}, [](Player& it) { return single(soldiersOf(it) * soldierGradeOf(it)); }},
};

/// Tells who stands where.
class Boards : public Feature {
 public:
  explicit Boards(GameServer& server) : Feature(server) {
    for (const auto& [boards, measure] : kCommonBoards) {
      // The entry writes itself into the map while it is built, so the temporary may vanish at
      // once. A number that is used twice keeps the later measure.
      for (const int board : boards) BoardEntry(board, measure);
    }
    commands<Boards>({{Cmd::rank_list, &Boards::list}, {Cmd::my_rank, &Boards::tellRank}});
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

 private:
  /// Those that change with the day are written now, whoever reads them first. Nobody reads those of days
  /// that have passed meanwhile.
  void beginDay() {
    constexpr double kDay = 86400;
    // `now()` may lag behind `present()` while missed midnights are caught up on. Three days
    // behind is 259200 seconds, and nothing is written; the latest midnight lies within the day
    // and is.
    if (server_.present() - server_.now() > kDay) return;
    for (const RankConfigRow& row : RankConfig.getRows()) {
      // The list is thrown away: the call is made because `standingsOf` stores each figure that it
      // meets for the first time that day.
      if (row.real_sort == 1) standingsOf(server_, static_cast<int>(row.tid));
    }
  }

  static Value describe(const Standing& standing, int board) {
    // A standing may have no player, as when he is on no line of the board; then the record holds
    // just the fields below.
    Value record = standing.player ? standing.player->describe() : Value::record({});
    record.set("type", board);
    record.set("rank", standing.place);
    record.set("value", standing.value);
    record.set("subvalue", standing.second);
    record.set("param", standing.param);
    // Set last, so that a league's name wins over a `nick` from its leader's description.
    if (!standing.name.empty()) record.set("nick", standing.name);
    return record;
  }

  Value list(Player& player, const Value& request) {
    const int board = request["type"].toInt<int>();
    const auto first = request["first"].toInt<std::size_t>(1);
    const auto last = request["last"].toInt<std::size_t>();
    const std::vector<Standing> all = standingsOf(server_, board);
    Value::List lines;
    Value::List own;
    // `first` and `last` count lines of the sorted list from 1, both included, and not places,
    // which a board may set itself. From 2 to 4 out of 10 gives three lines, while `len` stays 10.
    // The loop runs to the end because his own line may lie outside.
    for (std::size_t line = 1; line <= all.size(); ++line) {
      const Standing& standing = all[line - 1];
      if (line >= first && line <= last) lines.push_back(describe(standing, board));
      if (standing.isOf(player)) own = {describe(standing, board)};
    }
    if (own.empty()) own = {describeUnranked(player, board)};
    return Value::record({{"code", 0}, {"info", lines}, {"len", all.size()}, {"self_info", own}});
  }

  /// He still sees what he has.
  Value describeUnranked(Player& player, int board) {
    // Measured again without `standingsOf`, which drops scores of zero and may drop him for a
    // place taken that day. The figures are therefore those of this moment.
    const std::vector<Standing> all = measureAll(server_, board);
    const auto own = findOwn(all, player);
    Standing standing = own == all.end() ? Standing() : *own;
    // A board may have given him a place; zero tells the client that he is not ranked, as in
    // `rankOf`.
    standing.place = 0;
    return describe(standing, board);
  }

  Value tellRank(Player& player, const Value& request) {
    return Value::record({{"code", 0}, {"rank", rankOf(server_, request["type"].toInt<int>(), player)}});
  }
};

const FeatureEntry<Boards> boardsEntry;

}  // namespace

// The league is asked first because a league's standing also carries its leader as the player;
// each member finds his league's line, not the leader alone.
bool Standing::isOf(const Player& who) const { return league == 0 ? player == &who : league == who.league; }

// The measure is copied into the function, which stays in the map after the argument is gone.
BoardEntry::BoardEntry(int board, const Measure& measure)
    : BoardEntry(board, [measure](GameServer& server) { return measureAll(server, measure); }) {}

BoardEntry::BoardEntry(int board, List list) { lists()[board] = std::move(list); }

// Sorts by score and then by power, highest first; those equal in both stay in the order they
// came, yet get different places. Places that are already set do not steer the sorting.
std::vector<Standing> inOrder(std::vector<Standing> standings) {
  for (Standing& each : standings) {
    // Boards of the day bring the power that was kept, and it must not be replaced by today's.
    if (each.player && each.power == 0) each.power = powerOf(*each.player);
  }
  std::ranges::stable_sort(standings, std::greater(),
                           [](const Standing& each) { return std::pair(each.score, each.power); });
  int place = 0;
  for (Standing& each : standings) {
    // Counts each line, even one with a place of its own: if the second line holds place 7, the
    // third still gets 3.
    ++place;
    if (each.place == 0) each.place = place;
  }
  return standings;
}

std::vector<Standing> standingsOf(GameServer& server, int board) {
  std::vector<Standing> all = measureAll(server, board);
  std::erase_if(all, [](const Standing& standing) { return standing.score <= 0; });
  const auto* row = RankConfig.find(board);  // not for those of the caves
  // Boards without a row in `RankConfig` are never held for the day.
  const bool isDaily = row && row->real_sort == 1;
  // Gives a reference into the player's own data, so that `try_emplace` below writes there. The
  // standing must have a player.
  const auto takenBy = [&server](const Standing& standing) -> auto& {
    return standing.player->of<Taken>().today.on(server.today());
  };
  const auto isTaken = [&](const Standing& standing) {
    return isDaily && standing.player && takenBy(standing).contains(board);
  };
  // Once somebody's figures are taken, the day's places are given out. If A held place 3 then and
  // B has won it since, A still shows 3, and B is left out rather than standing there beside him.
  if (std::ranges::any_of(all, isTaken))
    std::erase_if(all, [&](const Standing& standing) { return standing.place != 0 && !isTaken(standing); });
  for (Standing& standing : all) {
    if (!isDaily || !standing.player) continue;
    // Has to come before the copying, so that the first taking stores a power and not zero.
    standing.power = powerOf(*standing.player);
    // A tuple of references: assigning from it stores the standing, assigning to it overwrites the
    // standing.
    auto shown = std::tie(standing.score, standing.place, standing.value, standing.second, standing.param,
                          standing.power);
    // Adds an entry only if the board has none today. Who was first seen with 40 points and now
    // has 55 shows 40 until the day changes.
    const auto [taken, isFirst] = takenBy(standing).try_emplace(board);
    if (isFirst) {
      fieldsOf(taken->second) = shown;
    } else {
      shown = fieldsOf(taken->second);
    }
  }
  return inOrder(std::move(all));
}

// Shares of 30, 0 and 12 give a league 42 points and 2 members who took part. The list is neither
// sorted nor rid of leagues with nothing; that is left to `standingsOf`.
std::vector<Standing> standingsOfLeagues(GameServer& server,
                                         const std::function<std::int64_t(Player&)>& shareOf) {
  std::vector<Standing> standings;
  for (const auto& [id, league] : server.leagues.all()) {
    std::int64_t sum = 0;
    int members = 0;
    for (Player* const member : server.leagues.membersOf(league)) {
      const std::int64_t share = shareOf(*member);
      sum += share;
      if (share > 0) ++members;
    }
    // The leader lends the line his description and, between equal sums, his power.
    standings.push_back({.player = server.leagues.leaderOf(league),
                         .league = id,
                         .name = league.name,
                         .score = static_cast<double>(sum),
                         .value = members,
                         .second = sum});
  }
  return standings;
}

// Zero means that he is not on the board. Each call measures and sorts the whole board, so asking
// for many players in a loop is costly.
int rankOf(GameServer& server, int board, const Player& player) {
  const std::vector<Standing> all = standingsOf(server, board);
  const auto found = findOwn(all, player);
  return found == all.end() ? 0 : found->place;
}

}  // namespace server
