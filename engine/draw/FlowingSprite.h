#pragma once

#include "engine/draw/Sprite.h"

namespace engine {

/// A surface on which a picture repeats itself in its own size and flows, such as a road of arrows or water.
/// The content size says how large it is.
class FlowingSprite : public Sprite {
 public:
  explicit FlowingSprite(const std::string& path = {});

  /// How many pictures pass in a second, to the right and upwards.
  void setFlow(Vec2 pictures) { flow_ = pictures; }

 protected:
  void draw(Renderer& renderer) override;

 private:
  void update(double dt);

  Vec2 flow_;
  Vec2 passed_;  // the share of a picture by which it has moved
  bool seen_ = true;
};

}  // namespace engine
