/*
 * Answers what players ask about the contest over the caves and supplies its leaderboards. The
 * state of the contest lives in the world's Contest object: some handlers only pass its
 * descriptions on, while praising, buying supplies and collecting levies check their own
 * conditions and then change the records of the contest or the player. The leaderboards are set up
 * once, apart from the feature, and read the story of a cave when they are asked for.
 */
#include <algorithm>
#include <vector>

#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandLevyConfig.h"
#include "config/WorldFairyLandSupplyConfig.h"
#include "config/WorldMap.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "server/Boards.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

// The common answer when buying isn't possible: an unknown cave or supply, a cave that isn't open,
// a player without a league or a supply without a price.
constexpr int kNotYet = 1;
constexpr int kHasFallen = 31321001;

/// What players ask of the contest over the caves.
class CaveContest : public Feature {
 public:
  explicit CaveContest(GameServer& server) : Feature(server), contest_(server.world.contest) {
    commands<CaveContest>({
        {Cmd::cave_contest, &CaveContest::tellState},
        {Cmd::contest_caves, &CaveContest::listCaves},
        {Cmd::praise_conqueror, &CaveContest::praise},
        {Cmd::cave_conquests, &CaveContest::listConquests},
        {Cmd::cave_info, &CaveContest::tellCave},
        {Cmd::cave_supplies, &CaveContest::listSupplies},
        {Cmd::buy_supply, &CaveContest::buySupply},
        {Cmd::my_caves, &CaveContest::tellMine},
        {Cmd::cave_levy, &CaveContest::levy},
    });
  }

 private:
  Value tellState(Player&, const Value&) { return contest_.describeState(); }
  Value listCaves(Player& player, const Value&) { return contest_.describeCaves(player); }
  Value listConquests(Player& player, const Value&) { return contest_.describeConquests(player); }
  Value tellMine(Player& player, const Value&) { return contest_.describeMine(player); }

  // Null for an unknown id. The pointer leads into the world's own map of caves, so callers see
  // the current state and own nothing.
  Cave* findCave(const Value& id) const {
    auto& caves = server_.world.ground.caves();
    const auto found = caves.find(id.toInt<int>());
    return found == caves.end() ? nullptr : &found->second;
  }

  /// The panel on the map also tells how many are there.
  Value tellCave(Player& player, const Value& request) {
    const Cave* cave = findCave(request["id"]);
    if (!cave) return code(kFailed);
    const auto& marches = server_.world.marches.all();
    // Counts attacking marches to this cave whose owner isn't in the league that holds it, so the
    // holders' own marches are left out.
    const auto isOnWay = [this, cave](const auto& entry) {
      const March& march = entry.second;
      return march.to == cave->pos && march.state == SLG_WORLD_LINE_STATE::Atk &&
             server_.world.marches.ownerOf(march).league != cave->league;
    };
    Value record = contest_.describeCave(cave->id, player);
    return record.set("code", 0)
        .set("conquered_num", contest_.storyOf(cave->id).conquests)
        .set("ack_num", std::ranges::count_if(marches, isOnWay))
        .set("def_num", server_.world.marches.garrisonOf(cave->pos).size());
  }

  Value praise(Player& player, const Value& request) {
    const Cave* cave = findCave(request["id"]);
    const auto place = request["conqueror_id"].toInt<std::size_t>();
    // A reference to the kept counter for today, so raising it below is all that is needed to
    // record the praise.
    int& praised = player.of<Praises>().today.on(server_.today());
    if (!cave || praised >= SystemParamConfig.value(163).toInt()) return code(kFailed);
    std::vector<Conqueror>& all = contest_.storyOf(cave->id).conquerors;
    // Places count from 1, so conqueror 3 is all[2]. The insertion comes last in the condition: it
    // happens only if all else is in order, and it fails for a player who has praised this
    // conqueror before. In that case the daily count doesn't rise.
    if (place < 1 || place > all.size() || !all[place - 1].praisedBy.insert(player.id).second)
      return code(kFailed);
    ++praised;
    return Value::record({{"code", 0}, {"id", cave->id}, {"conqueror_id", place}, {"tdy_liked", praised}});
  }

  // --- supplies ---

  /// It is fought over today, and already has its new masters.
  bool hasFallen(const Cave& cave) const {
    // A closed cave alone proves nothing, since caves that aren't fought over today are closed
    // too. Those don't count as fallen, and buySupply answers kNotYet for them.
    const bool isContested = contest_.getState() == SLG_CAVE_OPEN_STATE::Open;
    return isContested && contest_.getOpen().contains(cave.id) && !cave.isOpen;
  }

  Value listSupplies(Player& player, const Value& request) {
    const Cave* cave = findCave(request["id"]);
    if (!cave) return code(kFailed);
    if (hasFallen(*cave)) return code(kHasFallen);
    Value::List list;
    for (const WorldFairyLandSupplyConfigRow& row : WorldFairyLandSupplyConfig.getRows()) {
      list.push_back(Value::record({{"id", row.id}, {"bought", contest_.boughtFor(player, cave->id, row)}}));
    }
    return Value::record({{"code", 0}, {"id", cave->id}, {"supply_list", list}});
  }

  /// Only while the cave is fought over.
  Value buySupply(Player& player, const Value& request) {
    constexpr std::int64_t kSoldiers = 11;
    const Cave* cave = findCave(request["id"]);
    const auto* row = WorldFairyLandSupplyConfig.find(request["supply"].toInt());
    // Asked before the general conditions, which a fallen cave would fail as well, so that the
    // client gets the more exact code.
    if (cave && hasFallen(*cave)) return code(kHasFallen);
    if (!cave || !row || !cave->isOpen || player.league == 0 || row->cost.empty()) return code(kNotYet);
    const int bought = contest_.boughtFor(player, cave->id, *row);
    if (bought >= row->limit_num) return code(kFailed);
    // With limit type 0 the first price holds for each purchase. Otherwise the price moves on with
    // the number bought and stays at the last entry: with three prices, the first purchase costs
    // cost[0], the third cost[2] and the sixth cost[2] again. The check for an empty price list
    // above keeps size() - 1 from wrapping around.
    const std::size_t step = row->limit_type == 0 ? 0 : static_cast<std::size_t>(bought);
    if (const int missing = player.spend({row->cost[std::min(step, row->cost.size() - 1)]}))
      return code(missing);
    ++contest_.suppliesOf(player).bought[cave->id][static_cast<int>(row->id)];
    if (row->score > 0) contest_.supply(player, cave->id, row->score);
    // The first number of the award tells its kind and the last one the amount, so there must be
    // at least two.
    if (row->award.size() > 1 && row->award.front() == kSoldiers) addSoldiers(player, row->award.back());
    // The others see how many are left for them.
    for (const auto& [account, each] : server_.players()) {
      // The buyer is told in any case, the others only if they are connected and in his league. He
      // can't be without a league here, so players without one aren't taken for his allies. The
      // list is built anew for each, as boughtFor depends on the player.
      const bool isConcerned = each.get() == &player || (each->session && each->league == player.league);
      if (isConcerned) each->push(Cmd::cave_supplies, listSupplies(*each, request));
    }
    return code(0);
  }

  // --- levies ---

  Value levy(Player& player, const Value& request) {
    const Cave* cave = findCave(request["id"]);
    if (!cave) return code(kFailed);
    // The operator creates an entry if the player has none for this cave. It is a reference, so
    // the levy taken below is recorded in the player's data.
    CaveRights::Share& share = player.of<CaveRights>().shares[cave->id];
    // The key joins level and id: a cave with level 3 and id 2 has its rows under 32. This is
    // unambiguous as long as ids have one digit.
    const auto& rows = SlgCaveLevyMap[cave->level * 10 + cave->id];
    const auto* row =
        share.place > 0 ? bracketOf(rows, &WorldFairyLandLevyConfigRow::award_range, share.place) : nullptr;
    // A place that no bracket covers gets the first row whose range begins with 0. A place of
    // exactly 0 is still refused below, whatever row was found.
    for (const auto* each : rows) {
      if (!row && !each->award_range.empty() && each->award_range.front() == 0) row = each;
    }
    if (!row || share.place == 0 || share.levies <= 0) return code(kFailed);
    if (const int missing = player.spend(row->cost)) return code(missing);
    // Taken only after the payment has succeeded, and before describeShare, so the reply shows
    // what is left.
    --share.levies;
    player.grant(row->award, E_SOURCE::TASK);
    return Value::record({{"code", 0}, {"fairy_land_player", contest_.describeShare(player, cave->id)}});
  }

  Contest& contest_;
};

const FeatureEntry<CaveContest> caveContestEntry;

// --- leaderboards ---

std::vector<Standing> listPlayers(GameServer& server, const std::map<int, double>& scores) {
  // The standings come in the order of the ids in the map, not by score. Players who can't be
  // found are skipped, so there can be fewer standings than scores.
  std::vector<Standing> standings;
  for (const auto& [id, score] : scores) {
    Player* player = server.findPlayer(id);
    if (!player) continue;
    standings.push_back({.player = player,
                         .score = score,
                         .value = server.leagues.nameOf(player->league),
                         .second = static_cast<std::int64_t>(score)});
  }
  return standings;
}
std::vector<Standing> listLeagues(GameServer& server, const CaveStory& story) {
  std::vector<Standing> standings;
  for (const auto& [league, score] : story.leagues) {
    // A league is ranked by its damage and shown with its hits. No player is set, which sets these
    // standings apart from those of listPlayers.
    standings.push_back({.league = league,
                         .name = server.leagues.nameOf(league),
                         .score = score.damage,
                         .value = score.hits,
                         .second = static_cast<std::int64_t>(score.damage)});
  }
  return standings;
}

// The constructor does all the work, when the constant below is initialised. The entries are
// temporaries that are gone at the end of their statement, so what matters is what constructing
// them does.
struct CaveBoards {
  CaveBoards() {
    constexpr int kCaves = 4;
    for (int cave = 1; cave <= kCaves; ++cave) {
      // The cave is captured by value because the loop variable is gone when a board is read. The
      // server comes as an argument, since the boards are set up without one. The story is looked
      // up at each reading, so the boards show current scores.
      const auto story = [cave](GameServer& server) -> CaveStory& {
        return server.world.contest.storyOf(cave);
      };
      BoardEntry(boardOf(cave, CaveBoard::Attackers),
                 [story](GameServer& server) { return listPlayers(server, story(server).attackers); });
      BoardEntry(boardOf(cave, CaveBoard::Defenders),
                 [story](GameServer& server) { return listPlayers(server, story(server).defenders); });
      BoardEntry(boardOf(cave, CaveBoard::Leagues),
                 [story](GameServer& server) { return listLeagues(server, story(server)); });
    }
  }
};
const CaveBoards caveBoards;

}  // namespace
}  // namespace server
