#include "ui/activity/ActivityCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.activity.ActivityCom", &GameClass::actCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::ACTIVITY, {.open = [](int) { Game->actCom->openActView(); }}},
    {E_SYSTEM_TYPE::WELFARE, {.open = [](int) { Game->actCom->openWelfareView(); }}},
    {E_SYSTEM_TYPE::GO_TO_ACT, {.open = [](int page) { Game->actCom->openActById(page); }}},
    {E_SYSTEM_TYPE::LOTTERY_ACT, {.open = [](int) { Game->actCom->openLotteryView(); }}},
    {E_SYSTEM_TYPE::SIGN_IN, {.open = [](int) { Game->actCom->openSignInView(); }}},
    {E_SYSTEM_TYPE::LV_TEHUI, {.open = [](int) { Game->actCom->openRmbRcgView(); }}},
};
