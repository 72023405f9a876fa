#pragma once

#include <cstdint>
#include <vector>

#include "types/FightAttrs.h"

// What the ghost tower lends: companions and talismans at their best, and the best equipment for everybody.

struct GhostTraining {
  int level = 1;
  int star = 0;
  int breach = 0;
};
/// How far all of its companions are trained.
GhostTraining ghostTraining();
/// What a whole lineup wears there.
FightAttrs ghostEquipment();

/// How often the player may be revived in a run: at first for nothing.
constexpr int kFreeRevivals = 3;
constexpr int kRevivals = 8;
constexpr int kRevivalPrice = 20;  // in gold
/// How often he may have an offer changed, and how often he may look at it beforehand.
constexpr int kGhostChanges = 3;
constexpr int kGhostViews = 3;
