/*
 * Turns skill files into timelines and keeps those that were read. `getSkillData` goes from a
 * skill to the number of its show and loads that file once; `readSkillTimeline` then builds the
 * acts of both sides, and each act its effects. Frames become seconds while reading, so later code
 * deals only with time. `SkillEditorCom` calls `readSkillTimeline` directly for its own file, past
 * the store.
 */
#include "plateform/battle/models/SkillTimeline.h"

#include <algorithm>

#include "config/SkillConfig.h"
#include "config/SkillEditorControllerConfig.h"
#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "plateform/battle/models/BattleUtil.h"
#include "util/common_util/Colors.h"
#include "util/common_util/Text.h"

using engine::Value;
using engine::Vec2;

namespace {

/// From the first entry of a list, which may be a number's text.
std::optional<float> firstOf(const Value& list) {
  // A list with 5 in it and a bare "5" both give 5; what can't be read as a number gives nothing,
  // so each caller picks its own fallback.
  const Value number = (list.isList() ? list[0] : list).toNumber();
  return number.isNumber() ? std::optional(static_cast<float>(number.toReal())) : std::nullopt;
}

std::optional<Vec2> readPlace(const Value& pair) {
  // A pair that is too short means no place, which isn't the same as the place 0, 0.
  if (pair.size() < 2) return {};
  return Vec2{static_cast<float>(pair[0].toReal()), static_cast<float>(pair[1].toReal())};
}

/// From {value, frames}.
std::optional<SkillEffect::Change> readChange(const Value& pair) {
  const auto value = firstOf(pair);
  if (!value) return {};
  // The value 0.5 with 15 frames is a change to 0.5 in half a second. Without frames it takes 10,
  // a third of a second.
  return SkillEffect::Change{*value, timeFromFrame(pair[1].toReal(10))};
}

SkillEffect readEffect(const Value& entry) {
  constexpr std::string_view kParticles = "Particles_";
  // Fields that stay optional tell "not given" from 0. `flip` compares an optional with 1, so a
  // missing entry is false.
  SkillEffect effect{.pos = readPlace(entry["ED_pos"]),
                     .boss_pos = readPlace(entry["ED_boss_pos"]),
                     .speed = firstOf(entry["ED_speed"]).value_or(1),
                     .transp = readChange(entry["ED_transp"]),
                     .size = readChange(entry["ED_size"]),
                     .rotat = readChange(entry["ED_rotat"]),
                     .bright = firstOf(entry["ED_bright"]).value_or(0),
                     .flip = firstOf(entry["ED_flip"]) == 1,
                     .color = firstOf(entry["ED_color"])};
  // Has to happen before `aim` runs, which takes the boss's target from this field.
  if (!effect.boss_pos) effect.boss_pos = effect.pos;
  if (const std::string& animation = entry["ED_ani"][0].toText(); !animation.empty()) effect.ani = animation;
  const std::string& name = entry["ED_effname"][0].toText();
  // The mark may stand anywhere in the name, and what comes before it is dropped:
  // "x_Particles_fire" leads to "particles/battle/fire.plist", while plain "fire" leads to
  // "battle/skill/fire/skeleton".
  const std::size_t mark = name.find(kParticles);
  effect.isParticle = mark != std::string::npos;
  effect.path = effect.isParticle ? "particles/battle/" + name.substr(mark + kParticles.size()) + ".plist"
                                  : "battle/skill/" + name + "/skeleton";
  return effect;
}

std::vector<SkillEffect> readEffects(const Value& entries) {
  std::vector<SkillEffect> effects;
  for (const auto& [name, entry] : entries.fields()) effects.push_back(readEffect(entry));
  return effects;
}

/// Numbers show where the scene's first effect is, or any other.
void aim(TimelineAct& act) {
  for (const auto* effects : act.getEffects()) {
    for (const SkillEffect& effect : *effects) {
      // The two targets are filled independently, each from the first effect that has a place for
      // it. Without such an effect they stay empty.
      if (!act.aim) act.aim = effect.pos;
      if (!act.boss_aim) act.boss_aim = effect.boss_pos;
    }
  }
}

std::optional<TimelineAct::Shake> readShake(const Value& text) {
  const auto parts = common_util::split_string(text.toText());
  if (parts.empty()) return {};
  // The second part counts frames, so 6 shakes for 0.2 seconds. If it is missing or no number, 10
  // frames apply; a strength that can't be read becomes 0.3.
  const double frames = parts.size() > 1 ? Value(parts[1]).toNumber().toReal(10) : 10;
  return TimelineAct::Shake{static_cast<float>(Value(parts[0]).toNumber().toReal(0.3)),
                            timeFromFrame(frames)};
}

HurtLook readHurt(const Value& entry) {
  HurtLook look{.isActing = entry["ED_hurt_action"].toNumber().toInt() == 1};
  // A tint needs both its colour and its strength; with only one of them the look keeps its
  // defaults.
  if (entry.has("ED_hurt_color") && entry.has("ED_hurt_trans")) {
    look.color = common_util::colorFromString(entry["ED_hurt_color"].print());
    look.strength = static_cast<float>(entry["ED_hurt_trans"].toReal());
  }
  return look;
}

TimelineAct readAct(const Value& entry) {
  // The indexes of a `Value` start at 0, so `phase_pos` takes the second entry of its list.
  TimelineAct act{.time = timeFromFrame(entry["ED_tl_idx"].toReal()),
                  .act = entry["ED_tl_act"].toText(),
                  .shake_screen = readShake(entry["ED_shake_screen"]),
                  .role_effct = readEffects(entry["ED_role_effct"]),
                  .role_effct_back = readEffects(entry["ED_role_effct_back"]),
                  .enemy_effct = readEffects(entry["ED_enemy_effct"]),
                  .enemy_effct_back = readEffects(entry["ED_enemy_effct_back"]),
                  .scene_effect = readEffects(entry["ED_scene_effect"]),
                  .phase_time = timeFromFrame(entry["ED_phase_time"].toReal(10)),
                  .phase_pos = static_cast<float>(entry["ED_phase_pos"][1].toReal()),
                  .pull_size = firstOf(entry["ED_pull_size"]),
                  .hurt = readHurt(entry)};
  if (const Value& sound = entry["ED_sound"]; !sound.isNothing()) act.sound = sound.print();
  // The file names a row, and the act keeps that row's speed. An unknown id leaves `controller` at
  // its default.
  if (const auto id = firstOf(entry["ED_controller"])) {
    const auto* row = SkillEditorControllerConfig.find(static_cast<int>(*id));
    if (row) act.controller = row->speed;
  }
  // Needs the finished lists of effects, so it comes last.
  aim(act);
  return act;
}

std::vector<TimelineAct> readActs(const Value& list) {
  std::vector<TimelineAct> acts;
  for (const Value& entry : list.items()) acts.push_back(readAct(entry));
  return acts;
}

// A file that can be parsed but holds no record counts as broken too. The empty result goes into
// the store of `getSkillData`.
std::optional<SkillTimeline> load(std::int64_t show) {
  const std::string path = "battle/skillCfg/" + std::to_string(show) + ".elua";
  const auto text = engine::files().read(path);
  const auto record = text ? engine::readLiteral(*text) : std::nullopt;
  if (record && record->isRecord()) return readSkillTimeline(*record);
  engine::printError("%s is missing or broken", path);
  return {};
}

}  // namespace

SkillTimeline readSkillTimeline(const Value& record) {
  return {.self_timelines = readActs(record["self_timelines"]),
          .enemy_timelines = readActs(record["enemy_timelines"])};
}

// Gives each path once, however many acts use it. Particles are left out because their paths name
// ".plist" files, not skeletons.
std::set<std::string> SkillTimeline::getSkeletons() const {
  std::set<std::string> paths;
  for (const auto* acts : {&self_timelines, &enemy_timelines}) {
    for (const TimelineAct& act : *acts) {
      for (const auto* effects : act.getEffects()) {
        for (const SkillEffect& effect : *effects) {
          if (!effect.isParticle) paths.insert(effect.path);
        }
      }
    }
  }
  return paths;
}

const SkillTimeline* SkillTimelines::getSkillData(int skill) {
  const auto* row = SkillConfig.find(skill);
  // Skills with the same show share one timeline. A skill without a row is looked up as show 0.
  const std::int64_t show = row ? row->skill_show : 0;
  auto found = timelines_.find(show);
  // A failure is stored as well, so a missing file is tried and reported once, not at each use of
  // the skill.
  if (found == timelines_.end()) found = timelines_.emplace(show, load(show)).first;
  // Null tells the caller that the file couldn't be read; a file without acts still gives a
  // timeline, an empty one.
  return found->second ? &*found->second : nullptr;
}
