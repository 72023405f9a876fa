#include "ui/wards/WardsCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.wards.WardsCom", &GameClass::wardsCom);
