#include "ui/activity/ActivityCom.h"

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"

static const GameModule gameModule("ui.activity.ActivityCom", &GameClass::actCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::ACTIVITY, {.open = [](int) { Game->actCom->openActView(); }}},
    {E_SYSTEM_TYPE::WELFARE, {.open = [](int) { Game->actCom->openWelfareView(); }}},
    {E_SYSTEM_TYPE::GO_TO_ACT, {.open = [](int page) { Game->actCom->openActById(page); }}},
    {E_SYSTEM_TYPE::LOTTERY_ACT, {.open = [](int) { Game->actCom->openLotteryView(); }}},
    {E_SYSTEM_TYPE::SIGN_IN, {.open = [](int) { Game->actCom->openSignInView(); }}},
    {E_SYSTEM_TYPE::LV_TEHUI, {.open = [](int) { Game->actCom->openRmbRcgView(); }}},
};

ActivityCom::ActivityCom() {
  const auto tell = [this] {
    Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
    refreshView();
  };
  commands({{21052, {[this] { refreshView(); }, callback()}}});
  pushes({
      {21050, {[this](const Reply& push) { _DB.setActLst(push.data["info"]); }, tell}},
      {21051, {[this](const Reply& push) { _DB.updateActLst(push.data["info"]); }, tell}},
  });
}

void ActivityCom::c2sGetReward(int content, Done done) {
  const std::int64_t vip = ActivityContentConfig.vip(content);
  if (Game->playerDB->getVip() < vip) {
    return Game->rcgCom->showRcgTips(stringCfgCom.contentfmt("vip_prvge_get", vip),
                                     stringCfgCom.content("vip_prvge_buy2"));
  }
  request(21052, {content, ""}, std::move(done));
}
