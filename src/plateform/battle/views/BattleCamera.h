#pragma once

#include "engine/scene/Action.h"
#include "plateform/battle/models/SkillTimeline.h"

class BattleView;
namespace engine {
class Widget;
}

/// Moves the middle of the battle screen: the background with the enemies.
class BattleCamera : public engine::Object {
 public:
  explicit BattleCamera(BattleView& view);

  /// The scene appears from a little further away.
  void appear();
  void zoomIn(double seconds = 0.5, float scale = 1.3F);
  void zoomOut(double seconds = 0.5, float scale = 1);
  /// A blow: the whole screen shakes, and the middle pulses.
  void bigShake(const TimelineAct::Shake& shake);
  /// A critical hit.
  void shake();

 private:
  BattleView& view_;
  engine::Widget& middle_;
  float zoom_ = 1;  // to which a pulse returns
  engine::ActionPtr pulse_;
};
