#include "ui/deploy/DeployCom.h"

#include "GameClass.h"

static const GameModule entry("ui.deploy.DeployCom", &GameClass::deployCom);
