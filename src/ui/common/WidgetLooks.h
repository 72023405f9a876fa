#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Geometry.h"
#include "types/BoxState.h"

namespace engine {
class ClippingNode;
class ImageView;
class Node;
}  // namespace engine

enum class IconFit { Inside, Cover };

/// Loads a picture and fits it, in its own proportions, into the size that the image has.
void fitIconSize(engine::ImageView& image, const std::string& path, IconFit fit = IconFit::Inside);

struct ClipOptions {
  bool inverted = false;
  std::optional<int> zorder = {};
  float stencilScale = 1;
};

/// Lets the node show only where the stencil's picture is. A clipping node takes its name and its place in
/// the parent; the node itself is called "clipChild" from then on and lies in the clipping node's middle.
std::shared_ptr<engine::ClippingNode> clipNode(engine::Node& node, engine::Node& parent,
                                               const std::string& stencil, const ClipOptions& options = {});

/// Darkens the node with all figures inside it, or gives them their usual look back.
void setWidgetIsDark(engine::Node& node, bool dark);
/// Tints only the node's own pictures, down to a level of grey.
void setWidgetDarkVal(engine::Node& node, bool dark, std::uint8_t level = 102);

/// Shows a box of rewards open or closed, and lights it up when it can be taken: "imgOpen", "imgClose" and
/// "hightLight".
void setBoxState(engine::Node& cell, BoxState state);
