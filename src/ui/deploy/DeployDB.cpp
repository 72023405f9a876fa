#include "ui/deploy/DeployDB.h"

#include "GameClass.h"

static const GameModule entry("ui.deploy.DeployDB", &GameClass::deployDB);
