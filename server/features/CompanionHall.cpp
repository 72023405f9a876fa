/*
 * Answers requests about a player's companions and hands out companions at the start or as gains.
 * A handler typically looks up the companion, checks what stands in the way, pays, changes the
 * fields and then calls updateCompanion. A result of spend other than 0 is the code for the
 * client, and the handler returns it before anything has changed. Raising levels is different: it
 * works out the cost while it raises, and pays afterwards.
 */
#include <algorithm>
#include <cmath>

#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/ExpAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/Equipment.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/Rows.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

// Result codes.
constexpr int kNoEssence = 114;
constexpr int kRankTooLow = 18001001;

constexpr int kFirstCompanion = 2101;

// Triples hold amounts as doubles, so whole amounts are converted here.
Triple money(int currency, std::int64_t amount) {
  return {E_ROLE_ATTR_TYPE::ASSETS, currency, static_cast<double>(amount)};
}

/// Companions grow by levels, breakthroughs, stars and aptitude.
class CompanionHall : public Feature {
 public:
  explicit CompanionHall(GameServer& server) : Feature(server) {
    commands<CompanionHall>({
        {Cmd::companion_list, &CompanionHall::list},
        {Cmd::companion_breach, &CompanionHall::breakThrough},
        {Cmd::companion_upgrade, &CompanionHall::raiseLevel},
        {Cmd::other_companions, &CompanionHall::showOthers},
        {Cmd::companion_skin, &CompanionHall::wearSkin},
        {Cmd::companion_skins, &CompanionHall::listSkins},
        {Cmd::companion_star, &CompanionHall::raiseStar},
        {Cmd::companion_reborn, &CompanionHall::beginAnew},
        {Cmd::companion_aptitude, &CompanionHall::raiseAptitude},
        {Cmd::exchange_aptitude, &CompanionHall::makeAptitudeItems},
        {Cmd::companion_spirit, &CompanionHall::feed},
        {Cmd::recruit_companion, &CompanionHall::recruit},
    });
  }

  /// Newcomers have a first companion and what its first levels cost. Who has come far has friends of all
  /// kinds, of whom some can rise at once.
  void begin(Player& player) override {
    auto& owned = player.of<Companions>().owned;
    // The two starts exclude each other: a newcomer returns early and gets nothing of what
    // follows.
    if (player.isNewcomer) {
      owned[kFirstCompanion] = makeCompanion(kFirstCompanion, 1, 0);
      player.grant({money(E_CURRENCY_ATTR::SEYEN, 5000), money(E_CURRENCY_ATTR::SILVER, 200'000),
                    tools(17003, 10), tools(17004, 10)});
      return;
    }
    struct Start {
      int tid;
      int level;
      int breach;
    };
    constexpr Start kStart[] = {{kFirstCompanion, 55, 2},
                                {2103, 50, 2},
                                {2504, 46, 2},
                                {2301, 41, 2},
                                {2205, 35, 1},
                                {2108, 33, 1},
                                {2112, 27, 1},
                                {2202, 22, 1},
                                {2311, 15, 0},
                                {2210, 8, 0},
                                {2107, 1, 0}};
    for (const auto& [tid, level, breach] : kStart) owned[tid] = makeCompanion(tid, level, breach);
    AttendantData& first = owned[kFirstCompanion];
    // The spirit and its time are set together, here as in feed, because spiritOf works out the
    // points for a given moment.
    first.spirit = 40;
    first.spirit_last_recover = server_.now();
    std::vector<Pellet> pellets;
    // The values repeat every three holes: hole 1 gets 3 and 40, hole 2 gets 4 and 60, hole 3 gets
    // 2 and 20, and hole 4 is like hole 1 again.
    for (int hole = 1; hole <= 7; ++hole) pellets.push_back({hole, 2 + hole % 3, 20 + 20 * (hole % 3)});
    putPellets(first, pellets);
    updateCompanion(player, first);
    player.grant({money(E_CURRENCY_ATTR::SEYEN, 600'000), tools(17203, 20), tools(17204, 20), tools(12101, 4),
                  tools(32012, 40), tools(10127, 6), tools(10226, 5), tools(14105, 30), tools(121031, 1)});
  }

  /// Nobody has the same companion twice: others bring chips of it.
  void takeRecords(Player& player, std::vector<Triple>& gains, int source) override {
    // Companions are taken out of the gains, and chips for the surplus are put back in. The chips
    // are collected apart first, since adding to the vector while erase_if walks through it would
    // break the walk.
    std::vector<int> gained;
    std::vector<Triple> chips;
    std::erase_if(gains, [&](const Triple& gain) {
      if (gain.type != E_ROLE_ATTR_TYPE::ATTENDANT) return false;
      const auto* row = BaseAttendantConfig.find(gain.id);
      // A companion without a row in the table is dropped from the gains, with nothing in its
      // place.
      if (!row) return true;
      auto count = static_cast<std::int64_t>(gain.amount);
      // Three of a kind that the player lacks become one companion and chips for two; if he has it
      // already, they become chips for three. A count of 0 or less gives neither.
      if (count > 0 && !findCompanion(player, gain.id)) {
        addCompanion(player, makeCompanion(gain.id, 1, 0));
        gained.push_back(gain.id);
        --count;
      }
      if (count > 0) chips.push_back(tools(row->chip_id, count * AttendantStarConfig.chips_turn(row->star)));
      return true;
    });
    gains.insert(gains.end(), chips.begin(), chips.end());
    // Gains that turned into nothing but chips cause no news of companions.
    if (gained.empty()) return;
    player.push(Cmd::new_companions,
                Value::record({{"code", 0}, {"source", source}, {"att", listGained(gained)}}));
  }

 private:
  Value list(Player& player, const Value& request) {
    const int tid = request["id"].toInt<int>();
    Value::List companions;
    for (const auto& [id, companion] : player.of<Companions>().owned) {
      // An id of 0 asks for all. An id that the player doesn't own gives an empty list, not an
      // error.
      if (tid == 0 || tid == id) companions.push_back(describe(companion));
    }
    return Value::record({{"code", 0}, {"id", tid}, {"atts", companions}});
  }

  // --- levels and breakthroughs ---

  /// Takes the essence for one level, or for as many as it is enough for.
  Value raiseLevel(Player& player, const Value& request) {
    constexpr int kAsManyAsPossible = 0;
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion) return code(kFailed);
    if (const int obstacle = findLevelObstacle(player, *companion)) return code(obstacle);
    std::int64_t essence = player.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN);
    // The experience is a running total that isn't reset at a new level, and exp is the total at
    // which a level is completed. So a companion whose total is already high enough can rise even
    // when the player has no essence.
    const bool isPaid = companion->totalExp.value_or(0) >= ExpAttendantConfig.exp(companion->level);
    if (essence <= 0 && !isPaid) return code(kNoEssence);

    const int before = companion->level;
    std::int64_t spent = 0;
    bool goesOn = true;
    // Say the levels end at totals of 100 and 180, the companion has 70 and the player 50 essence.
    // The first round takes 30 and raises the level. The second misses 80 but gets the remaining
    // 20, so the total becomes 120, the level stays and the loop ends with 50 spent.
    while (goesOn) {
      const std::int64_t total = companion->totalExp.value_or(0);
      const std::int64_t missing =
          std::max<std::int64_t>(ExpAttendantConfig.exp(companion->level) - total, 0);
      // Essence that isn't enough for a level is still taken and kept in the total, where it
      // counts towards the next attempt.
      const std::int64_t step = std::min(missing, essence - spent);
      companion->totalExp = total + step;
      spent += step;
      if (step == missing) ++companion->level;
      // The obstacle is looked for again after each level, because the new level may be one that
      // needs a breakthrough or something else first.
      goesOn = step == missing && request["mode"].toInt() == kAsManyAsPossible && spent < essence &&
               findLevelObstacle(player, *companion) == 0;
    }
    // The sum was limited by the balance read above, so the result isn't looked at. Paying once
    // after the loop makes it one expense, however many levels were gained.
    player.spend({money(E_CURRENCY_ATTR::SEYEN, spent)}, E_SOURCE::ATTENDANT_UPGRADE);
    // This number is 0 when the essence filled only a part of a level.
    server_.tellDeed(player, Deed::raiseCompanion, companion->level - before);
    updateCompanion(player, *companion);
    return code(0);
  }

  // The row of the present breakthrough holds the level, the rank and the price for going on. The
  // row after it only has to exist: where there is none, the companion has reached the last one.
  Value breakThrough(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion) return code(kFailed);
    const auto* step = BreachConfig.findStep(companion->tid, companion->breach);
    const auto* next = BreachConfig.findStep(companion->tid, companion->breach + 1);
    if (!step || !next || companion->level < step->att_lv) return code(kFailed);
    if (player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID) < step->dh_limit) return code(kRankTooLow);
    if (const int missing = player.spend(step->consume, E_SOURCE::ATT_BREACH)) return code(missing);
    // The breakthrough has to be counted before riseByExperience, which is given the companion as
    // it is after the step.
    ++companion->breach;
    riseByExperience(player, *companion);
    updateCompanion(player, *companion);
    return code(0);
  }

  /// Back to the first level. What levels and breakthroughs have cost comes back, as the client has
  /// announced.
  Value beginAnew(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion || companion->level <= 1) return code(kFailed);
    // The price depends on the level, so it is worked out before the level is reset.
    const Triple price = money(E_CURRENCY_ATTR::GOLD, getRebirthPrice(companion->level));
    if (const int missing = player.spend({price})) return code(missing);

    // Gains and experience are read while the companion still has its old values; after the reset
    // below there would be nothing left to give back. Star, steps to the next star and added
    // aptitude aren't touched.
    const RebirthGains gains = getRebirthGains(*companion);
    player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN,
                   static_cast<double>(companion->totalExp.value_or(0))},
                  money(E_CURRENCY_ATTR::SILVER, gains.silver),
                  money(E_CURRENCY_ATTR::FIRE_SPIRIT, gains.souls)});
    companion->level = 1;
    companion->breach = 0;
    companion->totalExp = 0;
    // The limit is that of the first level without breakthroughs, so it must be worked out after
    // the reset. If it is 300 and the companion leads 500 soldiers, 200 go back to the player and
    // 300 stay. With 300 or fewer nobody moves.
    const std::int64_t most = calcSoldierMax(companion->tid, companion->level, companion->breach);
    const std::int64_t tooMany = std::max<std::int64_t>(companion->soldier_num - most, 0);
    companion->soldier_num -= tooMany;
    if (tooMany > 0) addSoldiers(player, tooMany);
    updateCompanion(player, *companion);
    return code(0);
  }

  // --- stars and aptitude ---

  Value raiseStar(Player& player, const Value& request) {
    // The steps run from 0 to 10, so a star takes eleven payments: ten to get from 0 to 10, and
    // one more that raises the star and sets the steps back to 0.
    constexpr int kLastStep = 10;
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion || !AttendantStarConfig.find(companion->star + 1)) return code(kFailed);
    const std::vector<Triple> cost = getAttendantSubStarCost(*companion);
    // Without a price there is no step, so a gap in the tables can't give stars for nothing.
    if (cost.empty()) return code(kFailed);
    if (const int missing = player.spend(cost)) return code(missing);
    const bool isLastStep = companion->sub_star >= kLastStep;
    companion->star += isLastStep ? 1 : 0;
    companion->sub_star = isLastStep ? 0 : companion->sub_star + 1;
    updateCompanion(player, *companion);
    return code(0);
  }

  Value raiseAptitude(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion) return code(kFailed);
    const auto& row = rowOf(BaseAttendantConfig, companion->tid);
    // The need follows from the aptitude reached so far, the inborn one plus what was added, so
    // the price can change with each step. A need of 0 ends the growth.
    const int needed = getAptitudeIdNeedNum(static_cast<int>(row.aptitude) + companion->ex_apti);
    if (needed == 0) return code(kFailed);
    if (const int missing = player.spend({tools(row.aptitude_id, needed)})) return code(missing);
    ++companion->ex_apti;
    updateCompanion(player, *companion);
    return code(0);
  }

  /// Who can't get another star has no other use for his chips.
  Value makeAptitudeItems(Player& player, const Value& request) {
    const std::int64_t count = request["num"].toInt();
    const AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    // The reverse of the condition in raiseStar: a next star must not exist. The count must be
    // positive, as a negative one would turn the price and the gain around.
    if (!companion || AttendantStarConfig.find(companion->star + 1) || count <= 0) return code(kFailed);
    const auto& row = rowOf(BaseAttendantConfig, companion->tid);
    // The row says how many chips make one item: at 5 chips each, 3 items cost 15.
    if (const int missing = player.spend({tools(row.chip_id, row.exchange * count)})) return code(missing);
    player.grant({tools(row.aptitude_id, count)}, E_SOURCE::USE_IETM);
    return code(0);
  }

  // --- skins and spirit ---

  Value listSkins(Player& player, const Value&) {
    // Skins belong to the player and lie in one set for all his companions.
    const std::set<int>& skins = player.of<Companions>().skins;
    return Value::record({{"code", 0}, {"skin_list", Value::List(skins.begin(), skins.end())}});
  }

  Value wearSkin(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion) return code(kFailed);
    const auto& row = rowOf(BaseAttendantConfig, companion->tid);
    const int skin = request["skin"].toInt<int>();
    // Because that set is shared, owning a skin isn't enough: it must also be in this companion's
    // list, or one companion could wear the skin of another. The default skin needs neither.
    const bool isItsOwn = std::ranges::count(row.skin_list, skin) > 0;
    const bool hasIt = isItsOwn && player.of<Companions>().skins.contains(skin);
    if (skin != row.default_skin && !hasIt) return code(kFailed);
    companion->skin_id = skin;
    updateCompanion(player, *companion);
    return code(0);
  }

  /// Takes no more buns than it can eat.
  Value feed(Player& player, const Value& request) {
    constexpr int kBun = 10226;
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    if (!companion) return code(kFailed);
    const int most = SystemParamConfig.value(99)[0].toInt<int>();
    // At least 1, since it is the divisor below.
    const int perBun = std::max(SystemParamConfig.value(122).toInt<int>(), 1);
    const int spirit = spiritOf(*companion, server_.now()).points;
    // Rounds up, so that the last bun may be used in part. With a limit of 100, a spirit of 85 and
    // 10 per bun, (15 + 9) / 10 gives 2 buns, and the result of 105 is cut to 100. At full spirit
    // it gives 0, and the request fails without taking a bun.
    const int needed = (most - spirit + perBun - 1) / perBun;
    const std::int64_t used = std::min<std::int64_t>(request["num"].toInt(), needed);
    if (used <= 0) return code(kFailed);
    if (const int missing = player.spend({tools(kBun, used)}, E_SOURCE::USE_IETM)) return code(missing);
    // Adds to the points as they are now, not to the stored ones, so the time has to be set anew
    // as well.
    companion->spirit = std::min(most, spirit + static_cast<int>(used) * perBun);
    companion->spirit_last_recover = server_.now();
    // The number used is told because it can be smaller than the number asked for.
    return Value::record({{"code", 0},
                          {"id", companion->id},
                          {"spirit", companion->spirit},
                          {"last_recover", companion->spirit_last_recover},
                          {"use_num", used}});
  }

  // --- new ones, and those of others ---

  /// The reply shows the new companion; there is no other news of it.
  Value recruit(Player& player, const Value& request) {
    const int tid = request["id"].toInt<int>();
    const auto* row = BaseAttendantConfig.find(tid);
    // A row without a price can't be recruited, even if it is marked as open to recruiting.
    if (!row || row->can_recruit != 1 || row->recruit_cost.empty()) return code(kFailed);
    // Asked before paying, so a player who has the companion keeps his money. Here a second one is
    // refused, while takeRecords turns it into chips.
    if (findCompanion(player, tid)) return code(kHasCompanion);
    if (const int missing = player.spend(row->recruit_cost, E_SOURCE::RECURIT)) return code(missing);
    addCompanion(player, makeCompanion(tid, 1, 0));
    return Value::record({{"code", 0}, {"att", listGained({tid})}, {"source", E_SOURCE::RECURIT}});
  }

  /// Those who fight for him, and what they wear.
  Value showOthers(Player&, const Value& request) {
    Player* other = server_.findPlayer(request["player_id"].toInt());
    if (!other) return code(kNobody);
    Value::List companions;
    for (const AttendantData* companion : strongestCompanions(*other, 5)) {
      companions.push_back(describe(*companion));
    }
    return Value::record({{"code", 0}, {"att", companions}, {"equips", listWorn(*other)}});
  }
};

const FeatureEntry<CompanionHall> companionHallEntry;

}  // namespace
}  // namespace server
