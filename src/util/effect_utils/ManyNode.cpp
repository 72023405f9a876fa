#include "util/effect_utils/ManyNode.h"

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "util/effect_utils/NodeAction.h"

namespace action = engine::action;

ManyNode::ManyNode(const std::vector<engine::Node*>& nodes, const Args& args, engine::Callback callback)
    : BaseEffect(args.dur, std::move(callback)), nodes_(nodes.begin(), nodes.end()), _args(args) {}

void ManyNode::_execute() {
  BaseEffect::_execute();
  const auto within = [](double middle, double width) {
    return static_cast<float>(width > 0 ? engine::randomSource().real(middle - width / 2, middle + width / 2)
                                        : middle);
  };
  const auto share = [this](double most) {
    return most > 0 ? engine::randomSource().real(0, most) * _args.dur : 0;
  };
  const engine::Rect& rect = _args.rect;
  ends_.clear();
  for (const auto& node : nodes_) {
    if (!node) continue;
    const engine::Vec2 target{within(rect.x, rect.width), within(rect.y, rect.height)};
    const double delay = share(_args.maxDalay);
    const double flight = _args.dur - share(_args.maxRemain) - delay;
    std::vector<engine::ActionPtr> chain{
        action::delay(delay), action::show(),
        action::moveTo(flight, target, _args.bBack ? action::backIn : nullptr)};
    if (!_args.endAction.isNothing()) {
      const auto end = std::make_shared<NodeAction>(*node.get(), _args.endAction);
      chain.push_back(action::call({end.get(), [end = end.get()] { end->run(); }}));
      ends_.push_back(end);
    }
    node->runSeq(std::move(chain));
  }
  scheduleUpdate();
}
