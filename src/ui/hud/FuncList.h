#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}
struct FuncListConfigRow;

/// The buttons of what comes and goes: activities, offers, shops and games, as `FuncListConfig` lists them.
/// Six stand in a row, and the box at the edge folds all away.
class FuncList : public engine::Object {
 public:
  FuncList(engine::Widget& panel, const engine::Widget& model);

  /// Those that are open now, and how long they stay.
  void initLv();
  /// How far the rows reach below the panel.
  float getExcess() const;

 private:
  struct Cell {
    int id;
    int system;
    engine::Widget& widget;
  };
  void initCell(engine::Widget& cell, const FuncListConfigRow& row);
  void showTimes();
  /// Some offers say "new" until the player has tapped on them, every day.
  void showNew();

  engine::Widget& list_;
  const engine::Widget& model_;
  std::vector<Cell> cells_;
};
