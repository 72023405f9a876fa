#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

/// An effect that a skill plays. Places are those of a 640 × 1136 screen, origin bottom left.
struct SkillEffect {
  std::string path;  // of a skeleton, or of particles, which only have a place
  bool isParticle = false;
  std::optional<engine::Vec2> pos;
  std::optional<engine::Vec2> boss_pos;  // against a boss
  std::string ani = "animation1";
  double speed = 1;
  /// To this value, in so many seconds.
  struct Change {
    float value;
    double seconds;
  };
  std::optional<Change> transp;  // opacity, 0 to 255
  std::optional<Change> size;
  std::optional<Change> rotat;
  float bright = 0;
  bool flip = false;           // on both axes
  std::optional<float> color;  // turns its hue by so many degrees
};

/// How a figure that is hit looks, when a skill says it.
struct HurtLook {
  bool isActing = true;  // plays its animation
  engine::Color color = {};
  float strength = 1;  // of the colour, 0 to 1
};

/// One thing that happens while a skill plays.
struct TimelineAct {
  double time = 0;  // seconds since the skill began
  std::string act;  // its kind, such as "hurt"; with others only what is below happens
  struct Shake {
    float zoom;
    double seconds;
  };
  std::optional<Shake> shake_screen;
  std::vector<SkillEffect> role_effct;  // on the attacker's side
  std::vector<SkillEffect> role_effct_back;
  std::vector<SkillEffect> enemy_effct;  // on the other side
  std::vector<SkillEffect> enemy_effct_back;
  std::vector<SkillEffect> scene_effect;
  std::optional<std::string> sound;  // "0" is the attacker's voice
  double phase_time = 0;
  float phase_pos = 0;                   // the height of "showBegin"
  std::optional<float> pull_size;        // the camera's zoom
  std::optional<double> controller;      // the least speed from now on
  std::optional<engine::Vec2> aim;       // where the number of a "hurt" shows
  std::optional<engine::Vec2> boss_aim;  // the same against a boss
  HurtLook hurt;                         // only while skills are tested

  std::array<const std::vector<SkillEffect>*, 5> getEffects() const {
    return {&scene_effect, &enemy_effct, &enemy_effct_back, &role_effct, &role_effct_back};
  }
};

struct SkillTimeline {
  std::vector<TimelineAct> self_timelines;   // aimed at the enemy, at the top
  std::vector<TimelineAct> enemy_timelines;  // aimed at side A

  /// The paths of all that its effects show.
  std::set<std::string> getSkeletons() const;
};
SkillTimeline readSkillTimeline(const engine::Value& record);

/// How skills show, from "battle/skillCfg/"; read once each.
class SkillTimelines {
 public:
  /// Null, with a log line, when the skill has none.
  const SkillTimeline* getSkillData(int skill);

 private:
  std::map<std::int64_t, std::optional<SkillTimeline>> timelines_;
};
