/*
 * Draws the panel from the current travel, tool and player data and turns its taps into screens or
 * requests. It keeps nothing but the panel, so calling the show methods again after an update is
 * enough to bring it up to date. A box can be taken in two ways: a tap opens a view whose callback
 * sends the request, while openWaitingBox sends it unasked and plays the opening once the reply is
 * in. The wheel leaves both paths early for a screen of its own.
 */
#include "ui/travel/TravelFoot.h"

#include "GameClass.h"
#include "config/RecoverConfig.h"
#include "config/TravelBoxConfig.h"
#include "config/TravelLevelConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/common/BoxShow.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetLooks.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"

using engine::get;
using engine::Widget;

namespace {

const Triple kVitality{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT};
constexpr int kBoxes = 3;

// Any box other than 1 gets the second award. The wheel would too, but openBox and openWaitingBox
// both turn it away before an award is looked up.
const std::vector<Triple>& awardOf(int box) {
  const int level = Game->travelDB->getTravelLevel();
  return box == 1 ? TravelBoxConfig.award1(level) : TravelBoxConfig.award2(level);
}

std::string placeOf(int box) { return engine::formatText("panTips/reward_%d", box); }

}  // namespace

TravelFoot::TravelFoot(engine::Node& panel) : panel_(panel) {
  // The icon is looked up inside the pill, not in the panel. The click handler keeps its own copy
  // of the thing, because the reference it came by need not outlive this call.
  const auto leadTo = [this](const char* pill, const char* icon, const Triple& thing) {
    Widget& widget = get<Widget>(panel_, pill);
    fitIconSize(get<engine::ImageView>(widget, icon), Game->attrCom->getIcon(thing));
    bindClickFunc(widget, {this, [thing] { Game->toolCom->openGainWayUI(thing); }});
  };
  leadTo("panDice/panVit", "imgVit", kVitality);
  leadTo("panDice/panTool", "imgTool", tools(TravelDB::kDice));
  for (int box = 1; box <= kBoxes; ++box) {
    bindClickFunc(get<Widget>(panel_, placeOf(box)), {this, [this, box] { openBox(box); }});
  }
  bindClickFunc(get<Widget>(panel_, "panDice/btnFriend"),
                {this, [] { Game->travelCom->openTravelInviteUI(); }});
  bindClickFunc(get<Widget>(panel_, "panDice/btnFloor"),
                {this, [] { Game->travelCom->openTravelLevelUI(); }});
}

void TravelFoot::show() {
  // The full length of the bar: after 12 rolls it stands at 12 of 30.
  constexpr int kRollsToAllBoxes = 30;
  const TravelDB& board = *Game->travelDB;
  write(panel_, {{"panName/labName", TravelLevelConfig.name(board.getTravelLevel())},
                 {"panDice/panTool/labToolNum",
                  engine::formatText("%d", Game->toolDB->getToolNum(TravelDB::kDice))}});
  Game->componentRender->renderLoadingBar(get<Widget>(panel_, "panTips/panLoadingBar"),
                                          {.nCurNum = board.getTotalDiceNum(), .nMaxNum = kRollsToAllBoxes});
  addToolAttr(get<Widget>(panel_, "panDice/imgDice/panCost"),
              TravelDB::getDiceCostByLevel(board.getTravelLevel()), ItemTap::nothing);
  const auto& states = board.getBoxStateList();
  // Position 0 of the list belongs to reward_1. A short list leaves the remaining boxes as they
  // were, and a longer one is cut off at three.
  for (std::size_t i = 0; i < states.size() && i < kBoxes; ++i) {
    setBoxState(get<Widget>(panel_, placeOf(static_cast<int>(i) + 1)), states[i]);
  }
  showVitality();
}

/// Without any left it counts down to the next.
void TravelFoot::showVitality() {
  auto& text = get<engine::Text>(panel_, "panDice/panVit/labVit");
  const std::int64_t vitality = Game->playerDB->getVit();
  // The wait is worked out anew on each call, so the text counts down only because TravelUI calls
  // this method from onSecondEvent.
  const double wait = Game->playerDB->getVitNextUpdateTime() - TimeUtil->getCurTimeStamp();
  text.setString(vitality == 0 ? TimeEx::timeFormatStr(wait)
                               : engine::formatText("%d/%d", vitality, RecoverConfig.limit(kVitality.id)));
  changeColor(text, colorOfEnough(vitality > 0));
}

void TravelFoot::showDots() {
  showDot(get<Widget>(panel_, "panDice/btnFloor/panRed"), Game->travelDB->getShowLevelRed());
  showDot(get<Widget>(panel_, "panDice/btnFriend/panRed"), Game->travelDB->isTravelRecordUnget());
}

void TravelFoot::openBox(int box) {
  if (Game->travelDB->isTraveling()) return;
  if (box == TravelDB::kWheel) return Game->travelCom->openWheelUI();
  // The view also opens for a box that cannot be taken yet, with its award to look at; bEnabled
  // tells the two cases apart.
  Game->tinyCom->openBoxView({.lst = awardOf(box),
                              .callback = {Game->travelCom, [box] { Game->travelCom->reqToGetRewards(box); }},
                              .bEnabled = Game->travelDB->isBoxWaiting(box)});
}

void TravelFoot::openWaitingBox() {
  // Counts down, so with boxes 1 and 2 waiting it stops at 2. Testing box > 0 first keeps 0 from
  // being looked up and lets it stand for "none waits".
  int box = kBoxes;
  while (box > 0 && !Game->travelDB->isBoxWaiting(box)) --box;
  if (box == 0) return;
  if (box == TravelDB::kWheel) return Game->travelCom->openWheelUI();
  Game->travelCom->reqToGetRewards(box, {this, [this, box](const engine::Value& reply) {
                                           if (!isRefused(reply)) playBox(box);
                                         }});
}

void TravelFoot::playBox(int box) {
  Widget& place = get<Widget>(panel_, placeOf(box));
  // World coordinates, since the show runs in panShow and not in the box's own space.
  const engine::Vec2 middle =
      place.convertToWorld({place.getContentWidth() / 2, place.getContentHeight() / 2});
  // The show stands in for the box meanwhile. Only onClosed makes the box visible again.
  place.setVisible(false);
  playBoxShow(
      get<Widget>(panel_, "panShow"),
      {.rewards = awardOf(box), .from = middle, .onClosed = {this, [&place] { place.setVisible(true); }}});
}
