#include "ui/slg/SlgBaseCom.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldAreaConfig.h"
#include "config/WorldMonsterConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "types/SystemFuncType.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/UIManager.h"
#include "ui/slg/SlgMapCom.h"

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

// --- treasures ---

/// What follows the answer to a step of the hunt.
void SlgBaseCom::goOnHunting(const Reply& reply) {
  constexpr int kHasFound = 1;
  const auto operation = reply.sent[0].toInt();
  if (operation == E_TREASURE_OPT::GIVE_UP) setLastUseTreasureGuideTime(0);
  if (operation == E_TREASURE_OPT::QUERY && getTreasureData().state == kHasFound) reqTreasureMapEvent(0);
}

void SlgBaseCom::reqUseTreasureMapId(int tool) {
  if (isInfindTreasure()) return Game->tipMsg(stringCfgCom.content("slg_treasure_tips14"));
  const bool isBetter = tool == TREASURE_MAP_ITEM.front();
  reqTreasureMapOp(isBetter ? E_TREASURE_OPT::HIGH_MAP : E_TREASURE_OPT::LOW_MAP,
                   {this, [this](const Value&) { showTreasureGuide(); }});
}

void SlgBaseCom::showTreasureGuide() {
  const engine::Callback show{this, [] { Game->notify(GlobalEvent::OPEN_TREASURE_GUIDE); }};
  if (Game->slgMapCom->isInSlgMap()) {
    Game->uiManager->closeAllView();
    show();
  } else {
    Game->slgMapCom->openSlgMap();
  }
  Game->tipMsg(stringCfgCom.content("slg_treasure_tips16"));
}

void SlgBaseCom::readFind(const Value& data) {
  constexpr int kHasDug = 4;
  readEvent(data);
  const auto [event, subject] = getTreasureEventData();
  if (data["op"] == kHasDug) onTreasureEventTrigger(event, subject);
}

void SlgBaseCom::onTreasureEventTrigger(int event, int subject) {
  constexpr int kCount = 10;
  constexpr double kUntilTold = 1;
  if (event == 0) return;
  const auto tellLater = [this](const std::string& text) {
    const auto tell = [this, text] {
      Game->tinyCom->showModalDialog({.content = text, .callback2 = {this, [] {}}});
    };
    treasureTold_ = engine::realTimeScheduler().after(kUntilTold, {this, tell});
    forgetEvent();
  };
  const std::string& area = WorldAreaConfig.sName(getSelfAreaId());
  switch (TreasureMapEventConfig.type(event)) {
    case TREASURE_EVENT_TYPE::CHOICE_QUES2:
    case TREASURE_EVENT_TYPE::CHOICE_QUES3:
      return openTreasureEventUI(static_cast<int>(TreasureMapEventConfig.type(event)), subject);
    case TREASURE_EVENT_TYPE::KILL_MON:
      return openTreasureMon(subject);
    case TREASURE_EVENT_TYPE::STEAL_MON:
      return tellLater(
          stringCfgCom.contentfmt("slg_treasure_tips4", kCount, WorldMonsterConfig.name(subject), area));
    case TREASURE_EVENT_TYPE::DROP_BOX:
      return tellLater(stringCfgCom.contentfmt("slg_treasure_tips5", kCount, area));
    default:
      return;
  }
}

/// Some are free each day.
void SlgBaseCom::askToOpenBox(int pos) {
  const auto ask = [this, pos](const Value&) {
    const std::int64_t free = SystemParamConfig.value(183).toInt() - getTreasureBosTime();
    const auto prices = triplesOf(SystemParamConfig.value(184));
    const std::string question = free > 0 || prices.empty()
                                     ? stringCfgCom.contentfmt("slg_treasure_tips8", free)
                                     : stringCfgCom.contentfmt("slg_treasure_tips9", prices.front().amount,
                                                               Game->attrCom->getName(prices.front()));
    askFirst(question, {this, [this, pos] { reqMapTreasureBox(pos); }});
  };
  reqMapTreasureBox(0, opening(ask));
}
