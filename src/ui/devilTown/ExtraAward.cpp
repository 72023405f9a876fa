/*
 * Lets the player turn cards for extra awards and shows which award each one gave. The awards in
 * the database hold the state of the game: place 0 means still hidden, another number names the
 * card, counted from 1. A tap leads through price and consent to a request, but doesn't turn the
 * card. When news from the server triggers a redraw, the view compares the awards with what each
 * card showed before and turns only those that are new.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/tables/Steps.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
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

// Can't be mistaken for a card, because their places start at 1.
constexpr int kAll = 0;  // in place of a card

/// Four cards lie face down, and above them what they hide.
class ExtraAwardView : public UIer {
 public:
  ExtraAwardView();

 private:
  // Refers to widgets of the layout without owning them. `isTurned` is what the view last showed,
  // which may lag behind the database until `show` runs.
  struct Card {
    Widget& widget;
    TurningCard& turning;
    bool isTurned = false;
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
    // Taken before the card is added, so the first card gets place 1. This number goes into the
    // request and is what `find` compares with.
    const int place = static_cast<int>(cards_.size()) + 1;
    bindClickFunc(get<Widget>(*card, "back"), {this, [this, place] { ask(place); }});
    cards_.push_back({*card, card->attach<TurningCard>()});
  }
  redrawOn({{{Cmd::devil_cards, Cmd::devil_sweep}, [this] { show(); }}});
}

// --- what lies there ---

std::int64_t ExtraAwardView::countTurned() const {
  // Gives the number of awards that have a card, which sets the price of the next turn and tells
  // whether the player may leave without a question.
  return std::ranges::count_if(com_.getDB().getExtraAwards(),
                               [](const ExtraAward& award) { return award.place != 0; });
}

const ExtraAward* ExtraAwardView::find(int place) const {
  const auto& awards = com_.getDB().getExtraAwards();
  // The place must be 1 or more, as 0 would match the first hidden award. The pointer leads into
  // the database's list and is good only until that list changes.
  const auto found = std::ranges::find(awards, place, &ExtraAward::place);
  return found == awards.end() ? nullptr : &*found;
}

/// Cards turn once the server has turned them, whichever of its news tells so.
void ExtraAwardView::show() {
  int place = 0;
  for (Card& card : cards_) {
    const ExtraAward* award = find(++place);
    // Takes the old state while storing the new one. A card that was already turned falls through
    // both branches, so repeated news doesn't turn it again.
    const bool wasTurned = std::exchange(card.isTurned, award != nullptr);
    if (!award) {
      card.turning.lie(false);
    } else if (!wasTurned) {
      // The item is filled in before the card starts to turn. When the turn ends, `showAwards`
      // runs again, because `isShown` is false while the card moves.
      addToolAttr(get<Widget>(card.widget, "item"), award->award);
      card.turning.turn({this, [this] { showAwards(); }});
    }
  }
  showAwards();
  showPrices();
}

bool ExtraAwardView::isShown(const ExtraAward& award) const {
  // The range is tested first, since `cardAt` subtracts 1 and doesn't check. A hidden award, with
  // place 0, stops there.
  return award.place >= 1 && award.place <= std::ssize(cards_) && !cardAt(award.place).turning.isTurning();
}

void ExtraAwardView::showAwards() {
  const auto& awards = com_.getDB().getExtraAwards();
  std::vector<Triple> things;
  for (const ExtraAward& award : awards) things.push_back(award.award);
  showRewards(*lv_, *item_, things);
  // Relies on `showRewards` having just filled the list in the order of the awards, so that item 2
  // belongs to award 2.
  for (std::size_t i = 0; i < awards.size(); ++i) {
    get<Widget>(*lv_->getItem(i), "got").setVisible(isShown(awards[i]));
  }
}

Triple ExtraAwardView::getPrice(bool ofAll) const {
  constexpr int kPricesOfOne = 74;
  constexpr int kPricesOfAll = 75;
  // The step follows from how many cards are turned, not from which: with none turned it is step
  // 1, with two turned step 3. The price of all the rest is looked up the same way in its own
  // table.
  return stepOf(triplesOf(SystemParamConfig.value(ofAll ? kPricesOfAll : kPricesOfOne)), countTurned() + 1);
}

void ExtraAwardView::showPrices() {
  const Triple price = getPrice(false);
  // Cards that lie face down carry the same price. At amount 0 they show the free label instead of
  // a cost, and a turned card shows neither.
  for (int place = 1; place <= std::ssize(cards_); ++place) {
    const Card& card = cardAt(place);
    const bool isDown = !find(place);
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
  // `kAll` has to be excluded before the search, because place 0 would find a hidden award.
  if (card != kAll && find(card)) return;
  // A function rather than a value, so that the price is worked out anew at each call from the
  // cards turned by then.
  const auto cost = [this, card] { return std::vector<Triple>{getPrice(card == kAll)}; };
  std::function<std::string()> text;
  // A free turn leaves the text unset, as there is no cost to confirm.
  if (getPrice(card == kAll).amount > 0) {
    text = [cost] { return stringCfgCom.contentfmt("dvtown_turn_confirm", cost().front().amount); };
  }
  com_.ask(this, {.check = [cost] { return Game->checkEnoughAndTips(cost()); },
                  .text = text,
                  .cost = cost,
                  .send = [this, card] { turn(card); },
                  .command = Cmd::devil_turn,
                  .silencedAs = card == kAll ? "fanpai_all" : "fanpai_single"});
}

void ExtraAwardView::turn(int card) {
  constexpr double kPause = 1;
  // Pauses the backs of the cards and the button for the rest alike, so that a second tap within
  // the pause doesn't send another request.
  for (const Card& each : cards_) delayButtonTouch(get<Widget>(each.widget, "back"), kPause);
  delayButtonTouch(*btnGet_, kPause);
  com_.c2sGetExtraAward(card);
}

/// The free card shouldn't be forgotten.
void ExtraAwardView::leave() {
  // A turn that is still unanswered counts like a turned card, since the server may already have
  // carried it out. In both cases the view closes without giving up the awards.
  if (countTurned() > 0 || TapRequest::isUnanswered(Cmd::devil_turn)) return destroy();
  const auto forgo = [this] {
    com_.clearAward();
    destroy();
  };
  com_.tryShowModalDialog({.content = stringCfgCom.content("dvtown_exit_confirm"),
                           .callback1 = {this, [] {}},
                           .callback2 = {this, forgo}},
                          "fanpai_exit");
}

}  // namespace

static const ScreenEntry extraAwardEntry("ui.devilTown.ExtraAward", "ExtraAward", [] {
  const auto card = [](int item, int amount) {
    return engine::Value::record({{"type", 7}, {"tid", item}, {"num", amount}});
  };
  DevilTownDB& db = Game->dvTownCom->getDB();
  // Opened by its name without awards from the server, the view gets this fixed set of four.
  // Awards that are already there stay.
  if (db.getExtraAwards().empty()) {
    db.setExtraAwards(engine::Value::record(
        {{"awards",
          engine::Value::list({card(10036, 2), card(10101, 40), card(10112, 1), card(10067, 1)})}}));
  }
  std::make_shared<ExtraAwardView>()->addToScene(UIZorder::Dialog);
});

void DevilTownCom::openExtraAwardView() {
  const auto& awards = db_.getExtraAwards();
  // Opens the view only while no card is turned. The test for an empty list is needed because
  // `all_of` is true when there is nothing to look at.
  const bool isFreeLeft = !awards.empty() && std::ranges::all_of(awards, [](const ExtraAward& award) {
    return award.place == 0;
  });
  if (isFreeLeft && !isOpen("ExtraAward")) std::make_shared<ExtraAwardView>()->addToScene(UIZorder::Dialog);
}
