/*
 * Lists the levels of the travel board as radio buttons and shows the conditions and awards of the
 * chosen one. Choosing a button sets level_ and redraws; updates of attributes or tools redraw
 * with the same level_. The go button is visible only while every condition is met, and it
 * requests the travel data for that level before the board opens. Looking at the highest level
 * also clears the mark for a new one in the shared TravelDB.
 */
#include <memory>

#include "GameClass.h"
#include "config/TravelLevelConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// The levels of the travel board, with what opens them and what they bring.
class TravelLevelUI : public UIer {
 public:
  TravelLevelUI();

 private:
  void select(int level);
  void show();
  static void showCondition(Widget& row, const Triple& condition);
  void enter();

  // Has to stay declared above level_, whose initial value is read through it.
  TravelDB& board_ = *Game->travelDB;
  RadioDecorator* levels_ = nullptr;
  int level_;
};

// Starts on the highest level while the new-level mark is set, otherwise on the player's own
// level, with 0 raised to 1.
TravelLevelUI::TravelLevelUI()
    : UIer("TravelLevelUI", Game->travelCom),
      level_(board_.getShowLevelRed() ? TravelDB::getTravelMaxLevel()
                                      : std::max(board_.getTravelLevel(), 1)) {
  loadFullCsb("ui/travel/travelLevelUI.csb");
  setViewType(ViewType::partScr);
  bindWidgetList(*root_, {{"panMain/btnGo", {this, [this] { enter(); }}}});
  levels_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/lvLevels"),
      {.callback = {this, [this](engine::CheckBox& chosen, bool) { select(chosen.getTag()); }}});
  const auto fill = [](engine::CheckBox& button, const TravelLevelConfigRow& level, std::size_t) {
    setTitleString(button, level.name);
    // The tag carries the level's id, which the selection callback hands to select(). The rows
    // therefore have to be filled before a level is selected at the end of the constructor.
    button.setTag(static_cast<int>(level.id));
  };
  levels_->updateRadioItems(TravelLevelConfig.getRows(), {this, fill},
                            get<engine::CheckBox>(*root_, "panMain/cbLevel"));
  redrawOn({{{Cmd::update_player_attr, Cmd::update_tool}, [this] { show(); }}});
  levels_->setRadioSelected(level_, false);
}

void TravelLevelUI::select(int level) {
  level_ = level;
  show();
}

void TravelLevelUI::show() {
  const int highest = TravelDB::getTravelMaxLevel();
  // Drawn before the mark is cleared below: on the pass that first shows the highest level its
  // button still has the dot, and a later redraw takes it away.
  for (engine::CheckBox* button : levels_->getRadioChildren()) {
    showDot(get<Widget>(*button, "badge"), board_.getShowLevelRed() && button->getTag() == highest);
  }
  if (level_ == highest) {
    board_.setShowLevelRed(false);
    board_.setCurMaxLevel(highest);
  }
  const auto* const level = TravelLevelConfig.find(level_);
  // An id without a row leaves the details and the go button as they were; the dots have been
  // brought up to date by then.
  if (!level) return;
  write(*root_, {{"panMain/panDetail/labName", level->name}});
  fillPlaces(*root_, "panMain/panDetail/panCondition_", level->condition, showCondition);
  showRewards(get<engine::ListView>(*root_, "panMain/panDetail/lv_award"),
              get<Widget>(*root_, "panMain/panItem"), level->award);
  // A level without conditions counts as open, since all_of is true for an empty list.
  const bool isOpen =
      std::ranges::all_of(level->condition, [](const Triple& each) { return Game->checkEnough(each); });
  get<Widget>(*root_, "panMain/btnGo").setVisible(isOpen);
}

void TravelLevelUI::showCondition(Widget& row, const Triple& condition) {
  const AttrData data = Game->attrCom->getAttrData(condition);
  // Stage progress is written as a pair: with stage 12 beaten and 30 asked for, the value reads
  // 12/30. Other attributes use the text that AttrCom supplies.
  const bool isStage = condition.type == E_ROLE_ATTR_TYPE::PLAYER && condition.id == E_ROLE_ATTR::DUP_PROCESS;
  write(row, {{"txt", isStage ? stringCfgCom.content("common_pass") + data.name : data.name},
              {"value", isStage ? engine::formatText("%d/%d", Game->dungeonCom->getDB().getBeatId(),
                                                     static_cast<int>(condition.amount))
                                : data.num}});
  // The same check decides on the go button, so a row in the colour of something lacking explains
  // why the button is hidden.
  changeColor(get<engine::Text>(row, "value"), colorOfEnough(Game->checkEnough(condition)));
}

void TravelLevelUI::enter() {
  const auto open = [this](const Value& reply) {
    if (isRefused(reply)) return;
    // The level is stored before the board opens, as the board and its foot read it from TravelDB.
    // After destroy() nothing of this screen is used any more, only Game.
    board_.setTravelLevel(level_);
    destroy();
    Game->travelCom->openTravelUI();
  };
  Game->travelCom->reqTravelData({this, open}, level_);
}

}  // namespace

static const ScreenEntry travelLevelUIEntry("ui.travel.TravelLevelUI", "TravelLevelUI",
                                            [] { Game->travelCom->openTravelLevelUI(); });

void TravelCom::openTravelLevelUI() {
  // When the system is not open yet, no screen is made.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::TRAVEL)) return;
  std::make_shared<TravelLevelUI>()->addToScene();
}
