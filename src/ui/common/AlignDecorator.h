#pragma once

#include <memory>
#include <optional>

#include "engine/core/Value.h"
#include "types/CommType.h"

namespace engine {
class Node;
}

struct AlignOptions {
  Dir::Type dir = Dir::horizontal;
  float d = 0;              // between neighbours
  bool ignoreAP = true;     // on the node's centre line, not at its anchor
  bool ignoreScale = true;  // children are measured without their scale
  bool follows = false;     // in every frame, whatever has changed them
};

/// Lays the visible children of a node out in a row or a column, as large as they are together, and again
/// when `changeVisible`, `setContent` or `removeSelf` below change one of them. The row is sorted by the
/// children's inner data, a column's first child stands on top.
class AlignDecorator : public engine::Object {
 public:
  static AlignDecorator& decorate(engine::Node& node, const AlignOptions& options = {});
  AlignDecorator(engine::Node& node, const AlignOptions& options);

  void format();
  void add(const std::shared_ptr<engine::Node>& child, std::optional<int> z = {},
           std::optional<int> tag = {});
  void addChildWithOrder(const std::shared_ptr<engine::Node>& child, double order);
  void setDistance(float d);
  int getVisibleNum() const;

 private:
  std::vector<engine::Node*> getVisibleChildren() const;

  engine::Node& node_;
  AlignOptions options_;
};

/// By what aligned children are sorted; 0 when not set.
void setInnerData(engine::Node& node, const engine::Value& data);
double getInnerData(const engine::Node& node);

/// Shows or hides a node; what aligns it closes the gap or makes room.
void changeVisible(engine::Node& node, bool visible);
/// Gives a widget what it shows: a picture's path, words, a slider's value, or what `setProgress` takes for a
/// loading bar.
void setContent(engine::Node& node, const engine::Value& content);
/// Takes a node out of its parent; what aligned it closes the gap.
void removeSelf(engine::Node& node);
