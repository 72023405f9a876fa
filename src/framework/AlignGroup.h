#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// From which side, or around which centre, nodes stand in line.
enum class AlignType { L, R, T, B, CX, CY };

struct AlignArgs {
  AlignType alignType = AlignType::L;
  float d = 100;  // from node to node, or from edge to edge
  /// Where the line begins; by default with the first node, or the last one from the right and from below.
  std::optional<float> x = {};
  std::optional<float> y = {};
  bool bIgnoreSize = true;  // even steps, whatever the nodes' sizes are
};

/// Places nodes in line that need not have the same parent. Hidden ones leave no gap; `changeVisible` (in
/// AlignDecorator.h) places the others anew.
class AlignGroup : public engine::Object {
 public:
  explicit AlignGroup(const std::vector<engine::Node*>& nodes = {}, const AlignArgs& args = {});

  void __format();
  void setDistance(float d);
  void setBasePos(std::optional<float> x, std::optional<float> y);
  /// `index` counts from 1; without one the node comes last.
  void addNode(engine::Node& node, std::optional<std::size_t> index = {});
  void removeNode(std::size_t index);
  int getVisibleNum() const { return static_cast<int>(getVisible().size()); }
  std::vector<engine::Node*> getNodeList() const;

 private:
  std::vector<engine::Node*> getVisible() const;

  std::vector<engine::Weak<engine::Node>> nodeLst_;
  AlignArgs args_;
};

/// Leads from a node to the group that places it.
class AlignMember : public engine::Object {
 public:
  AlignMember(engine::Node& /*node*/, AlignGroup& group) : group_(&group) {}
  void format() {
    if (group_) group_->__format();
  }

 private:
  engine::Weak<AlignGroup> group_;
};
