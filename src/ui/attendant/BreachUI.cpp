/*
 * Shows the next breakthrough of a companion with its price, and sends the request for it. `show`
 * redraws everything from the present record whenever one of the bound events comes, and passes
 * the parts on to `showSides` and `showCosts`. The buttons read the record again when they are
 * clicked instead of keeping what was drawn. Two cases cut the page short: a companion with no
 * further breakthrough, and one that belongs to somebody else.
 */
#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/BreachSide.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Widget;

namespace {

// Used only in `openRank`, to look up the condition for opening the rank page.
constexpr int kRankSystem = 53;

/// What the next breakthrough of a companion changes and costs.
class BreachUI : public CompanionPage {
 public:
  explicit BreachUI(Shown shown);

 private:
  void show();
  void showSides(const AttendantData& companion, bool isFull);
  void showCosts(const AttendantData& companion);
  void breakThrough();
  void getMoney();
  static void openRank();

  // Bound once in the constructor; the paths there must match the layout, and the drawing methods
  // use these without checking them.
  std::shared_ptr<Widget> panSpine_;
  std::shared_ptr<Widget> panSides_;
  std::shared_ptr<engine::ListView> lvMaterial_;
  std::shared_ptr<Widget> itemCost_;
  std::shared_ptr<Widget> imgBreachFull_;
  std::shared_ptr<Widget> panBreachInfo_;
  std::shared_ptr<Widget> panNeed_;
  std::shared_ptr<Widget> btnAdd_;
  std::shared_ptr<Widget> btnBreach2_;
  std::shared_ptr<Widget> panNeedLv_;
};

BreachUI::BreachUI(Shown shown) : CompanionPage("breachUI", "ui/attendant/breachUI.csb", std::move(shown)) {
  const auto showTalents = [this] { Game->attendantCom->openTalentUI(getAttendantId(), getData()); };
  bindWidgetList(*root_, {
                             {"panSpine", panSpine_},
                             {"panSides", panSides_},
                             {"lvMaterial", lvMaterial_},
                             {"itemCost", itemCost_},
                             {"ImgBreachFull", imgBreachFull_},
                             {"panBreachInfo", panBreachInfo_},
                             {"panBreachInfo/panNeed", panNeed_},
                             {"panBreachInfo/btnAdd", btnAdd_, {this, [this] { getMoney(); }}},
                             {"panBreachInfo/btnBreach2", btnBreach2_, {this, [this] { breakThrough(); }}},
                             {"panBreachInfo/panNeedLv", panNeedLv_},
                             {"panBreachInfo/panDH/btnDH", {this, [] { openRank(); }}},
                             {"btnHelp", {this, showTalents}},
                         });
  // "on_breach_succeed" comes from the screen that shows the success, after the list has been
  // asked for again, so the page then draws the new breach.
  redrawOn({{{Cmd::companion_list, "on_breach_succeed", Cmd::update_tool, Cmd::update_player_attr},
             [this] { show(); }}});
}

void BreachUI::show() {
  const AttendantPtr companion = getData();
  // A level limit of 0 for the next breach marks the end: if breach 6 has no limit, a companion at
  // breach 5 is full.
  const bool isFull = getLevelLimit(companion->tid, companion->breach + 1) == 0;
  showCompanionFigure(*panSpine_, *companion);
  showSides(*companion, isFull);
  imgBreachFull_->setVisible(isFull);
  // Materials and price are only for the player's own companion, and only while there is a further
  // step to pay for.
  lvMaterial_->setVisible(!isFull && !isOther());
  panBreachInfo_->setVisible(!isFull && !isOther());
  if (!isFull && !isOther()) showCosts(*companion);
}

void BreachUI::showSides(const AttendantData& companion, bool isFull) {
  const int next = companion.breach + 1;
  showBreachSide(get<Widget>(*panSides_, "panLeft"), companion);
  auto& after = get<Widget>(*panSides_, "panRight");
  // What follows depends on the rank of the one that it belongs to, which nobody tells of others.
  const bool isForetold = !isFull && !isOther();
  // The right column is filled only when it will be seen; otherwise it is hidden with the arrow,
  // and may keep old text.
  if (isForetold) showBreachSide(after, foretellBreach(companion, next));
  ::changeVisible(get<Widget>(*panSides_, "imgArrow"), isForetold);
  ::changeVisible(after, isForetold);
  // Written even when full, as an empty text, so that the talent of the last step doesn't stay on
  // the page. Unlike the right column, it is also shown for other players' companions.
  write(*root_, {{"labTalent", isFull ? ""
                                      : engine::formatText("%s：%s", stringCfgCom.content("attendant_tips_9"),
                                                           getTalentStr(companion.tid, next))}});
}

/// The price has its place once the level is reached.
void BreachUI::showCosts(const AttendantData& companion) {
  const int breach = companion.breach;
  showRewards(*lvMaterial_, *itemCost_, getBreachMaterial(companion.tid, breach), ItemTap::getWay);
  const int limit = getLevelLimit(companion.tid, breach);
  // Reaching the limit is enough: with a limit of 40, level 40 shows the button, while level 39
  // shows "39" and "/40" instead.
  const bool isDue = limit <= companion.level;
  // Some steps may cost no money; then the price and the button for getting more are hidden even
  // when the level is reached.
  const auto money = getBreachAssets(companion.tid, breach);
  if (money) addToolAttr(*panNeed_, *money, ItemTap::getWay);
  panNeed_->setVisible(isDue && money);
  btnAdd_->setVisible(isDue && money);
  btnBreach2_->setVisible(isDue);
  panNeedLv_->setVisible(!isDue);
  // The limit is wrapped as an amount of a player attribute, so that `checkEnough` can compare it
  // like any other cost. `breakThrough` builds the same one.
  const Triple rank{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID,
                    static_cast<double>(getBreachDHLImit(companion.tid, breach))};
  // The hint about the rank appears only while the rank falls short, whether or not the level is
  // reached.
  get<Widget>(*panBreachInfo_, "panDH").setVisible(!Game->checkEnough(rank));
  write(*panBreachInfo_, {{"panNeedLv/panLevel/txtcurLv", std::to_string(companion.level)},
                          {"panNeedLv/panLevel/txtNeedLv", engine::formatText("/%d", limit)},
                          {"panDH/labDHTips", getBreachDHDesc(companion.tid, breach)}});
}

void BreachUI::breakThrough() {
  const AttendantPtr companion = getData();
  const int limit = getBreachDHLImit(companion->tid, companion->breach);
  // The rank is checked before the materials. If it is too low, the player is led to where rank
  // experience is gained, and the costs aren't looked at.
  if (!Game->checkEnough({E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, static_cast<double>(limit)})) {
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP});
    return;
  }
  // Id and breach are copied, so the request names the same step whose cost was checked, even if
  // the record is replaced before it is sent.
  const auto send = [tid = companion->tid, breach = companion->breach] {
    Game->attendantCom->attendantReqToBreach(tid, breach);
  };
  Game->checkEnoughAndTips(getBreachComsume(companion->tid, companion->breach), {this, send});
}

void BreachUI::getMoney() {
  const AttendantPtr companion = getData();
  // Asks for the price again at the time of the click, and does nothing if this step has none.
  if (const auto money = getBreachAssets(companion->tid, companion->breach)) {
    Game->toolCom->openGainWayUI(*money);
  }
}

// Needs nothing of the page. The callback is bound to `playerCom`, so it doesn't depend on this
// page staying open.
void BreachUI::openRank() {
  const auto open = [] { Game->playerCom->openRoleInfoUI(PlayerCom::Rank); };
  Game->gameSystemCom->checkConditionListAndTips(
      Game->gameSystemCom->getGameSystemData(kRankSystem).condition, {Game->playerCom, open});
}

}  // namespace

// Goes through the detail screen, because this page can't stand alone: it needs a host to sit in
// and a companion to show.
static const ScreenEntry breachUIEntry("ui.attendant.breachUI", "breachUI", [] {
  Game->attendantCom->openAttendantDetailOnMain(AttendantCom::BREACH);
});

// `host` is the node that takes the page in; `shown` is copied, so the caller needn't keep it.
void AttendantCom::openBreachUI(const Shown& shown, engine::Node& host) {
  std::make_shared<BreachUI>(shown)->addToPage(host);
}
