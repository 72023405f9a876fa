#pragma once

#include <cstdint>
#include <vector>

#include "types/AttendantData.h"
#include "types/Triple.h"

// What companions cost and give back, and how far they can rise.

/// What the next step of its star costs: chips, and at last the step to the next star.
std::vector<Triple> getAttendantSubStarCost(const AttendantData& companion);
/// How many of the companion's items the next point of aptitude takes; 0 when there is none.
int getAptitudeIdNeedNum(int aptitude);

/// What a companion that begins anew gives back of its breakthroughs, besides all of its experience.
struct RebirthGains {
  std::int64_t silver = 0;
  std::int64_t souls = 0;  // of the cards of companions
};
RebirthGains getRebirthGains(const AttendantData& companion);
/// In gold.
std::int64_t getRebirthPrice(int level);

/// How high companions can rise with a training ground of this level; 0 without one.
int getCompanionLimit(int trainingGround);
/// The level at which the next breakthrough is due; 0 when there is no such row, so that the one before it
/// was the last.
int getLevelLimit(int tid, int breach);
/// How high this one can rise by now: to the limit of all, or only until its next breakthrough.
int getLevelCap(const AttendantData& companion, int limitOfAll);

/// Spirit comes back a point at a time.
struct Spirit {
  int points = 0;
  double left = 0;  // seconds to the next point, 0 when it is full
};
Spirit spiritOf(const AttendantData& companion, double now);
