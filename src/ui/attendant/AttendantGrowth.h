#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/AttendantData.h"
#include "types/Triple.h"

// How companions grow by levels and breakthroughs. These rules only say what can be offered; the server
// decides.

// --- levels ---
/// The highest of all.
int getAttendantMaxLevel();
/// What it takes to get through a level.
std::int64_t getAttendantLevelExp(int level);
/// How high all companions can rise by now, and the level of the building that allows it; 0 without one.
struct LevelCap {
  int level = 0;
  int building = 0;
};
LevelCap getCurMaxLevelLimit();
bool isLevelLimit(int level);
/// Whether the player has the essence for all of the next level. The cap counts, a breakthrough that is due
/// doesn't.
bool isCanUpgrade(const AttendantData& companion);

// --- breakthroughs: each leads from one row of `BreachConfig` to the next ---
bool isNeedToBreach(const AttendantData& companion);
/// Whether it is due and the player has the rank and all that it costs.
bool isCanBreach(const AttendantData& companion);
std::vector<Triple> getBreachComsume(int tid, int breach);
/// The items among the costs, and the currency.
std::vector<Triple> getBreachMaterial(int tid, int breach);
std::optional<Triple> getBreachAssets(int tid, int breach);
/// The player's rank that it takes, and how the screen says so.
int getBreachDHLImit(int tid, int breach);
std::string getBreachDHDesc(int tid, int breach);

// --- talents, which breakthroughs bring ---
struct Talent {
  int breach = 0;
  bool isHave = false;
  engine::Color name_color;
  std::vector<Triple> params;  // {kind, attribute, value}, or a skill in place of the attribute
  int soldier_add = 0;
};
std::vector<Talent> getTalenList(const AttendantData& companion);
/// In words.
std::string getTalentStr(int tid, int breach);
std::string getTalentStrByList(const std::vector<Triple>& talents);
/// The skill after all breakthroughs up to this one.
int getFinalSkillId(int tid, int breach);
/// The skill that this breakthrough alone brings, else the one that the companion has.
int getBreachSkillId(int tid, int breach);
