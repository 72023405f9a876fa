#include "ui/theme/ThemeCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.theme.ThemeCom", &GameClass::themeCom);
