#include "lib/SubPkgHandler.h"

#include "GameClass.h"

static const GameModule entry("lib.SubPkgHandler", &GameClass::subPkgHandler);
