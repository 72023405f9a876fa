/*
 * Shows the cards of an offer and carries the player's choice to the server. `apply` copies an
 * offer into the fields and `show` draws from them, so each offer goes through both, in this
 * order. `ask` pays for a look or for other cards, `pick` sends the choice. After the answer the
 * chosen card turns, `present` opens the screen of the gain, and when that closes `notify` turns
 * the rest. `chosen_` and `isPicking_` decide what is still allowed. Cards are counted from 1.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/GhostCards.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/TurningCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/wards/WardsCom.h"

namespace action = engine::action;
using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kNone = 0;  // in place of a card

/// Four cards with companions or talismans, of which the player takes one along. Before that he may pay to
/// see them, or to have others.
class GhostDrawUI : public UIer {
 public:
  explicit GhostDrawUI(const Value& offer);
  void destroy(const engine::Callback& afterClose = {}) override;
  void notify(const Value& command, const Value& data) override;

 private:
  struct Card {
    Widget& widget;
    TurningCard& turning;
    bool isTurned = false;
  };

  void apply(const Value& offer);
  void show();
  void showButton(const char* name, int price, int left);
  void showFace(int card);
  AttendantPtr getCompanion(int card) const;
  // Card 1 is `cards_[0]`. The number has to be in range here, while `tidAt` answers 0 for one
  // that isn't.
  Card& cardAt(int card) { return cards_[static_cast<std::size_t>(card) - 1]; }
  int tidAt(int card) const;

  void ask(GhostDupCom::Offer kind);
  void pick(int card);
  void turn(int card, const engine::Callback& onFace = {});
  void present();
  void leave();
  void leaveIfOver();

  GhostDupCom& com_ = *Game->ghostDupCom;
  bool isTalismans_ = false;
  std::vector<int> tids_;  // by card; empty as long as the server keeps them for itself
  int changes_ = 0;
  int views_ = 0;
  std::int64_t gradation_ = 0;
  bool isSeenThrough_ = false;
  // True from the tap on a card until the answer or the giving up. Meanwhile no other card can be
  // picked and `leaveIfOver` keeps the screen open.
  bool isPicking_ = false;
  int chosen_ = kNone;
  std::vector<Card> cards_;
  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<Widget> txtTip_;
};

GhostDrawUI::GhostDrawUI(const Value& offer) : UIer("GhostDrawUI", Game->ghostDupCom) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/ghostDup/ghostDrawUI.csb");
  bindWidgetList(*root_, {
                             {"panBack", {this, [this] { leave(); }}},
                             {"panMain", panMain_},
                             {"panMain/txtTip", txtTip_},
                             {"panMain/panButtons/btnChange", {this, [this] { ask(GhostDupCom::Change); }}},
                             {"panMain/panButtons/btnView", {this, [this] { ask(GhostDupCom::View); }}},
                         });
  for (Widget* const card : engine::family<Widget>(*panMain_, "p")) {
    // The number comes from how many cards are there already, so the first is 1. The tap keeps a
    // copy of it.
    const int place = static_cast<int>(cards_.size()) + 1;
    bindClickFunc(get<Widget>(*card, "back"), {this, [this, place] { pick(place); }});
    cards_.push_back({*card, card->attach<TurningCard>()});
  }
  apply(offer);
  show();
  // The answer to the player's choice may have got lost.
  redrawOn({{{Cmd::ghost_run}, [this] { leaveIfOver(); }}});
}

/// The run goes on when this has closed.
void GhostDrawUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  Game->notify("on_ghost_draw_ui_close");
}

void GhostDrawUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  if (command != "on_close_getNewTalismanUI" && command != "recruitSucceedUI_close") return;
  // The chosen card has turned by now, and `turn` passes over it.
  for (int card = 1; card <= std::ssize(cards_); ++card) turn(card);
}

// --- what there is ---

void GhostDrawUI::apply(const Value& offer) {
  isTalismans_ = offer["type"].toInt() == 1;
  tids_.clear();
  for (const Value& tid : offer["ids"].items()) tids_.push_back(tid.toInt<int>());
  changes_ = offer["change_times"].toInt<int>();
  views_ = offer["view_times"].toInt<int>();
  const Value& gradation = offer["ttl_gradation"];
  // Without a gradation the offer leaves the total and `isSeenThrough_` as they were. With one,
  // the presence of ids means that the cards are open: four ids and a total of 7 set `gradation_`
  // to 7 and `isSeenThrough_` to true.
  if (gradation.isNothing()) return;
  gradation_ = gradation.toInt();
  if (!tids_.empty()) isSeenThrough_ = true;
}

int GhostDrawUI::tidAt(int card) const {
  // With four ids, card 3 is `tids_[2]`. While the ids are withheld the list is empty and each
  // card gives 0.
  return card >= 1 && card <= std::ssize(tids_) ? tids_[static_cast<std::size_t>(card) - 1] : 0;
}

/// As he comes: trained as far as can be.
AttendantPtr GhostDrawUI::getCompanion(int card) const {
  constexpr int kLastBreach = 9;
  const int tid = tidAt(card);
  const auto [level, star, breach] = ghostTraining();
  // A copy, so that the skill written below doesn't reach the record that the lookup returns. The
  // lookup has to know `tid`, so `showFace` turns back at 0 before it comes here.
  auto companion = std::make_shared<AttendantData>(*getAttendantInitDataByTid(tid, level, star, breach));
  // The skill is taken at breach 9, whatever breach `ghostTraining` gives.
  companion->skill = getFinalSkillId(tid, kLastBreach);
  return companion;
}

void GhostDrawUI::show() {
  const bool isOpen = chosen_ == kNone;
  get<Widget>(*panMain_, "txtCompanions").setVisible(!isTalismans_);
  get<Widget>(*panMain_, "txtTalismans").setVisible(isTalismans_);
  get<Widget>(*panMain_, "panTotal").setVisible(!isTalismans_ && isOpen);
  write(*panMain_, {{"panTotal/txt", stringCfgCom.contentfmt("ghost_draw_total", gradation_)}});
  get<Widget>(*panMain_, "panButtons").setVisible(isOpen);
  // `ask` charges by the same two numbers, so they have to change together.
  constexpr int kPriceOfChange = 83;
  constexpr int kPriceOfView = 84;
  // A count above the limit shows as 0 left, not as a negative number.
  showButton("panButtons/btnChange", kPriceOfChange, std::max(kGhostChanges - changes_, 0));
  showButton("panButtons/btnView", kPriceOfView, std::max(kGhostViews - views_, 0));
  changeEnabled(get<Widget>(*panMain_, "panButtons/btnView"), !isSeenThrough_);
  for (int card = 1; card <= std::ssize(cards_); ++card) {
    // A turned card keeps its face; laying it down again would hide what the player has already
    // seen.
    if (cardAt(card).isTurned) continue;
    isSeenThrough_ ? cardAt(card).turning.peek() : cardAt(card).turning.lie(false);
    showFace(card);
  }
}

Triple priceOf(int parameter) {
  const std::vector<Triple> price = triplesOf(SystemParamConfig.value(parameter));
  return price.empty() ? Triple() : price.front();
}

void GhostDrawUI::showButton(const char* name, int price, int left) {
  auto& button = get<Widget>(*panMain_, name);
  addToolAttr(get<Widget>(button, "panCost"), priceOf(price), ItemTap::nothing);
  write(button, {{"txtLeft", stringCfgCom.contentfmt("ghost_draw_left", left)}});
}

void GhostDrawUI::showFace(int card) {
  Widget& item = get<Widget>(cardAt(card).widget, "item");
  auto& companion = get<Widget>(item, "companion");
  auto& talisman = get<Widget>(item, "talisman");
  auto& skill = get<Widget>(item, "panSkill");
  companion.setVisible(!isTalismans_);
  skill.setVisible(!isTalismans_);
  talisman.setVisible(isTalismans_);
  get<Widget>(item, "imgChosen").setVisible(card == chosen_);
  if (tidAt(card) == 0) return;
  if (isTalismans_) {
    showTalisman(talisman, TalismanDB::parseMaxTalismanDataByTid(tidAt(card)));
    return;
  }
  const AttendantPtr record = getCompanion(card);
  // The companion's card has a tap of its own, which leads to `pick` just as the one on the back
  // does.
  showCompanionCard(
      companion, *record,
      {.isOther = true, .isMarked = false, .isDark = false, .tap = {this, [this, card] { pick(card); }}});
  showSkill(skill, record->skill);
}

// --- before the choice ---

void GhostDrawUI::ask(GhostDupCom::Offer kind) {
  const bool isView = kind == GhostDupCom::View;
  const auto isLeft = [this, isView] {
    const int left = isView ? kGhostViews - views_ : kGhostChanges - changes_;
    if (left <= 0) Game->tipMsg(stringCfgCom.content(isView ? "ghost_no_view" : "ghost_no_change"));
    return left > 0;
  };
  const Triple price = priceOf(isView ? 84 : 83);
  const auto onReply = [this, isView](const Value& offer) {
    // An answer that comes after the choice is dropped, or it would put other ids under `chosen_`.
    if (chosen_ != kNone) return;
    // Set before `apply`, which may still raise it to true. After a change the new cards thus
    // start out unseen unless the offer itself opens them.
    isSeenThrough_ = isView;
    apply(offer);
    show();
  };
  // `check` tells the player when nothing is left. `holds` is false once a card is chosen or being
  // chosen, the same states in which `pick` returns at once.
  com_.ask(this, {.check = isLeft,
                  .holds = [this] { return chosen_ == kNone && !isPicking_; },
                  .text =
                      [isView, price] {
                        const AttrData cost = Game->attrCom->getAttrData(price);
                        return stringCfgCom.contentfmt(
                            isView ? "ghost_dup_show_tips" : "ghost_dup_change_tips", cost.num, cost.name);
                      },
                  .cost = [price] { return std::vector<Triple>{price}; },
                  .send = [this, kind, onReply] { com_.reqToGetGhostDupDrawData(kind, onReply); },
                  .command = Cmd::ghost_offer,
                  .silencedAs = "1"});
}

// --- the choice ---

void GhostDrawUI::pick(int card) {
  if (chosen_ != kNone || isPicking_) return;
  isPicking_ = true;
  txtTip_->setVisible(true);
  txtTip_->setOpacity(0);
  txtTip_->runAction(action::repeatForever(action::sequence({action::fadeIn(1), action::fadeOut(1)})));
  // Serves a refusal and is also the second callback of the request. The flag is cleared before
  // `leaveIfOver`, which does nothing while it is set. News of the run that came during the wait
  // was passed over for that reason, so the check is made up for here.
  const auto giveUp = [this] {
    isPicking_ = false;
    txtTip_->stopAllActions();
    txtTip_->setVisible(false);
    leaveIfOver();
  };
  const auto onReply = [this, card, giveUp](const Value& offer) {
    if (isRefused(offer)) return giveUp();
    isPicking_ = false;
    isSeenThrough_ = false;
    apply(offer);
    // Set between `apply` and `show`: the ids must be those of the answer, and `show` needs the
    // choice to hide the buttons and mark the card. The face is thus filled before the card turns.
    chosen_ = card;
    show();
    turn(card, {this, [this] { present(); }});
  };
  com_.reqToGhostDupDraw(card, {this, onReply}, {this, giveUp});
}

/// Once, unless it lies open already.
void GhostDrawUI::turn(int card, const engine::Callback& onFace) {
  // `exchange` marks the card and gives back its former state in one step. For a card that has
  // turned already, `onFace` isn't run either.
  if (std::exchange(cardAt(card).isTurned, true)) return;
  cardAt(card).turning.turn(onFace);
}

/// The one that has been chosen shows itself. When the player has seen it, the others turn.
void GhostDrawUI::present() {
  constexpr double kUntilSeen = 1;
  const auto show = [this] {
    // Whichever of the two screens opens, its closing is what `notify` waits for.
    if (isTalismans_) {
      Game->talismanCom->openGetNewTalismanUI(TalismanDB::parseMaxTalismanDataByTid(tidAt(chosen_)));
    } else {
      Game->wardsCom->openRecruitSucceedUI(tidAt(chosen_), {.companion = getCompanion(chosen_)});
    }
  };
  doSthDelay({this, show}, kUntilSeen);
}

void GhostDrawUI::leave() {
  // Before the choice a tap on the background does nothing.
  if (chosen_ != kNone) destroy();
}

void GhostDrawUI::leaveIfOver() {
  const GhostDupDB& db = *Game->ghostDupDB;
  // A run id of 0 doesn't count as over here; when the player ends the run,
  // `GhostDupCom::reqToReset` closes this screen by name.
  const bool isOver = db.getOriGhostDupID() != 0 && db.getCurGhostState() != E_GHOST_DUP_STATE::CAN_DRAW_CARD;
  if (isOver && chosen_ == kNone && !isPicking_) destroy();
}

}  // namespace

// Builds the screen from a fixed offer without asking the server. As that has both ids and a
// total, its cards start out seen through.
static const ScreenEntry ghostDrawUIEntry("ui.ghostDup.GhostDrawUI", "GhostDrawUI", [] {
  const Value::List tids{2101, 2404, 2210, 2508};
  std::make_shared<GhostDrawUI>(Value::record({{"ids", tids}, {"ttl_gradation", 7}}))->addToScene();
});

void GhostDupCom::openGhostDrawUI() {
  // One screen at a time: a second one would keep a `chosen_` of its own for the same offer.
  if (Game->ghostDupDB->getCurGhostState() != E_GHOST_DUP_STATE::CAN_DRAW_CARD || isOpen("GhostDrawUI"))
    return;
  request(Cmd::ghost_offer, {static_cast<int>(Current)},
          opening([](const Value& offer) { std::make_shared<GhostDrawUI>(offer)->addToScene(); }));
}
