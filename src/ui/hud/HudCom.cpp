#include "ui/hud/HudCom.h"

#include "GameClass.h"
#include "ui/common/UIer.h"

static const GameModule entry("ui.hud.HudCom", &GameClass::hudCom);

void HudCom::hideHud() {
  if (UIer* const hud = getView("HudView")) hud->changeVisible(false);
}
