#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Node;
}

/// Which part of the world map the screen shows, and how large. `content` is the whole world; it lies in
/// `view`, which fills the screen at every zoom.
class SlgMapCamera {
 public:
  static constexpr float kSmallest = 0.6F;
  static constexpr float kLargest = 1.6F;

  SlgMapCamera(engine::Node& view, engine::Node& content);

  /// As near as the limits allow. What lies at the anchor, a share of the screen, stays there.
  void setMapScale(float scale, engine::Vec2 anchor);
  /// Around the anchor before.
  void setMapScale(float scale) { setMapScale(scale, anchor_); }
  float getMapScale() const { return scale_; }
  /// Fingers leave the zoom beyond what is comfortable: it goes back there, step by step. False once it has
  /// arrived.
  bool restorMapScale(double dt);

  /// Moves the world by a finger's way: farther on the screen when it is enlarged.
  void drag(engine::Vec2 way);
  /// Brings a point of the layout to the middle of the screen.
  void jumpToMapPos(engine::Vec2 point);

  /// The part of the layout that is on the screen.
  engine::Rect getSeen() const;
  engine::Vec2 toLayout(engine::Vec2 screen) const;

 private:
  engine::Node& view_;
  engine::Node& content_;
  engine::Size screen_;
  float scale_ = 1;
  engine::Vec2 anchor_{0.5F, 0.5F};
};
