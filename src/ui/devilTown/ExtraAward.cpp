#include <algorithm>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "data/tables/Steps.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/TurningCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/devilTown/DevilTownCom.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kAll = 0;  // in place of a card

/// Four cards lie face down, and above them what they hide.
class ExtraAwardView : public UIer {
 public:
  ExtraAwardView();

 private:
  struct Card {
    Widget& widget;
    TurningCard& turning;
  };

  void show();
  /// The player sees that it is his.
  bool isShown(const ExtraAward& award) const;
  void showAwards();
  void showPrices();
  /// What the next card costs, or all that are left.
  Triple getPrice(bool ofAll) const;
  std::int64_t countTurned() const;
  const Card& cardAt(int place) const { return cards_[static_cast<std::size_t>(place) - 1]; }
  /// What the card at this place shows; null while it lies face down.
  const ExtraAward* find(int place) const;

  void ask(int card);
  void turn(int card);
  void leave();

  DevilTownCom& com_ = *Game->dvTownCom;
  std::vector<Card> cards_;
  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<Widget> item_;
  std::shared_ptr<Widget> btnGet_;
};

ExtraAwardView::ExtraAwardView() : UIer("ExtraAward", Game->dvTownCom) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/devilTown/ExtraAward.csb");
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/item", item_},
                             {"panMain/btnGet", btnGet_, {this, [this] { ask(kAll); }}},
                             {"panMain/btnCancel", {this, [this] { leave(); }}},
                         });
  for (Widget* card : engine::family<Widget>(*root_, "panMain/p")) {
    const int place = static_cast<int>(cards_.size()) + 1;
    bindClickFunc(get<Widget>(*card, "back"), {this, [this, place] { ask(place); }});
    cards_.push_back({*card, card->attach<TurningCard>()});
  }
  // The state comes anew after a lost connection, which may have taken along the answer to a turn.
  redrawOn({{{GlobalEvent::on_devil_town_data_update}, [this] { show(); }}});
}

// --- what lies there ---

std::int64_t ExtraAwardView::countTurned() const {
  return std::ranges::count_if(com_.getDB().getExtraAwards(),
                               [](const ExtraAward& award) { return award.place != 0; });
}

const ExtraAward* ExtraAwardView::find(int place) const {
  const auto& awards = com_.getDB().getExtraAwards();
  const auto found = std::ranges::find(awards, place, &ExtraAward::place);
  return found == awards.end() ? nullptr : &*found;
}

void ExtraAwardView::show() {
  for (int place = 1; place <= std::ssize(cards_); ++place) {
    const Card& card = cardAt(place);
    if (card.turning.isTurning()) continue;
    const ExtraAward* award = find(place);
    card.turning.lie(award != nullptr);
    if (award) addToolAttr(get<Widget>(card.widget, "item"), award->award);
  }
  showAwards();
  showPrices();
}

bool ExtraAwardView::isShown(const ExtraAward& award) const {
  return award.place >= 1 && award.place <= std::ssize(cards_) && !cardAt(award.place).turning.isTurning();
}

void ExtraAwardView::showAwards() {
  const auto& awards = com_.getDB().getExtraAwards();
  std::vector<Triple> things;
  for (const ExtraAward& award : awards) things.push_back(award.award);
  showRewards(*lv_, *item_, things);
  for (std::size_t i = 0; i < awards.size(); ++i) {
    get<Widget>(*lv_->getItem(i), "got").setVisible(isShown(awards[i]));
  }
}

Triple ExtraAwardView::getPrice(bool ofAll) const {
  constexpr int kPricesOfOne = 74;
  constexpr int kPricesOfAll = 75;
  return stepOf(triplesOf(SystemParamConfig.value(ofAll ? kPricesOfAll : kPricesOfOne)), countTurned() + 1);
}

void ExtraAwardView::showPrices() {
  const Triple price = getPrice(false);
  for (int place = 1; place <= std::ssize(cards_); ++place) {
    const Card& card = cardAt(place);
    const bool isDown = !card.turning.isTurning() && !find(place);
    auto& cost = get<Widget>(card.widget, "cost");
    get<Widget>(card.widget, "panFree").setVisible(isDown && price.amount == 0);
    cost.setVisible(isDown && price.amount > 0);
    addToolAttr(cost, price, ItemTap::nothing);
  }
  const bool isAnyLeft = countTurned() < std::ssize(cards_);
  const Triple all = getPrice(true);
  changeEnabled(*btnGet_, isAnyLeft);
  get<Widget>(*btnGet_, "panCost").setVisible(isAnyLeft);
  addToolAttr(get<Widget>(*btnGet_, "panCost"), all, ItemTap::nothing);
}

// --- turning ---

void ExtraAwardView::ask(int card) {
  const Triple price = getPrice(card == kAll);
  if (card != kAll && find(card)) return;
  if (price.amount == 0) return turn(card);
  if (!Game->checkEnoughAndTips({price})) return;
  com_.tryShowModalDialog({.content = stringCfgCom.contentfmt("dvtown_turn_confirm", price.amount),
                           .callback1 = {this, [] {}},
                           .callback2 = {this, [this, card] { turn(card); }}},
                          card == kAll ? "fanpai_all" : "fanpai_single");
}

void ExtraAwardView::turn(int card) {
  constexpr double kPause = 1;
  for (const Card& each : cards_) delayButtonTouch(get<Widget>(each.widget, "back"), kPause);
  delayButtonTouch(*btnGet_, kPause);
  std::vector<int> places;
  for (int place = 1; place <= std::ssize(cards_); ++place) {
    if ((card == kAll || card == place) && !find(place)) places.push_back(place);
  }
  const auto onReply = [this, places](const engine::Value& reply) {
    if (isRefused(reply)) return show();
    for (const int place : places) cardAt(place).turning.turn({this, [this] { show(); }});
    showAwards();
    showPrices();
  };
  com_.c2sGetExtraAward(card, {this, onReply});
}

/// The free card shouldn't be forgotten.
void ExtraAwardView::leave() {
  const auto close = [this] {
    com_.clearAward();
    destroy();
  };
  if (countTurned() > 0) return close();
  com_.tryShowModalDialog({.content = stringCfgCom.content("dvtown_exit_confirm"),
                           .callback1 = {this, [] {}},
                           .callback2 = {this, close}},
                          "fanpai_exit");
}

}  // namespace

static const ScreenEntry extraAwardEntry("ui.devilTown.ExtraAward", "ExtraAward", [] {
  const auto card = [](int item, int amount) {
    return engine::Value::record({{"type", 7}, {"tid", item}, {"num", amount}});
  };
  Game->dvTownCom->getDB().setExtraAwards(engine::Value::record(
      {{"awards", engine::Value::list({card(10036, 2), card(10101, 40), card(10112, 1), card(10067, 1)})}}));
  Game->dvTownCom->openExtraAwardView();
});

void DevilTownCom::openExtraAwardView() {
  const auto& awards = db_.getExtraAwards();
  const bool isFreeLeft = !awards.empty() && std::ranges::all_of(awards, [](const ExtraAward& award) {
    return award.place == 0;
  });
  if (isFreeLeft && !isOpen("ExtraAward")) std::make_shared<ExtraAwardView>()->addToScene(UIZorder::Dialog);
}
