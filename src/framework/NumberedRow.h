#pragma once

#include <string>

#include "engine/core/Value.h"
#include "framework/AlignGroup.h"

namespace engine {
class Node;
}

/// The children "child1", "child2" and so on of a widget in a row from its left edge, without gaps for hidden
/// ones. The widget is as wide as they are together; a child "bg" lies behind it.
class NumberedRow : public engine::Object {
 public:
  explicit NumberedRow(engine::Node& node);

  void setDistance(float d) { row_.setDistance(d); }
  /// By how much the ground is larger than the row.
  void setMargin(float margin) { margin_ = margin; }
  void format();

 private:
  engine::Node& node_;
  AlignGroup row_;
  float margin_ = 0;
};

/// Makes a widget such a row, or changes the gaps of one.
void switchAlign(engine::Node& node, float d = 0, float margin = 0);
/// Gives a child its words or its picture. Numbers count from 1.
void setChildContent(engine::Node& node, int number, const engine::Value& content);
void setChildVisible(engine::Node& node, int number, bool visible);
/// "3" and "/10" in the first two children.
void handleNumerator(engine::Node& node, const engine::Value& current, const engine::Value& total);
