/*
 * Sells draws from four pools, keeps the atlas of companions and swaps tools. In draw(), isOpen()
 * and the limit are checked first, then pay() takes a free draw, a ticket or the price, and
 * drawOne() picks each prize. Prizes wait in `Guest::drawn` until handOver(), scheduled by draw(),
 * turns cards into companions and grants everything. takeReward() marks atlas entries as taken in
 * the player's `Companions` record, from which tell() reports their state.
 */
#include <algorithm>
#include <map>
#include <set>

#include "config/ActivityContentConfig.h"
#include "config/AttAtlasConfig.h"
#include "config/AttCombineAtlasConfig.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/ItemConfig.h"
#include "config/LanguageConfig.h"
#include "config/LingbaoExchangeConfig.h"
#include "config/LuckPoolConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CardFavours.h"
#include "rules/Draws.h"
#include "server/Cards.h"
#include "server/Chance.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/OpenActivities.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

// Result codes.
constexpr int kNotOpen = 20101002;
constexpr int kNoMoreDraws = 20101001;
constexpr int kNothingToTake = 20007001;

/// What a draw can bring: a companion of this rarity, or so many of a tool.
struct Prize {
  double chance;  // in hundredths
  // 0 marks a tool. Above 0, `tool` and `count` aren't read, and drawOne() picks among the
  // companions of that rarity.
  int rarity = 0;
  int tool = 0;
  int count = 1;
};

/// How often a pool can be drawn from for nothing, and what is in it.
struct Pool {
  double pause;  // in seconds
  // The first prize must bring a companion: drawOne() takes the front one whenever a companion is
  // due.
  std::vector<Prize> prizes;
};

constexpr double kDrawHour = 3600;
constexpr int kLionCard = 12504;
constexpr int kInvitation = 10234;  // for whomever the player chooses

/// What activities bring for some days: rare guests, invitations, and one of them the lion above all.
Pool ofGuests(double lions, double invitations) {
  // The fixed chances add up to 94, so the two arguments must add up to 6 for a total of 100: 5
  // and 1 for pool 3, 0 and 6 for pool 4.
  return {24 * kDrawHour,
          {{.chance = 15, .rarity = 2},
           {.chance = 5, .rarity = 3},
           {.chance = lions, .tool = kLionCard},
           {.chance = invitations, .tool = kInvitation},
           {.chance = 34, .tool = 14504, .count = 3},
           {.chance = 30, .tool = 10207, .count = 6},
           {.chance = 10, .tool = 10208, .count = 3}}};
}

const std::map<int, Pool>& pools() {
  // The keys are ids of `LuckPoolConfig` rows. isOpen() treats a row without an entry here as
  // closed, which lets pay() and draw() use at() without a check.
  static const std::map<int, Pool> all{
      {1,
       {8 * kDrawHour,
        {{.chance = 22, .rarity = 1},
         {.chance = 45, .tool = 10206, .count = 3},
         {.chance = 25, .tool = 10207},
         {.chance = 8, .tool = 10208}}}},
      {2,
       {24 * kDrawHour,
        {{.chance = 12, .rarity = 1},
         {.chance = 8, .rarity = 2},
         {.chance = 2, .rarity = 3},
         {.chance = 40, .tool = 10206, .count = 10},
         {.chance = 25, .tool = 10207, .count = 6},
         {.chance = 12, .tool = 10208, .count = 3},
         {.chance = 1, .tool = 10209}}}},
      {3, ofGuests(5, 1)},
      {4, ofGuests(0, 6)},
  };
  return all;
}
/// What he has drawn from a pool.
struct PoolDraws {
  int all = 0;
  int paid = 0;
  // In the server's seconds. It starts at 0, so the first single draw from a pool costs nothing.
  double nextFree = 0;
};
KEPT(PoolDraws, all, paid, nextFree)
struct Guest {
  std::map<int, PoolDraws> draws;  // by pool
  int withoutCompanion = 0;        // draws in a row
  std::vector<Triple> drawn;       // and not handed over yet
};
KEPT(Guest, draws, withoutCompanion, drawn)

/// Recruitment: draws from pools, the atlas of companions, and what is exchanged for both.
class Tavern : public Feature {
 public:
  explicit Tavern(GameServer& server) : Feature(server) {
    commands<Tavern>({
        {Cmd::atlas_reward, &Tavern::takeReward},
        {Cmd::exchange_draw_items, &Tavern::exchangeBooks},
        {Cmd::tavern, &Tavern::tell},
        {Cmd::draw, &Tavern::draw},
        {Cmd::exchange_chips, &Tavern::exchangeChips},
    });
  }

  void onStart() override {
    // Prizes still waiting in `drawn` since the last run are granted now, as the task that draw()
    // had scheduled for them is gone. Where nothing waits, handOver() does nothing.
    for (const auto& [account, player] : server_.players()) handOver(*player);
  }

  /// For a first look at everything.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    player.grant({{E_ROLE_ATTR_TYPE::TOOL, 10112, 2},
                  {E_ROLE_ATTR_TYPE::TOOL, 10206, 65},
                  {E_ROLE_ATTR_TYPE::TOOL, 10207, 62},
                  {E_ROLE_ATTR_TYPE::TOOL, 10208, 24}});
  }

 private:
  // --- the state of things ---

  static int countOwned(Player& player, const AttCombineAtlasConfigRow& row) {
    return static_cast<int>(std::ranges::count_if(
        row.combine, [&](std::int64_t tid) { return findCompanion(player, static_cast<int>(tid)); }));
  }

  static int stateOf(Player& player, const AttCombineAtlasConfigRow& row) {
    // These go to the client as numbers, 0 to 2, so their order must stay. Taken is looked at
    // first, or a taken combination would still show as complete.
    enum { kTaken, kComplete, kIncomplete };
    if (player.of<Companions>().combinations.contains(static_cast<int>(row.id))) return kTaken;
    return countOwned(player, row) == static_cast<int>(row.combine.size()) ? kComplete : kIncomplete;
  }

  Value tell(Player& player, const Value&) {
    Value::List freeDraws;
    Value::List counts;
    for (const auto& [pool, draws] : player.of<Guest>().draws) {
      freeDraws.push_back(Value::record({{"type", pool}, {"time", draws.nextFree}}));
      counts.push_back(Value::record(
          {{"pool", pool}, {"draw_num", draws.all}, {"gold_draw_one", draws.paid}, {"gold_draw_com", 0}}));
    }
    Value::List activated;
    for (const int tid : player.of<Companions>().atlas) {
      activated.push_back(Value::record({{"id", tid}, {"state", 0}}));
    }
    Value::List combinations;
    for (const AttCombineAtlasConfigRow& row : AttCombineAtlasConfig.getRows()) {
      combinations.push_back(Value::record(
          {{"id", row.id}, {"process", countOwned(player, row)}, {"state", stateOf(player, row)}}));
    }
    return Value::record({{"code", 0},
                          {"free_refresh_time", freeDraws},
                          {"ld_num", counts},
                          {"single_atlas", activated},
                          {"atlas", combinations}});
  }

  // --- draws ---

  bool isOpen(const Player& player, const LuckPoolConfigRow& pool) const {
    const auto isOn = [this](std::int64_t content) {
      return isActivityOn(server_, ActivityContentConfig.activity_id(content));
    };
    return pools().contains(static_cast<int>(pool.id)) && (pool.act_con_id == 0 || isOn(pool.act_con_id)) &&
           std::ranges::all_of(pool.condition, [&](const Triple& condition) {
             return static_cast<double>(player.has(condition.type, condition.id)) >= condition.amount;
           });
  }

  /// A free draw, a ticket, or the price of as many draws as have been paid for.
  int pay(Player& player, const LuckPoolConfigRow& pool, PoolDraws& draws, int count) const {
    // Only a single draw can be free. The pause starts at this draw, so free draws left unused
    // don't pile up: in pool 1, one taken at 12:00 brings the next at 20:00, however long it had
    // been due.
    if (count == 1 && draws.nextFree <= server_.now()) {
      draws.nextFree = server_.now() + pools().at(static_cast<int>(pool.id)).pause;
      return 0;
    }
    // One ticket covers the whole request, be it one draw or several; an id of 0 means that there
    // is no ticket. `paid` stays as it is, so tickets affect neither the limit nor later prices.
    const auto ticket = static_cast<int>(count == 1 ? pool.single_item_id : pool.multi_item_id);
    if (ticket > 0 && player.has(E_ROLE_ATTR_TYPE::TOOL, ticket) > 0) {
      return player.spend({{E_ROLE_ATTR_TYPE::TOOL, ticket}}, E_SOURCE::DRAW_CARD);
    }
    const double discount = getCardDiscount(player.of<MonthCard>().isActive(server_.now()));
    const int missing = player.spend({getDrawPrice(pool, draws.paid, count, discount)}, E_SOURCE::DRAW_CARD);
    if (missing == 0) draws.paid += count;
    return missing;
  }

  /// Nobody draws ten times without a companion, and the first draw brings one.
  static Triple drawOne(Player& player, const Pool& pool) {
    constexpr int kPatience = 9;
    Guest& guest = player.of<Guest>();
    // draw() has already made the entry for this pool and raises `all` only after this call, so a
    // lone entry at 0 is the very first draw. In a series, only the first one is due this way.
    const bool isDue = guest.draws.size() == 1 && guest.draws.begin()->second.all == 0;
    const Prize& drawn = isDue || guest.withoutCompanion >= kPatience ? pool.prizes.front()
                                                                      : drawFrom(pool.prizes, &Prize::chance);
    // After nine draws without a companion the count is 9, so the tenth takes the front prize and
    // sets it back to 0. The count runs across pools.
    guest.withoutCompanion = drawn.rarity > 0 ? 0 : guest.withoutCompanion + 1;
    if (drawn.rarity == 0) {
      return tools(drawn.tool, drawn.count);
    }
    std::vector<int> cards;
    for (const BaseAttendantConfigRow& row : BaseAttendantConfig.getRows()) {
      const bool isMeant = row.can_recruit == 1 && row.rarity == drawn.rarity && !row.card_param.empty();
      if (isMeant) cards.push_back(static_cast<int>(row.card_param.front()));
    }
    // Each card has the same weight. The result is the card as a tool; handOver() takes the
    // companion out of it.
    return {E_ROLE_ATTR_TYPE::TOOL, drawFrom(cards, [](int) { return 1; })};
  }

  Value draw(Player& player, const Value& request) {
    const auto* row = LuckPoolConfig.find(request["pool"].toInt());
    if (!row || !isOpen(player, *row)) return code(kNotOpen);
    const int count = request["kind"].toInt() == 1 ? 1 : kSeveralDraws;
    // Makes the entry if there is none, which drawOne() counts on. References into a std::map stay
    // valid, so `draws` can be used to the end.
    PoolDraws& draws = player.of<Guest>().draws[static_cast<int>(row->id)];
    const std::int64_t vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    // The whole series must fit: with a limit of 50 and 50 paid, one more makes 51 and is refused.
    // This comes before pay(), so a refusal costs nothing.
    if (draws.paid + count > getDrawLimit(*row, vip)) return code(kNoMoreDraws);
    if (const int missing = pay(player, *row, draws, count)) return code(missing);

    std::vector<Triple> drawn;
    for (int i = 0; i < count; ++i) {
      drawn.push_back(drawOne(player, pools().at(static_cast<int>(row->id))));
      ++draws.all;
    }
    // The client looks at the draw before it learns of new companions.
    auto& waiting = player.of<Guest>().drawn;
    // Appended, not assigned, because prizes of an earlier draw may still be waiting.
    waiting.insert(waiting.end(), drawn.begin(), drawn.end());
    server_.at(server_.now(), {&player, [this, &player] { handOver(player); }});
    const Triple extra{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, 500.0 * count};
    player.grant({extra});
    return Value::record({{"code", 0}, {"luck_award", listGains(drawn)}, {"award", listGains({extra})}});
  }

  /// Companions come out of their cards. Everybody hears of the rarest, once for each player.
  void handOver(Player& player) {
    constexpr int kHasRecruited = 8;  // a row of `LanguageConfig`
    constexpr int kRarest = 3;
    std::vector<Triple> gains;
    std::set<int> newcomers;
    // The list is emptied before anything is granted. If two draws have each scheduled a call, the
    // first hands over everything and the second finds nothing.
    for (const Triple& prize : std::exchange(player.of<Guest>().drawn, {})) {
      const std::vector<Triple>& inside = ItemConfig.effect_param(prize.id);
      const bool isCard = !inside.empty() && inside.front().type == E_ROLE_ATTR_TYPE::ATTENDANT;
      gains.push_back(isCard ? inside.front() : prize);
      // Asked before the grant below, while new companions can still be told from owned ones. Two
      // cards of the same companion make two gains but one entry in the set, so one announcement.
      if (isCard && !findCompanion(player, inside.front().id)) newcomers.insert(inside.front().id);
    }
    for (const int tid : newcomers) {
      if (BaseAttendantConfig.rarity(tid) < kRarest) continue;
      const Value companion = param(E_CONTENT_TYPE::ATTENDANT_RARITY, {tid});
      server_.announce(LanguageConfig.content(kHasRecruited), {nameOf(player), companion});
    }
    if (!gains.empty()) player.grant(gains, E_SOURCE::DRAW_CARD);
  }

  // --- the atlas ---

  /// Of a combination, of a companion, or of one of its stars.
  Value takeReward(Player& player, const Value& request) {
    constexpr int kCombination = 1;
    // For example, 200105 is star row 5 of companion 2001: 200105 % 100 = 5 and 200105 / 100 =
    // 2001. The id 2001 is below the bound and means the companion itself, even if 2001 % 100 = 1
    // finds a star row.
    constexpr int kFirstStarKey = 100'000;  // a companion times 100, and the star
    const int id = request["id"].toInt<int>();
    Companions& companions = player.of<Companions>();
    if (request["kind"].toInt() == kCombination) {
      const auto* row = AttCombineAtlasConfig.find(id);
      const bool isComplete = row && countOwned(player, *row) == static_cast<int>(row->combine.size());
      // insert() runs only for a complete combination and fails if the id is already there, so one
      // step records the first reward and refuses a second.
      if (!isComplete || !companions.combinations.insert(id).second) return code(kNothingToTake);
      player.grant(row->attrs);
    } else if (const auto* star = AttendantStarConfig.find(id % 100); star && id > kFirstStarKey) {
      const AttendantData* companion = findCompanion(player, id / 100);
      const bool isReached = companion && companion->star >= star->lv;
      if (!isReached || !companions.atlas.insert(id).second) return code(kNothingToTake);
      player.grant({{E_ROLE_ATTR_TYPE::FIGHT, E_FIGHT_ATTR::UPPER_HAND, static_cast<double>(star->up_hand)}});
    } else {
      // Plain ids and star keys share `atlas`; they can't clash while companion ids stay at or
      // below 100'000.
      if (!findCompanion(player, id) || !companions.atlas.insert(id).second) return code(kNothingToTake);
      player.grant(AttAtlasConfig.attrs(id));
    }
    return code(0);
  }

  // --- exchanges ---

  /// Books of one grade for those of another.
  Value exchangeBooks(Player& player, const Value& request) {
    constexpr int kUpwards = 1;
    const auto* row = LingbaoExchangeConfig.find(request["id"].toInt());
    const std::int64_t times = request["num"].toInt();
    if (!row || times <= 0) return code(kFailed);
    // `num` counts the side that trades one for several. With a rate of 3 and `num` 2, upwards
    // takes 6 and gives 2; the other way takes 2 and gives 6.
    const std::int64_t rate = times * row->rate;
    const bool isUpwards = row->type == kUpwards;
    return code(exchange(player, row->mertial, isUpwards ? rate : times, row->target,
                         isUpwards ? times : rate, E_SOURCE::LB_EXCHANGE));
  }

  /// Figurines turn into chips of a companion whom the player has.
  Value exchangeChips(Player& player, const Value& request) {
    const int tid = request["id"].toInt<int>();
    const std::int64_t count = request["num"].toInt();
    if (!findCompanion(player, tid) || count <= 0) return code(kFailed);
    const std::int64_t chip = BaseAttendantConfig.chip_id(tid);
    // The player pays with the first tool related to the chip, one for one. A chip without any
    // can't be exchanged.
    const std::vector<std::int64_t>& figurines = ItemConfig.related_tool(static_cast<int>(chip));
    if (figurines.empty()) return code(kFailed);
    return code(exchange(player, figurines.front(), count, chip, count, E_SOURCE::USE_IETM));
  }

  static int exchange(Player& player, std::int64_t given, std::int64_t givenCount, std::int64_t gained,
                      std::int64_t gainedCount, int source) {
    // Spending comes first, so a player who can't pay gains nothing and the client gets the code
    // from spend().
    if (const int missing = player.spend({tools(given, givenCount)}, source)) return missing;
    player.grant({tools(gained, gainedCount)}, source);
    return 0;
  }
};

const FeatureEntry<Tavern> tavernEntry;

}  // namespace
}  // namespace server
