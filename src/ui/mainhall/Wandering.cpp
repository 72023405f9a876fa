/*
 * Sets figures and clouds moving with actions that repeat forever, so one call for each is enough.
 */
#include "ui/mainhall/Wandering.h"

#include "engine/scene/Action.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Spine.h"

namespace action = engine::action;

void letWalk(engine::Widget& path, const std::string& effect) {
  constexpr float kSpeed = 160;  // figures are 600 high
  const auto figure = Spine::create(effect);
  if (!figure) return;
  path.addChild(figure);
  const float width = path.getContentWidth();
  // Captures the figure itself and not the shared pointer, which would sit in the figure's own
  // action and keep it alive.
  const auto turn = [&walker = *figure](bool back) {
    return action::call({&walker, [&walker, back] { walker.setFlippedX(back); }});
  };
  // A path 800 wide takes 5 seconds each way, and the figure is flipped for the way back.
  figure->runAction(
      action::repeatForever(action::sequence({turn(false), action::moveTo(width / kSpeed, {width, 0}),
                                              turn(true), action::moveTo(width / kSpeed, {0, 0})})));
}

void letDrift(engine::Widget& cloud) {
  constexpr double kSeconds = 90;
  constexpr float kWay = 420;
  // A cloud to the right of 0 goes left first, any other right. Each lap takes back its own way,
  // so the cloud doesn't stray over time.
  const float away = cloud.getPositionX() > 0 ? -kWay : kWay;
  cloud.runAction(
      action::repeatForever(action::sequence({action::moveBy(kSeconds, {away, 0}, action::sineInOut),
                                              action::moveBy(kSeconds, {-away, 0}, action::sineInOut)})));
}
