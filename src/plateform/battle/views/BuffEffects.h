#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Scheduler.h"

class BattleActor;
class BattleSide;
namespace engine {
class Node;
}

/// What the buffs of a side show round its leader. Each visual shows once, whatever number of
/// buffs have it.
class BuffEffects : public engine::Object {
 public:
  explicit BuffEffects(BattleSide& side);

  /// By the name that `BuffConfig` gives; others than those that there are show nothing.
  void add(const std::string& visual);
  void remove(const std::string& visual);
  void fadeOut();

 private:
  BattleActor* getLeader() const;
  engine::Vec2 getHeadPlace() const;
  /// The node that has the effect, or null.
  engine::Node* findEffect(const std::string& visual) const;
  void followHead();

  BattleSide& side_;
  engine::Timer follow_;
};
