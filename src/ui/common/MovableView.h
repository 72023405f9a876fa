#pragma once

#include <memory>

#include "engine/scene/Scheduler.h"
#include "ui/common/UIer.h"

/// Base of the screens on which a figure walks along a road, to where the player taps. The background behind
/// it moves in layers, the wider ones further.
class MovableView : public UIer {
 public:
  using UIer::UIer;

  /// The layers are its children, placed by their middles, the widest last.
  void setPanelBg(std::shared_ptr<engine::Node> panel) { panelBg_ = std::move(panel); }
  void setRoad(std::shared_ptr<engine::Node> road);
  void setRole(std::shared_ptr<engine::Node> role) { role_ = std::move(role); }

  /// How far the widest layer stands from the middle of the screen.
  float getOffset() const;
  void setOffset(float offset);
  /// Brings a place of the road to the middle of the screen, as far as the background goes.
  void centerOn(float x);
  /// Moves the figure, and the background against it unless the figure is near an end of the road.
  void handleMove(engine::Vec2 way);

 protected:
  /// Whether a touch is meant for the road; what stands on it hears of its touches first.
  virtual bool isOnRoad(const engine::Touch& touch) const;
  /// A tap on the road.
  virtual void onRoadTapped(engine::Vec2 point) { walkTo(point); }
  /// From wherever the walk before has brought the figure.
  void walkTo(engine::Vec2 point, const engine::Callback& arrived = {});

 private:
  void handleMoveBg(float dx);
  /// Answers whether the background may move.
  bool handleMoveRole(engine::Vec2 way);

  std::shared_ptr<engine::Node> panelBg_;
  std::shared_ptr<engine::Node> road_;
  std::shared_ptr<engine::Node> role_;
  engine::Timer walk_;
};
