#include "ui/slg/SlgBaseCom.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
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
  commands({
      {12008, {toast("share_tips_2")}},
      {31140, {[this](const Reply& reply) { readBookmarks(reply.data["list"]); }, callback()}},
      {31141, {toast("slg_add_favorite")}},
      {31160, {[this](const Reply& reply) { goOnHunting(reply); }, unlessRefused(callback())}},
      {31161, {unlessRefused(callback())}},
      {31162, {[this](const Reply& reply) { readBoxesOpened(reply.data); }, unlessRefused(callback())}},
      {31302, {[this](const Reply& reply) { readPraise(reply.data); }, notify()}},
      {31322, {toast("common_buy_succ")}},
  });
  pushes({
      {31025, {[this](const Reply& reply) { readParams(reply.data); }, notify()}},
      {31107, {[this](const Reply& reply) { readKills(reply.data); }, notify()}},
      {31130, {[this] { reqTreasureBoxInfo(); }, notify()}},
      {31131, {[this](const Reply& reply) { readBox(reply.data); }, notify()}},
      {31142, {[this](const Reply& reply) { changeBookmarks(reply.data); }, notify()}},
      {31160, {[this](const Reply& reply) { readHunt(reply.data); }, notify()}},
      {31161, {[this](const Reply& reply) { readFind(reply.data); }, notify()}},
      {31221, {[this](const Reply& reply) { readSpecialSpots(reply.data); }, notify()}},
      {31300,
       {[this](const Reply& reply) {
          readContest(reply.data);
          Game->notify(GlobalEvent::SLG_CAVE_STATE_CHANGE);
        },
        notify()}},
      {31301, {notify()}},
      {31303, {[this](const Reply& reply) {
         readConquests(reply.data["fairy_land_info"]);
         Game->dispatchCustomEvent(GlobalEvent::SLG_CAVE_SHOW_CHANGE, reply.data);
       }}},
      {31321, {notify()}},
      {31350, {[this](const Reply& reply) { readMyCaves(reply.data); }, notify()}},
      {31351, {[this](const Reply& reply) { readMyCave(reply.data["fairy_land_player"]); }, notify()}},
  });
}

void SlgBaseCom::clear() {
  params_ = {};
  clearContest();
  clearTreasures();
  clearBookmarks();
  clearKills();
  treasureTold_.stop();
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

// --- the contest over the caves ---

void SlgBaseCom::openCaveConqueryShowUi() {
  const auto isTaken = [](const ContestCave& cave) { return !cave.conquerors.empty(); };
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SLG_MAP)) return;
  if (std::ranges::none_of(getConquests(), isTaken)) return;
  if (Game->localDB->getIntForKey("cave_show_round") == getCaveTurn()) return;
  NOT_BUILT();
}
