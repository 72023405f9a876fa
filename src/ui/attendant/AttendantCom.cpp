#include "ui/attendant/AttendantCom.h"

#include "GameClass.h"

static const GameModule entry("ui.attendant.AttendantCom", &GameClass::attendantCom);
