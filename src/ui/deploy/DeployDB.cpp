#include "ui/deploy/DeployDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.deploy.DeployDB", &GameClass::deployDB);
