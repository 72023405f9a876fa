#include "ui/attendant/AttendantCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.attendant.AttendantCom", &GameClass::attendantCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::ATTENDANT,
     {.open = [](int page) { Game->attendantCom->openAttendantUI(page); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::ATTENDANT_DETAIL,
     {.open = [](int page) { Game->attendantCom->openAttendantDetailOnMain(page); }, .closesOthers = true}},
};
