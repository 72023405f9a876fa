#include "ui/league/LeagueCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.league.LeagueCom", &GameClass::leagueCom);
