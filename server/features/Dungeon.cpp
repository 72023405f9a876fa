/*
 * Takes the player through the stages of the main dungeon and lets the last one beaten bring gains
 * over time. The highest stage beaten is an attribute of the player; waiting gains, quick fights
 * and losses in a row are kept in his Journey. gather brings the waiting gains up to the present,
 * and runs before they are shown, before they are taken and before a new stage changes their rate.
 * Quick fights use the same reckoning on an account of their own, so they leave the waiting gains
 * alone.
 */
#include <algorithm>
#include <map>

#include "config/DungeonConfig.h"
#include "config/DupFastBattleConfig.h"
#include "config/VipConfig.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "rules/CardFavours.h"
#include "server/Assists.h"
#include "server/Battles.h"
#include "server/Cards.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Looks.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kMinute = 60;

/// What has gathered while a beaten stage runs by itself.
struct Idle {
  double since = 0;  // when the player last took it
  // Keeps time from being counted twice: only minutes beyond this number add anything.
  int minutes = 0;   // of which the gains are counted
  // By type and id, so gains of the same kind add up. Amounts are fractional while they gather.
  std::map<std::pair<int, int>, double> gains;

  std::vector<Triple> listGains() const {
    std::vector<Triple> list;
    for (const auto& [kind, amount] : gains) list.push_back({kind.first, kind.second, amount});
    return list;
  }
};
KEPT(Idle, since, minutes, gains)

struct Journey {
  Idle idle;
  Daily<int> quickFights;
  // In a row; any victory sets it back to 0.
  int losses = 0;
};
KEPT(Journey, idle, quickFights, losses)

/// The main dungeon: stage after stage, and what the last one brings by time.
class Dungeon : public Feature {
 public:
  explicit Dungeon(GameServer& server) : Feature(server) {
    commands<Dungeon>({
        {Cmd::dup_info, &Dungeon::tellProgress},
        {Cmd::dup_quick, &Dungeon::fightQuickly},
        {Cmd::dup_challenge, &Dungeon::challenge},
        {Cmd::dup_idle, &Dungeon::tellIdle},
        {Cmd::dup_idle_award, &Dungeon::takeIdle},
    });
    eachMidnight(server, {this, [this] { tellEverybody(); }});
  }

  void begin(Player& player) override {
    constexpr double kFilled = 3600;
    // Without a start time the idle time would count from 0. Players who aren't newcomers find an
    // hour already waiting, since it is set 3600 seconds back.
    player.of<Journey>().idle.since = server_.now() - (player.isNewcomer ? 0 : kFilled);
  }

  void enter(Player& player) override {
    player.push(Cmd::dup_info, tellProgress(player, {}));
    player.push(Cmd::dup_losses, Value::record({{"num", player.of<Journey>().losses}}));
  }

 private:
  static int beatenBy(const Player& player) {
    return static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS));
  }

  int& quickFightsOf(Player& player) { return player.of<Journey>().quickFights.on(server_.today()); }

  /// The day's counts begin anew.
  void tellEverybody() {
    for (const auto& [account, player] : server_.players()) {
      player->push(Cmd::dup_info, tellProgress(*player, {}));
    }
  }

  Value tellProgress(Player& player, const Value&) {
    const int beaten = beatenBy(player);
    return Value::record({{"beat_id", beaten},
                          {"handup_info", Value::record({{"dup_id", beaten},
                                                         {"balance_time", player.of<Journey>().idle.since}})},
                          {"q_times", quickFightsOf(player)}});
  }

  // --- fights ---

  Value challenge(Player& player, const Value& request) {
    const int stage = request["id"].toInt<int>();
    const int beaten = beatenBy(player);
    const auto* row = DungeonConfig.find(stage);
    // Beaten stages may be fought again and one new stage may be tried: with 12 beaten, 13 is
    // allowed and 14 is not.
    if (!row || row->type != BatDungeonType::MAIN_LINE || stage > beaten + 1) return code(kFailed);
    const Triple mana{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA,
                      static_cast<double>(row->mana_cost)};
    // Only checked here; the mana is spent after a victory, so a defeat costs none.
    if (static_cast<double>(player.has(mana.type, mana.id)) < mana.amount) return code(kNoMana);

    // Decided before the fight, as advance raises the number it is compared with. Stages fought
    // again bring neither award nor experience.
    const bool isNew = stage > beaten;
    Lineup own = lineupOf(player);
    if (const int reason = callAssists(server_, player, request["help"], own)) return code(reason);
    const auto outcome =
        server_.battles.start(player, {.challenger = own,
                                       .defender = monstersOf(stage),
                                       .scene = stage,
                                       .award = isNew ? awardOf(*row) : std::vector<Triple>(),
                                       .source = E_SOURCE::ACK_DUP,
                                       .experience = isNew ? experienceOf(*row) : 0});
    // A battle that didn't take place must not count as a loss.
    if (outcome.code != 0) return code(outcome.code);
    countLoss(player, !outcome.isVictory);
    if (outcome.isVictory) player.spend({mana});
    if (outcome.isVictory && isNew) advance(player, stage);
    return Value::record({{"code", 0}, {"res", outcome.isVictory ? 1 : 0}});
  }

  /// Guides help those who lose again and again.
  static void countLoss(Player& player, bool hasLost) {
    int& losses = player.of<Journey>().losses;
    losses = hasLost ? losses + 1 : 0;
    player.push(Cmd::dup_losses, Value::record({{"num", losses}}));
  }

  void advance(Player& player, int stage) {
    // Has to come before the grant, because gather reckons with the highest stage beaten at that
    // moment.
    gather(player);  // until now the stage before has brought it
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS,
                   static_cast<double>(stage - beatenBy(player))}});
    player.push(Cmd::dup_info, tellProgress(player, {}));
    server_.tellAdvance(player);
  }

  Value fightQuickly(Player& player, const Value& request) {
    constexpr int kPrivilege = 1;
    constexpr int kQuickFights = 3;
    const int stage = request["id"].toInt<int>();
    // A reference to the day's count: raised below, it also moves the next quick fight to a dearer
    // or different row.
    int& made = quickFightsOf(player);
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    const bool isLeft = made < VipConfig.findPrvgeCount(vip, kPrivilege, kQuickFights);
    // The stage is the player's choice among those he has beaten, not necessarily the last.
    if (stage < 1 || stage > beatenBy(player) || !isLeft) return code(kFailed);
    // Rows count from 1, so the first quick fight of a day uses the first row, for both cost and
    // time.
    const auto& fight = stepOf(DupFastBattleConfig.getRows(), made + 1);
    if (const int result = player.spend(fight.consume, E_SOURCE::QUICK_FIGHT)) return code(result);
    ++made;
    Idle gains;
    // The new account starts at minute 0, so the whole time counts: 7200 seconds are 120 minutes,
    // with four finds. The favour is that of the month card alone, without the red coat.
    yield(gains, stage, static_cast<int>(fight.award_time) / kMinute, favourOf(player));
    player.grant(gains.listGains(), E_SOURCE::QUICK_FIGHT);
    player.push(Cmd::dup_info, tellProgress(player, {}));
    return code(0);
  }

  // --- what stages bring ---

  /// The essence in a stage's award is what it brings every five seconds.
  static constexpr double kTimesAMinute = 12;

  /// Whoever wins gets the essence of ten minutes at once.
  static std::vector<Triple> awardOf(const DungeonConfigRow& row) {
    constexpr double kFirstMinutes = 10;
    std::vector<Triple> award = row.award;
    for (Triple& each : award) {
      // Ten minutes of twelve times each make 120: an essence of 5 becomes 600. Everything else in
      // the award stays as it is.
      if (isEssence(each)) each.amount *= kFirstMinutes * kTimesAMinute;
    }
    return award;
  }

  /// Each companion learns as much from a victory as the essence of a minute would teach it.
  static std::int64_t experienceOf(const DungeonConfigRow& row) {
    const auto essence = std::ranges::find_if(row.award, isEssence);
    // An essence of 5 teaches 60; a stage without essence teaches nothing.
    return essence == row.award.end() ? 0 : static_cast<std::int64_t>(essence->amount * kTimesAMinute);
  }

  static bool isEssence(const Triple& gain) {
    return gain.type == E_ROLE_ATTR_TYPE::ASSETS && gain.id == E_CURRENCY_ATTR::SEYEN;
  }

  /// By how much a month card raises what time brings.
  double favourOf(Player& player) const {
    return getCardBonus(player.of<MonthCard>().isActive(server_.now()));
  }

  /// Counts on, up to so many minutes: essence and silver, and every half hour a find.
  static void yield(Idle& idle, int stage, int minutes, double favour) {
    constexpr int kFindEvery = 30;
    constexpr double kSilver = 2;  // for each essence
    const auto* row = DungeonConfig.find(stage);
    // The minutes are a total since the start and not an addition. If the total hasn't grown, or
    // the stage has no row, nothing changes, not even the count.
    if (!row || minutes <= idle.minutes) return;
    const auto add = [&idle](int type, int id, double amount) { idle.gains[{type, id}] += amount; };
    for (const Triple& award : row->award) {
      if (!isEssence(award)) continue;
      // From minute 20 to 50 with an essence of 5 and a favour of 1 this is 5 * 12 * 30 = 1800,
      // and twice that in silver.
      const double essence = award.amount * kTimesAMinute * (minutes - idle.minutes) * favour;
      add(award.type, award.id, essence);
      add(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, essence * kSilver);
    }
    // Half hours are counted from the start on both sides, so it doesn't matter how often this is
    // called: going from 50 to 65 minutes gives 2 - 1 = 1 find, though only 15 minutes have
    // passed.
    for (int finds = minutes / kFindEvery - idle.minutes / kFindEvery; finds > 0; --finds) {
      // The chapter picks the table: chapter 12 gives key 1 + 12 / 5 = 3. The favour doesn't touch
      // finds, and a draw without an amount is left out.
      const Triple find = drawDrop(dropKeyOf(*row));
      if (find.amount > 0) add(find.type, find.id, find.amount);
    }
    // Last, since both essence and finds are measured from the old count.
    idle.minutes = minutes;
  }

  /// The first six keys belong to the main road, five chapters each.
  static int dropKeyOf(const DungeonConfigRow& row) { return 1 + static_cast<int>(row.chapter) / 5; }

  /// Up to now, or to as long as it may go on by itself. The protagonist's red coat brings luck.
  void gather(Player& player) {
    constexpr int kRedCoat = 4002;
    constexpr int kPrivilege = 4;
    constexpr int kLongestIdle = 1;
    Idle& idle = player.of<Journey>().idle;
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    const auto longest = static_cast<double>(VipConfig.findPrvgeCount(vip, kPrivilege, kLongestIdle));
    // The coat multiplies what the month card gives, adding a tenth on top.
    const double favour = favourOf(player) * (hasLook(player, kRedCoat) ? 1.1 : 1);
    // The time is cut to the longest allowed for the VIP level, in seconds, before it becomes
    // whole minutes: 7290 seconds are 121. Once the limit is reached the total stops growing, and
    // so do the gains.
    yield(idle, beatenBy(player), static_cast<int>(std::min(server_.now() - idle.since, longest)) / kMinute,
          favour);
  }

  Value tellIdle(Player& player, const Value&) {
    // Looking takes nothing away, and asking again within the same minute adds nothing.
    gather(player);
    const Idle& idle = player.of<Journey>().idle;
    return Value::record(
        {{"off_time", static_cast<std::int64_t>(idle.since)}, {"info", listGains(idle.listGains())}});
  }

  Value takeIdle(Player& player, const Value&) {
    gather(player);
    Idle& idle = player.of<Journey>().idle;
    // Nothing has gathered yet, and the start time is left alone so that the waiting goes on.
    if (idle.gains.empty()) return code(kFailed);
    const std::vector<Triple> gains = idle.listGains();
    // Resets the counted minutes and the gains together with the start time; the minutes would
    // otherwise hold back new gains until the old total was passed. The gains are copied first, as
    // this clears them.
    idle = {.since = server_.now()};
    player.grant(gains, E_SOURCE::DUP_HAND);
    player.push(Cmd::dup_idle, tellIdle(player, {}));
    return code(0);
  }
};

const FeatureEntry<Dungeon> dungeonEntry;

}  // namespace
}  // namespace server
