/*
 * Sends each player up to three visitors a day and rewards the fitting answer. The state is one
 * record per player and day: how many visits are done and which visitor is waiting. On entering,
 * at midnight and after an answer, tell draws a visitor if none is waiting and pushes him; answer
 * then checks the request against that record, takes the cost, grants the award and calls tell for
 * the next one.
 */
#include <algorithm>
#include <map>
#include <vector>

#include "config/InteractionEventConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kVisitsADay = 3;
constexpr int kQuestion = 99;  // the type of those who ask one

/// Where the right answer is the second one; of all other questions it is the first.
constexpr int kSecondIsRight[] = {9902, 9904, 9906};
struct Visitors {
  struct Today {
    int visits = 0;
    // The id of the visitor who is waiting, 0 for none.
    int event = 0;
  };
  Daily<Today> today;
};
KEPT(Visitors::Today, visits, event)
KEPT(Visitors, today)

/// Somebody comes to see the player, a few times a day.
class Visits : public Feature {
 public:
  explicit Visits(GameServer& server) : Feature(server) {
    commands<Visits>({{Cmd::answer_visitor, &Visits::answer}});
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players()) tell(*player);
    };
    eachMidnight(server, {this, tellEverybody});
  }

  void enter(Player& player) override { tell(player); }

 private:
  Visitors::Today& todayOf(Player& player) const { return player.of<Visitors>().today.on(server_.today()); }

  void tell(Player& player) const {
    Visitors::Today& today = todayOf(player);
    // A visitor who is still waiting is kept, so entering again doesn't draw another one.
    if (today.event == 0 && today.visits < kVisitsADay) today.event = chooseVisitor();
    player.push(Cmd::visitor, Value::record({{"event", today.event}, {"index", today.visits + 1}}));
  }

  static int chooseVisitor() {
    const auto& visitors = InteractionEventConfig.getIds();
    if (visitors.empty()) return 0;  // a test goes without tables
    const auto chosen = engine::randomSource().whole(0, std::ssize(visitors) - 1);
    return static_cast<int>(visitors[static_cast<std::size_t>(chosen)]);
  }

  Value answer(Player& player, const Value& request) {
    constexpr int kRight = 2;
    Visitors::Today& today = todayOf(player);
    const auto* const visitor = InteractionEventConfig.find(today.event);
    // The index is the number that tell has pushed. Once a visit is answered the count has moved
    // on, so the same answer sent twice fails the second time.
    if (!visitor || request["index"].toInt() != today.visits + 1) return code(kFailed);
    const bool isSecond = request["choice"].toInt() == kRight;
    if (isSecond) {
      // Paid before anything changes: who can't afford it keeps his visitor and may choose again.
      if (const int missing = player.spend(visitor->cost)) return code(missing);
    }
    // True if the second choice is the right one, not if the player was right. For 9902 choice 2
    // makes both sides of the comparison below true; for 9901 choice 1 makes both false. Either
    // way he is thanked.
    const bool isRight = std::ranges::count(kSecondIsRight, today.event) > 0;
    const bool isThanked = visitor->type == kQuestion ? isRight == isSecond : isSecond;
    std::vector<Triple> award;
    if (isThanked) award.push_back(gratitudeOf(*visitor));
    std::erase_if(award, [](const Triple& gain) { return gain.amount <= 0; });
    // Both must change before tell, which draws a new visitor only when none is waiting and
    // numbers him by the visits done.
    today.event = 0;
    ++today.visits;
    player.grant(award, E_SOURCE::INTERACTION_EVENT);
    tell(player);
    return Value::record({{"code", 0}, {"award", listGains(award)}});
  }

  /// Who has been paid brings more than he has cost.
  static Triple gratitudeOf(const InteractionEventConfigRow& visitor) {
    constexpr int kUsual = 81001;
    constexpr int kPaid = 81005;
    if (!visitor.cost.empty()) return drawDrop(kPaid);
    return drawDrop(visitor.good_outcome.empty() ? kUsual
                                                 : static_cast<int>(visitor.good_outcome.front().first));
  }
};

const FeatureEntry<Visits> visitsEntry;

}  // namespace
}  // namespace server
