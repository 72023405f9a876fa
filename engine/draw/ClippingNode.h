#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Shows its children only where its stencil is more opaque than the threshold, or, when inverted, only where
/// it isn't: a hole in a dim layer. The stencil lies in this node's space like a child and may act, but it is
/// none of the children.
class ClippingNode : public Node {
 public:
  explicit ClippingNode(NodePtr stencil, bool inverted = false, float alphaThreshold = 0);
  ~ClippingNode() override;

  void setStencil(NodePtr stencil);
  void visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
             float parentOpacity) override;

 protected:
  void onEnter() override;
  void onExit() override;

 private:
  NodePtr stencil_;
  bool inverted_;
  float threshold_;
};

}  // namespace engine
