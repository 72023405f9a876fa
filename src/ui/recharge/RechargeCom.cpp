#include "ui/recharge/RechargeCom.h"

#include "GameClass.h"
#include "config/MsgConfig.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.recharge.RechargeCom", &GameClass::rcgCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::VIP, {.open = [](int page) { Game->rcgCom->openRcgView("vip", page); }}},
    {E_SYSTEM_TYPE::FIRST_CHARGE,
     {.open = [](int) { Game->rcgCom->openFrcgView(); },
      .waiting = [] { return Game->rcgCom->getRedNum() + (Game->rcgCom->getFRcgRed() ? 1 : 0); },
      .waitingChangesOn = {GlobalEvent::ON_RCG_SUCCESS}}},
    {E_SYSTEM_TYPE::RECHARGE, {.open = [](int) { Game->rcgCom->openRcgView(); }}},
    {E_SYSTEM_TYPE::MONTH_WEEK_CARD,
     {.open = [](int) { Game->rcgCom->openMonthWeekCard(); },
      .waiting = [] { return Game->rcgCom->getMonthCardRed() ? 1 : 0; },
      .waitingChangesOn = {GlobalEvent::ON_RCG_SUCCESS}}},
};

/// The player hears the reason, though nothing can be topped up yet.
void RechargeCom::showRcgTips(const std::string& content, const std::string& /*desc*/) {
  constexpr int kNotEnoughGold = 101;
  notBuilt(__PRETTY_FUNCTION__);
  Game->tipMsg(content.empty() ? MsgConfig.text(kNotEnoughGold) : content);
}
