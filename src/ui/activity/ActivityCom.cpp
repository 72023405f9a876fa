#include "ui/activity/ActivityCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.activity.ActivityCom", &GameClass::actCom);
