#include "ui/activity/ActivityCom.h"

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/LotteryDrawConfig.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

static const GameModule gameModule("ui.activity.ActivityCom", &GameClass::actCom);

/// The things that a draw of the open lottery costs.
static std::int64_t countLotteryDraws() {
  const auto content = Game->actCom->getLotteryContenId();
  if (!content) return 0;
  const auto activity = ActivityContentConfig.activity_id(*content);
  return Game->toolDB->getToolNum(static_cast<int>(LotteryDrawConfig.cost_item_id(activity)));
}

static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::ACTIVITY,
     {.open = [](int) { Game->actCom->openActView(); },
      .waiting = [] { return Game->actCom->getActRedNum(); }}},
    {E_SYSTEM_TYPE::WELFARE,
     {.open = [](int) { Game->actCom->openWelfareView(); },
      .waiting = [] { return Game->actCom->getWelfareRedNum(); }}},
    {E_SYSTEM_TYPE::GO_TO_ACT, {.open = [](int page) { Game->actCom->openActById(page); }}},
    {E_SYSTEM_TYPE::LOTTERY_ACT,
     {.open = [](int) { Game->actCom->openLotteryView(); },
      .waiting = countLotteryDraws,
      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}}},
    {E_SYSTEM_TYPE::SIGN_IN,
     {.open = [](int) { Game->actCom->openSignInView(); },
      .waiting = [] { return Game->actCom->get7CanSubmitNum(); }}},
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
