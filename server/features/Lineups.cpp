/*
 * Stores, checks, proposes and reports the lineups of players. Lineups holds two maps: troops, by
 * troop number, and own, by kind of battle; a request's flag says which of them its type refers
 * to. save() checks a lineup against what the player owns before it stores and reports it. Where
 * nothing is stored, findLineup() makes a proposal from the strongest companions and talismans, or
 * for newcomers from their main lineup. tell() then stores what it has shown to anybody but a
 * newcomer.
 */
#include "server/Lineups.h"

#include <algorithm>
#include <set>

#include "config/BaseTalismanConfig.h"
#include "config/DailyDungeonConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "server/World.h"
#include "server/fight/Lineup.h"
#include "server/fight/Strength.h"

using engine::Value;

namespace server {
namespace {

/// Some daily dungeons admit one race only, but for the first difficulty.
bool isAdmitted(int companion, int kind) {
  constexpr int kDungeons = 100;
  // The hundreds of a kind name the dungeon: 305 / 100 is 3. If there is no such row, everybody is
  // admitted.
  const auto* dungeon = DailyDungeonConfig.find(kind / kDungeons);
  if (!dungeon || dungeon->limit == 0 || kind % kDungeons != 0) return true;
  return std::ranges::count(dungeon->eff_att, companion) > 0;
}

std::vector<int> strongestOf(Player& player, int kind) {
  std::vector<int> companions;
  // Asks for all his companions, since any number of the strongest may be turned away. The result
  // is shorter than a full lineup if too few are admitted.
  for (const AttendantData* companion : strongestCompanions(player, player.of<Companions>().owned.size())) {
    if (companions.size() < kLineupPositions && isAdmitted(companion->tid, kind)) {
      companions.push_back(companion->tid);
    }
  }
  return companions;
}

/// 0 when he has none for that place.
std::int64_t bestTalisman(Player& player, int kind) {
  std::int64_t best = 0;
  // Below any real power, so that even a talisman of power 0 is better than none. Of equals, the
  // first one met stays.
  std::int64_t most = -1;
  for (const auto& [id, talisman] : player.of<Talismans>().owned) {
    const std::int64_t power = calcTalismanPower(talisman.tid, talisman.star, talisman.level);
    if (BaseTalismanConfig.pos(talisman.tid) == kind && power > most) {
      // The id of the owned talisman, not its tid: the same id that lineups store and isPossible()
      // looks up.
      best = id;
      most = power;
    }
  }
  return best;
}

/// The players' lineups: with what they go into battle, and who defends them.
class LineupKeeper : public Feature {
 public:
  explicit LineupKeeper(GameServer& server) : Feature(server) {
    commands<LineupKeeper>({
        {Cmd::save_lineup, &LineupKeeper::save},
        {Cmd::lineup, &LineupKeeper::tell},
        {Cmd::lineup_soldiers, &LineupKeeper::tellSoldiers},
    });
  }

  void enter(Player& player) override {
    // Troops already there are left alone, so that coming back doesn't undo what the player has
    // arranged.
    if (!player.isNewcomer && player.of<Lineups>().troops.empty()) raiseTroops(player);
    updatePower(player);
  }
  /// Nearly all that players do may make them stronger.
  void onDone(Player& player, int, const Value&, const Value&) override { updatePower(player); }

 private:
  /// Whoever has come far has two on the world map: his strongest companions, and those who come next. Each
  /// leads half the soldiers that he could.
  static void raiseTroops(Player& player) {
    const std::vector<const AttendantData*> companions = strongestCompanions(player, 2 * kLineupPositions);
    for (std::size_t i = 0; i < companions.size(); ++i) {
      // The list holds pointers to const, so the companion is looked up again to be changed. He
      // was just listed for this player, which is why the result isn't tested.
      AttendantData& companion = *findCompanion(player, companions[i]->tid);
      companion.soldier_num = calcSoldierMax(companion.tid, companion.level, companion.breach) / 2;
      // Filled in order of strength: if a lineup had five places, eight companions would put five
      // in troop 1 and three in troop 2. With five or fewer, troop 2 wouldn't be created.
      troopOf(player, i < kLineupPositions ? 1 : 2).companions.push_back(companion.tid);
    }
  }

  /// Nobody stands twice in a lineup, and a talisman only in the slot of its kind.
  static bool isPossible(Player& player, const StoredLineup& lineup, int kind) {
    std::set<int> seen;
    for (const int companion : lineup.companions) {
      if (companion != 0 && !isAdmitted(companion, kind)) return false;
      // 0 is an empty place and may occur more than once. Anybody else must be owned, and insert()
      // reports false when he is already in the set.
      if (companion != 0 && (!findCompanion(player, companion) || !seen.insert(companion).second))
        return false;
    }
    const auto& owned = player.of<Talismans>().owned;
    for (std::size_t slot = 0; slot < lineup.talismans.size(); ++slot) {
      const std::int64_t id = lineup.talismans[slot];
      const auto talisman = owned.find(id);
      if (id == 0) continue;
      if (talisman == owned.end()) return false;
      // Slots count from 0 and positions from 1, so the talisman at index 2 must have position 3.
      // As each has a single position, this also keeps one talisman out of two slots.
      if (BaseTalismanConfig.pos(talisman->second.tid) != static_cast<std::int64_t>(slot) + 1) return false;
    }
    // Empty places count as well, so trailing zeros can make a lineup too long.
    return lineup.companions.size() <= kLineupPositions;
  }

  /// The first talisman comes apart from the others.
  Value save(Player& player, const Value& request) {
    StoredLineup lineup;
    for (const Value& companion : request["companions"].items()) {
      lineup.companions.push_back(companion.toInt<int>());
    }
    // The order matters: isPossible() expects positions 1, 2 and 3, and tell() numbers the places
    // by index.
    lineup.talismans = {request["main_talisman"][0].toInt(), request["talismans"][0].toInt(),
                        request["talismans"][1].toInt()};
    const int kind = request["type"].toInt<int>();
    const bool isTroop = request["flag"].toInt() != 0;
    // For a troop, the type is a troop number and mustn't be read as a kind of battle, hence the
    // 0.
    if (!isPossible(player, lineup, isTroop ? 0 : kind)) return code(kFailed);
    if (isTroop && !canStand(player, lineup, kind)) return code(kFailed);
    Lineups& lineups = player.of<Lineups>();
    lineup.kind = kind;
    (isTroop ? lineups.troops : lineups.own)[kind] = lineup;
    // Reads the same flag and type from the request and so reports what was just stored. For a
    // troop it goes through troopOf(), which also sets isTroop; the assignment above doesn't.
    player.push(Cmd::lineup, tell(player, request));
    player.push(Cmd::lineup_soldiers, tellSoldiers(player, {}));
    if (isTroop) server_.world.marches.tell(player, kind);
    return code(0);
  }

  /// Troops can't share anybody, and change only at home.
  bool canStand(Player& player, const StoredLineup& lineup, int troop) const {
    const auto shares = [&lineup](const StoredLineup& other) {
      const auto stands = [&other](int tid) {
        // Zeros are passed over, or two troops with an empty place each would seem to share
        // somebody.
        return tid != 0 && std::ranges::count(other.companions, tid) > 0;
      };
      const auto is = [&other](std::int64_t id) {
        return id != 0 && std::ranges::count(other.talismans, id) > 0;
      };
      return std::ranges::any_of(lineup.companions, stands) || std::ranges::any_of(lineup.talismans, is);
    };
    for (const auto& [id, other] : player.of<Lineups>().troops) {
      // The troop being saved is left out of the comparison, or it could never keep any of its own
      // companions.
      if (id != troop && shares(other)) return false;
    }
    return server_.world.marches.isAtHome(player, troop);
  }

  Value tell(Player& player, const Value& request) {
    const int kind = request["type"].toInt<int>();
    const bool isTroop = request["flag"].toInt() != 0;
    // A copy in both cases. Asking for a troop that doesn't exist yet creates an empty one.
    const StoredLineup stored = isTroop ? troopOf(player, kind) : findLineup(player, kind);
    // Who is strongest may change; who stands in a lineup that the player has seen doesn't.
    if (!isTroop && !player.isNewcomer) player.of<Lineups>().own.emplace(kind, stored);
    Value::List places;
    const auto add = [&places](std::size_t place, std::int64_t id) {
      // Empty places are skipped without moving the rest: companions 7, 0, 9 are sent with places
      // 1 and 3.
      if (id != 0) places.push_back(Value::record({{"pos", place}, {"tid", id}}));
    };
    for (std::size_t i = 0; i < stored.companions.size(); ++i) add(i + 1, stored.companions[i]);
    // Talismans go into the same list as companions, under these numbers: the one at index 1 gets
    // place 21. There must be no more stored talismans than entries here.
    constexpr std::size_t kSlots[] = {11, 21, 22};
    for (std::size_t i = 0; i < stored.talismans.size(); ++i) {
      const std::int64_t id = stored.talismans[i];
      if (player.of<Talismans>().owned.contains(id)) add(kSlots[i], id);  // it may have been used up since
    }
    // Worked out anew for each answer, so power and initiative aren't kept in the stored lineup.
    const Lineup lineup = lineupOf(player, stored);
    return Value::record({{"code", 0},
                          {"flag", isTroop ? 1 : 0},
                          {"type", kind},
                          {"ids", places},
                          {"power", lineup.power},
                          {"uphand", lineup.initiative}});
  }

  Value tellSoldiers(Player& player, const Value&) { return Value::record({{"num", soldiersOf(player)}}); }
};

const FeatureEntry<LineupKeeper> lineupKeeperEntry;

}  // namespace

StoredLineup& troopOf(Player& player, int troop) {
  // Creates an empty entry on first use, after which enter() no longer takes the player for one
  // without troops. Callers get a reference and change the stored troop directly.
  StoredLineup& stored = player.of<Lineups>().troops[troop];
  stored.kind = troop;
  stored.isTroop = true;
  return stored;
}

StoredLineup findLineup(Player& player, int kind) {
  const auto& own = player.of<Lineups>().own;
  const auto found = own.find(kind);
  // A stored lineup comes first, even if the player has stronger companions by now. The result is
  // a copy, and nothing is stored here.
  if (found != own.end()) return found->second;
  if (player.isNewcomer) {
    const auto main = own.find(E_DEPLOY_TYPE::ATTENDANT);
    StoredLineup lineup = main == own.end() ? StoredLineup() : main->second;
    lineup.kind = kind;
    // Those who aren't admitted become 0 instead of being removed, so the others keep their
    // places: 7, 8, 9 without 8 is 7, 0, 9.
    std::ranges::replace_if(
        lineup.companions, [kind](int tid) { return !isAdmitted(tid, kind); }, 0);
    return lineup;
  }
  return strongestLineup(player, kind);
}

StoredLineup strongestLineup(Player& player, int kind) {
  // Ignores whatever is stored. The talismans are listed by position, 1 to 3, as isPossible()
  // demands; a position for which he has none gets 0.
  return {.companions = strongestOf(player, kind),
          .talismans = {bestTalisman(player, 1), bestTalisman(player, 2), bestTalisman(player, 3)},
          .kind = kind};
}

}  // namespace server
