/*
 * Turns gathered cultivation into chests that take time to open, and pays out what is in them.
 * Gains come in through takeRecords, which adds to a counter in the player's Shrine and, once the
 * threshold of his rank is reached, draws a chest into a free slot. open then starts, claims or
 * buys it, and emptying it frees the slot. No timer runs: whether a chest waits, runs or is ready
 * follows from its two times and the server's clock.
 */
#include <algorithm>
#include <cmath>
#include <map>

#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"
#include "config/CultivatedChestConfig.h"
#include "config/DhConfig.h"
#include "config/GameSystemConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CityPrices.h"
#include "rules/OpeningTimes.h"
#include "server/Chance.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/Rows.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"

using engine::Value;

namespace server {
namespace {

// Waits while start is 0, runs while end lies ahead, and is ready once start is set and end has
// passed. An id of 0 marks an entry that holds no chest, which move relies on.
struct Chest {
  std::int64_t id = 0;
  int tid = 0;
  double start = 0;  // 0 while it waits
  double end = 0;
};
KEPT(Chest, id, tid, start, end)

struct Shrine {
  std::map<int, Chest> chests;  // by slot
  std::int64_t gathered = 0;
  std::int64_t lastId = 0;
};
KEPT(Shrine, chests, gathered, lastId)

/// The cultivation chests: whoever gathers cultivation finds one now and then.
class Chests : public Feature {
 public:
  explicit Chests(GameServer& server) : Feature(server) {
    commands<Chests>({{Cmd::chest_value, &Chests::tellGathered},
                      {Cmd::chest_list, &Chests::list},
                      {Cmd::open_chest, &Chests::open},
                      {Cmd::move_chest, &Chests::move}});
  }

  /// What has left the table makes room: nobody could open it.
  void onStart() override {
    for (const auto& [account, player] : server_.players()) {
      std::erase_if(player->of<Shrine>().chests,
                    [](const auto& entry) { return !CultivatedChestConfig.find(entry.second.tid); });
    }
  }

  void begin(Player& player) override {
    if (player.isNewcomer) return;
    Shrine& shrine = player.of<Shrine>();
    // With lastId still 0, these get the ids 1, 2 and 3 and lie in the slots of the same numbers.
    for (const int tid : {1001, 1003, 1004}) {
      const std::int64_t id = ++shrine.lastId;
      shrine.chests[static_cast<int>(id)] = {.id = id, .tid = tid};
    }
    // A start that isn't 0 and an end one second ago make this chest ready to claim at once.
    shrine.chests[1].start = shrine.chests[1].end = server_.now() - 1;
  }

  void takeRecords(Player& player, std::vector<Triple>& gains, int source) override {
    if (source == 0) return;
    Shrine& shrine = player.of<Shrine>();
    const std::int64_t before = shrine.gathered;
    for (const Triple& gain : gains) {
      const bool isCultivation = gain.type == E_ROLE_ATTR_TYPE::PLAYER && gain.id == E_BASE_ATTR::DH_EXP;
      if (isCultivation) shrine.gathered += static_cast<std::int64_t>(gain.amount);
    }
    const auto rank = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID);
    const std::int64_t needed = DhConfig.need_culti(rank);
    // The order counts: the cultivation is taken off after the chest has found a slot, so a full
    // shrine costs nothing and a later call tries again. One call gives one chest at most: with
    // 250 gathered and 100 needed, 150 remain. A threshold of 0 gives none.
    if (needed > 0 && shrine.gathered >= needed && add(player, chestOf(rank))) {
      shrine.gathered -= needed;
      player.push(Cmd::chest_list, list(player, {}));
    }
    if (shrine.gathered != before) player.push(Cmd::chest_value, tellGathered(player, {}));
  }

 private:
  /// Any of the four that belong to the realm; the better the rarer.
  static int chestOf(std::int64_t rank) {
    constexpr int kChances[] = {0, 60, 25, 12, 3};
    const auto quality = drawFrom(std::vector<int>{1, 2, 3, 4}, [&](int each) { return kChances[each]; });
    // For rank 3005 and the best quality, 1000 + 10 * (3 - 1) + 4 gives chest 1024.
    return static_cast<int>(1000 + 10 * (rank / 1000 - 1) + quality);
  }

  /// False when every slot is taken, or the table has no such chest.
  static bool add(Player& player, int tid) {
    if (!CultivatedChestConfig.find(tid)) return false;
    Shrine& shrine = player.of<Shrine>();
    for (int slot = 1; slot <= slotsOf(player); ++slot) {
      if (shrine.chests.contains(slot)) continue;
      shrine.chests[slot] = {.id = ++shrine.lastId, .tid = tid};
      return true;
    }
    return false;
  }
  // Counts the systems whose required amounts the castle's level reaches; the count is also the
  // highest slot number. With requirements of 1, 5 and 10, level 7 gives two slots. A system
  // without conditions counts too, since all_of holds for an empty list.
  static int slotsOf(Player& player) {
    const int castle = buildingLevelOf(player, E_BUILDING_TYPE::DONGFU);
    return static_cast<int>(std::ranges::count_if(SYS_TO_SLG_AWARD_BOX, [castle](int system) {
      return std::ranges::all_of(GameSystemConfig.condition(system),
                                 [castle](const Triple& level) { return castle >= level.amount; });
    }));
  }

  Value tellGathered(Player& player, const Value&) {
    return Value::record({{"value", player.of<Shrine>().gathered}});
  }

  // Not just a report: it may start a VIP's next chest first. That chest's time counts from this
  // call, not from the moment the previous one was done.
  Value list(Player& player, const Value&) {
    beginByItself(player);
    Value::List chests;
    for (const auto& [slot, chest] : player.of<Shrine>().chests) {
      chests.push_back(Value::record({{"order", slot},
                                      {"id", chest.id},
                                      {"tid", chest.tid},
                                      {"start_time", static_cast<std::int64_t>(chest.start)},
                                      {"end_time", static_cast<std::int64_t>(chest.end)}}));
    }
    return Value::record({{"culti_chest", chests}});
  }

  // --- opening ---

  bool isBusy(Player& player) const {
    return std::ranges::any_of(player.of<Shrine>().chests, [this](const auto& entry) {
      return entry.second.start != 0 && entry.second.end > server_.now();
    });
  }
  void start(Chest& chest) const {
    chest.start = server_.now();
    chest.end = chest.start + static_cast<double>(CultivatedChestConfig.need_time(chest.tid));
  }
  /// For VIPs one chest after another opens without being asked.
  void beginByItself(Player& player) const {
    constexpr int kVip = 123;
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (vip < SystemParamConfig.value(kVip).toInt() || isBusy(player)) return;
    auto& chests = player.of<Shrine>().chests;
    // The map is sorted by slot, so the lowest waiting chest goes first, and moving chests changes
    // their turn.
    const auto next = std::ranges::find_if(chests, [](const auto& entry) { return entry.second.start == 0; });
    if (next != chests.end()) start(next->second);
  }

  Value open(Player& player, const Value& request) {
    // The client sends these numbers. kClaim has no case of its own: whatever is neither 0 nor 2
    // is treated as a claim.
    enum { kStart, kClaim, kBuy };
    auto& chests = player.of<Shrine>().chests;
    const auto found = std::ranges::find_if(
        chests, [&](const auto& entry) { return entry.second.id == request["id"].toInt(); });
    if (found == chests.end()) return code(kFailed);
    Chest& chest = found->second;
    const auto& row = rowOf(CultivatedChestConfig, chest.tid);
    const bool isReady = chest.start != 0 && chest.end <= server_.now();
    switch (request["action"].toInt()) {
      case kStart:
        if (chest.start != 0 || isBusy(player)) return code(kFailed);
        start(chest);
        break;
      case kBuy:
        // A chest that has become ready in the meantime costs nothing. A result other than 0
        // becomes the reply, and the chest stays.
        if (const int missing = isReady ? 0 : player.spend({priceOf(chest)})) return code(missing);
        // The slot goes by value because empty erases the entry that found and chest refer to;
        // neither may be used afterwards.
        empty(player, found->first, row);
        break;
      default:
        if (!isReady) return code(kFailed);
        empty(player, found->first, row);
    }
    player.push(Cmd::chest_list, list(player, {}));
    return code(0);
  }
  // A waiting chest is priced for its whole time, a running one for the rest: 3600 seconds needed
  // and 600 gone leave 3000.
  Triple priceOf(const Chest& chest) const {
    const double left = chest.start == 0 ? static_cast<double>(CultivatedChestConfig.need_time(chest.tid))
                                         : chest.end - server_.now();
    return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD,
            static_cast<double>(getChestPrice(chest.tid, left))};
  }
  /// While some activities run, they put something of their own into the chests.
  std::optional<Triple> findSpecial(const CultivatedChestConfigRow& chest) const {
    for (const std::int64_t content : chest.act_content_id) {
      const auto* activity = ActivityConfig.find(ActivityContentConfig.activity_id(content));
      const auto& award = ActivityContentConfig.award(content);
      if (!activity || award.empty()) continue;
      const auto period =
          periodOf(activity->time_type, activity->start_time, activity->end_time, server_.openTime());
      if (period && period->contains(server_.now())) return award.front();
    }
    return {};
  }
  void empty(Player& player, int slot, const CultivatedChestConfigRow& row) const {
    player.of<Shrine>().chests.erase(slot);
    const auto between = [](int currency, const std::vector<std::int64_t>& range) {
      return Triple{E_ROLE_ATTR_TYPE::ASSETS, currency,
                    static_cast<double>(engine::randomSource().whole(range.front(), range.back()))};
    };
    std::vector<Triple> gains{between(E_CURRENCY_ATTR::SILVER, row.silver_award),
                              between(E_CURRENCY_ATTR::FIRE_SPIRIT, row.soul_fire_award)};
    // These only announce what turns up.
    gains.push_back(drawDrop(tripleOf(row.drop3).id));
    // A special takes the place of the drop4 draw, while drop3 is drawn either way.
    const auto special = findSpecial(row);
    gains.push_back(special ? *special : drawDrop(tripleOf(row.drop4).id));
    player.grant(gains, E_SOURCE::SLG_AWARD_BOX);
  }

  Value move(Player& player, const Value& request) {
    const int from = request["from"].toInt<int>();
    const int to = request["to"].toInt<int>();
    auto& chests = player.of<Shrine>().chests;
    if (!chests.contains(from) || to < 1 || to > slotsOf(player)) return code(kFailed);
    // Indexing a free target creates an empty chest there, so one swap serves both for trading
    // places and for moving. From slot 2 to a free 4, slot 2 ends up with id 0 and is removed
    // below; left there, it would block the slot.
    std::swap(chests[from], chests[to]);
    std::erase_if(chests, [](const auto& entry) { return entry.second.id == 0; });
    return code(0);
  }
};

const FeatureEntry<Chests> chestsEntry;

}  // namespace
}  // namespace server
