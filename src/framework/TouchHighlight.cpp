/*
 * Brightens the pictures of a widget by a shader and takes it off again. Each call of setBright
 * first undoes the one before, using the remembered nodes, and then marks new ones if the
 * brightness is above 0.
 */
#include "framework/TouchHighlight.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Panel.h"

namespace {

bool showsPicture(engine::Node& node) {
  return dynamic_cast<engine::Panel*>(&node) || dynamic_cast<engine::ImageView*>(&node) ||
         dynamic_cast<engine::Button*>(&node);
}

}  // namespace

void TouchHighlight::setBright(float brightness) {
  for (const auto& node : bright_) {
    // What was disabled while it was pressed is grey by now.
    if (node && node->getShader() == shader_.get()) node->setShader(nullptr);
  }
  bright_.clear();
  if (brightness <= 0) return;
  shader_ = ComShaderProgram(brightness);
  node_.traverseChildren([&](engine::Node& node) {
    // A node with a shader of its own is passed over and not remembered, so the undoing leaves it
    // alone too.
    if (!showsPicture(node) || node.getShader()) return true;
    node.setShader(shader_);
    bright_.emplace_back(&node);
    return true;
  });
}

void keepTouchHightLight(engine::Widget& widget) {
  if (!widget.getPart<TouchHighlight>()) widget.attach<TouchHighlight>();
}
