/*
 * Serves the day's meals, each of which a player can eat once for mana. A meal is refused before
 * its start, free while it is served and costs gold afterwards. One meal a day, the same for all
 * players, brings a special amount. What was eaten is kept by day, and at midnight everybody gets
 * a new list.
 */
#include "rules/Meals.h"

#include <set>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

struct Eaten {
  Daily<std::set<int>> today;
};
KEPT(Eaten, today)

/// Meals that bring mana: free while they are served, for gold afterwards.
class Meals : public Feature {
 public:
  explicit Meals(GameServer& server) : Feature(server) {
    commands<Meals>({{Cmd::meals, &Meals::list}, {Cmd::meal, &Meals::eat}});
    const auto beginDay = [this] {
      for (const auto& [account, player] : server_.players()) player->push(Cmd::meals, list(*player, {}));
    };
    eachMidnight(server, {this, beginDay});
  }

 private:
  /// One meal of the day is a special one; 0 when none is served.
  int findSpecial() const {
    const std::int64_t meals = std::ssize(mealsOfDay());
    // Goes round by the day, counting from 1: with three meals, day 20000 leaves a remainder of 2
    // and makes meal 3 special.
    return meals == 0 ? 0 : static_cast<int>(server_.today() % meals) + 1;
  }

  Value list(Player& player, const Value&) {
    const std::set<int>& eaten = player.of<Eaten>().today.on(server_.today());
    return Value::record(
        {{"got_list", Value::List(eaten.begin(), eaten.end())}, {"spec_pos", findSpecial()}});
  }

  Value eat(Player& player, const Value& request) {
    const int number = request["index"].toInt<int>();
    if (number < 1 || number > std::ssize(mealsOfDay())) return code(kFailed);
    const Meal& meal = mealsOfDay()[static_cast<std::size_t>(number) - 1];
    const int second = static_cast<int>(server_.now() - startOf(server_.today()));
    std::set<int>& eaten = player.of<Eaten>().today.on(server_.today());
    // Meal times are in minutes of the day, so a start of 720 means second 43200.
    if (eaten.contains(number) || second < meal.start * 60) return code(kFailed);
    constexpr int kOnTheWay = 5;  // seconds; who has asked in time eats free of charge
    // Judges the end as of five seconds ago: for a meal that ends at second 50000, a request at
    // 50003 counts as 49998 and is free.
    if (meal.isOver(second - kOnTheWay)) {
      const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, meal.price};
      if (const int result = player.spend({price})) return code(result);
    }
    // Noted only after payment, so a player without enough gold can try again.
    eaten.insert(number);
    const double mana = number == findSpecial() ? kSpecialMana : meal.mana;
    player.grant({{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA, mana}}, E_SOURCE::GOT_MANA);
    return code(0);
  }
};

const FeatureEntry<Meals> mealsEntry;

}  // namespace
}  // namespace server
