#pragma once

#include <cstdint>

#include "ui/slg/SlgMapCom.h"

// What the player does about his teams on the world map. Where it ends or costs something he is asked first.

/// Calls a team back from a mine, from a cave or on its way out. `tooLate` is a text of the language file.
void recallTeam(int team, const char* tooLate = nullptr);
/// Pays for a faster march. Caves take a while in any case, so nothing hurries the end of the way there. The
/// question can be silenced in each place of its own.
void hurryTeam(int team, const char* silencedAs = "linespeed1");
/// Fills it up with the city's soldiers.
void fillTeam(int team);
/// Calls the defence back from the castle that it helps.
void endHelpGiven();
/// Sends home the team of a player who helps.
void endHelpReceived(std::int64_t player);
/// Who defends the castle.
void openDefence();
/// Leaves all screens for a tile of the map.
void showOnMap(int pos, MapJump how = {});
