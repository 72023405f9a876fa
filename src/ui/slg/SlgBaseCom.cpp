#include "ui/slg/SlgBaseCom.h"

#include <utility>

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.slg.SlgBaseCom", &GameClass::slgCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::SLG_CAVE_MAIN, {.open = [](int page) { Game->slgCom->openContestMainUi(page); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_1, {.open = [](int) { Game->slgCom->openContestMainUi(1); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_2, {.open = [](int) { Game->slgCom->openContestMainUi(2); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_3, {.open = [](int) { Game->slgCom->openContestMainUi(3); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_4, {.open = [](int) { Game->slgCom->openContestMainUi(4); }}},
};

SlgBaseCom::SlgBaseCom() {
  pushes({{31025, {[this](const Reply& reply) { readParams(reply.data); }, notify()}}});
}

void SlgBaseCom::readParams(const engine::Value& data) {
  const SlgParams before = std::exchange(params_, {.equip_limit = data["equip_limit"].toInt<int>(),
                                                   .soldier_lv = data["soldier_lv"].toInt<int>(),
                                                   .att_renew = data["att_renew"].toInt<int>(),
                                                   .soldier_max = data["soldier_max"].toInt()});
  if (params_.equip_limit != before.equip_limit) {
    Game->dispatchCustomEvent(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE);
  }
  if (params_.soldier_max != before.soldier_max) {
    Game->dispatchCustomEvent(GlobalEvent::ON_SOLDIER_MAX_CHANGE, params_.soldier_max);
  }
}
