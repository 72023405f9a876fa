#include "ui/slg/SlgBaseCom.h"

#include <utility>

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

using engine::Value;

static const GameModule gameModule("ui.slg.SlgBaseCom", &GameClass::slgCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::SLG_CAVE_MAIN, {.open = [](int page) { Game->slgCom->openContestMainUi(page); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_1, {.open = [](int) { Game->slgCom->openContestMainUi(1); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_2, {.open = [](int) { Game->slgCom->openContestMainUi(2); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_3, {.open = [](int) { Game->slgCom->openContestMainUi(3); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_4, {.open = [](int) { Game->slgCom->openContestMainUi(4); }}},
};

SlgBaseCom::SlgBaseCom() {
  pushes({{31025, {[this](const Reply& reply) { readParams(reply.data); }}}});
}

void SlgBaseCom::readParams(const Value& data) {
  // Sent in ten-thousandths of what is added.
  const auto factor = [](const Value& added) { return (added.toReal() + 10000) / 10000; };
  SlgParams read{.build_free = data["build_free"].toReal(),
                 .tech_free = data["tech_free"].toReal(),
                 .build_queue = data["build_queue"].toInt<int>(),
                 .tech_queue = data["tech_queue"].toInt<int>(),
                 .build_speed = 1 / factor(data["build_speed"]),
                 .tech_speed = 1 / factor(data["tech_speed"]),
                 .expedition_speed = 1 / factor(data["expedition_speed"]),
                 .loading = factor(data["loading"]),
                 .soldier_lv = data["soldier_lv"].toInt<int>(),
                 .soldier_max = data["soldier_max"].toInt(),
                 .equip_limit = data["equip_limit"].toInt<int>(),
                 .exp_min = data["exp_min"].toInt(),
                 .att_renew = data["att_renew"].toInt<int>()};
  for (const Value& speed : data["collect_speed"].items()) {
    const int id = speed["id"].toInt<int>();
    const std::pair silver(+E_ROLE_ATTR_TYPE::ASSETS, +E_CURRENCY_ATTR::SILVER);
    read.collect_speed[id == 0 ? silver : std::pair(+E_ROLE_ATTR_TYPE::RESOURCE, id)] =
        factor(speed["value"]);
  }
  for (const Value& output : data["res_per_hour"].items()) {
    read.res_per_hour[output["id"].toInt<int>()] = factor(output["value"]);
  }
  for (const Value& most : data["res_max"].items()) {
    read.res_max[most["id"].toInt<int>()] = most["value"].toInt();
  }

  const SlgParams before = std::exchange(params_, std::move(read));
  if (params_.equip_limit != before.equip_limit) {
    Game->dispatchCustomEvent(GlobalEvent::ON_EQUIP_MAX_LV_CHANGE);
  }
  if (params_.soldier_max != before.soldier_max) {
    Game->dispatchCustomEvent(GlobalEvent::ON_SOLDIER_MAX_CHANGE, params_.soldier_max);
    Game->notify(GlobalEvent::ON_SOLDIER_MAX_CHANGE);
  }
  Game->dispatchCustomEvent(GlobalEvent::ON_SLG_PARAMS_CHANGE);
}

double SlgBaseCom::calcCollectSpeed(const Triple& gathered) const {
  const auto found = params_.collect_speed.find({gathered.type, gathered.id});
  return found == params_.collect_speed.end() ? gathered.amount : gathered.amount * found->second;
}
