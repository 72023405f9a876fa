/*
 * Lets members of a league borrow one companion from each other for a battle. A player names the
 * companion he lends, others see it in their list, and callAssists puts it into a lineup for a
 * price. Both the list and the battle ask lentBy what somebody offers, so they follow the same
 * rule, and both read lendersToday to know whose help is used up.
 */
#include "server/Assists.h"

#include <algorithm>
#include <set>

#include "config/DungeonConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/LineupPower.h"
#include "server/Companions.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/fight/Lineup.h"
#include "server/fight/Strength.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kRefused = 1;
constexpr int kHasGone = 27100001;

struct Assists {
  int lent = 0;                       // the companion that he lends to the others
  // Holds ids of lenders, not of companions: a lender who switches to another companion still
  // can't help the same player twice in a day.
  Daily<std::set<int>> lendersToday;  // whose companions have fought for him
};
KEPT(Assists, lent, lendersToday)

/// The companion that a player lends; null for none. Those who live here without a client lend their best
/// one.
const AttendantData* lentBy(const GameServer& server, Player& player) {
  // For neighbours the stored choice is passed over, so their offer follows whoever is strongest
  // at the moment.
  if (std::ranges::count(server.neighbours, &player) == 0)
    return findCompanion(player, player.of<Assists>().lent);
  const std::vector<const AttendantData*> best = strongestCompanions(player, 1);
  return best.empty() ? nullptr : best.front();
}

bool areTogether(const Player& player, const Player& other) {
  // League 0 means none; without that test two players outside any league would count as fellows.
  return &player != &other && player.league != 0 && player.league == other.league;
}

/// Members of a league lend each other a companion for their battles.
class AssistExchange : public Feature {
 public:
  explicit AssistExchange(GameServer& server) : Feature(server) {
    commands<AssistExchange>(
        {{Cmd::league_help, &AssistExchange::tell}, {Cmd::lend_companion, &AssistExchange::lend}});
  }

 private:
  Value tell(Player& player, const Value&) {
    const std::set<int>& lenders = player.of<Assists>().lendersToday.on(server_.today());
    Value::List members;
    for (const auto& [account, other] : server_.players()) {
      const AttendantData* companion = areTogether(player, *other) ? lentBy(server_, *other) : nullptr;
      if (!companion) continue;
      members.push_back(Value::record({{"player_id", other->id},
                                       {"name", other->name},
                                       {"dh", other->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)},
                                       {"used", lenders.contains(other->id) ? 1 : 0},
                                       {"att", Value::list({describe(*companion)})}}));
    }
    Value::List own;
    // His own offer is shown even while he has no league; the list holds one companion or none.
    if (const AttendantData* lent = lentBy(server_, player)) own.push_back(describe(*lent));
    return Value::record(
        {{"can_use", player.league != 0 ? 1 : 0}, {"my_att", own}, {"league_atts", members}});
  }

  Value lend(Player& player, const Value& request) {
    const int companion = request["id"].toInt<int>();
    if (player.league == 0 || !findCompanion(player, companion)) return code(kFailed);
    player.of<Assists>().lent = companion;
    return code(0);
  }
};

const FeatureEntry<AssistExchange> assistExchangeEntry;

}  // namespace

// Gives 0 when no help is asked for as well as when it has joined; any other result leaves the
// lineup as it was. All checks and the payment come before the first change.
int callAssists(GameServer& server, Player& player, const Value& assists, Lineup& lineup, int kind) {
  constexpr int kLimit = 86;
  if (assists.size() == 0) return 0;
  const Value& assist = assists[0];
  std::set<int>& lenders = player.of<Assists>().lendersToday.on(server.today());
  Player* lender = server.findPlayer(assist["player_id"].toInt());
  const AttendantData* companion = lender && areTogether(player, *lender) ? lentBy(server, *lender) : nullptr;
  // If the client asks for companion 301 and the lender has switched to 302 since, the answer is
  // this code instead of a plain refusal.
  if (companion && companion->tid != assist["att_id"].toInt()) return kHasGone;  // he lends another one now
  // A companion implies a lender, so lender->id is reached only when there is one. With a limit of
  // 3, a fourth lender on the same day is refused.
  const bool isPossible =
      assists.size() == 1 && companion && !lenders.contains(lender->id) &&
      lineup.fighters.size() < kLineupPositions &&
      std::ssize(lenders) < SystemParamConfig.value(kLimit).toInt() &&
      std::ranges::count(lineup.fighters, companion->tid, &Lineup::Fighter::companion) == 0;
  if (!isPossible) return kRefused;
  const auto beaten = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
  if (const int missing = player.spend(DungeonConfig.bat_help(beaten))) return missing;

  lenders.insert(lender->id);
  // Positions count from 1. Among three fighters, 2 becomes index 1, 0 becomes 0, and 9 becomes 3,
  // behind the last one.
  const auto place = std::clamp<std::ptrdiff_t>(assist["pos"].toInt() - 1, 0, std::ssize(lineup.fighters));
  const auto helper = lineup.fighters.insert(lineup.fighters.begin() + place, fighterOf(*companion));
  helper->isLent = true;
  const StoredLineup stored = findLineup(player, kind);
  // Adds just what the companion brings to the stored lineup: 5200 with him and 4000 without him
  // raise the power by 1200, whatever it was before.
  lineup.power += strengthOf(player, stored, companion).power - strengthOf(player, stored).power;
  return 0;
}

}  // namespace server
