#include "ui/common/UIManager.h"

#include "GameClass.h"

static const GameModule entry("ui.common.UIManager", &GameClass::uiManager);
