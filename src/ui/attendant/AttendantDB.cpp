#include "ui/attendant/AttendantDB.h"

#include "GameClass.h"

static const GameModule entry("ui.attendant.AttendantDB", &GameClass::attendantDB);
