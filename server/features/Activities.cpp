/*
 * Works out for each player which activities are on, how far he is in their items and what he may
 * take, and hands out the rewards. Logins, deeds and purchases change the counts, from which
 * standings are computed afresh; these are compared with those the client was last told, and only
 * the differences are pushed. The told standings also serve to find rewards that were ready but
 * never taken, which go out by letter. That settling has to come before the told standings are
 * replaced.
 */
#include <algorithm>
#include <map>
#include <set>

#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"
#include "config/ActivityLoginConfig.h"
#include "config/ActivitySevenConfig.h"
#include "config/FuncListConfig.h"
#include "config/GameSystemConfig.h"
#include "config/RechargeConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/MonthlySign.h"
#include "rules/OpeningTimes.h"
#include "server/Attainments.h"
#include "server/Deeds.h"
#include "server/Feature.h"
#include "server/Funds.h"
#include "server/GiftCodes.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/OpenActivities.h"
#include "types/ActivityType.h"
#include "types/AttrType.h"

using engine::Value;
using namespace E_ACT_CONTENT_TYPE;

namespace server {
namespace {

constexpr std::int64_t kTopUpOfDay = 216;  // events of their own
constexpr std::int64_t kLogins = 201;
constexpr std::int64_t kFundBuyers = 215;
constexpr std::int64_t kTopUpsInARow = 217;

/// How often an item has been taken or bought, until that begins anew.
struct Mark {
  // The day, week or month from periodOfItem, or 0 for what never begins anew.
  std::int64_t period = 0;
  std::int64_t times = 0;
};
KEPT(Mark, period, times)
using Marks = std::map<std::int64_t, Mark>;  // by items

/// Of what all players take or buy together.
struct SharedMarks {
  Marks all;
};
KEPT(SharedMarks, all)

/// How an item stands for a player.
struct ItemStanding {
  ActState::Type state = ActState::Got;
  std::int64_t progress = 0;
  std::int64_t left = 0;
  // Set for special offers only, 0 for the rest.
  double end = 0;
  std::int64_t period = 0;  // in which it stands so

  // Any field that differs makes tellChanges send the item again.
  bool operator==(const ItemStanding&) const = default;
};
KEPT(ItemStanding, state, progress, left, end, period)

/// What a player has of the activities.
struct Share {
  Marks marks;
  // By activity, then by event. Progress is what has been added to these counts.
  std::map<std::int64_t, std::map<std::int64_t, std::int64_t>>
      before;                             // counts as an activity began, by event
  std::map<std::int64_t, double> offers;  // special ones, and until when
  std::set<int> read;
  int logins = 0;
  Daily<bool> hasLoggedIn;
  std::set<std::int64_t> topUpDays;
  std::set<int> days;                         // login days whose reward he has taken
  std::map<std::int64_t, ItemStanding> told;  // as the client knows them
  std::int64_t settledOn = 0;                 // the day
};
KEPT(Share, marks, before, offers, read, logins, hasLoggedIn, topUpDays, days, told, settledOn)

/// Those of the world's first days go on after their round, but nothing leads there any more.
bool isOfPastRound(const GameServer& server, std::int64_t activity) {
  const auto* const today = ActivitySevenConfig.find(server.openDay());
  return std::ranges::any_of(ActivitySevenConfig.getRows(), [&](const ActivitySevenConfigRow& day) {
    const bool isIts = day.activity_id_1 == activity || day.activity_id_2 == activity;
    // If the flag is 1 on days 1 to 7 and 2 from day 8, an activity of day 3 still belongs to the
    // round on day 7, but not on day 8. After the last row there is no flag of today, and all the
    // rows before count as past.
    return isIts && day.id < server.openDay() && (!today || today->act_flag != day.act_flag);
  });
}

bool isGift(const ActivityContentConfigRow& item) { return item.type == PAID_GIFT || item.type == GIFT; }

/// The activities: which are on, how far players are, and what they get for it.
class Activities : public Feature {
 public:
  explicit Activities(GameServer& server) : Feature(server) {
    commands<Activities>({{Cmd::act_list, &Activities::list},
                          {Cmd::act_award, &Activities::take},
                          {Cmd::act_read, &Activities::markRead},
                          {Cmd::act_read_list, &Activities::listRead}});
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

  void enter(Player& player) override {
    // Counted before the list is made, so that the list already shows today's login.
    countLogin(player);
    player.push(Cmd::act_list, list(player, {}));
  }
  void onAdvance(Player& player) override { tellSoon(player); }
  void onDeed(Player& player, Deed, std::int64_t) override { tellSoon(player); }
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    // The purchase is booked even when the player has no session; only the telling needs one.
    if (command == Cmd::top_up) sell(player, request["id"].toInt());
    if (player.session) tellSoon(player);
  }

 private:
  // --- the days ---

  void countLogin(Player& player) const {
    Share& share = player.of<Share>();
    // The first call of a day finds false and counts, later ones find true. Both entering and
    // midnight call this, so a player who stays on overnight gets the new day too.
    if (!std::exchange(share.hasLoggedIn.on(server_.today()), true)) ++share.logins;
  }
  void beginDay() {
    for (const auto& [account, player] : server_.players()) {
      // Players who are away are settled as well, but only those with a session count as logged in
      // and get a list.
      sendLeftOf(*player);
      if (!player->session) continue;
      countLogin(*player);
      player->push(Cmd::act_list, list(*player, {}));
    }
  }

  // --- what is on ---

  /// A special offer comes with its system, for a day. Who has come far gets the last one only.
  void makeOffers(Player& player) const {
    constexpr double kDay = 86400;
    Share& share = player.of<Share>();
    // Asked before the loop, which fills the offers itself.
    const bool isFirst = share.offers.empty() && !player.isNewcomer;
    for (const FuncListConfigRow& entry : FuncListConfig.getRows()) {
      if (entry.content_id == 0) continue;
      const auto& needs = GameSystemConfig.condition(entry.gamesystem_id);
      const bool isReached = std::ranges::all_of(needs, [&player](const Triple& need) {
        return static_cast<double>(stageOf(player)) >= need.amount;
      });
      if (!isReached) continue;
      if (isFirst) {
        // Each offer reached ends those before it: of three, the first two stand at 0 and the
        // third runs for a day. Offers at 0 remain in the map, so they don't come back.
        for (auto& [offer, end] : share.offers) end = 0;
      }
      // An offer that is already there keeps its end, so it comes only once.
      share.offers.try_emplace(entry.content_id, server_.now() + kDay);
    }
  }

  // --- how far a player is ---

  std::int64_t monthOfNow() const { return monthly_sign::monthOf(server_.now()); }
  /// While this stays the same, purchases and rewards are remembered.
  std::int64_t periodOfItem(const ActivityContentConfigRow& item) const {
    // Whatever its limit, such an item begins anew each day, as the count it goes by does.
    if (item.event == kTopUpOfDay) return server_.today();
    switch (item.buy_limit_type) {
      case 1:
      case 3:
        return server_.today();
      case 5:
      case 6:
        return weekOf(server_.today());
      case 7:
        return monthOfNow();
      default:
        return 0;
    }
  }
  std::int64_t& timesOf(Player& player, const ActivityContentConfigRow& item) {
    // Types 3, 4 and 6 are shared by all players: 3 begins anew each day, 6 each week and 4 never.
    // The other types count for each player alone.
    const bool isForAll = item.buy_limit_type == 3 || item.buy_limit_type == 4 || item.buy_limit_type == 6;
    Mark& mark = (isForAll ? server_.of<SharedMarks>().all : player.of<Share>().marks)[item.id];
    const std::int64_t period = periodOfItem(item);
    // The mark is brought up to date whenever it is looked at, so nothing has to reset it at
    // midnight. Two purchases of yesterday under a daily limit read as 0 today. The caller raises
    // the count through the reference, after its own checks.
    if (std::exchange(mark.period, period) != period) mark.times = 0;
    return mark.times;
  }

  /// The most days, since the activity began, of which none has passed without a purchase.
  std::int64_t countTopUpsInARow(Player& player, const ActivityConfigRow& activity) const {
    const auto period =
        periodOf(activity.time_type, activity.start_time, activity.end_time, server_.openTime());
    std::int64_t most = 0;
    std::int64_t inARow = 0;
    std::int64_t last = 0;
    // The set goes through the days in rising order, which the comparison with the day before
    // needs. Days 5, 6, 7 and 9 give runs of 1, 2, 3 and 1, so the answer is 3.
    for (const std::int64_t day : player.of<Share>().topUpDays) {
      if (period && startOf(day) < period->start) continue;
      inARow = std::exchange(last, day) == day - 1 ? inARow + 1 : 1;
      most = std::max(most, inARow);
    }
    return most;
  }

  /// Nothing for what no feature counts yet.
  std::optional<std::int64_t> countNow(Player& player, const ActivityContentConfigRow& item) const {
    if (item.event == kLogins) return player.of<Share>().logins;
    if (item.event == kFundBuyers) return countFundBuyers(server_);
    if (item.event == kTopUpOfDay) return player.of<Deeds>().today.on(server_.today())[Deed::topUp];
    if (item.event == kTopUpsInARow) return countTopUpsInARow(player, *ActivityConfig.find(item.activity_id));
    return countOf(player, item.event, item.value);
  }
  /// What is done again counts from the beginning of the activity. The day on which it begins is one on which
  /// he has come.
  std::optional<std::int64_t> progressOf(Player& player, const ActivityContentConfigRow& item) const {
    constexpr std::int64_t kState = 2;
    const auto count = countNow(player, item);
    // A state is taken as it is, and the top-up of the day begins at 0 each day anyway, so neither
    // needs a count to start from.
    if (!count || item.stat_type == kState || item.event == kTopUpOfDay) return count;
    Share& share = player.of<Share>();
    const bool isFirstLogin = item.event == kLogins && share.hasLoggedIn.on(server_.today());
    auto& before = share.before[item.activity_id];
    // Noted on the first call for this activity and event, and kept from then on. With 12 logins,
    // one of them today, the start is 11 and the progress 1; at 14 logins it is 3.
    const std::int64_t first = before.try_emplace(item.event, *count - (isFirstLogin ? 1 : 0)).first->second;
    return std::max<std::int64_t>(*count - first, 0);  // he may have cancelled an order of before
  }
  bool isReached(Player& player, const ActivityContentConfigRow& item) const {
    // The goal is the last of the values. An item without values can't be reached.
    return !item.value.empty() && progressOf(player, item).value_or(0) >= item.value.back();
  }

  /// Nothing for what the player can't take part in.
  std::optional<ItemStanding> standingOf(Player& player, const ActivityContentConfigRow& item) {
    ItemStanding standing{.period = periodOfItem(item)};
    if (item.activity_id == E_ACT_ID::LV_GIFTS) {
      const auto& offers = player.of<Share>().offers;
      const auto offer = offers.find(item.id);
      // This also hides the offers that makeOffers has set to 0.
      if (offer == offers.end() || offer->second <= server_.now()) return {};
      standing.end = offer->second;
    }
    // For gifts this is how often they were bought. Items with an event replace it below with
    // their count, after it has shown whether the reward was taken.
    standing.progress = timesOf(player, item);
    if (isGift(item)) {
      // A limit of 0 never makes a gift sold out here.
      const bool isSoldOut = item.buy_limit != 0 && standing.progress >= item.buy_limit;
      if (isSoldOut) standing.state = ActState::Finish;
    } else {
      if (standing.progress > 0) standing.state = ActState::Finish;
      if (item.event != 0 && item.type != LINK) {
        const auto count = progressOf(player, item);
        // An item whose event isn't counted is left out of the standings altogether.
        if (!count) return {};
        standing.progress = *count;
        if (standing.state == ActState::Got && isReached(player, item)) standing.state = ActState::CanSubmit;
      }
    }
    // A gift with a limit of 5 that was bought twice has 3 left.
    standing.left = std::max<std::int64_t>(item.buy_limit - standing.progress, 0);
    return standing;
  }

  /// Whoever could take something when the activity has ended, or begun anew, gets it by letter. Each day
  /// once, before anything else tells how he stands.
  void sendLeftOf(Player& player) {
    Share& share = player.of<Share>();
    // The day is noted at once, so the calls by list and tellChanges later that day return here.
    if (std::exchange(share.settledOn, server_.today()) == server_.today()) return;
    std::vector<Triple> rewards;
    std::set<std::string> ended;
    // Goes by what was told last, since a fresh look would already show the new period or leave
    // the ended activity out.
    for (auto& [id, standing] : share.told) {
      const auto* item = ActivityContentConfig.find(id);
      if (!item) continue;
      const bool isSame = periodOfItem(*item) == standing.period;
      // What the player can still take himself isn't sent.
      const bool isWithinReach =
          isSame && isActivityOn(server_, item->activity_id) && !isOfPastRound(server_, item->activity_id);
      if (standing.state != ActState::CanSubmit || isWithinReach || isBarred(player, *item)) continue;
      // In the same period the reward has to count as taken, or it could be had twice. In a new
      // period the mark is left alone, because the new round is still to be earned.
      if (isSame) ++timesOf(player, *item);
      standing.state = ActState::Finish;
      addTriples(rewards, item->award);
      // A set of names, so several items of one activity count once. The letter names a single
      // activity and otherwise gives their number.
      ended.insert(ActivityConfig.name(item->activity_id));
      server_.tellDone(player, Cmd::act_award, Value::record({{"id", id}}), code(0));
    }
    const bool isOne = ended.size() == 1;
    sendLeft(player, isOne ? *ended.begin() : std::to_string(ended.size()) + "项活动", rewards,
             server_.now());
  }

  // --- what the client is told ---

  static Value describe(std::int64_t id, const ItemStanding& standing) {
    return Value::record({{"id", ActivityContentConfig.activity_id(id)},
                          {"content_id", id},
                          {"state", standing.state},
                          {"progress", standing.progress},
                          {"expire_time", standing.end},
                          {"accept_time", 0},
                          {"left_time", standing.left}});
  }

  std::map<std::int64_t, ItemStanding> standingsOf(Player& player) {
    // Comes first, so that an offer just reached is already among the standings.
    makeOffers(player);
    std::map<std::int64_t, ItemStanding> standings;
    for (const ActivityConfigRow& activity : ActivityConfig.getRows()) {
      if (!isActivityOn(server_, activity.id)) continue;
      for (const std::int64_t id : activity.content) {
        const auto* item = ActivityContentConfig.find(id);
        if (const auto standing = item ? standingOf(player, *item) : std::nullopt) standings[id] = *standing;
      }
    }
    return standings;
  }

  Value list(Player& player, const Value&) {
    // Has to come before told is replaced, as it reads the old standings from there.
    sendLeftOf(player);
    Share& share = player.of<Share>();
    share.told = standingsOf(player);
    Value::List items;
    for (const auto& [id, standing] : share.told) items.push_back(describe(id, standing));
    // One character for each login day, with day 1 at the right: if days 1 and 3 of 7 are taken,
    // it is "0000101".
    std::string days(ActivityLoginConfig.getRows().size(), '0');
    for (const int day : share.days) {
      // A day beyond the table would fall outside the string.
      if (day <= std::ssize(days)) days[days.size() - static_cast<std::size_t>(day)] = '1';
    }
    return Value::record({{"code", 0}, {"info", items}, {"sign", days}, {"login", share.logins}});
  }

  /// Once the reply is out that says what has been done.
  void tellSoon(Player& player) {
    // The set lets one telling stand for many deeds: while a player is in it, further calls add
    // nothing.
    if (!player.session || !telling_.insert(player.id).second) return;
    server_.at(server_.now(), {this, [this, &player] {
                                 // Taken out first, so that a change during the telling can ask
                                 // for another one.
                                 telling_.erase(player.id);
                                 tellChanges(player);
                               }});
  }
  void tellChanges(Player& player) {
    sendLeftOf(player);
    Share& share = player.of<Share>();
    Value::List changed;
    for (const auto& [id, standing] : standingsOf(player)) {
      // What is new is sent as it is, what is equal is skipped, and the rest is overwritten and
      // sent. Items no longer among the standings stay in told, where sendLeftOf can find them.
      const auto [known, isNew] = share.told.try_emplace(id, standing);
      if (!isNew && known->second == standing) continue;
      known->second = standing;
      changed.push_back(describe(id, standing));
    }
    if (!changed.empty()) player.push(Cmd::act_update, Value::record({{"info", changed}}));
  }

  // --- rewards ---

  Value take(Player& player, const Value& request) {
    const auto* item = ActivityContentConfig.find(request["id"].toInt());
    const auto* activity = item ? ActivityConfig.find(item->activity_id) : nullptr;
    if (!activity || !isActivityOn(server_, activity->id)) return code(kFailed);
    if (isBarred(player, *item)) return code(kFailed);
    // Login days have marks of their own by day, and takeDay sends the whole list instead of the
    // changes.
    if (item->type == LOGIN_DAYS) return takeDay(player, request["day"].toInt<int>());
    const int result =
        item->type == CODE ? redeem(player, *item, request["gift_code"].print()) : takeItem(player, *item);
    if (result == 0) tellChanges(player);
    return code(result);
  }

  static bool isBarred(Player& player, const ActivityContentConfigRow& item) {
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) < item.vip ||
           (item.need_fund == 1 && !player.of<Funds>().hasGrowthFund);
  }

  int takeItem(Player& player, const ActivityContentConfigRow& item) {
    std::int64_t& times = timesOf(player, item);
    if (item.type == GIFT) {
      // The limit is checked before anything is spent, so a refusal costs nothing. What spend
      // answers goes back to the client as the code.
      if (times >= item.buy_limit) return kFailed;
      if (const int result = player.spend(triplesOf(item.param))) return result;
    } else {
      const bool isForAccount = item.type == AGE || item.type == PHONE;  // the publisher's service knows
      // Everything but gifts is taken once in its period and has to be reached first, except for
      // the two account types. Paid gifts are refused here, as they are granted by sell.
      if (times > 0 || item.type == PAID_GIFT || !(isForAccount || isReached(player, item))) return kFailed;
    }
    ++times;
    player.grant(ActivityContentConfig.award(item.id), E_SOURCE::ACTIVITY_AWARD);
    return 0;
  }

  Value takeDay(Player& player, int day) {
    Share& share = player.of<Share>();
    const bool isDay = day >= 1 && day <= std::ssize(ActivityLoginConfig.getRows()) && day <= share.logins;
    // The day is entered only when it is a valid one, and a second try fails because it is already
    // in the set.
    if (!isDay || !share.days.insert(day).second) return code(kFailed);
    player.grant(ActivityLoginConfig.award(day), E_SOURCE::SOURCE_ACTIVITY_LOGIN);
    player.push(Cmd::act_list, list(player, {}));
    return code(0);
  }

  /// Codes are the numbers of their batches.
  int redeem(Player& player, const ActivityContentConfigRow& item, const std::string& text) {
    const std::int64_t batch = Value(text).toNumber().toInt();
    const std::vector<Triple> gifts = giftsOf(batch);
    // Item 12 and batch 34 share the mark 120034, so each batch has its own. Batches have to stay
    // below 10000, or they would run into the marks of the next item.
    Mark& mark = player.of<Share>().marks[item.id * 10000 + batch];
    // The gifts are checked first, so an unknown code uses up no mark. The period is never touched
    // here, so a batch works once for a player and doesn't begin anew.
    if (gifts.empty() || std::exchange(mark.times, 1) != 0) return kFailed;
    player.grant(gifts, E_SOURCE::ACTIVITY_AWARD);
    return 0;
  }

  /// The player has paid for a product.
  void sell(Player& player, std::int64_t product) {
    Deeds& deeds = player.of<Deeds>();
    const std::int64_t price = RechargeConfig.rmb(product);
    // Both counts and the day are entered before the gifts are granted, so whatever looks at the
    // standings afterwards finds the purchase.
    deeds.today.on(server_.today())[Deed::topUp] += price;
    deeds.ever[Deed::topUp] += price;
    player.of<Share>().topUpDays.insert(server_.today());
    for (const ActivityContentConfigRow& item : ActivityContentConfig.getRows()) {
      // A product may belong to several items; each one whose activity is on gives its award.
      if (item.type != PAID_GIFT || item.recharge_id != product) continue;
      const auto* activity = ActivityConfig.find(item.activity_id);
      if (!activity || !isActivityOn(server_, activity->id)) continue;
      ++timesOf(player, item);
      player.grant(ActivityContentConfig.award(item.id), E_SOURCE::ACTIVITY_AWARD);
    }
  }

  // --- what has been looked at ---

  Value markRead(Player& player, const Value& request) {
    player.of<Share>().read.insert(request["id"].toInt<int>());
    return code(0);
  }
  Value listRead(Player& player, const Value&) {
    const std::set<int>& read = player.of<Share>().read;
    return Value::record({{"acts", Value::List(read.begin(), read.end())}});
  }

  std::set<int> telling_;  // players who will hear of changes once the reply is out
};

const FeatureEntry<Activities> activitiesEntry;

}  // namespace

std::int64_t activityOf(std::int64_t item) {
  const auto* row = ActivityContentConfig.find(item);
  // 0 stands for an unknown item.
  return row ? row->activity_id : 0;
}

bool isActivityOn(const GameServer& server, std::int64_t activity) {
  const auto* row = ActivityConfig.find(activity);
  if (!row) return false;
  // These have no time of their own. The level gifts count as on, and standingOf ends each of
  // their offers by itself.
  if (row->time_type == E_TIME_TYPE::EACH_ITEM) return activity == E_ACT_ID::LV_GIFTS;
  const auto period = periodOf(row->time_type, row->start_time, row->end_time, server.openTime());
  // Without a period an activity is always on.
  return !period || period->contains(server.now());
}

}  // namespace server
