#include "ui/attendant/AttendantCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.attendant.AttendantCom", &GameClass::attendantCom);
