/*
 * Lines nodes up along one axis and leaves the other coordinate alone. Changes to the distance,
 * the base or the members each end in `__format`, which computes all places anew from the visible
 * nodes. The group holds its nodes weakly, and an `AlignMember` attached to each node leads back
 * from it to the group.
 */
#include "framework/AlignGroup.h"

#include <algorithm>

#include "engine/widgets/Text.h"

AlignGroup::AlignGroup(const std::vector<engine::Node*>& nodes, const AlignArgs& args) : args_(args) {
  for (engine::Node* node : nodes) {
    node->attach<AlignMember>(*this);
    nodeLst_.emplace_back(node);
  }
  __format();
}

std::vector<engine::Node*> AlignGroup::getNodeList() const {
  std::vector<engine::Node*> nodes;
  for (const auto& node : nodeLst_) {
    // Nodes that no longer exist read as null and are passed over; their entries stay in the list.
    if (node) nodes.push_back(node.get());
  }
  return nodes;
}

std::vector<engine::Node*> AlignGroup::getVisible() const {
  auto nodes = getNodeList();
  std::erase_if(nodes, [](const engine::Node* node) { return !node->isVisible(); });
  return nodes;
}

void AlignGroup::__format() {
  const auto all = getNodeList();
  if (all.empty()) return;
  auto nodes = getVisible();
  const AlignType type = args_.alignType;
  const bool isAcross = type == AlignType::L || type == AlignType::R || type == AlignType::CX;
  const bool isCentred = type == AlignType::CX || type == AlignType::CY;
  const bool startsLast = type == AlignType::R || type == AlignType::B;
  // The direction in which the coordinate runs from node to node: it rises for L, CX and B and
  // falls for R, T and CY.
  const float way = type == AlignType::L || type == AlignType::CX || type == AlignType::B ? 1.0F : -1.0F;
  if (startsLast) std::reverse(nodes.begin(), nodes.end());

  // Taken from all nodes, not just the visible ones, so hiding the first doesn't shift the line's
  // default start.
  const engine::Node& first = startsLast ? *all.back() : *all.front();
  const float base =
      isAcross ? args_.x.value_or(first.getPositionX()) : args_.y.value_or(first.getPositionY());
  // Half the line lies before the base. Three nodes at a distance of 100 around 0 start at -100
  // and stand at -100, 0 and 100.
  const float steps = isCentred ? (static_cast<float>(nodes.size()) - 1) / 2 : 0;
  float edge = base - way * steps * args_.d;
  for (engine::Node* node : nodes) {
    float place = edge;
    float length = 0;
    if (!isCentred && !args_.bIgnoreSize) {
      auto* text = dynamic_cast<engine::Text*>(node);
      if (text && isAcross) text->letGrow();
      const float anchor = isAcross ? node->getAnchorPoint().x : node->getAnchorPoint().y;
      length = isAcross ? node->getContentWidth() : node->getContentHeight();
      // Moves from the node's near edge to its anchor. With a length of 40 and an anchor of 0.25
      // that is 10 forwards, or 30 back when the coordinate falls.
      place += way > 0 ? anchor * length : -(1 - anchor) * length;
    }
    // The length is 0 for centred lines and ignored sizes, so `d` then counts from position to
    // position, otherwise from edge to edge.
    edge += way * (length + args_.d);
    if (isAcross) {
      node->setPositionX(place);
    } else {
      node->setPositionY(place);
    }
  }
}

void AlignGroup::setDistance(float d) {
  args_.d = d;
  __format();
}

void AlignGroup::setBasePos(std::optional<float> x, std::optional<float> y) {
  args_.x = x;
  args_.y = y;
  __format();
}

void AlignGroup::addNode(engine::Node& node, std::optional<std::size_t> index) {
  node.attach<AlignMember>(*this);
  // Without an index this is the end of the list. An index of 0 wraps to a huge number and is cut
  // to the end as well.
  const std::size_t place = std::min(index.value_or(nodeLst_.size() + 1) - 1, nodeLst_.size());
  nodeLst_.insert(nodeLst_.begin() + static_cast<std::ptrdiff_t>(place), &node);
  __format();
}

void AlignGroup::removeNode(std::size_t index) {
  // Counts from 1 over all entries, hidden ones included; an index outside the list changes
  // nothing.
  if (index < 1 || index > nodeLst_.size()) return;
  nodeLst_.erase(nodeLst_.begin() + static_cast<std::ptrdiff_t>(index - 1));
  __format();
}
