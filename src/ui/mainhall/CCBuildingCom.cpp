/*
 * Keeps the state of the home city as the server tells it and answers questions about it for the
 * screens. A whole-city reply replaces everything, while pushes renew single parts such as a
 * queue, the stock or the shield. Values that move with time, such as stored output and
 * prosperity, aren't counted up here but worked out from the last server data and the current time
 * whenever they are asked for. Upgrades of buildings and technologies share the same code, which
 * takes a kind and picks the queue by it. Requests check the reply for a refusal first, and then
 * tell listeners through events.
 */
#include "ui/mainhall/CCBuildingCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "config/RecoverConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/common/ComTipUI.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule ccBuildingComModule("ui.mainhall.CCBuildingCom", &GameClass::ccBuildingCom);

namespace {

// What the shared upgrade code needs to know of a queue, so that it has no branches for buildings
// or technologies: the commands to send, the VIP places and the events to raise. `push` is also
// sent as a request, when update() finds the queue outdated.
const UpgradeQueue::Kind kBuildings{.id = E_UPGRADE_KIND::BUILDING,
                                    .push = Cmd::building_queue,
                                    .request = Cmd::upgrade_building,
                                    .tools = 104,
                                    .vipPlaces = 3,
                                    .freeTime = &SlgParams::build_free,
                                    .changed = GlobalEvent::ON_BUILDING_UPGRADE_OPT,
                                    .raised = GlobalEvent::ON_BUILDING_UPGRADE};
const UpgradeQueue::Kind kTechnologies{.id = E_UPGRADE_KIND::TECH,
                                       .push = Cmd::tech_queue,
                                       .request = Cmd::upgrade_tech,
                                       .tools = 105,
                                       .vipPlaces = 4,
                                       .freeTime = &SlgParams::tech_free,
                                       .changed = GlobalEvent::ON_TECH_UPGRADE_OPT,
                                       .raised = GlobalEvent::ON_TECH_UPGRADE};

/// The building's menu opens for the argument of the jump, or always for the same one.
SystemKind toBuilding(int building) {
  // Game is looked up when the entry is opened, not when the table is built; only the building's
  // number is captured.
  return {.openFor = [building](int argument) { Game->ccBuildingCom->jumpToBuilding(building, argument); }};
}
// The caller's argument is dropped here. The two entries below that use this share the place
// DONGFU and differ only in the number, 3 or 2, which openBuilding() hands on as the guide.
SystemKind toBuilding(int building, int always) {
  return {.open = [=](int) { Game->ccBuildingCom->jumpToBuilding(building, always); }};
}
// `waiting` is a plain function pointer, so a lambda given here must not capture anything. The
// count depends on player attributes, hence the command that makes it change.
SystemKind toArena(std::int64_t (*waiting)()) {
  return {.open = [](int page) { Game->ccBuildingCom->jumpToBuilding(E_BUILDING::DOUFATAI, page); },
          .waiting = waiting,
          .waitingChangesOn = {Cmd::update_player_attr}};
}

const SystemEntry ccBuildingComSystems[] = {
    {E_SYSTEM_TYPE::BOW, toArena(BowDB::getBowRedNum)},
    {E_SYSTEM_TYPE::BOW_SS, toArena(BowDB::getBowSsRedNum)},
    {E_SYSTEM_TYPE::LING_SHAN, toArena([] { return std::int64_t{Game->lingshanCom->GetRedNum()}; })},
    {E_SYSTEM_TYPE::SLG_BUILDING_TIEJIANGPU, toBuilding(E_BUILDING::DONGFU, 3)},
    {E_SYSTEM_TYPE::SLG_BUILDING_CANGKU, toBuilding(E_BUILDING::DONGFU, 2)},
    {E_SYSTEM_TYPE::TREE, toBuilding(E_BUILDING::GUSHU)},
    {E_SYSTEM_TYPE::SLG_BUILDING_DONGFU, toBuilding(E_BUILDING::DONGFU)},
    {E_SYSTEM_TYPE::SLG_BUILDING_ZIJING, toBuilding(E_BUILDING::ZIKUANG)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XIANCAO, toBuilding(E_BUILDING::XIANCAO)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XIANQUAN, toBuilding(E_BUILDING::XIANQUAN)},
    {E_SYSTEM_TYPE::SLG_BUILDING_SHUZHUO, toBuilding(E_BUILDING::TARNPOMELI)},
    {E_SYSTEM_TYPE::SLG_BUILDING_FUZHOUSHU, toBuilding(E_BUILDING::PEN)},
    {E_SYSTEM_TYPE::SLG_BUILDING_XINALINGSHU, toBuilding(E_BUILDING::BOOK)},
    {E_SYSTEM_TYPE::SLG_BUILDING_TPM_OPT, toBuilding(E_BUILDING::TARNPOMELI)},
    {E_SYSTEM_TYPE::SLG_BUILDING_JULINGTAI, toBuilding(E_BUILDING::JULINGTAI)},
};

}  // namespace

// Each push reads only the part of the city it carries and leaves the rest as it is; a full reset
// happens only with the reply to building_info.
CCBuildingCom::CCBuildingCom() : buildingQueue_(kBuildings), techQueue_(kTechnologies) {
  const auto announce = [](const char* event) { return [event] { Game->dispatchCustomEvent(event); }; };
  commands({{Cmd::building_info, {[this](const Reply& reply) { readCity(reply.data); }, callback()}}});
  pushes({
      {Cmd::prosperity, {[this](const Reply& push) { readProsperity(push.data); }}},
      {Cmd::resources, {[this](const Reply& push) { updateStock(push.data["resource"]); }}},
      {Cmd::building_queue,
       {[this](const Reply& push) {
          // The queue and the buildings come in one push. It can bring a new level before the
          // reply to the upgrade request does, and onUpgrade() relies on that when it compares
          // levels.
          buildingQueue_.read(push.data["upgrade_queue"]);
          readBuildings(push.data["building"]);
        },
        announce(GlobalEvent::ON_BUILDING_UPDATE), announce(GlobalEvent::ON_BUILDING_QUEUE_UPDATE)}},
      {Cmd::tech_queue,
       {[this](const Reply& push) {
          techQueue_.read(push.data["tech_queue"]);
          readTechnologies(push.data["tech_info"]);
        },
        announce(GlobalEvent::ON_TECH_QUEUE_UPDATE)}},
      {Cmd::soldiers, {[this](const Reply& push) { soldierNum_ = push.data["soldier_num"].toInt(); }}},
      {Cmd::city_shield, {[this](const Reply& push) { safeTime_ = push.data["safe_time"].toReal(); }}},
  });
  // Drives update(). Without it an outdated queue would not be asked for again, and growing output
  // would not be announced.
  scheduleUpdate(1);
}

void CCBuildingCom::clear() {
  clearBuildings();
  clearStock();
  buildingQueue_.clear();
  techQueue_.clear();
  outputs_.clear();
  prosperity_ = {};
  safeTime_ = 0;
  soldierNum_ = 0;
  // The delayed messages belong to the state that is being dropped, so they must not appear
  // afterwards.
  soldiersTold_.stop();
  shieldTold_.stop();
}

void CCBuildingCom::readCity(const Value& city) {
  // Starts from nothing, so that buildings, jobs or remembered outputs that the reply no longer
  // has can't survive from before.
  clear();
  readTechnologies(city["tech_info"]);
  readBuildings(city["building"]);
  fillStock(city["resource"]);
  buildingQueue_.read(city["upgrade_queue"]);
  techQueue_.read(city["tech_queue"]);
  Game->ccJuLingTaiCom->setGridInfo(city["conveger"]);
  readProsperity(city);
  safeTime_ = city["safe_time"].toReal();
  soldierNum_ = city["soldier_num"].toInt();
  // The events come last, so that listeners who ask back find the whole city read and not half of
  // it.
  Game->dispatchCustomEvent(GlobalEvent::ON_BUILDING_UPDATE);
  Game->dispatchCustomEvent(GlobalEvent::ON_RESOURCES_UPDATE);
}

void CCBuildingCom::readProsperity(const Value& data) {
  // The same keys stand at the top of the whole-city reply and in the prosperity push, so one
  // reader serves both.
  prosperity_ = {.total = data["ttl_prosperity"].toInt(),
                 .lost = data["reduce_prosperity"].toInt(),
                 .since = data["last_recover_time"].toReal()};
}

void CCBuildingCom::update(double) {
  for (UpgradeQueue* queue : {&buildingQueue_, &techQueue_}) {
    if (queue->isOutdated()) request(queue->kind().push, {0});
  }
  for (const auto& [id, building] : getBuildings()) {
    // Output grows without any message from the server, so it is calculated anew and compared with
    // what listeners were last told. The exchange stores the new value and returns the old one in
    // one step. A building seen for the first time compares with 0: with 5 stored it is announced,
    // with 0 it stays silent.
    const std::int64_t stored = getBuildingOutput(id).stored;
    if (std::exchange(outputs_[id], stored) == stored) continue;
    Game->dispatchCustomEvent(GlobalEvent::ON_BUILDING_OUTPUT_CHANGE,
                              Value::record({{"id", id}, {"val", stored}}));
  }
}

// --- the queues ---

const UpgradeQueue& CCBuildingCom::getQueue(int kind) const {
  // Whatever isn't BUILDING counts as technology, so a wrong kind isn't noticed here.
  return kind == E_UPGRADE_KIND::BUILDING ? buildingQueue_ : techQueue_;
}

// A running job wins over waiting ones wherever it stands in the queue. With jobs A and B waiting
// and C running in the same tree the result is C; without C it is A, the first that waits.
UpgradeJob CCBuildingCom::getTechJob(int tree) const {
  UpgradeJob found;
  for (const UpgradeJob& job : techQueue_.getJobs()) {
    // A job knows only its technology's id; the tree is found through the row of the current
    // level.
    if (SlgTechLvConfig.type(getTechData(job.id).getLvid()) != tree) continue;
    if (!job.isWaiting()) return job;
    // Id 0 marks that nothing has been found yet, so later waiting jobs don't replace the first.
    if (found.id == 0) found = job;
  }
  return found;
}

int CCBuildingCom::getLevel(int kind, int id) const {
  return kind == E_UPGRADE_KIND::BUILDING ? getBuildingLv(id) : getTechData(id).lv;
}

void CCBuildingCom::reqUpgrade(int kind, int id, int operation, const std::vector<Triple>& costs) {
  // The payload is a flat list: id, operation, number of costs, then three values for each cost.
  // Two costs thus make 3 + 2 × 3 = 9 values, and the count tells where the list ends.
  Value::List payload{id, operation, costs.size()};
  for (const Triple& cost : costs) {
    // Amounts go out as whole numbers; a fraction is cut off.
    payload.insert(payload.end(), {cost.type, cost.id, static_cast<std::int64_t>(cost.amount)});
  }
  // The level is noted while the request is being made, not when the reply comes, because by then
  // it may already have risen.
  const auto onReply = [=, this, before = getLevel(kind, id)](const Value& reply) {
    if (!isRefused(reply)) onUpgrade(kind, id, operation, before);
  };
  request(getQueue(kind).kind().request, std::move(payload), {this, onReply});
}

/// A new level has arrived before the reply.
void CCBuildingCom::onUpgrade(int kind, int id, int operation, int levelBefore) {
  const UpgradeQueue::Kind& queue = getQueue(kind).kind();
  const Value info = Value::record({{"id", id}, {"opt", operation}});
  Game->notify(queue.request, info);
  Game->dispatchCustomEvent(queue.changed, info);
  // The operation doesn't tell whether a level was gained, so the levels decide. If it was 4 and
  // is now 5, the rise is announced and its gains are shown; if it's still 4, as after merely
  // joining the queue, only the change above is told.
  if (getLevel(kind, id) > levelBefore) {
    Game->dispatchCustomEvent(queue.raised, info);
    Game->gameSystemCom->onSystemStateUpdate(info);
    openBuildingTechUpTips(kind, id);
    const bool isCastle = kind == E_UPGRADE_KIND::BUILDING && getBuildingType(id) == E_BUILDING_TYPE::DONGFU;
    if (isCastle) sdk_util::extDataSend(SDK_ExtDataType::UpgradeRole);
  } else if (operation == E_BUILDING_OPT::SPEED_UP) {
    // The job was shortened but has not ended, so the player gets a short message instead of the
    // screen for a new level.
    Game->tipMsg(stringCfgCom.content("slg_building_upgrade12"));
  }
}

void CCBuildingCom::startUpgrade(int kind, int id) {
  const UpgradeQueue& queue = getQueue(kind);
  const auto start = [=, this] { reqUpgrade(kind, id, E_BUILDING_OPT::UPGRADE); };
  // The first job isn't counted as a used place: three jobs give 2, one gives 0, and an empty
  // queue gives -1. The size has to be signed for this, or the empty queue would wrap round to a
  // huge number.
  Game->tinyCom->openBuyTimesByVipPrvge(
      E_VIP_PRVGE_TYPE::SLG_PRV, queue.kind().vipPlaces, std::ssize(queue.getJobs()) - 1,
      engine::Callback{this, start},
      {stringCfgCom.content("slg_building_tips"), {}, stringCfgCom.content("slg_building_tips1")});
}

void CCBuildingCom::cancelUpgrade(int kind, int id) {
  // Tells whether the question still makes sense, measured against the level at the time of
  // asking. It fails once the level has changed, the job has left the queue or its time has run
  // out. A job that still waits passes too, since it can be cancelled as well.
  const auto isRunning = [=, this, level = getLevel(kind, id)] {
    const UpgradeQueue& queue = getQueue(kind);
    const int state = queue.getState(id);
    const bool isOver = state == E_BUILDING_STATE::PROCESSING && queue.getTime(id).left <= 0;
    return getLevel(kind, id) == level && state != E_BUILDING_STATE::IDLE && !isOver;
  };
  ask(this, {.holds = isRunning,
             .text = [] { return stringCfgCom.content("slg_building_upgrade6"); },
             .send = [=, this] { reqUpgrade(kind, id, E_BUILDING_OPT::CANCEL); },
             .command = getQueue(kind).kind().request});
}

void CCBuildingCom::hurryUpgrade(int kind, int id) {
  const UpgradeQueue& queue = getQueue(kind);
  // Waiting and missing jobs have nothing to hurry. Of the three ways below, the ended job comes
  // first, so it is finished even where it would also count as free to complete.
  if (queue.getState(id) != E_BUILDING_STATE::PROCESSING) return;
  if (queue.getTime(id).left <= 0) {
    reqUpgrade(kind, id, E_BUILDING_OPT::FINISH);
  } else if (queue.isFreeToComplete(id)) {
    reqUpgrade(kind, id, E_BUILDING_OPT::SPEED_UP);
  } else {
    openBuildingSpeedUpView(kind, id);
  }
}

// --- output ---

double CCBuildingCom::getBuildingOutputSpeed(int resource) const {
  const auto& factors = Game->slgCom->getParams().res_per_hour;
  const auto found = factors.find(resource);
  // A resource without a factor keeps its plain speed, as if multiplied by 1.
  return found == factors.end() ? 1 : found->second;
}

CityOutput CCBuildingCom::getBuildingOutput(int building) const {
  if (!isProducing(getBuildingType(building))) return {};
  const BuildingData data = getBuildingData(building);
  // Starts from the store that the server last reported and adds nothing to it, so asking
  // repeatedly is harmless. Speed factor, prosperity and the current time all enter into the
  // result.
  return calcCityOutput(data.getLvid(), data.store, getBuildingOutputSpeed(getOutputResource(building)),
                        prosperity_, TimeUtil->getCurTimeStamp());
}

int CCBuildingCom::getOutputResource(int building) const {
  const auto& output = getBuildingLimit(building, E_BUILDING_LIMIT_TYPE::OUTPUT);
  // Only the first output entry counts; a building is taken to make one resource.
  return output.empty() ? 0 : output.front().id;
}

std::int64_t CCBuildingCom::getBuildingTypeOutput(int type) const {
  std::int64_t sum = 0;
  for (const auto& [id, building] : getBuildings()) {
    if (getBuildingType(id) == type) sum += getBuildingOutput(id).stored;
  }
  return sum;
}

bool CCBuildingCom::isBuildingCanCollect(int building) const {
  const CityOutput output = getBuildingOutput(building);
  // Multiplying avoids the rounding of a division. With a most of 100, 34 is enough since 102 >=
  // 100, but 33 isn't since 99 < 100. Without the check for a most above 0, an empty building that
  // can hold nothing would pass, as 0 >= 0.
  return isUnlocked(building) && output.most > 0 && output.stored * 3 >= output.most;
}

bool CCBuildingCom::checkBuildingResCanBeCollect(int building) const {
  return !isResFull(getOutputResource(building));
}

double CCBuildingCom::getResOutPutSpeed(int resource) const {
  double sum = 0;
  for (const auto& [id, building] : getBuildings()) {
    const auto& output = getBuildingLimit(id, E_BUILDING_LIMIT_TYPE::OUTPUT);
    if (!output.empty() && output.front().id == resource) sum += output.front().amount;
  }
  // The summed buildings make the same resource, so one factor serves for all: 100 and 150 with a
  // factor of 1.2 give 300. Neither prosperity nor full stores are considered here, unlike in
  // getBuildingOutput().
  return sum * getBuildingOutputSpeed(resource);
}

void CCBuildingCom::reqCollect(int building, bool ofAll) {
  const int type = getBuildingType(building);
  const Value info = Value::record({{"type", type}, {"id", building}, {"opt", E_BUILDING_OPT::COLLECT}});
  const auto onReply = [info](const Value& reply) {
    if (isRefused(reply)) return;
    Game->notify(Cmd::collect_output, info);
    Game->dispatchCustomEvent(GlobalEvent::ON_BUILDING_COLLECT, info);
  };
  // Buildings are addressed by type and the last digit of their id, so 1012 is sent as 2. A 0
  // means all of the type, so a single building needs a last digit from 1 to 9. Listeners still
  // get the full id in `info`.
  request(Cmd::collect_output, {type, ofAll ? 0 : building % 10}, {this, onReply});
}

std::vector<Triple> CCBuildingCom::getCanBeRobRes() const {
  std::vector<Triple> open;
  const int warehouse = getFirstBuildingId(E_BUILDING_TYPE::CANGKU);
  // The warehouse's entries decide which resources appear at all; one without an entry is missing
  // from the result.
  for (const Triple& hidden : getBuildingLimit(warehouse, E_BUILDING_LIMIT_TYPE::PROTECT_NUM)) {
    // Stock above the capacity is left out. With 1200 in stock, a capacity of 1000 and 300 hidden,
    // 700 remain open. With only 200 in stock the difference would be -100, which the lower bound
    // turns into 0.
    const auto stored = static_cast<double>(std::min(getResourceNum(hidden.id), getResCapacity(hidden.id)));
    const auto safe = static_cast<double>(
        getHiddenStock(static_cast<std::int64_t>(hidden.amount), Game->playerDB->getVip()));
    open.push_back({E_ROLE_ATTR_TYPE::RESOURCE, hidden.id, std::max(stored - safe, 0.0)});
  }
  return open;
}

// --- what a place in the home view opens ---

void CCBuildingCom::openBuilding(int place, int argument) {
  const auto& ids = HomeViewConfig.sub_buildings(place);
  if (place == E_BUILDING::PEN || place == E_BUILDING::BOOK) {
    // The argument packs two numbers: 1203 means technology 12 at level 3. A 0 gives 0 and 0,
    // which points at nothing. The level has two digits, so it can't go beyond 99.
    openTechTreePanel(place == E_BUILDING::PEN ? 1 : 2, argument / 100, argument % 100);
  } else if (place == E_BUILDING::TARNPOMELI) {
    openFishOptPanel(argument);
  } else if (place == E_BUILDING::JULINGTAI) {
    Game->ccJuLingTaiCom->openJuLingTaiOpt(argument);
  } else if (!ids.empty()) {
    // A place with buildings begins with its first one, and the argument becomes the guide. A
    // place without buildings that isn't handled above opens nothing.
    openLevelUpPanel(place, static_cast<int>(ids.front()), argument);
  }
}

// --- the castle ---

std::int64_t CCBuildingCom::getCurProsperity() const {
  return prosperity_.getCurrent(TimeUtil->getCurTimeStamp());
}

double CCBuildingCom::getProsperityNextRecoverFullTime() const {
  // Zero or negative once everything is back, which checkBuyLingqi() takes as nothing to buy.
  return prosperity_.getFullTime() - TimeUtil->getCurTimeStamp();
}

bool CCBuildingCom::isBuildingRuins() const { return prosperity_.isRuins(TimeUtil->getCurTimeStamp()); }

bool CCBuildingCom::isShowHpBar() const {
  constexpr int kFirstLevel = 3;
  return checkBuildingLv(E_BUILDING_TYPE::DONGFU, kFirstLevel);
}

// Buying takes two requests to the same command: 0 asks for the price, and 1 buys once the player
// has agreed to it.
void CCBuildingCom::checkBuyLingqi() {
  const auto onPrice = [this](const Value& price) {
    const std::int64_t missing = price["add_num"].toInt();
    if (isRefused(price)) return;
    // The server has the last word on what is missing. It may find nothing although the local
    // calculation above still did, and then no purchase is offered.
    if (missing == 0) return Game->tipMsg(stringCfgCom.content("slg_buy_prosperity1"));
    askFirst(stringCfgCom.contentfmt("slg_buy_prosperity2", price["cost_gold"].toInt(), missing),
             {this, [] { Game->slgCom->reqBuyProsperity(1); }});
  };
  if (getProsperityNextRecoverFullTime() <= 0) {
    Game->tipMsg(stringCfgCom.content("slg_buy_prosperity1"));
  } else {
    Game->slgCom->reqBuyProsperity(0, {this, onPrice});
  }
}

const std::vector<std::int64_t>& CCBuildingCom::getPowerManualConfig() const {
  const int castle = getFirstBuildingId(E_BUILDING_TYPE::DONGFU);
  return SlgBuildLvConfig.power_streng(getBuildingData(castle).getLvid());
}

// --- its shield ---

double CCBuildingCom::getSafeLeftTime() const { return safeTime_ - TimeUtil->getCurTimeStamp(); }

void CCBuildingCom::reqTurnSafe(int hours, const engine::Callback& done) {
  constexpr double kUntilShown = 0.5;
  const auto onReply = [this, done](const Value& reply) {
    if (isRefused(reply)) return;
    // The caller's callback runs at once, the event only after the delay. The timer is kept in a
    // member so that clear() can stop it. The new end of the shield isn't set here; it arrives
    // with the city_shield push.
    shieldTold_ = engine::realTimeScheduler().after(
        kUntilShown, {this, [] { Game->dispatchCustomEvent(GlobalEvent::ON_ADD_SAFE_TIME); }});
    done();
  };
  request(Cmd::shield_city, {hours}, {this, onReply});
}

std::int64_t CCBuildingCom::getMaxFatigue() const {
  return RecoverConfig.limit(E_ROLE_RECOVER_ATTR::FATIGUE);
}

std::int64_t CCBuildingCom::getFatigue() const {
  // The recovering value counts what strength is left, so fatigue is the distance to the limit: a
  // limit of 100 and a value of 70 mean a fatigue of 30.
  return getMaxFatigue() - Game->playerDB->getRoleRecoverValue(E_ROLE_RECOVER_ATTR::FATIGUE);
}

// --- soldiers ---

std::int64_t CCBuildingCom::getSoldierMaxNum() const { return Game->slgCom->getParams().soldier_max; }

int CCBuildingCom::getSoldierGrade() const { return Game->slgCom->getParams().soldier_lv; }

void CCBuildingCom::reqMakeSoldier(std::int64_t count) {
  constexpr double kUntilReady = 3;
  const auto tell = [this, count] {
    // The grade is read when the message appears, while the count is the one that was ordered.
    Game->tipMsg(stringCfgCom.contentfmt("slg_make_soldier_num", getSoldierGrade(), count));
  };
  const auto onReply = [this, count, tell](const Value& reply) {
    if (isRefused(reply)) return;
    Game->notify(Cmd::make_soldiers, count);
    Game->dispatchCustomEvent(GlobalEvent::ON_MAKE_SOLDIER, count);
    // Listeners learn of the order at once, but the player's message waits. The number of soldiers
    // isn't raised here; it changes with the soldiers push or a whole-city reply.
    soldiersTold_ = engine::realTimeScheduler().after(kUntilReady, {this, tell});
  };
  request(Cmd::make_soldiers, {count}, {this, onReply});
}

void CCBuildingCom::askToMakeSoldiers() {
  askFirst(stringCfgCom.content("slg_team_no_soldier"), {this, [this] { openMakeSoldierPanel(); }});
}

// Must not be called before the game has its component, since the pointer is dereferenced
// unchecked.
CCBuildingCom& city() { return *Game->ccBuildingCom; }
