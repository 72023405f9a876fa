/*
 * Places a marker on the upper or lower edge of a frame, in the direction from the tile at the
 * centre of the map to the player's castle, and hides it when the castle is in view or there is
 * none. Everything is worked out anew in update, so the owner has to call it whenever the map has
 * moved.
 */
#include "ui/slg/slgHud/CastlePointer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "rules/Marches.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

using engine::get;
using engine::Vec2;
using engine::Widget;

CastlePointer::CastlePointer(Widget& frame, const Widget& cover)
    : frame_(frame), cover_(cover), pointer_(get<Widget>(frame, "pan_zuobiao")) {
  const auto goHome = [] {
    Game->slgMapCom->jumpToSlgMapPosByKey(Game->slgCom->getSelfPos(), {}, {.atOnce = true, .noFinger = true});
  };
  bindClickFunc(pointer_, {this, goHome});
}

void CastlePointer::update() {
  const int castle = Game->slgCom->getSelfPos();
  const SlgGrid centre = Game->slgMapCom->getCenterGridPos();
  const Vec2 way = converMapGridKeyToLayout(castle) - converMapGridToLayout(centre.x, centre.y);
  const engine::Size screen = display().size;
  const bool isInView = std::abs(way.x) < screen.width / 2 && std::abs(way.y) < screen.height / 2;
  pointer_.setVisible(castle != 0 && !isInView);
  if (!pointer_.isVisible()) return;

  // Where the way leaves the frame, above or below what the player looks at: its sides are too near to that.
  const Vec2 half{frame_.getContentWidth() / 2, frame_.getContentHeight() / 2};
  // Similar triangles: with a half height of 200, a way of (300, 600) crosses the edge at x 100.
  // The floor of 1 avoids dividing by zero when the castle lies straight to the side; the clamp
  // below then puts the marker in a corner.
  const float x = way.x * half.y / std::max(std::abs(way.y), 1.0F);
  const bool isBelow = way.y < 0 && !cover_.isVisible();
  pointer_.setPosition(half + Vec2{std::clamp(x, -half.x, half.x), isBelow ? -half.y : half.y});
  // The arrow is drawn pointing up.
  get<Widget>(pointer_, "bg2").setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
  const double march =
      calcMarchTime(castle, convetGridToKey(centre.x, centre.y), Game->slgCom->getParams().expedition_speed);
  write(pointer_, {{"panTime/txtTime", TimeEx::timeFormatStr(march)}});
}
