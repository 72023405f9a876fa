#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

// A team's lineup on its row: `ui/slg/slgTeam/companion.xml` and `talisman.xml` show one place each. Places
// count from 1.

/// Nobody has stamina to lose where it isn't asked for.
void showTeamPosition(engine::Widget& cell, int team, int position, bool needsStamina);
void showTeamSlot(engine::Widget& cell, int team, int slot);

/// Who stands there; null for nobody.
AttendantPtr getTeamCompanion(int team, int position);
/// The companion's card, also where it stands in no team.
void showTeamCompanion(engine::Widget& cell, const AttendantData& companion);
void showTeamTalisman(engine::Widget& cell, std::int64_t talisman);
/// It grows back by itself.
void showStamina(engine::Widget& cell, const AttendantData& companion, bool needsStamina);
