#pragma once

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "plateform/battle/models/BattleUtil.h"
#include "plateform/battle/models/SkillTimeline.h"

/// The battle scene as a workbench for whoever makes skills, in developer builds. What it plays stands in
/// "battle/skillCfg/file_for_show.elua", which is read anew after each skill, so that a change shows at once.
class SkillEditorCom : public engine::Object {
 public:
  /// What is tested.
  enum class SkillDebugMode {
    SKILL_FOREVER = 1,  // the file's own skill, again and again
    BATTLE_SHOW = 2,    // a whole fight of two lineups
  };

  /// Opens the battle scene.
  void skillEditorOnStart();
  bool isDebugSkForever() const { return getDebugMode() == SkillDebugMode::SKILL_FOREVER; }
  /// The file's own skill.
  const SkillTimeline& getSkillEditorData() const { return timeline_; }

  /// The ground that the file names, behind the battle that is open.
  void showGround() const;
  /// After a pause it goes on by `next`, or anew when the file asks for something else.
  void onSkillFinish(const engine::Callback& next);
  /// Nobody loses HP, but a figure that is hit shows how the skill wants it.
  void onDamage(const TimelineAct& act, SideEnum::Type attacker) const;

 private:
  SkillDebugMode getDebugMode() const;
  void refreshSkillEditorData();
  void play() const;
  void skillLogic(const engine::Callback& next);

  engine::Value battleInfo_;  // who takes part
  SkillTimeline timeline_;
};
