/*
 * Runs a window about one companion in one of three modes: recruiting him, buying his chips, or
 * telling the ways to gain him. WardsCom::openRecruitUI() is the way in and passes the figure
 * check before it builds the window. The constructor shows the panel of the mode and registers a
 * redraw, which fills the common part and then that panel from the databases. The buttons hand a
 * request or a further window to attendantCom, wardsCom or toolCom, and the results reach the
 * labels through the redraw commands.
 */
#include <string>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/Actor.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "util/common_util/Numbers.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

/// A companion that the player doesn't have: he recruits it, buys its chips, or learns where to get it.
class RecruitUI : public UIer {
 public:
  RecruitUI(int tid, WardsCom::RecruitMode mode, int needDh);

 private:
  void showCompanion();
  void showRecruiting();
  void showChips();
  void showGainWays();
  void recruit();
  void buyChips();
  void openGainWays();

  // Fetched once and dereferenced already in the constructor, so the window must be opened with a
  // tid that attendantDB has data for.
  AttendantPtr companion_;
  WardsCom::RecruitMode mode_;
  // Id of the rank that recruiting asks for, compared with PlayerDB::getCurDHId(); a greater id is
  // a higher rank. Only RECRUIT mode reads it.
  int needDh_;
  std::shared_ptr<Widget> panYard_;
  std::shared_ptr<Widget> panRecruit_;
  std::shared_ptr<Widget> panChip_;
  std::shared_ptr<Widget> panGet_;
};

RecruitUI::RecruitUI(int tid, WardsCom::RecruitMode mode, int needDh)
    : UIer("recruitUI", Game->wardsCom),
      companion_(Game->attendantDB->getAttendantDataByTid(tid)),
      mode_(mode),
      needDh_(needDh) {
  loadFullCsb("ui/wards/recruitUI.csb");
  // Fills the panel pointers, which are null until then, so the visibility calls and lookups that
  // follow must stay after it.
  bindWidgetList(*root_, {
                             {"panMain/panYard", panYard_},
                             {"panMain/panRecruit", panRecruit_},
                             {"panMain/panRecruit/btnAttendant", {this, [this] { recruit(); }}},
                             {"panMain/panChip", panChip_},
                             {"panMain/panChip/btnBuy", {this, [this] { buyChips(); }}},
                             {"panMain/panGet", panGet_},
                             {"panMain/panGet/btnGo", {this, [this] { openGainWays(); }}},
                         });
  panRecruit_->setVisible(mode == WardsCom::RECRUIT);
  panChip_->setVisible(mode == WardsCom::BUY_CHIP);
  panGet_->setVisible(mode == WardsCom::SHOW_GAIN_WAY);
  get<Widget>(*panYard_, "txtAttr").setVisible(mode != WardsCom::BUY_CHIP);
  showCompanionFigure(get<Widget>(*panYard_, "panSpine"), *companion_, FigureScale::reveal);
  showSkill(get<Widget>(*root_, "panMain/panSkill"), companion_->skill);
  common_util::playSound(BaseAttendantConfig.sound_normal(tid));
  // The fillers have no other caller, so whatever they show has to change with one of these two
  // commands. Held chips and recruiting items are tools, hence update_tool. The mode stays fixed
  // for the life of the window, so a redraw never switches panels.
  redrawOn({{{Cmd::companion_list, Cmd::update_tool}, [this] {
               showCompanion();
               if (mode_ == WardsCom::RECRUIT) showRecruiting();
               if (mode_ == WardsCom::BUY_CHIP) showChips();
               if (mode_ == WardsCom::SHOW_GAIN_WAY) showGainWays();
             }}});
}

/// Of those who don't show themselves yet, nobody knows the aptitude.
void RecruitUI::showCompanion() {
  const int tid = companion_->tid;
  const bool isKnown =
      Game->gameSystemCom->checkConditionListAndTips(BaseAttendantConfig.condition(tid), {}, false);
  write(*panYard_,
        {{"panName/labName", companion_->name},
         {"panType/labType", getAttendantTypeStr(tid)},
         {"panGradation/labGradation", getGradationStr(getGradation(tid))},
         {"txtAttr/labAttr", isKnown ? engine::formatText("%d", BaseAttendantConfig.aptitude(tid)) : "???"}});
  changeColor(get<Text>(*panYard_, "panName/labName"), getAttendantNameColor(companion_->quality),
              ColorMode::C2);
  get<ImageView>(*panYard_, "imgRace")
      .loadTexture(getAttendantRaceIcon(companion_->quality, companion_->race));
  AttendantCom::dealWithRarity(*panYard_, companion_->rarity);
}

void RecruitUI::showRecruiting() {
  const std::vector<Triple>& costs = companion_->recruit_cost;
  const std::vector<Triple> held = TavernDB::getDrawDropItems();
  const std::vector<Widget*> cells = engine::family<Widget>(*panRecruit_, "panWardsRes/itemRes");
  // Cells and held items are paired by position, and the shorter of the two lists ends the loop.
  for (std::size_t i = 0; i < cells.size() && i < held.size(); ++i) {
    initTinyIconAndTips(get<ImageView>(*cells[i], "imgIcon"), held[i]);
    auto& amount = get<Text>(*cells[i], "labNum");
    amount.setString(common_util::unitConvert(held[i].amount));
    // Only the item that the first cost names can be marked as short. With a cost of 20 of item
    // 10206 and 12 held, its cell gets the colour for too few, and the cells of the other items
    // keep the colour for enough.
    const bool isShort =
        !costs.empty() && costs.front().id == held[i].id && costs.front().amount > held[i].amount;
    setTextColor(amount, colorOfEnough(!isShort));
  }

  auto& cost = get<Widget>(*panRecruit_, "panCost");
  cost.setVisible(!costs.empty());
  if (!costs.empty()) {
    initTinyIconAndTips(get<ImageView>(cost, "imgIcon"), costs.front(), ItemTap::getWay);
    setContent(get<Text>(cost, "labNum"), common_util::unitConvert(costs.front().amount));
  }
  // Both the companion's own flag and the rank must allow it. With needDh_ 1100 and a current rank
  // of 1050 the button is hidden and the condition label takes its place; from 1100 on it's the
  // other way round, provided can_recruit is set.
  const bool canRecruit = companion_->can_recruit && needDh_ <= Game->playerDB->getCurDHId();
  get<Widget>(*panRecruit_, "btnAttendant").setVisible(canRecruit);
  auto& condition = get<Text>(*panRecruit_, "labCondition");
  condition.setVisible(!canRecruit);
  condition.setString(stringCfgCom.contentfmt("wards_tips_6", Game->playerDB->getDHName(needDh_)));
}

/// Nothing names a price yet.
void RecruitUI::showChips() {
  const int tid = companion_->tid;
  const ChipCount chips = getChipCount(tid);
  const bool isSold = isCanBuyChip(tid);
  // Held and needed chips go to separate labels, so that only the held number is coloured by
  // changeColor(): 30 of 50 is written as "30" and "/50".
  write(*panChip_,
        {{"panCount/labChipOwn", std::to_string(chips.held)},
         {"panCount/labChipOwnNeed", "/" + std::to_string(chips.needed)},
         {"panChipCost/labCostName", stringCfgCom.content("wards_tips_7") + ":"},
         {"panChipCost/labNum", "0"},
         {"labChipCondition",
          stringCfgCom.contentfmt("wards_tips_6", Game->playerDB->getDHName(getCanBuyChipDHId(tid)))}});
  changeColor(get<Text>(*panChip_, "panCount/labChipOwn"), colorOfEnough(chips.isEnough()));
  initTinyIconAndTips(get<ImageView>(*panChip_, "panChipCost/imgIcon"),
                      {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD});
  // Either the condition or the cost with its button shows, never both, because all three hang on
  // isSold.
  get<Widget>(*panChip_, "labChipCondition").setVisible(!isSold);
  get<Widget>(*panChip_, "panChipCost").setVisible(isSold);
  get<Widget>(*panChip_, "btnBuy").setVisible(isSold);
}

void RecruitUI::showGainWays() {
  std::string ways;
  for (const Jump& way : BaseAttendantConfig.gain_type(companion_->tid)) {
    // The separator goes before every name but the first, so two ways read "A、B" and a single one
    // has none. If the string is still empty after the loop, the companion has no ways and the
    // text for "not open" is used.
    if (!ways.empty()) ways += "、";
    ways += Game->gameSystemCom->getGameSystemData(way.system).name;
  }
  get<Text>(*panGet_, "labGetDesc")
      .setString(ways.empty() ? stringCfgCom.content("common_not_open")
                              : stringCfgCom.contentfmt("attendant_gain_way_tips", ways));
}

/// The new companion shows itself, so nothing is left to see here.
void RecruitUI::recruit() {
  // The request reads companion_, so it has to go out before destroy(). The window closes without
  // waiting for the answer; if the cost isn't met, send doesn't run and the window stays.
  const auto send = [this] {
    Game->attendantCom->reqToRecruitAttendant(companion_->tid);
    destroy();
  };
  Game->checkEnoughAndTips(companion_->recruit_cost, {this, send});
}

/// Up to the next full card.
void RecruitUI::buyChips() {
  const int tid = companion_->tid;
  const ChipCount chips = getChipCount(tid);
  // Keeps the remainder below from dividing by zero.
  if (chips.needed == 0) return;
  // Captures the tid instead of `this`, and wardsCom is named as the owner below, so the purchase
  // doesn't depend on this window still being open.
  const auto buy = [tid](int count) { Game->wardsCom->reqToBuyChip(tid, count); };
  // The most that can be bought is what completes the card in progress. With 50 needed, 30 held
  // allow 20, and 70 held allow 30, as 70 % 50 is 20; exactly 50 held start a new card and allow
  // 50.
  Game->toolCom->openUseToolUI(0, {.most = chips.needed - chips.held % chips.needed,
                                   .confirm = {Game->wardsCom, buy},
                                   .action = "wards_buy_chips",
                                   .bought = companion_->chip_id});
}

void RecruitUI::openGainWays() {
  Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, ToolDB::getAttendantCardId(companion_->tid), 1});
}

}  // namespace

// Opens the window with a fixed companion and rank in RECRUIT mode.
static const ScreenEntry recruitUIEntry("ui.wards.recruitUI", "recruitUI", [] {
  constexpr int kFirstRank = 1100;
  Game->wardsCom->openRecruitUI(2106, WardsCom::RECRUIT, kFirstRank);
});

// Defined in this file because RecruitUI is local to it. The lambda copies its arguments, as it
// may run after this method has returned.
void WardsCom::openRecruitUI(int tid, RecruitMode mode, int needDh) {
  const auto show = [tid, mode, needDh] { std::make_shared<RecruitUI>(tid, mode, needDh)->addToScene(); };
  AttendantCom::checkAttendantSpine(tid, {this, show});
}
