/*
 * Places the offer to move the castle at a tapped tile and leads the player through the questions
 * before the move is sent. open puts the menu on the tile, fits its panel into the room and lets
 * it pop up; a press outside hides it. The button leads to one of two questions, depending on
 * whether the tile's area is open to the player. Agreeing to the move brings up a second question,
 * which is where the request is finally sent from.
 */
#include "ui/slg/MoveCastleMenu.h"

#include <algorithm>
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
using engine::Vec2;
using engine::Widget;

namespace {

std::int64_t countItems() { return Game->toolDB->getToolNum(kCastleMoveItem); }

// With items in the bag the text gives their number, otherwise the price without any. The two
// texts take their values in different orders: tile and number, or price and tile.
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
  // Only teams outside give this question a text.
  if (world->checkHasTeamOutSide())
    question.text = [] { return stringCfgCom.content("slg_movecastle_tips3"); };
  world->ask(world, question);
}

}  // namespace

// below_ keeps the panel's place from the layout, before keepInRoom first shifts it. Each opening
// starts from there, so shifts don't add up.
MoveCastleMenu::MoveCastleMenu(Widget& menu, const Widget& room)
    : menu_(menu), panel_(get<Widget>(menu, "panMenu")), room_(room), below_(panel_.getPosition()) {
  bindClickFunc(get<Widget>(panel_, "btnMove"), {this, [this] { move(); }});
}

// The menu has to stand on the tile before keepInRoom, which converts the panel's place through
// it. The panel then grows from nothing to 1.1, dips to 0.8 and rests at 1.
void MoveCastleMenu::open(int tile) {
  tile_ = tile;
  menu_.setPosition(converMapGridKeyToLayout(tile));
  menu_.setVisible(true);
  keepInRoom();
  panel_.setScale(0);
  ActionEx::scaleListFunc(panel_, {{1.1F, 0.1}, {0.8F, 0.01}, {1, 0.01}});
}

// Compares in world coordinates, since panel and room hang in different parents. With a room from
// 0 to 1000, a panel 200 wide and the map at 1.5, the margin is 150: the middle may lie between
// 150 and 850, and one at 950 is moved to 850.
void MoveCastleMenu::keepInRoom() {
  const Vec2 middle = menu_.convertToWorld(below_);
  const Vec2 half{panel_.getContentWidth() / 2, panel_.getContentHeight() / 2};
  const Vec2 margin = menu_.convertToWorld(below_ + half) - middle;  // the map may be enlarged
  const Vec2 low = room_.convertToWorld({0, 0}) + margin;
  const Vec2 high = room_.convertToWorld({room_.getContentWidth(), room_.getContentHeight()}) - margin;
  // The lower bound is applied last, so a panel too big for the room keeps to its low edge.
  const auto within = [](float at, float least, float most) { return std::max(std::min(at, most), least); };
  panel_.setPosition(menu_.convertToNode({within(middle.x, low.x, high.x), within(middle.y, low.y, high.y)}));
}

void MoveCastleMenu::press(Vec2 point) {
  if (!panel_.contains(point)) menu_.setVisible(false);
}

// An area beyond the highest allowed one gets a question that leads to that area's task instead.
// The tile is copied into the functions, as the next open changes tile_ while the question may
// still stand.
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
