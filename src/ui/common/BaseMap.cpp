#include "ui/common/BaseMap.h"

#include <cmath>

namespace action = engine::action;
using engine::Vec2;

namespace {

void turn(engine::Node& figure, bool left) {
  const float width = std::abs(figure.getScaleX());
  figure.setScale(left ? -width : width, figure.getScaleY());
}

}  // namespace

void BaseMap::moveRole(const std::vector<Vec2>& points, const engine::Callback& onEnd,
                       const engine::Handler<void(std::size_t)>& onStep, const MapWalker& walker) {
  engine::Node& role = walker.role ? *walker.role : *__role;
  const engine::Weak<engine::Node> turning = walker.spine ? walker.spine : __role.get();
  __scv->setTouchEnabled(false);

  std::vector<engine::ActionPtr> steps;
  Vec2 last = role.getPosition();
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vec2 point = points[i];
    const double seconds = (point - last).length() / __velo;
    const auto setOff = [this, turning, isLeft = point.x < last.x, seconds, follow = walker.follow,
                         target = getFocus(role, point)] {
      if (turning) turn(*turning.get(), isLeft);
      if (follow) __scv->scrollTo(target, seconds, engine::ScrollView::Pace::Even);
    };
    steps.push_back(action::call({this, setOff}));
    steps.push_back(action::moveTo(seconds, point));
    steps.push_back(action::call({this, [onStep, i] { onStep(i); }}));
    last = point;
  }
  const auto arrive = [this, onEnd] {
    __scv->setTouchEnabled(true);
    onEnd();
    onRoleMoveEnd();
  };
  steps.push_back(action::call({this, arrive}));
  __moveAction = action::sequence(std::move(steps));
  role.runAction(__moveAction);
}

void BaseMap::stopMoveRole() {
  if (__moveAction) __moveAction->stop();
}

void BaseMap::focusOnRole(double seconds, const engine::Callback& done) {
  const Vec2 target = getFocus(*__role, __role->getPosition());
  if (seconds > 0) {
    __scv->scrollTo(target, seconds);
    doSthDelay(done, seconds);
  } else {
    __scv->jumpTo(target);
    done();
  }
}

Vec2 BaseMap::getFocus(const engine::Node& node, Vec2 point) const {
  const Vec2 world = node.getParent() ? node.getParent()->convertToWorld(point) : point;
  return __scv->centerOn(__scv->getContainer().convertToNode(world));
}
