/*
 * Handles two purchases, a growth fund and a seven-day investment, whose state lies in each
 * player's Funds. A finished top-up sets that state, the take command pays out one day of the
 * investment, and midnight renews it and tells the new day. Both tell methods serve as command
 * replies and as the body of pushes, so client and server see the same record.
 */
#include "server/Funds.h"

#include "config/ActivityInvestAwardConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kDays = 7;

/// The growth fund, whose rewards are items of its activity, and what pays off for seven days.
class FundSales : public Feature {
 public:
  explicit FundSales(GameServer& server) : Feature(server) {
    commands<FundSales>({{Cmd::act_fund, &FundSales::tellFund},
                         {Cmd::act_investment, &FundSales::tellInvestment},
                         {Cmd::act_investment_award, &FundSales::take}});
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

  // Runs for finished commands and reacts to top-ups alone. An investment is accepted only while
  // investedOn is 0, so paying again during a round leaves its first day where it was.
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    if (command != Cmd::top_up) return;
    Funds& funds = player.of<Funds>();
    const std::int64_t product = request["id"].toInt();
    if (product == kFundProduct) {
      funds.hasGrowthFund = true;
      player.push(Cmd::act_fund, tellFund(player, {}));
    } else if (product == kInvestmentProduct && funds.investedOn == 0) {
      funds.investedOn = server_.today();
      player.push(Cmd::act_investment, tellInvestment(player, {}));
    }
  }

 private:
  /// Who has taken everything can invest again.
  void beginDay() {
    for (const auto& [account, player] : server_.players()) {
      Funds& funds = player->of<Funds>();
      // The set holds distinct days from 1 to 7, so this size means that all are taken. The reset
      // puts investedOn back to 0, which opens the next purchase, and carries over the fund and
      // the raised round.
      if (std::ssize(funds.taken) == kDays)
        funds = {.hasGrowthFund = funds.hasGrowthFund, .round = funds.round + 1};
      player->push(Cmd::act_investment, tellInvestment(*player, {}));
      player->push(Cmd::act_fund, tellFund(*player, {}));
    }
  }

  Value tellFund(Player& player, const Value&) {
    return Value::record(
        {{"bought", player.of<Funds>().hasGrowthFund ? 1 : 0}, {"total", countFundBuyers(server_)}});
  }

  // Counts the day of purchase as day 1: bought on day 100, it gives 3 on day 102. It gives 0
  // without an investment and goes on past 7.
  std::int64_t dayOf(Player& player) const {
    const std::int64_t since = player.of<Funds>().investedOn;
    return since == 0 ? 0 : server_.today() - since + 1;
  }
  Value tellInvestment(Player& player, const Value&) {
    const Funds& funds = player.of<Funds>();
    return Value::record({{"day", dayOf(player)},
                          {"got_awards", Value::List(funds.taken.begin(), funds.taken.end())},
                          {"round", funds.round}});
  }

  Value take(Player& player, const Value& request) {
    Funds& funds = player.of<Funds>();
    const int day = request["day"].toInt<int>();
    // The insert stands last so that a refused day is never marked as taken. Without an investment
    // dayOf is 0 and each day fails; earlier days can still be claimed late.
    if (day < 1 || day > kDays || day > dayOf(player) || !funds.taken.insert(day).second)
      return code(kFailed);
    // Award ids are round * 10 + day, so the last row tells the last round with awards of its own.
    // If that row is 37, round 5 is paid as round 3, and its day 2 uses row 32.
    const std::int64_t rounds = ActivityInvestAwardConfig.getRows().back().id / 10;
    player.grant(ActivityInvestAwardConfig.award(std::min<std::int64_t>(funds.round, rounds) * 10 + day),
                 E_SOURCE::ACTIVITY_AWARD);
    player.push(Cmd::act_investment, tellInvestment(player, {}));
    return code(0);
  }
};

const FeatureEntry<FundSales> fundSalesEntry;

}  // namespace

// The figure starts from a base that grows with the server's age, and real buyers are added: on
// open day 3 it is 10 + 40 * 2 = 90 plus those who hold the fund.
std::int64_t countFundBuyers(GameServer& server) {
  constexpr std::int64_t kFirst = 10;
  constexpr std::int64_t kADay = 40;
  std::int64_t buyers = kFirst + kADay * (server.openDay() - 1);
  for (const auto& [account, player] : server.players()) buyers += player->of<Funds>().hasGrowthFund ? 1 : 0;
  return buyers;
}

}  // namespace server
