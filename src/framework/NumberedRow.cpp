/*
 * Keeps a `NumberedRow` attached to a node and lays it out anew after each change of a child's
 * content, visibility or spacing. The free functions fetch the row or create it on first use, so
 * no set-up call is needed.
 */
#include "framework/NumberedRow.h"

#include "engine/widgets/Lookup.h"
#include "ui/common/AlignDecorator.h"

namespace {

constexpr const char* kChild = "child";

NumberedRow& rowOf(engine::Node& node) {
  auto* row = node.getPart<NumberedRow>();
  // A new row has neither gap nor margin; an existing one keeps what `switchAlign` has set.
  return row ? *row : node.attach<NumberedRow>();
}

engine::Node* childOf(engine::Node& node, int number) {
  return engine::findNode(node, kChild + std::to_string(number));
}

}  // namespace

// The family is looked up once, here, so the children should exist before the first call that
// needs the row.
NumberedRow::NumberedRow(engine::Node& node)
    : node_(node),
      row_(engine::family<engine::Node>(node, kChild), {.d = 0, .x = 0.0F, .bIgnoreSize = false}) {}

void NumberedRow::format() {
  row_.__format();
  float width = 0;
  for (const engine::Node* child : row_.getNodeList()) {
    // Hidden children add nothing: visible ones of 40 and 30 give 70.
    if (child->isVisible()) width += child->getContentWidth();
  }
  node_.setContentWidth(width);
  auto* ground = engine::find<engine::Node>(node_, "bg");
  if (!ground) return;
  ground->setAnchorPoint({0.5F, 0.5F});
  // With a margin of 10, a row 70 wide gets a ground 80 wide, which reaches 5 beyond it on each
  // side when centred.
  ground->setContentSize({width + margin_, node_.getContentHeight() + margin_});
  ground->alignCenter();
}

void switchAlign(engine::Node& node, float d, float margin) {
  NumberedRow& row = rowOf(node);
  row.setMargin(margin);
  row.setDistance(d);
  row.format();
}

void setChildContent(engine::Node& node, int number, const engine::Value& content) {
  engine::Node* child = childOf(node, number);
  // A number without a child changes nothing, and no row is attached for it.
  if (!child) return;
  setContent(*child, content);
  rowOf(node).format();
}

void setChildVisible(engine::Node& node, int number, bool visible) {
  engine::Node* child = childOf(node, number);
  if (!child) return;
  child->setVisible(visible);
  rowOf(node).format();
}

void handleNumerator(engine::Node& node, const engine::Value& current, const engine::Value& total) {
  setChildContent(node, 1, current);
  setChildContent(node, 2, fmt::format("/{}", total.print()));
}
