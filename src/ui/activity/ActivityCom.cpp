#include "ui/activity/ActivityCom.h"

#include "GameClass.h"

static const GameModule entry("ui.activity.ActivityCom", &GameClass::actCom);
