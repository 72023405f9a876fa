/*
 * Draws a node and its children through a mask painted by another node. visit() lets the stencil
 * draw into the mask, draws the rest as usual inside it and then takes the mask away.
 */
#include "engine/draw/ClippingNode.h"

#include "engine/draw/Renderer.h"

namespace engine {

ClippingNode::ClippingNode(NodePtr stencil, bool inverted, float alphaThreshold)
    : inverted_(inverted), threshold_(alphaThreshold) {
  setStencil(std::move(stencil));
}

ClippingNode::~ClippingNode() {
  // Others may hold the stencil too, so it can outlive this node and must not point back to it.
  if (stencil_ && stencil_->parent_ == this) stencil_->parent_ = nullptr;
}

void ClippingNode::setStencil(NodePtr stencil) {
  if (stencil_ && stencil_->parent_ == this) stencil_->removeSelf();
  stencil_ = std::move(stencil);
  if (stencil_) {
    stencil_->removeSelf();
    stencil_->parent_ = this;
    // A stencil set this late has missed onEnter().
    if (isRunning()) stencil_->enter();
  }
  changed();
}

void ClippingNode::onEnter() {
  if (stencil_) stencil_->enter();
}

void ClippingNode::onExit() {
  if (stencil_) stencil_->exit();
}

void ClippingNode::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
                         float parentOpacity) {
  if (!isVisible() || !stencil_) {
    Node::visit(renderer, parentTransform, parentColor, parentOpacity);
    return;
  }
  renderer.beginMask(threshold_, inverted_);
  // Opacity starts afresh at 1, so that a fading parent doesn't push the stencil below the
  // threshold.
  stencil_->visit(renderer, parentTransform * getTransform(), {}, 1);
  renderer.endMask();
  Node::visit(renderer, parentTransform, parentColor, parentOpacity);
  renderer.removeMask();
}

}  // namespace engine
