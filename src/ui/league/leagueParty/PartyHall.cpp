/*
 * Builds the scrolling hall once, in the constructor: the inner width follows from the number of
 * desks, then background pieces, a touchable road and the desks are added to the scroll view's
 * container. Desk places are remembered in that container's coordinates, and taps on the road are
 * reported in the same ones, so callers can use both for figures that they put on the ground. Taps
 * on desks and road go out through the two handlers given at construction.
 */
#include "ui/league/leagueParty/PartyHall.h"

#include "engine/scene/Touch.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/Clicks.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"

using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

// Desk columns on one background piece; the width of a column is that of the piece divided by
// this.
constexpr int kColumns = 4;
// The drawing levels rely on two rows: getRoleLevel() tells them apart by odd and even desk
// numbers.
constexpr int kRows = 2;

}  // namespace

PartyHall::PartyHall(Widget& layout, const engine::Handler<void(int desk)>& onDesk,
                     const engine::Handler<void(Vec2 point)>& onFloor)
    : layout_(layout), view_(get<engine::ScrollView>(layout, "scvHall")) {
  // Rounded up, so that an odd last desk still gets a column: 9 desks need (9 + 1) / 2 = 5.
  const int columns = (LeaguePartyDB::getDeskLimit() + kRows - 1) / kRows;
  const float column = get<Widget>(layout_, "piece").getContentWidth() / kColumns;
  // Has to come before addRoad(), which takes its length from the inner size.
  view_.setInnerSize({static_cast<float>(columns) * column, view_.getContentHeight()});
  addPieces();
  addRoad(onFloor);
  addDesks(onDesk);
}

engine::Node& PartyHall::getGround() const { return view_.getContainer(); }

engine::Node& PartyHall::getStage() const {
  engine::Node& stage = get<Widget>(getGround(), "panStage");
  // The stage is moved at each call and doesn't follow later scrolling. With an offset of 300 and
  // a view 640 wide it goes to 620.
  stage.setPositionX(view_.getOffset().x + view_.getContentWidth() / 2);
  return stage;
}

Vec2 PartyHall::getDeskPlace(int desk) const {
  const auto found = desks_.find(desk);
  return found == desks_.end() ? Vec2() : found->second;
}

void PartyHall::addPieces() {
  const Widget& model = get<Widget>(layout_, "piece");
  // The database decides how many pieces there are, given the 8 desks that one holds.
  for (int i = 0; i < LeaguePartyDB::getMapLimit(kColumns * kRows); ++i) {
    const auto piece = engine::copyOf(model);
    piece->setPosition({model.getContentWidth() * static_cast<float>(i), 0});
    getGround().addChild(piece, Map);
  }
}

/// Desks are numbered by columns, the one in front first.
void PartyHall::addDesks(const engine::Handler<void(int desk)>& onDesk) {
  constexpr float kFromBelow = 60;
  const Widget& model = get<Widget>(layout_, "desk");
  const float column = get<Widget>(layout_, "piece").getContentWidth() / kColumns;
  for (int desk = 1; desk <= LeaguePartyDB::getDeskLimit(); ++desk) {
    // Desk 1 is in row 1 and desk 2 in row 2 of the first column. Desk 5 is in row 1 of the third,
    // with its middle at 2.5 columns.
    const int row = (desk - 1) % kRows + 1;
    const Vec2 place{column * (static_cast<float>((desk - 1) / kRows) + 0.5F),
                     static_cast<float>(row) * model.getContentHeight() + kFromBelow};
    const auto widget = engine::copyOf(model);
    write(*widget, {{"panId/txtId", std::to_string(desk)}});
    widget->setName("desk" + std::to_string(desk));
    widget->setPosition(place);
    bindClickFunc(get<Widget>(*widget, "panTouch"), {widget.get(), [onDesk, desk] { onDesk(desk); }});
    // Row 1 has the odd numbers, which has to agree with getRoleLevel(): a guest there gets 150,
    // below his own desk at 200 but above the desks behind at 100.
    getGround().addChild(widget, row == 1 ? DeskInFront : DeskBehind);
    desks_[desk] = place;
  }
}

/// A tap on it is no drag of the hall.
void PartyHall::addRoad(const engine::Handler<void(Vec2 point)>& onFloor) {
  const Widget& band = get<Widget>(layout_, "panRoad");
  const auto road = std::make_shared<engine::Node>();
  road->setName("road");
  road->setPosition({0, band.getPositionY()});
  // As long as the whole inner area, so the road can be tapped wherever the hall is scrolled to.
  road->setContentSize({view_.getInnerSize().width, band.getContentHeight()});
  // The listener belongs to the node itself, so it holds a plain reference; a shared pointer in it
  // would keep the node alive for good.
  engine::Node& node = *road;
  const auto isOnRoad = [&node](const engine::Touch& touch) { return node.contains(touch.position); };
  const auto walk = [&node, onFloor](const engine::Touch& touch) {
    // The parent is the ground, so the point is in the same coordinates as getDeskPlace().
    onFloor(node.getParent()->convertToNode(touch.position));
  };
  node.setTouchListener({.began = {&node, isOnRoad}, .ended = {&node, walk}});
  getGround().addChild(road, Map);
}
