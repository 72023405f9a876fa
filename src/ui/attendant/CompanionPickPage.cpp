/*
 * Lists the player's companions under race tabs, one card with stars and chip price to a row. The
 * constructor builds the tabs and registers the redraw; a tapped tab and a change of data both
 * lead to showCompanions, which picks the list by race_ and fills the rows. showButtons, which a
 * derived page supplies, runs last for each row and can therefore still change what was set before
 * it.
 */
#include "ui/attendant/CompanionPickPage.h"

#include <vector>

#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetList.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

CompanionPickPage::CompanionPickPage(const std::string& className, BaseCom* owner, const std::string& layout,
                                     int race)
    : UIer(className, owner), race_(race) {
  loadFullCsb(layout);
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/panItem", panItem_},
                             {"panMain/txtEmpty", txtEmpty_},
                         });
  // The race travels in the tag that showTab has set, so the handler needs no table of tabs.
  const auto onTab = [this](engine::CheckBox& tab, bool) {
    race_ = tab.getTag();
    showCompanions();
  };
  const auto showTab = [](engine::CheckBox& tab, int shown, std::size_t) {
    tab.setTag(shown);
    setTitleString(tab,
                   shown == 0 ? stringCfgCom.content("attendant_select_all") : getAttendantRaceStr(shown));
  };
  // A page for one race gets a single tab; race 0 gets five, the one for everybody first.
  std::vector<int> races{race};
  if (race == 0)
    races = {0, E_ATTENDANT_RACE::SPRITE, E_ATTENDANT_RACE::DEMON, E_ATTENDANT_RACE::GHOST,
             E_ATTENDANT_RACE::MONSTER};
  auto& tabs = RadioDecorator::decorate(get<Widget>(*root_, "panMain/panBtn"), {.callback = {this, onTab}});
  tabs.updateRadioItems(races, {this, showTab}, get<engine::CheckBox>(*root_, "panMain/btn"));
  // The first tab stands for the race given to the constructor, so the selection and race_ agree
  // from the start.
  tabs.setSelectedNode(*tabs.getRadioChildren().front(), false);
  // Registered rather than called: showCompanions ends in a pure virtual method, and the derived
  // part doesn't exist yet while this constructor runs.
  redrawOn(
      {{{Cmd::companion_list, Cmd::update_tool, Cmd::update_player_attr}, [this] { showCompanions(); }}});
}

void CompanionPickPage::showCompanions() {
  const auto companions =
      race_ == 0 ? Game->attendantDB->getAttendantsList() : getAttendantListByRace(race_, false);
  const auto fill = [this](Widget& row, const AttendantPtr& companion, std::size_t index) {
    showCompanion(row, companion, index);
  };
  showList(*lv_, *panItem_, companions, {this, fill}, {.hint = txtEmpty_.get()});
}

void CompanionPickPage::showCompanion(Widget& row, const AttendantPtr& companion, std::size_t index) {
  // The key of a row counts from 1, so index 0 gets 1. The portrait inside has its own key.
  row.setExData(guideKey, static_cast<int>(index) + 1);
  // The empty tap takes the place of openOrObtain, so a touch on the companion opens nothing here.
  showCompanionCard(row, *companion,
                    {.line = getLevelStr(*companion), .isMarked = false, .tap = {this, [] {}}});
  auto& shown = get<Widget>(row, "panShow");
  int number = 0;
  for (auto* star : engine::family<engine::ImageView>(shown, "panStar/btnStar_")) {
    // With star 3 the first three images stay visible and the others are hidden, also in a row
    // that showed another companion before.
    star->setVisible(number++ < companion->star);
  }
  // The price of the whole star; the colour is that of the next step to it.
  auto& cost = get<Widget>(shown, "panCost");
  const auto price = static_cast<double>(AttendantStarConfig.chips_cost(companion->star));
  addToolAttr(cost, {E_ROLE_ATTR_TYPE::TOOL, companion->chip_id, price}, ItemTap::getWay);
  // Set after addToolAttr has filled the cell, so that this colour is the one that stays.
  changeColor(get<engine::Text>(cost, "panNum/txt1"), colorOfEnough(checkUpgradeStarChipEnough(*companion)));
  showButtons(row, companion);
}
