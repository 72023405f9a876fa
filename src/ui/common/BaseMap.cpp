#include "ui/common/BaseMap.h"

#include "ui/common/Walk.h"

using engine::Vec2;

void BaseMap::moveRole(const std::vector<Vec2>& points, const engine::Callback& onEnd,
                       const engine::Handler<void(std::size_t)>& onStep, const MapWalker& walker) {
  engine::Node& role = walker.role ? *walker.role : *__role;
  const auto follow = [this, &role](Vec2 point, double seconds) {
    __scv->scrollTo(getFocus(role, point), seconds, engine::ScrollView::Pace::Even);
  };
  const auto arrive = [this, onEnd] {
    onEnd();
    onRoleMoveEnd();
  };
  walk(role, {.points = points,
              .velocity = __velo,
              .spine = walker.spine ? walker.spine : __role.get(),
              .setOff = walker.follow ? engine::Handler<void(Vec2, double)>{this, follow} : nullptr,
              .reached = onStep,
              .arrived = {this, arrive},
              .hold = holdMap()});
}

void BaseMap::stopMoveRole() { stopWalk(*__role); }

Hold BaseMap::holdMap() {
  ++holds_;
  __scv->setTouchEnabled(false);
  return Hold{{&holder_, [this] { __scv->setTouchEnabled(--holds_ == 0); }}};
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
