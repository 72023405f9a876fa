#include "ui/deploy/DeployCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.deploy.DeployCom", &GameClass::deployCom);
