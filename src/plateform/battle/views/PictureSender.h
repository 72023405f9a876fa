#pragma once

#include <deque>

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

/// Sends pictures to the graphics card before they are seen, a few in each frame. It must lie above whatever
/// covers the screen, as the card gets only what isn't covered.
class PictureSender : public engine::Node {
 public:
  void add(const engine::TexturePtr& texture) { waiting_.push_back(texture); }
  /// The pictures of all widgets below a node, hidden ones as well.
  void addAll(engine::Node& root);

 protected:
  void draw(engine::Renderer& renderer) override;

 private:
  std::deque<engine::TexturePtr> waiting_;
};
