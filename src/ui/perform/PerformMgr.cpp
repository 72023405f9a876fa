#include "ui/perform/PerformMgr.h"

#include "GameClass.h"

static const GameModule entry("ui.perform.PerformMgr", &GameClass::pfmMgr);
