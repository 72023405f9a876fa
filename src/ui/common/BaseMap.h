#pragma once

#include <vector>

#include "engine/widgets/ScrollView.h"
#include "ui/common/UIer.h"
#include "util/Hold.h"

/// Who walks over a map.
struct MapWalker {
  engine::Node* role = nullptr;   // the screen's own figure when not given
  engine::Node* spine = nullptr;  // what turns to where it walks; the same
  bool follow = true;             // whether the view goes along
};

/// Base of the screens on which figures walk over a map that is larger than the screen. Others than the
/// screen's own are a `Crowd`.
class BaseMap : public UIer {
 public:
  using UIer::UIer;
  void addToScene(int z = UIZorder::interLayer) { UIer::addToScene(z); }

  /// The view that shows the map, and the figure that it follows.
  void setScollView(std::shared_ptr<engine::ScrollView> view) { scv_ = std::move(view); }
  void setRole(std::shared_ptr<engine::Node> role) { role_ = std::move(role); }
  engine::Node* getRole() const { return role_.get(); }
  /// How fast figures walk, in units a second.
  void setVelo(float velo) { velo_ = velo; }

  /// Walks from point to point of the map, which can't be dragged as long as anybody walks. `onStep` hears
  /// the index of each point that is reached. A figure that walks already goes on from where it is.
  void moveRole(const std::vector<engine::Vec2>& points, const engine::Callback& onEnd = {},
                const engine::Handler<void(std::size_t)>& onStep = {}, const MapWalker& walker = {});
  /// Stops the walk of the screen's own figure on the spot: it has no end.
  void stopMoveRole();
  /// The map can't be dragged while somebody holds it.
  Hold holdMap();
  /// Brings the figure to the middle of the view, then calls.
  void focusOnRole(double seconds = 0, const engine::Callback& done = {});

 protected:
  virtual void onRoleMoveEnd() {}

 private:
  void setOff(engine::Node& walker, engine::Vec2 point);
  void goAlong();
  /// The view's offset at which a point beside the node is in the middle.
  engine::Vec2 getFocus(const engine::Node& node, engine::Vec2 point) const;

  std::shared_ptr<engine::ScrollView> scv_;
  std::shared_ptr<engine::Node> role_;
  float velo_ = 300;
  /// A part of a walk, from one point to the next, and where the view is at both.
  struct Leg {
    engine::Weak<engine::Node> walker;
    engine::Vec2 start;
    engine::Vec2 end;
    engine::Vec2 viewStart;
    engine::Vec2 viewEnd;
  };
  Leg leg_;
  engine::Timer following_;
  int holds_ = 0;
  engine::Object holder_;  // dies before the map, whose walkers let go of it at their end
};
