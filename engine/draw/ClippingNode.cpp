#include "engine/draw/ClippingNode.h"

#include "engine/draw/Renderer.h"

namespace engine {

ClippingNode::ClippingNode(NodePtr stencil, bool inverted, float alphaThreshold)
    : stencil_(std::move(stencil)), inverted_(inverted), threshold_(alphaThreshold) {}

void ClippingNode::setStencil(NodePtr stencil) {
  stencil_ = std::move(stencil);
  changed();
}

void ClippingNode::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
                         float parentOpacity) {
  if (!isVisible() || !stencil_) {
    Node::visit(renderer, parentTransform, parentColor, parentOpacity);
    return;
  }
  renderer.beginMask(threshold_, inverted_);
  stencil_->visit(renderer, parentTransform * getTransform(), {}, 1);
  renderer.endMask();
  Node::visit(renderer, parentTransform, parentColor, parentOpacity);
  renderer.removeMask();
}

}  // namespace engine
