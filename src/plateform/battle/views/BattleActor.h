#pragma once

#include <memory>
#include <optional>
#include <string>

#include "data/ModelCfg.h"
#include "engine/scene/Action.h"
#include "plateform/battle/models/BattleUtil.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "ui/common/Actor.h"

/// Where on the screen a place of skills lies: they count within a frame of 640 × 1136 in its middle.
engine::Vec2 placeOnScreen(engine::Vec2 place);

/// A figure of a battle, or an effect.
class BattleActor : public Actor {
 public:
  explicit BattleActor(std::string file, Params params = {});
  /// Plays once in the parent, and goes. Without a place it stands in the parent's origin.
  static std::shared_ptr<BattleActor> playEffect(engine::Node& parent, const std::string& file,
                                                 engine::Vec2 place = {},
                                                 const std::string& animation = "animation", int z = 999);

  /// Plays it once and then the usual one, also when it plays already.
  void playOnce(const std::string& animation) { changeAnimation(animation, true, "idle", true); }

  // --- what happens to a figure ---
  void onHurt(const HurtLook& look = {});
  /// Appears softly, in light.
  void onAppear(double seconds = BatActorVar::AppearTime);
  void onDisappear();
  /// Disappears after so many seconds, for good or until it is shown again.
  void leave(double delay, bool comesBack = false);
  /// Falls, and this ends the battle.
  void onDie();
  /// Steps aside from its home by the offset, and back after a while. Another dodge keeps it there longer.
  void dodge(engine::Vec2 home, engine::Vec2 offset, float awayScale = 1, float homeScale = 1);
  /// Half transparent. It takes so many seconds.
  void setNihility(bool on, double seconds = 0.1);
  /// Faint with all that is round it, so that somebody else can be seen before it.
  void setBehind(bool on);
  /// It stands still in ice.
  void setFreeze(bool on);

  /// A shadow at its feet; the layout says how the model stands.
  void addActorShadow(float scale, const ModelLayout* layout = nullptr);
  /// An effect that is drawn round a figure: it stands where this one does, as large as it is.
  void surround(const std::shared_ptr<BattleActor>& effect, int z);

  // --- effects ---
  /// At a place that a skill names.
  void setPosFromEditor(engine::Vec2 place);
  /// Mirrored on both axes.
  void setFlip(bool flipped) { setRotation(flipped ? 180 : 0); }

 protected:
  void onEnter() override;

 private:
  void tick(double dt);
  engine::Vec2 getFeet() const { return {getContentWidth() / 2, getContentHeight() / 2}; }
  /// Plays an effect round it once.
  void playAround(const std::string& file);
  /// Also in ice, where nothing moves.
  void fade(double seconds, int opacity);
  void fadeShadow(double seconds, int opacity);

  const float size_;  // of the skeleton
  engine::Weak<engine::Node> shadow_;
  int shadowOpacity_ = 255;
  int usualOpacity_ = 255;
  bool isFrozen_ = false;
  engine::Timer tick_;
  engine::ActionPtr return_;
  double dodgeTimeLeft_ = 0;
};
