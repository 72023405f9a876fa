/*
 * Takes the player from the lineup screen into a battle, to a stored lineup or to another
 * opponent. A fight goes from checks that can stop it, through a question in `confirm`, to `send`.
 * There the row for the kind of battle decides whether the lineup travels with the challenge or is
 * stored first, with the challenge waiting for the reply. Whatever stops a step early returns
 * before `close_`, so the screen stays open.
 */
#include "ui/deploy/BattleStart.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/Tools.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/ItemCell.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"

namespace {

constexpr int kOpponent = 997;  // is sold by the shop

std::vector<Triple> getBowChangeCost() { return Game->shopDB->getShopItemDataById(kOpponent).discount_price; }

int amountOf(const std::vector<Triple>& price) {
  // Only the first entry counts, and an empty price gives 0, which the callers treat as free. An
  // amount above 0 therefore also proves that `front()` exists.
  return price.empty() ? 0 : static_cast<int>(price.front().amount);
}

std::vector<std::int64_t> listOf(const std::array<std::int64_t, 3>& talismans) {
  return {talismans.begin(), talismans.end()};
}

}  // namespace

std::vector<Triple> BattleStart::getHelpCost() {
  // The price hangs on the furthest stage passed. Without such a stage the list is empty, and
  // `getHelpPrice` gives 0.
  const auto* stage = DungeonConfig.find(Game->dungeonCom->getMaxPassDupId());
  return stage ? stage->bat_help : std::vector<Triple>();
}

int BattleStart::getHelpPrice() {
  double price = 0;
  for (const Triple& cost : getHelpCost()) price += cost.amount;
  return static_cast<int>(price);
}

const std::vector<Triple>& BattleStart::getSkipCost() {
  static const std::vector<Triple> cost{tools(kSweepTicket)};
  return cost;
}

void BattleStart::fight(bool skips, bool canSkip) {
  if (skips && !Game->checkEnoughAndTips(getSkipCost())) return;
  // Position 1 must be filled: a lineup with somebody only at position 2 is turned away too.
  if (lineup_.getDeployAttendantList().front() == 0) {
    return Game->tipMsg(stringCfgCom.content("deploy_tips_4"));
  }
  const auto go = [this, skips, canSkip] {
    // Without the offer to skip, `skips` is no choice of the player's, so the remembered one stays
    // as it is.
    if (canSkip) lineup_.setSkip(skips);
    send(skips);
  };
  confirm(go);
}

/// Help has its price, and free places are a pity.
void BattleStart::confirm(const std::function<void()>& go) {
  Question question{.send = go, .command = Cmd::save_lineup};
  const bool hasFreePlaces = lineup_.checkDeployAttendantRed() || lineup_.checkDeployTalismanRed();
  // Help goes first: with a lent companion and a free place, the player reads only about the
  // price. When neither case holds, `text` stays unset.
  if (!lineup_.getHelpDeployList().empty()) {
    question.text = [] { return stringCfgCom.contentfmt("deploy_tips_10", getHelpPrice()); };
    question.silencedAs = "";
  } else if (params_.show_has_empty_tips && hasFreePlaces) {
    question.text = [] { return stringCfgCom.content("deploy_tips_7"); };
  }
  Game->deployCom->ask(this, question);
}

void BattleStart::send(bool skips) {
  const auto& companions = lineup_.getDeployAttendantList();
  // A copy, so that edits made while the server answers don't change the lineup that fights.
  // `companions` keeps its zeros and the lent ones, unlike the list that is stored below.
  const BattleOrder order{.params = params_,
                          .companions = {companions.begin(), companions.end()},
                          .talismans = listOf(lineup_.getDeployTalismanList()),
                          .assists = lineup_.getHelpDeployList(),
                          .isSkipped = skips};
  const BattleKind& kind = lineup_.kind();
  if (kind.fightAtOnce) return kind.fightAtOnce(order, close_);
  // `order` is captured by value because this call has returned by the time the reply comes.
  // `kind` can be a reference, as it isn't a local object.
  const auto challenge = [this, order, &kind](const engine::Value&) {
    kind.challenge(order);
    close_();
  };
  Game->deployCom->reqToDeployTroops(params_.deploy_type, lineup_.getMyDeployList(), order.talismans,
                                     {this, challenge});
}

/// The toast shows though the screen has gone.
void BattleStart::save() {
  const std::vector<int> own = lineup_.getMyDeployList();
  std::vector<std::int64_t> talismans = listOf(lineup_.getDeployTalismanList());
  const engine::Callback tell{Game->deployCom, [] { Game->tipMsg(stringCfgCom.content("common_save")); }};
  // This is also true for a list without elements, which is what keeps `own.front()` below from
  // being called on one.
  const bool isEmpty = std::ranges::all_of(own, [](int companion) { return companion == 0; });
  if (lineup_.kind().isTroop) {
    // A troop may be stored with nobody in it, and then it gives up its talismans as well. Other
    // lineups need one of the player's own in front.
    if (isEmpty) talismans.clear();
    Game->deployCom->reqToDeploySLGTroops(params_.troop_id, own, talismans, tell);
  } else if (isEmpty || own.front() == 0) {
    return Game->tipMsg(stringCfgCom.content("deploy_tips_2"));
  } else {
    Game->deployCom->reqToDeployTroops(params_.deploy_type, own, talismans, tell);
  }
  close_();
}

// --- the arenas ---

void BattleStart::showChangePrice(engine::Widget& button) {
  const std::vector<Triple> price = getBowChangeCost();
  if (amountOf(price) == 0) {
    write(button, {{"labNum", stringCfgCom.content("common_free")}});
  } else {
    addToolAttr(button, price.front(), ItemTap::nothing);
  }
}

void BattleStart::changeOpponent() {
  Question question{.cost = getBowChangeCost,
                    .send =
                        [this] {
                          // Set before the purchase is requested, so that the flag is already up
                          // when the answer arrives.
                          Game->bowCom->setStartMathch(true);
                          Game->shopCom->reqToBuyShopItem(kOpponent);
                          close_();
                        },
                    .command = Cmd::shop_buy};
  // A free change leaves `text` unset. Otherwise the price is read again when the text is made.
  if (amountOf(getBowChangeCost()) > 0) {
    question.text = [] { return stringCfgCom.contentfmt("deploy_tips_5", amountOf(getBowChangeCost())); };
  }
  Game->shopCom->ask(this, question);
}

void BattleStart::sweep() {
  if (!Game->bowDB->checkCanUseWipe()) return;
  Game->bowCom->openBowssWipeOutUI(params_);
  close_();
}
