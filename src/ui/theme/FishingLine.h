#pragma once

#include "engine/draw/Picture.h"
#include "engine/scene/Node.h"

/// A thread between two points of its parent, which hangs through.
class FishingLine : public engine::Node {
 public:
  FishingLine();

  /// `slack` is how far it hangs below the straight way.
  void span(engine::Vec2 from, engine::Vec2 to, float slack);

 protected:
  void draw(engine::Renderer& renderer) override;

 private:
  engine::Vec2 at(float share) const;

  engine::Picture thread_;
  engine::Vec2 from_;
  engine::Vec2 to_;
  float slack_ = 0;
};
