/*
 * Runs a chain of stages that open one after another and can be fought a limited number of times a
 * day. challenge() and sweep() both ask refuse() first, then do their own work and end in count(),
 * which takes the mana, adds the fight and sends the stage to the client. A victory in challenge()
 * marks the stage as beaten, which opens the next one and allows sweep(). reset() sells new fights
 * for the same day.
 */
#include <map>

#include "config/DungeonConfig.h"
#include "config/SystemParamConfig.h"
#include "config/VipConfig.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "rules/HardAttempts.h"
#include "server/Assists.h"
#include "server/Battles.h"
#include "server/Cards.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kFirst = 200001;

struct HardStage {
  struct Today {
    int fights = 0;
    int resets = 0;
  };
  Daily<Today> today;
  bool isBeaten = false;
};
KEPT(HardStage::Today, fights, resets)
KEPT(HardStage, today, isBeaten)
struct HardStages {
  std::map<int, HardStage> all;  // by stage, from the first to the furthest that was tried
};
KEPT(HardStages, all)

/// Hard stages, which can be fought a few times a day.
class HardDungeon : public Feature {
 public:
  explicit HardDungeon(GameServer& server) : Feature(server) {
    commands<HardDungeon>({
        {Cmd::hard_list, &HardDungeon::list},
        {Cmd::hard_reset, &HardDungeon::reset},
        {Cmd::hard_challenge, &HardDungeon::challenge},
        {Cmd::hard_sweep, &HardDungeon::sweep},
    });
  }

 private:
  // The day's counters are reached through here alone, so that they are asked for with the
  // server's present day.
  HardStage::Today& todayOf(HardStage& stage) { return stage.today.on(server_.today()); }

  Value describe(int id, HardStage& stage) {
    const HardStage::Today& today = todayOf(stage);
    return Value::record({{"id", id},
                          {"beat_time", today.fights},
                          {"reset_time", today.resets},
                          {"thru", stage.isBeaten ? 1 : 0}});
  }
  void tell(Player& player, int id) {
    player.push(Cmd::hard_update,
                Value::record({{"hard_dup", describe(id, player.of<HardStages>().all[id])}}));
  }

  Value list(Player& player, const Value&) {
    Value::List stages;
    for (auto& [id, stage] : player.of<HardStages>().all) stages.push_back(describe(id, stage));
    return Value::record({{"hard_dup_info", stages}});
  }

  Value reset(Player& player, const Value& request) {
    constexpr int kPrices = 52;
    constexpr int kPrivilege = 5;
    constexpr int kResets = 1;
    const int id = request["id"].toInt<int>();
    auto& stages = player.of<HardStages>().all;
    // The check keeps an id that the player never tried from being added to the map by the []
    // below.
    if (!stages.contains(id)) return code(kFailed);
    HardStage::Today& today = todayOf(stages[id]);
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (today.resets >= VipConfig.findPrvgeCount(vip, kPrivilege, kResets)) return code(kFailed);
    // The first reset of the day asks for step 1 of the prices, the third for step 3.
    const Triple price = stepOf(triplesOf(SystemParamConfig.value(kPrices)), today.resets + 1);
    if (const int result = player.spend({price})) return code(result);
    // today refers to the entry in the player's map, so this stores both numbers; by now the price
    // has been paid.
    today = {.fights = 0, .resets = today.resets + 1};
    tell(player, id);
    return code(0);
  }

  /// Why the player can't fight there, 0 when he can.
  int refuse(Player& player, int id) {
    auto& stages = player.of<HardStages>().all;
    const auto* row = DungeonConfig.find(id);
    if (!row || row->type != BatDungeonType::HARD_DUNGEON) return kFailed;
    // Stage 200005 needs 200004 beaten, while the first needs nothing. contains() comes before []
    // so that the look back adds no entry.
    const bool isReached = id == kFirst || (stages.contains(id - 1) && stages[id - 1].isBeaten);
    const auto progress = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    if (!isReached || progress < row->dup_limit) return kFailed;
    // [] adds an untried stage here, after the row, the stage before and the progress have been
    // checked, so an id that is no open hard stage leaves no entry.
    if (todayOf(stages[id]).fights >= getHardAttempts(id, player.of<MonthCard>().isActive(server_.now())))
      return kFailed;
    // Mana is compared here but taken in count(), so both have to use the same cost.
    return player.has(E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA) < row->mana_cost ? kNoMana : 0;
  }

  void count(Player& player, int id) {
    // The result isn't looked at, since refuse() has found enough mana before.
    player.spend({{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA,
                   static_cast<double>(DungeonConfig.mana_cost(id))}});
    ++todayOf(player.of<HardStages>().all[id]).fights;
    tell(player, id);
  }

  Value challenge(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    if (const int reason = refuse(player, id)) return code(reason);
    Lineup own = lineupOf(player);
    if (const int reason = callAssists(server_, player, request["help"], own)) return code(reason);
    const auto outcome = server_.battles.start(player, {.challenger = own,
                                                        .defender = monstersOf(id),
                                                        .scene = id,
                                                        .isSkipped = request["plays"].toInt() == 0,
                                                        .award = DungeonConfig.award(id),
                                                        .source = E_SOURCE::ACK_HARD_DUP});
    // A defeat answers code 0 without res and returns before count(), so neither a fight nor mana
    // is counted for it here.
    if (outcome.code != 0 || !outcome.isVictory) return code(outcome.code);
    player.of<HardStages>().all[id].isBeaten = true;
    count(player, id);
    return Value::record({{"code", 0}, {"res", 1}});
  }

  Value sweep(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    if (const int reason = refuse(player, id)) return code(reason);
    if (!player.of<HardStages>().all[id].isBeaten) return code(kFailed);
    // The ticket is the last thing that can refuse; the award follows once it is paid.
    if (const int result = player.spend({tools(kSweepTicket)})) return code(result);
    const auto& award = DungeonConfig.award(id);
    player.grant(award, E_SOURCE::ACK_HARD_DUP);
    count(player, id);
    return Value::record({{"code", 0}, {"awards", listGains(award)}});
  }
};

const FeatureEntry<HardDungeon> hardDungeonEntry;

}  // namespace
}  // namespace server
