#include "ui/league/LeagueDB.h"

#include "GameClass.h"

static const GameModule entry("ui.league.LeagueDB", &GameClass::leagueDB);
