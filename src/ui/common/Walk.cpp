/*
 * Moves a figure along a list of points as one action sequence, built in full when the walk
 * begins. Each leg turns the figure, reports its start, moves and reports the point; after the
 * last leg the hold is released and the arrival told. The walk is attached to the figure, where
 * the other functions find it to stop or query it.
 */
#include "ui/common/Walk.h"

#include <cmath>

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace action = engine::action;
using engine::Vec2;

namespace {

/// A figure's latest walk, a part of the figure.
class Walking : public engine::Object {
 public:
  Walking(engine::Node& figure, Walk way) : way_(std::move(way)) {
    std::vector<engine::ActionPtr> steps;
    Vec2 last = figure.getPosition();
    for (std::size_t i = 0; i < way_.points.size(); ++i) {
      const Vec2 point = way_.points[i];
      // From (0, 0) to (300, 400) at 300 units a second takes 500 / 300, about 1.7 seconds. The
      // velocity must be above zero.
      const double seconds = (point - last).length() / way_.velocity;
      const auto setOff = [this, seconds, point, way = point.x - last.x] {
        // A leg straight up or down has no x difference and so turns the figure to the right.
        if (spine_) turnFigure(*spine_.get(), way < 0);
        way_.setOff(point, seconds);
      };
      steps.push_back(action::call({this, setOff}));
      steps.push_back(action::moveTo(seconds, point));
      steps.push_back(action::call({this, [this, i] { way_.reached(i); }}));
      last = point;
    }
    steps.push_back(action::call({this, [this] { arrive(); }}));
    spine_ = way_.spine;
    action_ = action::sequence(std::move(steps));
    figure.runAction(action_);
  }
  // The steps point to this object, so they must not run on after it.
  ~Walking() override { action_->stop(); }

  void stop() {
    action_->stop();
    way_.hold.release();
  }
  bool isOver() const { return action_->isStopped(); }

 private:
  /// Whoever hears of it may let the figure walk on.
  void arrive() {
    // Ends the walk before telling, so that a listener finds the figure idle and the hold
    // released. The call comes last because a new walk replaces this object.
    stop();
    way_.arrived();
  }

  Walk way_;
  engine::Weak<engine::Node> spine_;
  engine::ActionPtr action_;
};

}  // namespace

void walk(engine::Node& figure, Walk way) { figure.attach<Walking>(std::move(way)); }

void stopWalk(engine::Node& figure) {
  if (auto* walking = figure.getPart<Walking>()) walking->stop();
}

bool isWalking(const engine::Node& figure) {
  const auto* walking = figure.getPart<Walking>();
  return walking && !walking->isOver();
}

void turnFigure(engine::Node& figure, bool left) {
  // Taking the absolute value keeps the size and makes repeated turns to one side harmless: -0.8
  // turned right gives 0.8.
  const float width = std::abs(figure.getScaleX());
  figure.setScale(left ? -width : width, figure.getScaleY());
}
