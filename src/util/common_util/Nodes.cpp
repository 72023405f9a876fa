/*
 * Helps with where nodes are and how they move. Positions are compared by carrying a node's own
 * rectangle through its world transform, and movements are built as action sequences that run on
 * the node. The delayed calls use a `Delayer` instead and need no node.
 */
#include "util/common_util/Nodes.h"

#include <cstdlib>

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"
#include "framework/Display.h"
#include "util/Delayer.h"
#include "util/common_util/Random.h"

using engine::Node;
using engine::Value;
using engine::Vec2;
namespace action = engine::action;

namespace common_util {

namespace {

/// The box around the node, as another space sees it.
engine::Rect boxOf(const Node& node, const engine::Affine& space = {}) {
  // The rectangle starts in the node's own space. For a turned node the result is the upright box
  // around it, larger than the node itself.
  return (space * node.getWorldTransform()).bounds({0, 0, node.getContentWidth(), node.getContentHeight()});
}

}  // namespace

engine::Vec2 worldMiddleOf(const engine::Node& node) {
  return node.convertToWorld({node.getContentWidth() / 2, node.getContentHeight() / 2});
}

bool isInScreen(const Node& node) {
  const engine::Rect box = boxOf(node);
  const engine::Size screen = display().size;
  // Touching an edge of the screen still counts as inside.
  return box.x >= 0 && box.y >= 0 && box.x + box.width <= screen.width && box.y + box.height <= screen.height;
}

void bubble(Node& node, double delay, float ratio) {
  // The scale is read before it is set to 0, as it is where the node ends: 0.5 grows to 0.6 and
  // returns to 0.5. A call during an earlier bubble would take the scale of that moment for the
  // final one.
  const float x = node.getScaleX();
  const float y = node.getScaleY();
  node.setScale(0);
  node.runSeq({action::delay(delay), action::scaleTo(0.2, x * ratio, y * ratio), action::delay(0.03),
               action::scaleTo(0.1, x, y)});
}

void doSthNextFrame(engine::Callback function) { doSthDelay(0.001, std::move(function)); }

void doSthDelay(double seconds, engine::Callback function) { Delayer(seconds, std::move(function)); }

// --- nothing in the client asks for these yet ---

bool hitRect(Node& node, Vec2 world, bool cascade) {
  // Boxes and point are compared in the node's own space, so a turned node is tested along its own
  // sides.
  const engine::Affine toNode = node.getWorldTransform().inverse();
  Vec2 low;
  Vec2 high;
  const auto take = [&](const Node& inner) {
    const engine::Rect box = boxOf(inner, toNode);
    low = {std::min(low.x, box.x), std::min(low.y, box.y)};
    high = {std::max(high.x, box.x + box.width), std::max(high.y, box.y + box.height)};
    return true;
  };
  node.traverseChildren(take, cascade);
  return engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y}.contains(toNode.apply(world));
}

double convertCoord(const Value& place, double size) {
  const Value number = place.toNumber();
  if (number.isNumber()) {
    const double given = number.toReal();
    // Only numbers strictly between 0 and 1 are fractions: of a size of 200, 0.25 is 50, but 1 is
    // just 1.
    return given > 0 && given < 1 ? given * size : given;
  }
  const std::string& text = place.toText();
  const double base = text.starts_with("width") || text.starts_with("height") ? size
                      : text.starts_with("center")                            ? size / 2
                                                                              : 0;
  const auto sign = text.find_first_of("+-");
  // The sign is read with the number: "center+20" of 200 is 100 + 20, and "width-20" is 180.
  return sign == std::string::npos ? base : base + std::atof(text.c_str() + sign);
}

void setShader(Node& node, const std::shared_ptr<const engine::Shader>& shader) {
  // A label ends the descent, so what hangs below it keeps its shader too.
  if (dynamic_cast<engine::Label*>(&node)) return;
  node.setShader(shader);
  for (const auto& child : node.getChildren()) setShader(*child, shader);
}

void adrift(Node& node) {
  const auto angle = static_cast<float>(randomFloat(0.5, 1.5));
  const double seconds = randomFloat(0.8, 1.2);
  // The turns add up to 0, so the node doesn't creep round as they repeat. The middle one is twice
  // as wide and takes twice as long, which keeps the speed even.
  node.runAction(action::repeatForever(
      action::sequence({action::rotateBy(seconds, angle), action::rotateBy(2 * seconds, -2 * angle),
                        action::rotateBy(seconds, angle)})));
}

void loopCallBack(Node& node, double firstDelay, double interval, engine::Callback function) {
  // The first call stands outside the loop because its delay differs: with 1 and 3 the calls come
  // at 1, 4 and 7 seconds.
  node.runSeq({action::delay(firstDelay), action::call(function),
               action::repeatForever(action::sequence({action::delay(interval), action::call(function)}))});
}

}  // namespace common_util
