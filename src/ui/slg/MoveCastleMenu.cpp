#include "ui/slg/MoveCastleMenu.h"

#include <cstdint>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/ActionEx.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/task/TaskCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kMoveCastleItem = 10232;
constexpr int kPriceParam = 114;

void ask(const std::string& question, const engine::Callback& action) {
  Game->tinyCom->showModalDialog(
      {.content = question, .callback1 = {Game->slgCom, [] {}}, .callback2 = action});
}

std::string describeMove(SlgGrid grid) {
  if (const std::int64_t items = Game->toolDB->getToolNum(kMoveCastleItem)) {
    return stringCfgCom.contentfmt("slg_movecastle_tips1", grid.x, grid.y, items);
  }
  return stringCfgCom.contentfmt("slg_movecastle_tips2", SystemParamConfig.value(kPriceParam).toInt(), grid.x,
                                 grid.y);
}

/// Teams that are under way would have to find a new way home.
void moveDespiteTeams(int tile) {
  const engine::Callback move{Game->slgCom, [tile] { Game->slgCom->reqMoveCastle(tile); }};
  if (!Game->slgCom->checkHasTeamOutSide()) return move();
  ask(stringCfgCom.content("slg_movecastle_tips3"), move);
}

}  // namespace

MoveCastleMenu::MoveCastleMenu(Widget& menu) : menu_(menu) {
  bindClickFunc(get<Widget>(menu, "panMenu/btnMove"), {this, [this] { move(); }});
}

void MoveCastleMenu::open(int tile) {
  tile_ = tile;
  menu_.setPosition(converMapGridKeyToLayout(tile));
  menu_.setVisible(true);
  Widget& panel = get<Widget>(menu_, "panMenu");
  panel.setScale(0);
  ActionEx::scaleListFunc(panel, {{1.1F, 0.1}, {0.8F, 0.01}, {1, 0.01}});
}

void MoveCastleMenu::press(engine::Vec2 point) {
  if (!get<Widget>(menu_, "panMenu").contains(point)) menu_.setVisible(false);
}

void MoveCastleMenu::move() {
  menu_.setVisible(false);
  const int area = calcGridAreaIdByKey(tile_);
  if (area > Game->slgCom->getCanMoveMaxAreaId()) {
    const auto showTasks = [area] { Game->taskCom->openWorldAreaTaskUI(area); };
    return ask(stringCfgCom.content("slg_movecastle_tips6"), {Game->taskCom, showTasks});
  }
  ask(describeMove(convertKeyToGrid(tile_)), {Game->slgCom, [tile = tile_] { moveDespiteTeams(tile); }});
}
