#include <algorithm>

#include "config/ItemConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "types/Tools.h"
#include "ui/tool/ToolType.h"

using engine::Value;

namespace server {
namespace {

// Result codes.

/// Candies against fatigue have a screen of their own.
bool isCandy(int tid) {
  constexpr int kCandies = 113;
  const Value::List& candies = SystemParamConfig.value(kCandies).items();
  return std::ranges::count(candies, Value(tid)) > 0;
}

/// What chips make. A talisman comes out of its card at once, and so does a companion whom the player doesn't
/// have; otherwise he keeps the card, since breakthroughs take it.
Triple composed(Player& player, const Triple& whole) {
  const auto* card = ItemConfig.find(whole.id);
  if (!card || card->type != E_TOOL_TYPE::ATTENDANT || card->effect_param.empty()) return whole;
  const Triple& inside = card->effect_param.front();
  const bool isNew = inside.type == E_ROLE_ATTR_TYPE::ATTENDANT && !findCompanion(player, inside.id);
  return isNew || card->subtype == E_TOOL_ATTENDANT_SUBTYPE::TALISMAN_CARD ? inside : whole;
}

/// What is in the players' bags, and what comes out of it.
class Bag : public Feature {
 public:
  explicit Bag(GameServer& server) : Feature(server) {
    commands<Bag>({
        {Cmd::tool_list, &Bag::list},
        {Cmd::use_tool, &Bag::useStack},
        {Cmd::use_tool_type, &Bag::useType},
        {Cmd::exchange_tool, &Bag::exchange},
    });
  }

  /// Who has come far has gathered a few things of every kind.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    player.grant({tools(10002, 20), tools(10003, 4), tools(10096, 1), tools(14103, 130), tools(14104, 230),
                  tools(14102, 12), tools(10077, 12), tools(10101, 128), tools(10030, 2)});
  }

 private:
  Value list(Player& player, const Value&) { return Value::record({{"item_list", player.listTools()}}); }

  Value useStack(Player& player, const Value& request) {
    const Value stacks = player.listTools();
    const auto& all = stacks.items();
    const auto stack =
        std::ranges::find_if(all, [&](const Value& one) { return one["id"] == request["id"]; });
    if (stack == all.end()) return code(kNoTools);
    return code(useSome(player, (*stack)["tid"].toInt<int>(), request["num"].toInt()));
  }

  Value useType(Player& player, const Value& request) {
    return code(useSome(player, request["tid"].toInt<int>(), request["num"].toInt()));
  }

  int useSome(Player& player, int tid, std::int64_t count) {
    return tid == LEAGUE_MOVE_CASTLE_ID ? server_.world.castles.gather(player) : use(player, tid, count);
  }

  /// Chips are composed: then the count is that of the things made.
  static int use(Player& player, int tid, std::int64_t count) {
    const auto* row = ItemConfig.find(tid);
    if (!row || count <= 0) return kFailed;
    if (count > player.has(E_ROLE_ATTR_TYPE::TOOL, tid)) return kNoTools;
    if (row->show_merge == 1 && row->chip_compose.size() == 2) {
      const Triple made = composed(player, tripleOf(row->chip_compose[0]));
      const std::int64_t times = made.type == E_ROLE_ATTR_TYPE::ATTENDANT ? 1 : count;
      const int result = change(player, tools(tid, times * row->chip_compose[1].toInt()), {made}, times,
                                E_SOURCE::CHIP_COMPOSE);
      return result == 0 && times < count ? use(player, tid, count - times) : result;
    }
    if (row->use_in_bag != 1 && !isCandy(tid)) return kFailed;
    if (row->usebatch == 0 && !isCandy(tid)) count = 1;
    if (const int skin = skinOf(tid); skin != 0) {
      return addSkin(player, skin) ? player.spend({tools(tid, 1)}, E_SOURCE::USE_IETM) : kFailed;
    }
    const bool isCompanion =
        !row->effect_param.empty() && row->effect_param.front().type == E_ROLE_ATTR_TYPE::ATTENDANT;
    if (isCompanion && findCompanion(player, row->effect_param.front().id)) return kHasCompanion;
    // What a candy does shows on its own screen.
    return change(player, tools(tid, count), row->effect_param, count, isCandy(tid) ? 0 : E_SOURCE::USE_IETM);
  }

  Value exchange(Player& player, const Value& request) {
    const int tid = request["tid"].toInt<int>();
    const std::int64_t count = request["num"].toInt();
    const auto* row = ItemConfig.find(tid);
    if (!row || row->type != E_TOOL_TYPE::UNIVERSAL || count <= 0) return code(kFailed);
    const auto choice = std::ranges::find_if(row->effect_param, [&](const Triple& gain) {
      return gain.type == request["type"].toInt() && gain.id == request["id"].toInt();
    });
    if (choice == row->effect_param.end()) return code(kFailed);
    return code(change(player, tools(tid, count), {*choice}, count, E_SOURCE::USE_IETM));
  }

  /// Talismans come one by one: their third number is a star.
  static int change(Player& player, const Triple& cost, const std::vector<Triple>& gains, std::int64_t times,
                    int source) {
    if (gains.empty()) return kFailed;
    if (const int missing = player.spend({cost}, source)) return missing;
    std::vector<Triple> all;
    for (Triple gain : gains) {
      if (gain.type == E_ROLE_ATTR_TYPE::TALISMAN) {
        all.insert(all.end(), static_cast<std::size_t>(times), gain);
      } else {
        gain.amount *= static_cast<double>(times);
        all.push_back(gain);
      }
    }
    player.grant(all, source);
    return 0;
  }
};

const FeatureEntry<Bag> bagEntry;

}  // namespace
}  // namespace server
