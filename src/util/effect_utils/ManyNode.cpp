/*
 * Gives the nodes that still exist a chain of wait, show, flight and optional end action, with
 * random targets and times. The effect ends by its duration timer, not by the nodes, so its
 * callbacks don't wait for the end actions.
 */
#include "util/effect_utils/ManyNode.h"

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "util/effect_utils/NodeAction.h"

namespace action = engine::action;

ManyNode::ManyNode(const std::vector<engine::Node*>& nodes, const Args& args, engine::Callback callback)
    : BaseEffect(args.dur, std::move(callback)), nodes_(nodes.begin(), nodes.end()), args_(args) {}

void ManyNode::execute_() {
  BaseEffect::execute_();
  const auto within = [](double middle, double width) {
    return static_cast<float>(width > 0 ? engine::randomSource().real(middle - width / 2, middle + width / 2)
                                        : middle);
  };
  const auto share = [this](double most) {
    return most > 0 ? engine::randomSource().real(0, most) * args_.dur : 0;
  };
  const engine::Rect& rect = args_.rect;
  ends_.clear();
  for (const auto& node : nodes_) {
    if (!node) continue;
    const engine::Vec2 target{within(rect.x, rect.width), within(rect.y, rect.height)};
    const double delay = share(args_.maxDalay);
    // With a duration of 1 and both shares at 0.35, a flight lasts 0.3 to 1 second. The shares
    // together have to stay under 1, or the time could go negative.
    const double flight = args_.dur - share(args_.maxRemain) - delay;
    std::vector<engine::ActionPtr> chain{
        action::delay(delay), action::show(),
        action::moveTo(flight, target, args_.bBack ? action::backIn : nullptr)};
    if (!args_.endAction.isNothing()) {
      const auto end = std::make_shared<NodeAction>(*node.get(), args_.endAction);
      // The chain holds a bare pointer; `ends_` keeps the action alive until the next start.
      chain.push_back(action::call({end.get(), [end = end.get()] { end->run(); }}));
      ends_.push_back(end);
    }
    node->runSeq(std::move(chain));
  }
  scheduleUpdate();
}
