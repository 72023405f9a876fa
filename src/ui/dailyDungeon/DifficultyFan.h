#pragma once

#include <memory>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Widget;
}

/// The difficulties of a daily dungeon as a fan of cards, of which the chosen one lies in front. Its monster
/// and those of its neighbours stand on their cards.
class DifficultyFan : public engine::Object {
 public:
  /// Cards are copies of the model.
  DifficultyFan(engine::Widget& place, const engine::Widget& model) : place_(place), model_(model) {}

  /// Difficulties count from 1.
  void show(int dungeon, int difficulty);
  /// Brings a neighbour to the front. Answers false while cards still move, and at the end of the fan.
  bool slideTo(int difficulty, double seconds);
  int getDifficulty() const { return difficulty_; }
  /// Which cards are still closed.
  void showLocks();

 private:
  bool has(int difficulty) const { return difficulty >= 1 && difficulty <= static_cast<int>(cards_.size()); }
  void place(double seconds);
  void showMonsters(int from, int to);

  engine::Widget& place_;
  const engine::Widget& model_;
  int dungeon_ = 0;
  int difficulty_ = 1;
  std::vector<std::shared_ptr<engine::Widget>> cards_;
  engine::Timer slide_;
};
