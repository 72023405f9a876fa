/*
 * Places a node's visible children one after another along one axis and then sizes the node to fit
 * them. The work sits in format(), which measures the children anew at each call and keeps no
 * layout between calls. The free functions at the end change one child and then reach the layout
 * through the part attached to its parent, so callers needn't know whether that parent aligns
 * anything. The sort key lives in the child's own extra data, not in the decorator.
 */
#include "ui/common/AlignDecorator.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "framework/AlignGroup.h"
#include "framework/Buttons.h"
#include "ui/common/WidgetEffects.h"

namespace {

constexpr const char* kInnerData = "__innerData";

/// What aligns a node does so anew.
void alignAgain(engine::Node* parent) {
  // A missing parent or one without the decorator is skipped, so the functions below also work on
  // nodes that nobody aligns.
  if (auto* row = parent ? parent->getPart<AlignDecorator>() : nullptr) row->format();
}

}  // namespace

AlignDecorator& AlignDecorator::decorate(engine::Node& node, const AlignOptions& options) {
  auto& row = node.attach<AlignDecorator>(options);
  row.format();
  return row;
}

AlignDecorator::AlignDecorator(engine::Node& node, const AlignOptions& options)
    : node_(node), options_(options) {
  // With `follows` the layout also catches changes that bypass the functions below, such as a
  // direct setContentSize, at the price of a full pass each time.
  if (options.follows) engine::scheduler().every(0, {this, [this](double) { format(); }}, &node);
}

std::vector<engine::Node*> AlignDecorator::getVisibleChildren() const {
  std::vector<engine::Node*> children;
  for (const auto& child : node_.getChildren()) {
    if (child->isVisible()) children.push_back(child.get());
  }
  // std::sort doesn't keep the order of equal elements, so children with the same inner data need
  // the explicit tie-break by arrival.
  std::sort(children.begin(), children.end(), [](const engine::Node* a, const engine::Node* b) {
    const double first = getInnerData(*a);
    const double second = getInnerData(*b);
    return first != second ? first < second : a->arrivedBefore(*b);
  });
  return children;
}

void AlignDecorator::format() {
  auto children = getVisibleChildren();
  const engine::Size size = node_.getContentSize();
  const engine::Vec2 anchor = options_.ignoreAP ? engine::Vec2{0.5F, 0.5F} : node_.getAnchorPoint();
  const bool isRow = options_.dir == Dir::horizontal;
  // Positions grow upwards from 0, so a column is filled from its last child at the bottom to its
  // first at the top.
  if (!isRow) std::reverse(children.begin(), children.end());
  float edge = 0;
  for (engine::Node* child : children) {
    auto* text = dynamic_cast<engine::Text*>(child);
    if (text && isRow) text->letGrow();
    const float scale = options_.ignoreScale ? 1 : isRow ? child->getScaleX() : child->getScaleY();
    const float length = (isRow ? child->getContentWidth() : child->getContentHeight()) * scale;
    const engine::Vec2 own = child->getAnchorPoint();
    // The anchor's share of the length turns the child's near edge into its position. With d = 10,
    // lengths 40 and 60 and anchors of 0.5, the children stand at 20 and 80, and `edge` ends at
    // 120.
    child->setPosition(isRow ? engine::Vec2{edge + own.x * length, size.height * anchor.y}
                             : engine::Vec2{size.width * anchor.x, edge + own.y * length});
    edge += length + options_.d;
  }
  // The loop adds a gap after the last child too, which is taken off here: 120 becomes 110.
  // Without children the length is 0, not -d.
  const float length = children.empty() ? 0 : edge - options_.d;
  node_.setContentSize(isRow ? engine::Size{length, size.height} : engine::Size{size.width, length});
}

void AlignDecorator::add(const std::shared_ptr<engine::Node>& child, std::optional<int> z,
                         std::optional<int> tag) {
  if (tag) child->setTag(*tag);
  node_.addChild(child, z.value_or(child->getZOrder()));
  format();
}

void AlignDecorator::addChildWithOrder(const std::shared_ptr<engine::Node>& child, double order) {
  // The key has to be set before add(), which sorts and lays out at once.
  setInnerData(*child, order);
  add(child);
}

void AlignDecorator::setDistance(float d) {
  options_.d = d;
  format();
}

int AlignDecorator::getVisibleNum() const { return static_cast<int>(getVisibleChildren().size()); }

void setInnerData(engine::Node& node, const engine::Value& data) { node.setExData(kInnerData, data); }

double getInnerData(const engine::Node& node) { return node.getExData(kInnerData).toReal(); }

void changeVisible(engine::Node& node, bool visible) {
  // Compared before setVisible overwrites the old state; the parent is laid out again only on a
  // real change, whereas the node's own AlignMember is run either way.
  const bool isNew = node.isVisible() != visible;
  node.setVisible(visible);
  if (isNew) alignAgain(node.getParent());
  if (auto* member = node.getPart<AlignMember>()) member->format();
}

void setContent(engine::Node& node, const engine::Value& content) {
  if (dynamic_cast<engine::Button*>(&node) || dynamic_cast<engine::CheckBox*>(&node)) {
    setTitleString(dynamic_cast<engine::Widget&>(node), content.print());
  } else if (auto* image = dynamic_cast<engine::ImageView*>(&node)) {
    image->loadTexture(content.print());
  } else if (auto* text = dynamic_cast<engine::Text*>(&node)) {
    text->setString(content.print());
  } else if (auto* slider = dynamic_cast<engine::Slider*>(&node)) {
    slider->setValue(content.toInt<int>());
  } else if (auto* bar = dynamic_cast<engine::LoadingBar*>(&node)) {
    setProgress(*bar, content[0].toReal(), content[1].toReal(), content[2].toBool(true));
  }
  // New content can change the widget's size, so the siblings are placed anew whichever branch
  // ran.
  alignAgain(node.getParent());
}

void removeSelf(engine::Node& node) {
  // Read first, because the node no longer has this parent once it has been removed.
  engine::Node* parent = node.getParent();
  node.removeSelf();
  alignAgain(parent);
}
