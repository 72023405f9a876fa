/*
 * Offers two buttons for events of the world map and stacks whichever are visible. Each has an
 * update that decides from the stores whether it shows and then restacks the panel, as one
 * button's coming or going moves the other. tellContest works from its arguments and the text
 * table alone, and its empty result means that the button hides.
 */
#include "ui/hud/HudEvents.h"

#include <cmath>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Rows.h"

using engine::get;
using engine::Widget;

namespace {

/// Goes on with the hunt, or offers to begin one with the first map in the bag.
void openTreasure() {
  if (Game->slgCom->isInfindTreasure()) return Game->notify(GlobalEvent::OPEN_TREASURE_GUIDE);
  // The order of the list decides which map is offered: the first one held, however many there are
  // of the later ones. With none held the tap does nothing.
  for (const int map : TREASURE_MAP_ITEM) {
    const std::int64_t held = Game->toolDB->getToolNum(map);
    if (held > 0) {
      // The id is copied, since the answer comes after the loop is over. Only the dialog's second
      // callback sends the request.
      const auto begin = [map] { Game->slgCom->reqUseTreasureMapId(map); };
      return Game->tinyCom->showModalDialog(
          {.content = stringCfgCom.contentfmt("slg_treasure_tips1", Game->toolDB->getToolName(map), held),
           .callback1 = {Game->slgCom, [] {}},
           .callback2 = {Game->slgCom, begin}});
    }
  }
}

}  // namespace

HudEvents::HudEvents(Widget& panel) : panel_(panel) {
  bindClickFunc(get<Widget>(panel, "panContest/btn"), {this, [] { Game->slgCom->openContestMainUi(0); }});
  bindClickFunc(get<Widget>(panel, "panMapTreasure/btn"), {this, [] { openTreasure(); }});
}

std::string tellContest(const CaveTimes& times, double now) {
  // Each span includes its start but not its end. With the preview from 400, opening at 1000 and
  // closing at 4000, a time of 900.5 leaves 99 seconds, told as 1 and 39. At 1000 the count turns
  // to the closing, as 50 and 0, and at 4000 there is nothing to tell.
  const bool isPreview = times.preview <= now && now < times.opening;
  const bool isOpen = times.opening <= now && now < times.closing;
  if (!isPreview && !isOpen) return {};
  const auto left = static_cast<std::int64_t>(std::floor((isOpen ? times.closing : times.opening) - now));
  return stringCfgCom.contentfmt(isOpen ? "slg_open_end_time" : "slg_open_pre_time", left / 60, left % 60);
}

void HudEvents::refresContestBtn() {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SLG_MAP)) return;
  const SlgBaseCom& world = *Game->slgCom;
  const bool isToday = world.getCaveActState() != SLG_CAVE_OPEN_STATE::NotOpen && world.checkInCaveOpenDay();
  const std::string left =
      isToday ? tellContest(world.getCaveOpenTime(), TimeUtil->getCurTimeStamp()) : std::string();
  Widget& contest = get<Widget>(panel_, "panContest");
  contest.setVisible(!left.empty());
  if (!left.empty()) write(contest, {{"panTime/labTime", left}});
  updateContestChildren();
}

void HudEvents::updateTreasureMapBtn() {
  const SlgBaseCom& world = *Game->slgCom;
  const bool isShown = Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SLG_MAP) &&
                       !world.isShowTreasureGuide() && Game->slgMapCom->isInSlgMap() &&
                       world.checkTreasureRed();
  get<Widget>(panel_, "panMapTreasure").setVisible(isShown);
  updateContestChildren();
}

void HudEvents::updateContestChildren() {
  constexpr float kGap = 2;
  std::vector<engine::Node*> shown;
  for (const auto& child : panel_.getChildren()) {
    // Hidden buttons are left out, so they take up no room in the stack.
    if (child->isVisible()) shown.push_back(child.get());
  }
  common_util::compose_widgets_botAlign(shown, panel_, {.gap = kGap});
}
