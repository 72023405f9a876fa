/*
 * Refills the soldiers of a player's troop and swaps companions or talismans between two troops.
 * Both commands pass canChange first and then work directly on stored data: fill takes from the
 * soldiers in the home city, move rearranges the two stored lineups. Afterwards the player is
 * pushed the new numbers or lineups, and the marches are told of each troop that was touched.
 */
#include "server/Troops.h"

#include <algorithm>
#include <array>
#include <set>

#include "lib/protocol/Commands.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/World.h"

using engine::Value;

namespace server {
namespace {

constexpr int kTroops = 5;

/// What players change about their troops for the world map while these are at home: soldiers, and who goes
/// from one to another.
class Troops : public Feature {
 public:
  explicit Troops(GameServer& server) : Feature(server) {
    commands<Troops>({{Cmd::fill_soldiers, &Troops::fill}, {Cmd::move_between_troops, &Troops::move}});
  }

 private:
  bool canChange(Player& player, int troop) const {
    // The number comes with the request, so its range is checked first, and the marches are not
    // asked about a troop outside 1 to 5.
    return troop >= 1 && troop <= kTroops && server_.world.marches.isAtHome(player, troop);
  }

  /// The first companions get theirs first.
  Value fill(Player& player, const Value& request) {
    const int troop = request["id"].toInt<int>();
    if (!canChange(player, troop)) return code(kFailed);
    // A reference to the city's own store, so what is handed out below leaves it at once.
    std::int64_t& left = player.of<HomeCity>().soldiers;
    Value::List told;
    for (AttendantData* companion : companionsIn(player, troop)) {
      const std::int64_t most = calcSoldierMax(companion->tid, companion->level, companion->breach);
      // Limited by what the companion lacks and by what is left. With 500 left, one who lacks 300
      // gets 300, and the next, who lacks 400, gets the last 200. Who holds more than his maximum
      // gets 0 and loses nothing.
      const std::int64_t given = std::clamp<std::int64_t>(most - companion->soldier_num, 0, left);
      companion->soldier_num += given;
      left -= given;
      told.push_back(Value::record({{"id", companion->tid}, {"soldier_num", companion->soldier_num}}));
    }
    player.push(Cmd::soldiers, Value::record({{"soldier_num", left},
                                              {"soldier_lv", describeAllowances(player)["soldier_lv"]}}));
    server_.world.marches.tell(player, troop);
    return Value::record({{"code", 0}, {"id", troop}, {"att_soldier_info", std::move(told)}});
  }

  /// Two places change what they hold. Those above 10 are talismans'.
  Value move(Player& player, const Value& request) {
    const int from = request["from"].toInt<int>();
    const int to = request["to"].toInt<int>();
    if (!canChange(player, from) || !canChange(player, to)) return code(kFailed);
    const int place = request["from_pos"].toInt<int>();
    // A talisman goes to the same slot of the other troop, so "to_pos" counts only for companions.
    const bool hasMoved = place > 10 ? swapTalismans(troopOf(player, from), troopOf(player, to), place)
                                     : swapCompanions(troopOf(player, from), place, troopOf(player, to),
                                                      request["to_pos"].toInt<int>());
    if (!hasMoved) return code(kFailed);
    // A set, so that a swap within one troop is told once.
    for (const int troop : std::set{from, to}) {
      player.push(Cmd::lineup,
                  server_.perform(player, Cmd::lineup, Value::record({{"flag", 1}, {"type", troop}})));
      server_.world.marches.tell(player, troop);
    }
    return code(0);
  }

  /// No gap stays between companions.
  static bool swapCompanions(StoredLineup& from, int place, StoredLineup& to, int other) {
    const auto isPosition = [](int it) { return it >= 1 && it <= static_cast<int>(kLineupPositions); };
    if (!isPosition(place) || !isPosition(other)) return false;
    // Zeros fill both lists to full length, so that an empty place can be a target; the erases
    // below take them out again. Moving place 1 of [7, 8] to place 3 of [4] leaves [8] and [4, 7].
    from.companions.resize(kLineupPositions);
    to.companions.resize(kLineupPositions);
    int& companion = from.companions[static_cast<std::size_t>(place - 1)];
    if (companion == 0) return false;
    std::swap(companion, to.companions[static_cast<std::size_t>(other - 1)]);
    std::erase(from.companions, 0);
    std::erase(to.companions, 0);
    return true;
  }

  static bool swapTalismans(StoredLineup& from, StoredLineup& to, int place) {
    constexpr std::array kSlots{11, 21, 22};
    const auto slot = std::ranges::find(kSlots, place);
    if (slot == kSlots.end()) return false;
    // The index into the talismans: 11 gives 0, 21 gives 1 and 22 gives 2.
    const auto kind = static_cast<std::size_t>(slot - kSlots.begin());
    if (from.talismans[kind] == 0) return false;
    std::swap(from.talismans[kind], to.talismans[kind]);
    return true;
  }
};

const FeatureEntry<Troops> troopsEntry;

}  // namespace
}  // namespace server
