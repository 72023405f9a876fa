#include <algorithm>

#include "config/ItemConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "ui/tool/ToolType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kNoTools = 100;  // the result code

Triple tools(int tid, std::int64_t count) {
  return {E_ROLE_ATTR_TYPE::TOOL, tid, static_cast<double>(count)};
}

/// Companions, talismans and equipment are records of their own, which this world doesn't keep yet.
bool canHold(const Triple& gain) {
  return gain.type != E_ROLE_ATTR_TYPE::ATTENDANT && gain.type != E_ROLE_ATTR_TYPE::TALISMAN &&
         gain.type != E_ROLE_ATTR_TYPE::EQUIP;
}

/// What is in the players' bags, and what comes out of it.
class Bag : public Feature {
 public:
  explicit Bag(GameServer& server) : Feature(server) {
    commands<Bag>({
        {13000, &Bag::list},
        {13001, &Bag::useStack},
        {13002, &Bag::useType},
        {13005, &Bag::exchange},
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
    return code(use(player, (*stack)["tid"].toInt<int>(), request["num"].toInt()));
  }

  Value useType(Player& player, const Value& request) {
    return code(use(player, request["tid"].toInt<int>(), request["num"].toInt()));
  }

  /// Chips are composed: then the count is that of the things made.
  static int use(Player& player, int tid, std::int64_t count) {
    const auto* row = ItemConfig.find(tid);
    if (!row || count <= 0) return kFailed;
    if (count > player.has(E_ROLE_ATTR_TYPE::TOOL, tid)) return kNoTools;
    if (row->show_merge == 1 && row->chip_compose.size() == 2) {
      return change(player, tools(tid, count * row->chip_compose[1].toInt()),
                    {tripleOf(row->chip_compose[0])}, count, E_SOURCE::CHIP_COMPOSE);
    }
    if (row->use_in_bag != 1) return kFailed;
    return change(player, tools(tid, count), row->effect_param, count, E_SOURCE::USE_IETM);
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

  static int change(Player& player, const Triple& cost, std::vector<Triple> gains, std::int64_t times,
                    int source) {
    if (gains.empty() || !std::ranges::all_of(gains, canHold)) return kFailed;
    if (const int missing = player.spend({cost}, source)) return missing;
    for (Triple& gain : gains) gain.amount *= static_cast<double>(times);
    player.grant(gains, source);
    return 0;
  }
};

const FeatureEntry<Bag> featureEntry;

}  // namespace
}  // namespace server
