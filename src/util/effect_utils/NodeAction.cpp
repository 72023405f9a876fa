/*
 * Turns numbered requests into engine actions and plays them on a node as one sequence. `execute_`
 * first builds the whole chain, with one `makeNodeAction` call per step, and then hands it to the
 * node. As there is neither a duration nor an update timer here, a last action in the chain calls
 * `end_`.
 */
#include "util/effect_utils/NodeAction.h"

#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Node.h"
#include "framework/Display.h"

namespace action = engine::action;
using engine::Value;
using engine::Vec2;

namespace {

// Vertical scale at which a fold stops before the node is hidden; `Open` can grow it back from
// there.
constexpr float kFolded = 0.01F;

float number(const Value& value, double otherwise = 0) { return static_cast<float>(value.toReal(otherwise)); }

Vec2 pointOf(const Value& value) { return {number(value["x"]), number(value["y"])}; }

// Factors refer to the scale the node has when the actions are built, not to the step before: at
// 0.5, the factors 1.12 and 1 lead to 0.56 and back to 0.5.
engine::ActionPtr scaleSeq(const engine::Node& node, const Value& steps) {
  std::vector<engine::ActionPtr> actions;
  for (const Value& step : steps.items()) {
    const float scale = number(step["scale"], 1);
    actions.push_back(
        action::scaleTo(step["dur"].toReal(), node.getScaleX() * scale, node.getScaleY() * scale));
  }
  return action::sequence(std::move(actions));
}

engine::ActionPtr moveToSeq(const Value& steps) {
  std::vector<engine::ActionPtr> actions;
  for (const Value& step : steps.items()) {
    actions.push_back(action::moveTo(step["dur"].toReal(), pointOf(step["pos"])));
  }
  return action::sequence(std::move(actions));
}

engine::ActionPtr fold(double seconds, action::Ease ease) {
  return action::sequence({action::scaleTo(seconds, 1, kFolded, ease), action::hide()});
}

// The arguments stand in for what `param` leaves out. Without its y part a sideways step can fall
// short of the full reach, and the shake then ends sooner.
engine::ActionPtr shake(const Value& param, int count, double range, double seconds, bool isSideways) {
  return decayingShake(static_cast<int>(param["count"].toInt(count)), param["range"].toReal(range),
                       param["dur"].toReal(seconds), [isSideways] {
                         const Vec2 direction = anyDirection();
                         return isSideways ? Vec2{direction.x, 0} : direction;
                       });
}

}  // namespace

Vec2 anyDirection() {
  const double angle = engine::randomSource().real(0, 2 * std::numbers::pi);
  return {static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
}

engine::ActionPtr decayingShake(int count, double range, double seconds,
                                const std::function<Vec2()>& direction) {
  std::vector<engine::ActionPtr> moves;
  // For range 2 and count 3 the reaches are 2, 4/3 and 2/3, together 4, so 8 out and back, which
  // is 2 * (3 + 1).
  const double way = range * (count + 1);  // out and back, all together
  for (int left = count; left > 0; --left) {
    const double reach = range * left / count;
    const Vec2 offset = direction() * static_cast<float>(reach);
    // Time goes by length, which keeps the average speed even: with 0.1 seconds in all, the first
    // 2 of those 8 take 0.025.
    const double time = offset.length() / way * seconds;
    moves.push_back(action::moveBy(time, offset));
    moves.push_back(action::moveBy(time, offset * -1));
  }
  return action::sequence(std::move(moves));
}

engine::ActionPtr makeNodeAction(engine::Node& node, ActionType::Type type, const Value& param) {
  switch (type) {
    case ActionType::MoveToCentre:
      return action::moveTo(param.toReal(), display().center());
    case ActionType::ScaleSeq:
      return scaleSeq(node, param);
    case ActionType::MoveToSeq:
      return moveToSeq(param);
    case ActionType::Ripple:
      return scaleSeq(node, Value::list({Value::record({{"dur", 0.09}, {"scale", 1.12}}),
                                         Value::record({{"dur", 0.05}, {"scale", 1}})}));
    case ActionType::FlyFar: {
      constexpr float kFar = 0.42F;
      const double seconds = param["dur"].toReal();
      return action::together(
          {action::scaleTo(seconds, kFar), action::moveTo(seconds, pointOf(param["pos"]))});
    }
    case ActionType::Remove:
      return action::removeSelf();
    case ActionType::Open:
      // Shown now and not within the chain, so the growth can be seen. In a list this happens
      // before the earlier steps have played.
      node.setVisible(true);
      return action::scaleTo(param.toReal(0.3), 1, action::backOut);
    case ActionType::Pack:
      return fold(param.toReal(0.3), action::backIn);
    case ActionType::OpenSilent:
      node.setVisible(true);
      return action::scaleTo(param.toReal(0.2), 1);
    case ActionType::PackSilent:
      return fold(param.toReal(0.2), nullptr);
    case ActionType::Shake:
      return shake(param, 3, 2, 0.1, false);
    case ActionType::Shake_LR:
      return shake(param, 10, 9, 0.4, true);
    case ActionType::UIShow:
      node.setScale(0.1F);
      return action::sequence({action::scaleTo(0.16, 1.2F), action::scaleTo(0.08, 1)});
  }
  // An unknown number takes no time, and the steps after it still play.
  return action::delay(0);
}

NodeAction::NodeAction(engine::Node& unit, Value request, engine::Callback callback)
    : BaseEffect({}, std::move(callback)), unit_(&unit), request_(std::move(request)) {}

void NodeAction::execute_() {
  BaseEffect::execute_();
  if (!unit_) return;
  std::vector<engine::ActionPtr> chain;
  const auto add = [&](const Value& step) {
    const auto type = static_cast<ActionType::Type>(step.isRecord() ? step["type"].toInt() : step.toInt());
    chain.push_back(makeNodeAction(*unit_.get(), type, step["param"]));
  };
  if (request_.isList()) {
    for (const Value& step : request_.items()) add(step);
  } else {
    add(request_);
  }
  // Has to stay last: the callbacks run from here, and one of them may let this object go.
  chain.push_back(action::call({this, [this] { end_(); }}));
  unit_->runSeq(std::move(chain));
}
