/*
 * Sets the looks of widgets: fitting a picture into a box, putting a node behind a stencil,
 * darkening, and the three states of a reward box. Each function works directly on the nodes it
 * gets, and nothing is remembered for undoing it.
 */
#include "ui/common/WidgetLooks.h"

#include <algorithm>

#include "engine/draw/ClippingNode.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"

void fitIconSize(engine::ImageView& image, const std::string& path, IconFit fit) {
  if (path.empty()) return;
  // Read before the new picture is loaded, as the box is the image's present size.
  const engine::Size box = image.getContentSize();
  image.loadTexture(path);
  const engine::Size picture = image.getPicture().getSize();
  if (picture.width <= 0 || picture.height <= 0) return;
  const float x = box.width / picture.width;
  const float y = box.height / picture.height;
  // A picture of 200 x 200 in a box of 100 x 50 has the scales 0.5 and 0.25: Inside takes 0.25 and
  // gives 50 x 50, otherwise it becomes 100 x 100 and covers the box.
  const float scale = fit == IconFit::Inside ? std::min(x, y) : std::max(x, y);
  image.setContentSize({picture.width * scale, picture.height * scale});
}

std::shared_ptr<engine::ClippingNode> clipNode(engine::Node& node, engine::Node& parent,
                                               const std::string& stencil, const ClipOptions& options) {
  const auto mask = std::make_shared<engine::Sprite>(stencil);
  mask->setScale(options.stencilScale);
  const auto clipping = std::make_shared<engine::ClippingNode>(mask, options.inverted);
  const int zorder = options.zorder.value_or(-1);
  // The clipping node takes over the name, size and place of the node, which must be read before
  // they are reset below.
  clipping->setName(node.getName());
  clipping->setTag(zorder);
  clipping->setContentSize(node.getContentSize());
  clipping->setPosition(node.getPosition());

  const engine::NodePtr clipped = node.shared_from_this();
  clipped->setName("clipChild");
  clipped->setAnchorPoint({0.5F, 0.5F});
  clipped->setPosition({});
  clipped->setScale(1);
  clipping->addChild(clipped);
  parent.addChild(clipping, zorder);
  return clipping;
}

void setWidgetIsDark(engine::Node& node, bool dark) {
  setWidgetDarkVal(node, dark);
  node.traverseChildren([dark](engine::Node& child) {
    // Figures get their own grey value besides the colour set on the node above them.
    if (auto* figure = dynamic_cast<Actor*>(&child)) figure->setGrayNum(dark ? 0.6F : 1);
    return true;
  });
}

void setWidgetDarkVal(engine::Node& node, bool dark, std::uint8_t level) {
  // Lighting up sets the default colour; a tint that the node had before doesn't come back.
  node.setColor(dark ? engine::Color{level, level, level} : engine::Color{});
}

void setBoxState(engine::Node& cell, BoxState state) {
  engine::get<engine::Widget>(cell, "imgOpen").setVisible(state == BoxState::Got);
  engine::get<engine::Widget>(cell, "imgClose").setVisible(state != BoxState::Got);
  // The highlight goes with the closed picture, since a box that can be taken isn't open yet.
  engine::get<engine::Widget>(cell, "hightLight").setVisible(state == BoxState::CanGet);
}
