#pragma once

#include "types/AttendantData.h"

// What waits for the player with his companions. These walk through all that he has, so buttons don't ask
// them at every news but through `bindSystem`, and screens in their `redrawOn`: once a frame at the most.

/// On the companions' button.
bool checkRedNotify();
/// The same without the atlas, for the tab of the roster.
bool checkAttendantPageRed();

// --- one companion; there is nothing to do with those that the player doesn't have ---
/// On its card.
bool checkAttendantRed(const AttendantData& companion);
/// On the button that raises its level. Before a breakthrough that is due, essence is of no use.
bool checkLevelRed(const AttendantData& companion);
/// On the tabs of its screen.
bool checkInfoPageRed(const AttendantData& companion);
bool checkBreachPageRed(const AttendantData& companion);
bool checkPelletPageRed(const AttendantData& companion);

// --- skins ---
/// The player can activate one that isn't his yet.
bool checkSkinRed(int tid, int skin);
/// Any of the companion's.
bool checkSkinsRed(int tid);
