#include "ui/travel/TravelCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.travel.TravelCom", &GameClass::travelCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::WORLD, {.open = [](int) { Game->travelCom->openTravelUI(); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::TRAVEL, {.open = [](int) { Game->travelCom->openTravelUI(); }, .closesOthers = true}},
};
