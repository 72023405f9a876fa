#include "ui/league/LeagueCom.h"

#include "GameClass.h"

static const GameModule entry("ui.league.LeagueCom", &GameClass::leagueCom);
