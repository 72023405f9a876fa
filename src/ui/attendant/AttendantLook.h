#pragma once

#include <string>

#include "engine/core/Geometry.h"

// How companions and skills look and are called, by the tables.

// --- a companion after a number of breakthroughs ---
/// Empty when there is no such breakthrough.
std::string getAttendantName(int tid, int breach);
/// 1 when there is no such breakthrough.
int getAttendantQuality(int tid, int breach);
/// What an enemy of this level, who isn't anybody's companion, shows.
int getAttendantBreachByLevel(int tid, int level);
int getAttendantQualityByLevel(int tid, int level);
/// Its frame.
const std::string& getQualityIcon(int breach);
engine::Color getAttendantNameColor(int quality = 1);

// --- a companion by its nature ---
std::string getAttendantRarityName(int rarity);
const std::string& getAttendantRarityIcon(int rarity);
const std::string& getAttendantRarityIconById(int tid);
std::string getAttendantTypeStr(int tid);
std::string getAttendantTypeIcon(int tid);
std::string getAttendantRaceStr(int race);
/// The name of the race, painted in the colour of a quality.
std::string getAttendantRaceIcon(int quality, int race);
std::string getAttendantShadeIcon(int number);
std::string getGradationStr(int gradation);
std::string getGradationTextIcon(int gradation);
/// The figure in a skin.
std::string getAttendantSpineAni(int skin);
std::string getAttendantAttrStr(int attribute);

// --- skills ---
struct SkillView {
  int id = 0;
  int lv = 0;
  std::string name;
  std::string desc;
  std::string icon;
  std::string icon2;
  int quality = 1;
  std::string quality_icon;
  engine::Color name_color;
};
SkillView getSkillData(int skill);
engine::Color getSkillNameColor(int quality);
const std::string& getSkillQualityIcon(int quality);
