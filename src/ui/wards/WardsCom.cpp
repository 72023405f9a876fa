#include "ui/wards/WardsCom.h"

#include "GameClass.h"

static const GameModule entry("ui.wards.WardsCom", &GameClass::wardsCom);
