#include "ui/theme/ThemeCom.h"

#include "GameClass.h"

static const GameModule entry("ui.theme.ThemeCom", &GameClass::themeCom);
