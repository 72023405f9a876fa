/*
 * Books purchases for real money and hands out what follows from them. sell() writes each into
 * `TopUpBook`, prolongs cards and grants VIP experience and diamonds; takeRecords() adds the VIP
 * levels which that experience brings. takeAward() and sellVipGift() note in the book what has
 * been taken, so nothing is given twice. sell() pushes the new state to the client once the book
 * is up to date.
 */
#include <algorithm>
#include <set>

#include "config/Products.h"
#include "config/RechargeAwardConfig.h"
#include "config/VipConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Cards.h"
#include "server/Feature.h"
#include "server/Funds.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

struct TopUpBook {
  // Holds a product once however often it is bought, while `purchases` counts every time.
  std::set<int> products;
  int purchases = 0;
  // Awards ask for a minimum and don't use the sum up: 100 opens those from 30 and from 100 alike.
  std::int64_t yuan = 0;
  std::set<int> awards;    // for the sum
  std::set<int> vipGifts;  // by VIP level
};
KEPT(TopUpBook, products, purchases, yuan, awards, vipGifts)

/// What players pay real money for. However they pay, it ends in `sell`; the features whose gifts they have
/// bought hear of it as of any other request.
class TopUps : public Feature {
 public:
  explicit TopUps(GameServer& server) : Feature(server) {
    commands<TopUps>({
        {Cmd::top_up, &TopUps::sell},
        {Cmd::top_up_state, &TopUps::tellState},
        {Cmd::top_up_sum, &TopUps::tellSum},
        {Cmd::top_up_award, &TopUps::takeAward},
        {Cmd::vip_award, &TopUps::sellVipGift},
        {Cmd::vip_log, &TopUps::listVipGifts},
        {Cmd::top_up_lottery, &TopUps::tellLottery},
    });
  }

  /// VIP levels follow the experience, wherever it comes from.
  void takeRecords(Player& player, std::vector<Triple>& gains, int) override {
    using namespace E_ROLE_ATTR_TYPE;
    // Several gains of experience in one grant count together: 60 and 40 make 100.
    double experience = 0;
    for (const Triple& gain : gains) {
      if (gain.type == PLAYER && gain.id == E_ROLE_ATTR::VIP_EXP) experience += gain.amount;
    }
    if (experience <= 0) return;
    // The gains aren't yet part of what the player has, so they are added here.
    const std::int64_t now =
        VipConfig.levelOf(player.has(PLAYER, E_ROLE_ATTR::VIP_EXP) + static_cast<std::int64_t>(experience));
    const std::int64_t rise = now - player.has(PLAYER, E_ROLE_ATTR::VIP);
    // Gains add to what is there, so only the difference is given: 2 for going from level 2 to 4.
    // Appending has to wait until the loop is over, as push_back() may invalidate its iterators.
    if (rise > 0) gains.push_back({PLAYER, E_ROLE_ATTR::VIP, static_cast<double>(rise)});
  }

 private:
  /// `in_review` says that the player has bought in front of a store's examiner.
  Value sell(Player& player, const Value& request) {
    const bool inReview = request["in_review"].toInt() == 1;
    const Product* product = findProduct(request["id"].toInt<int>(), inReview);
    // Refused before the book is touched, so a product already held in `Funds` isn't counted
    // again.
    if (!product || player.of<Funds>().holds(product->id)) return code(kFailed);
    auto& book = player.of<TopUpBook>();
    // Whether the product is new to the book picks the bonus below: with `diamond` 60,
    // `firstextra_gold` 60 and `extra_gold` 6, the first purchase brings 120 and later ones 66.
    const bool isFirst = book.products.insert(product->id).second;
    ++book.purchases;
    book.yuan += product->rmb;
    if (product->type == E_PRODUCT_TYPE::MONTH_CARD) prolong(player.of<MonthCard>(), 30);
    if (product->type == E_PRODUCT_TYPE::WEEK_CARD) prolong(player.of<WeekCard>(), 7);
    const std::int64_t diamonds =
        product->diamond + (isFirst ? product->firstextra_gold : product->extra_gold);
    std::vector<Triple> gains{
        {E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP, static_cast<double>(product->vip_exp)}};
    if (diamonds > 0) {
      gains.push_back({E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, static_cast<double>(diamonds)});
    }
    player.grant(gains, E_SOURCE::PAY);
    // These follow the changes above, or the client would be told the old sum and cards.
    player.push(Cmd::top_up_sum, tellSum(player, {}));
    player.push(Cmd::top_up_state, tellState(player, {}));
    player.push(Cmd::top_up_done, Value::record({}));
    server_.saveNow();
    return code(0);
  }

  void prolong(Card& card, int days) const {
    constexpr double kDay = 86400;
    // A running card is extended from its end, one that has run out from now: with 5 days left, 30
    // more make 35, after a lapse just 30.
    card.end = std::max(card.end, server_.now()) + days * kDay;
    ++card.times;
  }

  Value tellState(Player& player, const Value&) {
    const auto describe = [this](int type, const Card& card) {
      constexpr int kRuns = 1;
      constexpr int kNotBought = 3;
      return Value::record({{"type", type},
                            {"time", static_cast<std::int64_t>(card.end)},
                            {"state", card.isActive(server_.now()) ? kRuns : kNotBought},
                            {"times", card.times}});
    };
    const std::set<int>& products = player.of<TopUpBook>().products;
    return Value::record({{"info", Value::list({describe(E_PRODUCT_TYPE::MONTH_CARD, player.of<MonthCard>()),
                                                describe(E_PRODUCT_TYPE::WEEK_CARD, player.of<WeekCard>())})},
                          {"recharged", Value::List(products.begin(), products.end())}});
  }

  // --- awards for the sum ---

  Value tellSum(Player& player, const Value&) {
    const auto& book = player.of<TopUpBook>();
    return Value::record(
        {{"accu_num", book.yuan}, {"accu_award", Value::List(book.awards.begin(), book.awards.end())}});
  }

  Value takeAward(Player& player, const Value& request) {
    const auto* award = RechargeAwardConfig.find(request["id"].toInt());
    auto& book = player.of<TopUpBook>();
    if (!award || book.yuan < award->min_count) return code(kFailed);
    // insert() fails for an award already taken. It stands after the check of the sum, so a
    // refusal there doesn't use the award up.
    if (!book.awards.insert(static_cast<int>(award->id)).second) return code(kFailed);
    player.grant(award->award, E_SOURCE::RMB_GIFT);
    player.push(Cmd::top_up_sum, tellSum(player, {}));
    return code(0);
  }

  // --- gifts of VIP levels, for diamonds ---

  Value sellVipGift(Player& player, const Value& request) {
    const auto* vip = VipConfig.find(request["level"].toInt());
    auto& taken = player.of<TopUpBook>().vipGifts;
    // Gifts of lower levels stay on sale too, each one once.
    const bool isHis = vip && vip->id <= player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (!isHis || taken.contains(static_cast<int>(vip->id))) return code(kFailed);
    const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, static_cast<double>(vip->price)};
    if (const int result = player.spend({price}, E_SOURCE::VIP_GIFT)) return code(result);
    // Marked only once the diamonds are spent, so a player who couldn't pay may try again.
    taken.insert(static_cast<int>(vip->id));
    player.grant(vip->gift, E_SOURCE::VIP_GIFT);
    return code(0);
  }

  Value listVipGifts(Player& player, const Value&) {
    const std::set<int>& taken = player.of<TopUpBook>().vipGifts;
    return Value::record({{"log", Value::List(taken.begin(), taken.end())}});
  }

  Value tellLottery(Player& player, const Value&) {
    return Value::record({{"bought", player.of<TopUpBook>().purchases}, {"got_award", Value::List()}});
  }
};

const FeatureEntry<TopUps> topUpsEntry;

}  // namespace
}  // namespace server
