#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "framework/Texts.h"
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

  std::shared_ptr<Widget> _panSpine;
  std::shared_ptr<Widget> _panSides;
  std::shared_ptr<engine::ListView> _lvMaterial;
  std::shared_ptr<Widget> _itemCost;
  std::shared_ptr<Widget> _ImgBreachFull;
  std::shared_ptr<Widget> _panBreachInfo;
  std::shared_ptr<Widget> _panNeed;
  std::shared_ptr<Widget> _btnAdd;
  std::shared_ptr<Widget> _btnBreach2;
  std::shared_ptr<Widget> _panNeedLv;
};

BreachUI::BreachUI(Shown shown) : CompanionPage("breachUI", "ui/attendant/breachUI.csb", std::move(shown)) {
  const auto showTalents = [this] { Game->attendantCom->openTalentUI(getAttendantId(), getData()); };
  bindWidgetList(*_root, {
                             {"panSpine", _panSpine},
                             {"panSides", _panSides},
                             {"lvMaterial", _lvMaterial},
                             {"itemCost", _itemCost},
                             {"ImgBreachFull", _ImgBreachFull},
                             {"panBreachInfo", _panBreachInfo},
                             {"panBreachInfo/panNeed", _panNeed},
                             {"panBreachInfo/btnAdd", _btnAdd, {this, [this] { getMoney(); }}},
                             {"panBreachInfo/btnBreach2", _btnBreach2, {this, [this] { breakThrough(); }}},
                             {"panBreachInfo/panNeedLv", _panNeedLv},
                             {"panBreachInfo/panDH/btnDH", {this, [] { openRank(); }}},
                             {"btnHelp", {this, showTalents}},
                         });
  redrawOn({{{18000, "on_breach_succeed", 13004, 11001}, [this] { show(); }}});
}

void BreachUI::show() {
  const AttendantPtr companion = getData();
  const bool isFull = getLevelLimit(companion->tid, companion->breach + 1) == 0;
  showCompanionFigure(*_panSpine, *companion);
  showSides(*companion, isFull);
  _ImgBreachFull->setVisible(isFull);
  _lvMaterial->setVisible(!isFull && !isOther());
  _panBreachInfo->setVisible(!isFull && !isOther());
  if (!isFull && !isOther()) showCosts(*companion);
}

void BreachUI::showSides(const AttendantData& companion, bool isFull) {
  const int next = companion.breach + 1;
  showBreachSide(get<Widget>(*_panSides, "panLeft"), companion);
  auto& after = get<Widget>(*_panSides, "panRight");
  // What follows depends on the rank of the one that it belongs to, which nobody tells of others.
  const bool isForetold = !isFull && !isOther();
  if (isForetold) showBreachSide(after, foretellBreach(companion, next));
  ::changeVisible(get<Widget>(*_panSides, "imgArrow"), isForetold);
  ::changeVisible(after, isForetold);
  write(*_root, {{"labTalent", isFull ? ""
                                      : engine::formatText("%s：%s", stringCfgCom.content("attendant_tips_9"),
                                                           getTalentStr(companion.tid, next))}});
}

/// The price has its place once the level is reached.
void BreachUI::showCosts(const AttendantData& companion) {
  const int breach = companion.breach;
  showRewards(*_lvMaterial, *_itemCost, getBreachMaterial(companion.tid, breach), ItemTap::getWay);
  const int limit = getLevelLimit(companion.tid, breach);
  const bool isDue = limit <= companion.level;
  const auto money = getBreachAssets(companion.tid, breach);
  if (money) addToolAttr(*_panNeed, *money, ItemTap::getWay);
  _panNeed->setVisible(isDue && money);
  _btnAdd->setVisible(isDue && money);
  _btnBreach2->setVisible(isDue);
  _panNeedLv->setVisible(!isDue);
  const Triple rank{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID,
                    static_cast<double>(getBreachDHLImit(companion.tid, breach))};
  get<Widget>(*_panBreachInfo, "panDH").setVisible(!Game->checkEnough(rank));
  write(*_panBreachInfo, {{"panNeedLv/panLevel/txtcurLv", std::to_string(companion.level)},
                          {"panNeedLv/panLevel/txtNeedLv", engine::formatText("/%d", limit)},
                          {"panDH/labDHTips", getBreachDHDesc(companion.tid, breach)}});
}

void BreachUI::breakThrough() {
  const AttendantPtr companion = getData();
  const int limit = getBreachDHLImit(companion->tid, companion->breach);
  if (!Game->checkEnough({E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, static_cast<double>(limit)})) {
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP});
    return;
  }
  const auto send = [tid = companion->tid, breach = companion->breach] {
    Game->attendantCom->attendantReqToBreach(tid, breach);
  };
  Game->checkEnoughAndTips(getBreachComsume(companion->tid, companion->breach), {this, send});
}

void BreachUI::getMoney() {
  const AttendantPtr companion = getData();
  if (const auto money = getBreachAssets(companion->tid, companion->breach)) {
    Game->toolCom->openGainWayUI(*money);
  }
}

void BreachUI::openRank() {
  const auto open = [] { Game->playerCom->openRoleInfoUI(PlayerCom::Rank); };
  Game->gameSystemCom->checkConditionListAndTips(
      Game->gameSystemCom->getGameSystemData(kRankSystem).condition, {Game->playerCom, open});
}

}  // namespace

static const ScreenEntry screenEntry("ui.attendant.breachUI", "breachUI", [] {
  Game->attendantCom->openAttendantDetailOnMain(AttendantCom::BREACH);
});

void AttendantCom::openBreachUI(const Shown& shown, engine::Node& host) {
  std::make_shared<BreachUI>(shown)->addToPage(host);
}
