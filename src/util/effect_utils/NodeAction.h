#pragma once

#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/Action.h"
#include "util/effect_utils/BaseEffect.h"

namespace engine {
class Node;
}

/// What a node can be asked to do by number.
namespace ActionType {
enum Type {
  MoveToCentre = 4,
  ScaleSeq = 5,
  Shake = 8,
  MoveToSeq = 9,
  Ripple = 10,
  FlyFar = 11,
  Remove = 12,
  Open = 13,
  Pack = 14,
  OpenSilent = 15,
  PackSilent = 16,
  Shake_LR = 18,
  UIShow = 19,
};
}  // namespace ActionType

/// Plays actions of those kinds on a node, beside what it does already.
class NodeAction : public BaseEffect {
 public:
  /// The request is a record {type, param}, or a list of such records and plain types, one after another.
  NodeAction(engine::Node& unit, engine::Value request, engine::Callback callback = {});

 protected:
  void execute_() override;

 private:
  engine::Weak<engine::Node> unit_;
  engine::Value request_;
};

/// The action of a kind. What it needs at once, a node that shows or its first scale, is done at once. Times
/// may be left out; a kind that there isn't does nothing.
engine::ActionPtr makeNodeAction(engine::Node& node, ActionType::Type type, const engine::Value& param = {});

/// A step of length 1 to any side.
engine::Vec2 anyDirection();
/// Out and back `count` times, ever less far, all in `seconds`. Each time `direction` says where to.
engine::ActionPtr decayingShake(int count, double range, double seconds,
                                const std::function<engine::Vec2()>& direction);
