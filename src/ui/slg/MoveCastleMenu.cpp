#include "ui/slg/MoveCastleMenu.h"

#include <cstdint>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "rules/CastleMove.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/task/TaskCom.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

std::int64_t countItems() { return Game->toolDB->getToolNum(kCastleMoveItem); }

std::string describeMove(int tile) {
  const SlgGrid grid = convertKeyToGrid(tile);
  const std::int64_t items = countItems();
  if (items > 0) return stringCfgCom.contentfmt("slg_movecastle_tips1", grid.x, grid.y, items);
  const auto price = static_cast<std::int64_t>(priceOfCastleMove(0).amount);
  return stringCfgCom.contentfmt("slg_movecastle_tips2", price, grid.x, grid.y);
}

/// Teams that are under way come home another way.
void moveDespiteTeams(int tile) {
  SlgBaseCom* const world = Game->slgCom;
  Question question{.send = [=] { world->reqMoveCastle(tile); }, .command = Cmd::move_castle};
  if (world->checkHasTeamOutSide())
    question.text = [] { return stringCfgCom.content("slg_movecastle_tips3"); };
  world->ask(world, question);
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
  SlgBaseCom* const world = Game->slgCom;
  const int area = calcGridAreaIdByKey(tile_);
  if (area > world->getCanMoveMaxAreaId()) {
    return world->ask(world, {.text = [] { return stringCfgCom.content("slg_movecastle_tips6"); },
                              .send = [area] { Game->taskCom->openWorldAreaTaskUI(area); }});
  }
  world->ask(world, {.text = [tile = tile_] { return describeMove(tile); },
                     .cost = [] { return std::vector{priceOfCastleMove(countItems())}; },
                     .send = [tile = tile_] { moveDespiteTeams(tile); },
                     .command = Cmd::move_castle});
}
