#pragma once

#include <memory>
#include <optional>
#include <string>

#include "data/ModelCfg.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "ui/common/Actor.h"

/// A figure or an effect of a battle.
class BattleActor : public Actor {
 public:
  /// `model` is the number in the path of a figure, 0 for effects.
  explicit BattleActor(std::string file, Params params = {}, int model = 0);

  // --- what happens to a figure ---
  void onHurt(const HurtLook& look = {});
  void onAppear();
  void onDisappear();
  /// Falls; this ends the battle.
  void onDie(std::optional<engine::Vec2> place = {});
  /// Steps aside from its home, and back after a while.
  void playDodge(engine::Vec2 home, float scale);
  /// Half transparent.
  void setNihility(bool on);
  /// It stands still in ice.
  void setFreeze(bool on);
  void hide();
  void show();

  // --- its shadow on the ground, which follows it ---
  void addActorShadow(float scale, const ModelLayout* layout = nullptr, float divisor = 1);

  // --- effects ---
  /// At a place of a 640 × 1136 frame in the middle of the screen.
  void setPosFromEditor(engine::Vec2 place);
  /// Mirrored on both axes.
  void setFlip(bool flipped);
  /// Drawn as light.
  void setLvSeEnable(bool on);
  /// The animation that follows others.
  void setDefaulIdle(std::string animation) { idle_ = std::move(animation); }
  const std::string& getDefaulIdle() const { return idle_; }

 private:
  int model_ = 0;
  std::string idle_ = "idle";
};
