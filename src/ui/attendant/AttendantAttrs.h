#pragma once

#include <string>
#include <vector>

#include "types/AttendantData.h"
#include "types/Triple.h"

// The attributes of companions, their stars and their aptitude. Attributes are `E_FIGHT_ATTR`s.

// --- attributes; 0 for those that a companion doesn't have ---
double getBaseAttr(const AttendantData& companion, int attribute);
double getAptiAttr(const AttendantData& companion, int attribute);
double getPelletAttr(const AttendantData& companion, int attribute);
/// What grows with its level, all together.
double getAllAptiValue(const AttendantData& companion);
/// What an attribute will be, for columns of before and after:
///
///     AttendantData after = *companion;
///     ++after.breach;
///     getCulBaseAttrValue(after, E_FIGHT_ATTR::HP);
///
/// Breakthrough, level, star and aptitude count, and what the pellets give.
double getCulBaseAttrValue(const AttendantData& companion, int attribute);
/// How fast it grows at a star.
double getAptiAttrValueByStar(int tid, int attribute, int star);

// --- stars ---
int getMaxStar();
bool checkMaxStar(int star);
/// Whether the first cost of the next step is there.
bool checkUpgradeStarChipEnough(const AttendantData& companion);
/// The bonus of a step: "+43" and the attribute's name; both empty when it brings none.
struct SubStarDesc {
  std::string value;
  std::string name;
};
SubStarDesc getAttendantSubStarDesc(int star, int step, int aptitude);

// --- aptitude ---
int getMaxAptiValue();
bool checkAptiIsMax(int aptitude);
/// It takes more items than a step costs to be told of it.
bool checkAptiRed(const AttendantData& companion);
