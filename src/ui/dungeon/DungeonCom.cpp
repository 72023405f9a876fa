/*
 * Sends the requests of the main and the hard dungeon, stores replies and pushes in `db_`, and
 * then tells the screens through `refreshView` and global events. The constructor binds the
 * commands to their handlers; `db_` is written before anything that reads it is told. Questions
 * about a stage of any dungeon are sorted by its type, and daily ones go on to `ddCom`. The tab
 * marks come from comparing the furthest open stages with those remembered from the check before.
 */
#include "ui/dungeon/DungeonCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/SystemParamConfig.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "rules/HardAttempts.h"
#include "types/BattleType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/BuyAttempts.h"
#include "ui/common/UIManager.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/task/TaskCom.h"
#include "ui/tool/ToolDB.h"
#include "ui/travel/TravelDB.h"

using engine::Value;

static const GameModule dungeonComModule("ui.dungeon.DungeonCom", &GameClass::dungeonCom);

/// A dungeon screen that is open comes to the top.
static void openDungeons(int) {
  if (Game->uiManager->closeTopViewUntilViewShow("CCDupView")) return;
  Game->dungeonCom->openDungeonView();
}

// `getRedNum` reads tools, tasks and player data as well as `db_`, so the mark has to be worked
// out again after more than the dungeon's own updates.
static const SystemEntry dungeonComSystems[] = {
    {E_SYSTEM_TYPE::DUP,
     {.open = openDungeons,
      .waiting = [] { return Game->dungeonCom->getRedNum(); },
      .waitingChangesOn = {GlobalEvent::on_dungeon_data_update, GlobalEvent::ON_TOOL_UPDATE,
                           GlobalEvent::GAME_PERSON_MODIFY_IMG}}},
    {E_SYSTEM_TYPE::DUP_HARD,
     {.openFor = [](int stage) { Game->dungeonCom->openDungeonView(DungeonCom::Hard, stage); },
      .closesOthers = true}},
    {E_SYSTEM_TYPE::MANUAL, {.open = [](int) { Game->dungeonCom->openPowerManualView(); }}},
    {E_SYSTEM_TYPE::POWER_MANUAL, {.open = [](int page) { Game->dungeonCom->openPowerManualView(page); }}},
};

// Where a command has several handlers, the one that changes `db_` is listed first, then the view
// and the caller's callback, which rely on the new state. The stage comes from `reply.sent`, the
// request itself. For `hard_reset` the callback is wrapped in `unlessRefused`, so what should
// follow a purchase doesn't run when there was none.
DungeonCom::DungeonCom() {
  const auto refresh = [this] { refreshView(); };
  commands({
      {Cmd::dup_quick, {refresh, callback()}},
      {Cmd::dup_challenge, {[this](const Reply& reply) { onChallenged(reply); }, callback()}},
      {Cmd::dup_idle_award, {refresh, callback()}},
      {Cmd::hard_reset,
       {[this](const Reply& reply) { db_.refreshHardDupTimes(reply.sent["id"].toInt<int>()); },
        [this] { refreshView("HardDungeon"); }, unlessRefused(callback())}},
  });
  pushes({
      {Cmd::dup_info, {[this](const Reply& push) { onData(push.data); }}},
      {Cmd::dup_idle, {[this](const Reply& push) { db_.setOfflineHandupData(push.data); }}},
      {Cmd::hard_list,
       {[this](const Reply& push) { db_.setHardDupList(push.data["hard_dup_info"]); },
        [this] { refreshView("HardDungeon"); }}},
      {Cmd::hard_update, {[this](const Reply& push) {
         // An empty `hard_dup` must not get through: `refreshHardDup` appends a row for an id that
         // it doesn't find.
         if (push.data["hard_dup"].size() > 0) db_.refreshHardDup(push.data["hard_dup"]);
       }}},
      {Cmd::dup_losses, {[this](const Reply& push) { db_.setLoseNum(push.data["num"].toInt<int>()); }}},
  });
  // Hard stages also depend on `getCurDHId` of the player, so player data can open one without any
  // push for the dungeon.
  engine::events().listen(GlobalEvent::ON_GET_PLAYER_DATA, {this, [this](const Value&) { onLimitUpdate(); }});
}

void DungeonCom::clear() {
  db_.clear();
  // Without a remembered state the next `onLimitUpdate` only takes a new starting point. Otherwise
  // the next player's progress would be compared with this one's and set marks.
  openStages_.reset();
  normal_red_ = hard_red_ = false;
  dupIdFinishClose_ = -1;
}

void DungeonCom::onData(const Value& record) {
  // This has to come first: `onLimitUpdate` and the event's argument below read the new `beat_id`.
  db_.setData(record);
  Game->travelDB->checkShowLevelRed();
  onLimitUpdate();
  Game->dispatchCustomEvent(GlobalEvent::on_dungeon_data_update, db_.getBeatId());
  refreshView();
}

// --- fights ---

void DungeonCom::reqQuickFight(int stage, Done done) {
  if (stage == 0) stage = db_.getCurSectionId();
  // The battle module learns the stage before the request leaves, so that it is already known when
  // the answer arrives.
  Game->battleCom->setDungeonId(stage);
  request(Cmd::dup_quick, {stage}, std::move(done));
}

void DungeonCom::reqChallenge(int stage, const Value::List& helpers, Done done) {
  if (stage == 0) stage = db_.getSectionId();
  const std::string limit = getLimitStr(stage);
  // A closed stage ends here with a tip: nothing is sent, `battleCom` keeps its former stage, and
  // `done` isn't called.
  if (!limit.empty()) return Game->tipMsg(limit);
  Game->battleCom->setDungeonId(stage);
  request(Cmd::dup_challenge, {stage, helpers.size(), helpers}, std::move(done));
}

/// The battle itself comes as a push.
void DungeonCom::onChallenged(const Reply& reply) {
  if (reply.data["res"].toInt() != 1) return;
  const int stage = reply.sent["id"].toInt<int>();
  // The idle stage is set first because `appendBeatId` may dispatch `ON_DUP_PASS`, and its
  // listeners should find both values new. Winning an old stage again moves the idle stage but not
  // the progress.
  db_.setHandUpId(stage);
  db_.appendBeatId(stage);
  refreshView();
}

void DungeonCom::c2sPomeliSkinUpdate(int skin) {
  const auto onWorn = [this, skin] {
    Game->playerDB->setPomeliSkin(skin);
    refreshView();
  };
  Game->playerCom->reqExteriorChange(E_ROLE_SHAPE_TYPE::POMELI, skin, 1, engine::Callback{this, onWorn});
}

void DungeonCom::openChallenge(int stage) { Game->deployCom->openDeployUI({.dup_id = stage}); }

void DungeonCom::openSettleView() {
  // Runs after `c2sGetRewardData`, because `getOfflineReward` only holds what the last `dup_idle`
  // push brought. An empty list ends in a tip without a second request.
  const auto take = [this] {
    if (db_.getOfflineReward().empty()) return Game->tipMsg(stringCfgCom.content("dup_no_award"));
    c2sDrawOfflineReward(accepted([] { Game->tipMsg(stringCfgCom.content("dup_got_award")); }));
  };
  c2sGetRewardData(accepted(take));
}

// --- hard stages ---

static std::string lastHardDupKey() { return "default_hard_dup" + Game->playerDB->getPlayerUid().print(); }

// The key contains the player's uid, so several players on one device each keep their own last
// stage.
int DungeonCom::getDefaultHardDupId() const {
  return static_cast<int>(Game->localDB->getIntForKey(lastHardDupKey(), 0));
}

void DungeonCom::c2sChallengeHardDup(int stage, bool isSkipped, const Value::List& helpers) {
  // Saved before the request is sent, so the stage is remembered however the fight ends.
  Game->localDB->setIntForKey(lastHardDupKey(), stage);
  // The first argument is the reverse of `isSkipped`: 0 for a skipped battle, 1 for one that is
  // shown.
  request(Cmd::hard_challenge, {isSkipped ? 0 : 1, stage, helpers.size(), helpers});
}

/// None when a month card has ended that allowed more.
int DungeonCom::getRemainTimes(int stage) const {
  // With 3 attempts used and only 2 still allowed, the difference of -1 becomes 0.
  return std::max(getTotalTimes(stage) - db_.getHardDupTimes(stage), 0);
}

int DungeonCom::getTotalTimes(int stage) const {
  return getHardAttempts(stage, Game->rcgCom->isBoughtMonthCard());
}

void DungeonCom::buyHardAttempts(int stage, const engine::Callback& then) {
  constexpr int kPrices = 52;
  const auto ask = [this, stage](std::int64_t allowed, std::int64_t left, const Triple& price) {
    // The order has to fit the placeholders of the text: `left` goes before `allowed`, the reverse
    // of the lambda's parameters.
    return stringCfgCom.contentfmt("dup_reset_times_tips", price.amount, getTotalTimes(stage),
                                   Game->playerDB->getVip(), left, allowed);
  };
  // Sends the request only; the reply handler of `hard_reset` empties the count of used attempts,
  // and `then` follows.
  const auto buy = [this, stage, then] { request(Cmd::hard_reset, {stage}, then); };
  offerAttempt({.privilege = 5,
                .id = 1,
                .bought = [this, stage] { return db_.getResetTimes(stage); },
                .prices = triplesOf(SystemParamConfig.value(kPrices)),
                .ask = {this, ask},
                .buy = {this, buy}});
}

// --- stages of any dungeon ---

static bool isHard(int stage) { return DungeonConfig.type(stage) == BatDungeonType::HARD_DUNGEON; }
static bool isDaily(int stage) { return DungeonConfig.type(stage) == BatDungeonType::DAILY_DUNGEON; }

// A stage that is neither daily nor hard can't be swept, and `getCmRemainTimes` gives 0 for it.
bool DungeonCom::bCanWipeOut(int stage) const {
  return isDaily(stage) ? Game->ddCom->isPassDup(stage) : isHard(stage) && db_.isPassHardDup(stage);
}

int DungeonCom::getCmRemainTimes(int stage) const {
  if (isDaily(stage)) return Game->ddCom->getRemainTimesByDupId(stage);
  return isHard(stage) ? getRemainTimes(stage) : 0;
}

// A stage has one type, so at most one offer opens. For other types nothing happens and `then`
// isn't called. Daily attempts are bought for what the stage belongs to, not for the stage itself.
void DungeonCom::buyAttempts(int stage, const engine::Callback& then) {
  if (isDaily(stage)) Game->ddCom->openBuyLiudaoTimes(static_cast<int>(DungeonConfig.belong(stage)), then);
  if (isHard(stage)) buyHardAttempts(stage, then);
}

// --- marks ---

DungeonCom::OpenStages DungeonCom::findOpenStages() const {
  const int beaten = getMaxPassDupId();
  // With 12 beaten, `normal` is 13 if that stage has no limit text, and stays 12 while something
  // still blocks it.
  OpenStages open{.hard = DungeonDB::kNoHardDup,
                  .normal = getLimitStr(beaten + 1).empty() ? beaten : beaten + 1};
  // The first stage that meets both limits wins, so this relies on `getHardIds` naming the highest
  // first. If none does, `hard` stays `kNoHardDup`.
  for (const std::int64_t stage : DungeonConfig.getHardIds()) {
    const auto& row = *DungeonConfig.find(stage);
    if (row.dup_limit > beaten || row.dh_limit > Game->playerDB->getCurDHId()) continue;
    open.hard = static_cast<int>(stage);
    break;
  }
  return open;
}

/// What opens in the dungeon that the player doesn't look at marks its tab.
void DungeonCom::onLimitUpdate() {
  const OpenStages now = findOpenStages();
  // The new state is stored even when the method returns early, so the first call sets no marks. A
  // change that comes while neither dungeon is on screen sets none either, and isn't made up for
  // later.
  const auto before = std::exchange(openStages_, now);
  if (!before) return;
  const bool showsHard = isOpenOrCovered("HardDungeon");
  if (before->hard != now.hard && !showsHard && isOpenOrCovered("CCDupView")) setHardRed(true);
  if (before->normal != now.normal && showsHard) setNormalRed(true);
}

// The event carries no value, so the field has to be set before listeners ask for it. It is sent
// even if the mark stays the same.
void DungeonCom::setNormalRed(bool isShown) {
  normal_red_ = isShown;
  Game->dispatchCustomEvent(GlobalEvent::on_normal_dup_red);
}

void DungeonCom::setHardRed(bool isShown) {
  hard_red_ = isShown;
  Game->dispatchCustomEvent(GlobalEvent::on_hard_dup_red);
}

// The result is a flag, not a count: one reason is enough for 1. There may be no main task, hence
// the test before its state is read.
int DungeonCom::getRedNum() const {
  const auto task = Game->taskCom->getFrontMainTask();
  const bool isWaiting = Game->actCom->getDB().checkActiveContenCanSubmit(kAwardActivity) ||
                         db_.getQuickFightRed() || hasSkinNews() ||
                         (task && task->state == TaskState::CanSubmit);
  return isWaiting ? 1 : 0;
}

// Once the skin is active, an item left over no longer counts as news.
bool DungeonCom::canActivateSkin() {
  return !Game->playerDB->isSwinSkinAct() && Game->toolDB->isHaveTool(kSkinItem);
}

bool DungeonCom::hasSkinNews() { return canActivateSkin() || Game->playerDB->hasNewPomeliSkin(); }
