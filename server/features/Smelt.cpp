/*
 * Makes a quantity of one thing from a recipe: the request is checked, turned into a number of
 * makes, and the cost and material of all of them are spent in one go before the product is
 * granted.
 */
#include "config/SmeltConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

/// Makes things of others.
class Smelt : public Feature {
 public:
  explicit Smelt(GameServer& server) : Feature(server) { commands<Smelt>({{Cmd::smelt, &Smelt::make}}); }

 private:
  /// The quantity counts what is made, and must be a whole number of makes.
  Value make(Player& player, const Value& request) {
    constexpr std::int64_t kMost = 1000000;
    const auto* recipe = SmeltConfig.find(request["id"].toInt());
    const std::int64_t quantity = request["num"].toInt();
    if (!recipe || recipe->target_id.size() < 2 || quantity <= 0 || quantity > kMost) return code(kFailed);
    const std::int64_t yield = recipe->target_id[1];
    // The yield is tested first, since a remainder by 0 is undefined.
    if (yield <= 0 || quantity % yield != 0) return code(kFailed);

    // With a yield of 5, a quantity of 20 is 4 makes, and a material needed 3 times costs 12. A
    // quantity of 12 has been refused above.
    const std::int64_t makes = quantity / yield;
    // A copy, because the amounts are multiplied in place and the recipe's row must stay as it is.
    std::vector<Triple> costs = recipe->cost;
    for (Triple& cost : costs) cost.amount *= static_cast<double>(makes);
    for (const auto& [id, count] : recipe->material) {
      costs.push_back(tools(id, count * makes));
    }
    if (const int result = player.spend(costs, E_SOURCE::FURNACE)) return code(result);
    player.grant({tools(recipe->target_id[0], quantity)}, E_SOURCE::FURNACE);
    return code(0);
  }
};

const FeatureEntry<Smelt> smeltEntry;

}  // namespace
}  // namespace server
