#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {

class Node;

/// Something that a node does over time. An action runs once, on one node; only a repeating action starts its
/// part again.
class Action {
 public:
  virtual ~Action() = default;
  virtual void start(Node&) {}
  /// Nothing more happens, even when this is called from inside the action.
  virtual void stop() { stopped_ = true; }
  bool isStopped() const { return stopped_; }
  /// Moves on by `dt` seconds. Once it is over it answers with the time left unused, before that with
  /// nothing.
  virtual std::optional<double> step(Node& node, double dt) = 0;

 private:
  bool stopped_ = false;
};
using ActionPtr = std::shared_ptr<Action>;

/// `Node::runAction(action::sequence({action::fadeIn(0.2), action::call({this, [this] { ... }})}))`
namespace action {

/// From 0 to 1 over the duration; may pass both ends in between.
using Ease = std::function<float(float)>;
float backIn(float t);
float backOut(float t);
float sineOut(float t);
float sineInOut(float t);
float bounceOut(float t);
/// By a power of the time: above 1 `easeIn` starts slowly, and `easeOut` is its reverse; 1 is even.
Ease easeIn(float rate);
Ease easeOut(float rate);

ActionPtr delay(double seconds);
ActionPtr call(Callback function);

ActionPtr moveTo(double seconds, Vec2 position, Ease ease = nullptr);
ActionPtr moveBy(double seconds, Vec2 offset, Ease ease = nullptr);
ActionPtr scaleTo(double seconds, float x, float y, Ease ease = nullptr);
ActionPtr scaleTo(double seconds, float scale, Ease ease = nullptr);
ActionPtr rotateTo(double seconds, float degrees, Ease ease = nullptr);
ActionPtr rotateBy(double seconds, float degrees, Ease ease = nullptr);
ActionPtr fadeTo(double seconds, int opacity, Ease ease = nullptr);
ActionPtr fadeIn(double seconds);
ActionPtr fadeOut(double seconds);
ActionPtr tintTo(double seconds, Color color);
ActionPtr show();
ActionPtr hide();
ActionPtr removeSelf();

/// One after another; time left over by one goes to the next.
ActionPtr sequence(std::vector<ActionPtr> actions);
/// All at once; over with the longest.
ActionPtr together(std::vector<ActionPtr> actions);
ActionPtr repeat(int times, ActionPtr action);
ActionPtr repeatForever(ActionPtr action);

/// For actions that are not above: `begin` looks at the node when the action starts and answers with the
/// function that shows the progress, from 0 to exactly 1.
using Progress = std::function<void(Node&, float)>;
ActionPtr tween(double seconds, std::function<Progress(Node&)> begin, Ease ease = nullptr);

}  // namespace action
}  // namespace engine
