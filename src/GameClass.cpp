/*
 * Builds the game's modules from factories, holds them in the order of making and passes the
 * common hooks on to them. Registrations fill a table of factories by path; `require` looks a path
 * up there, makes the module and stores it in `moduleLst_`. `init` makes the frame modules and
 * then connects keys, background changes and the frame update, which drives the clock and watches
 * for midnight. `initGameModule` comes after it and adds the rest. Hooks walk the list from front
 * to back, while the destructor empties it from the back.
 */
#include "GameClass.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <map>

#include "Module.h"
#include "data/LoginCom.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "engine/widgets/Layouts.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIManager.h"
#include "util/Register.h"
#include "util/SdkCallbacks.h"

using engine::Value;

GameClass* Game = nullptr;

namespace {

// In the order of making: a constructor may use only the modules above it. Game modules that no constructor
// uses needn't stand here; they are made last.
constexpr const char* kFrameModules[] = {
    "data.LocalDB",
    "data.AttrCom",
    "data.NetworkManager",
    "ui.common.UIManager",
    "util.HttpCom",
    "util.RichTextUtil",
    "lib.ActionEx",
    "lib.ConnectHandler",
    "data.LoginDB",
    "data.LoginCom",
    "util.effect_utils.EffectManager",
    "ui.guide.GuideMgr",
    "ui.perform.PerformMgr",
    "data.TinyCom",
    "ui.marquee.MsgCom",
    "ui.debugger.DebugCom",
    "lib.SubPkgHandler",
};

// The order here is also the order in which hooks reach these modules. A path that nobody has
// registered costs only a log line.
constexpr const char* kGameModules[] = {
    "ui.role.PlayerCom",
    "ui.role.PlayerDB",
    "ui.guide.operate.OperateExecutor",
    "ui.activity.ActivityCom",
    "ui.recharge.RechargeCom",
    "ui.devilTown.DevilTownCom",
    "ui.roleCreator.RcCom",
    "ui.movie.MovieCom",
    "plateform.battle.models.BattleCom",
    "ui.dailyDungeon.DailyDungeonCom",
    "data.LogicCom",
    "ui.hud.HudCom",
    "ui.mainhall.HallCom",
    "ui.mainhall.CCBuildingCom",
    "ui.mainhall.CCJuLingTaiCom",
    "ui.dungeon.DungeonCom",
    "ui.smelt.SmeltCom",
    "ui.tool.toolCom",
    "ui.tool.toolDB",
    "ui.activity.DailySignCom",
    "data.GameSystemCom",
    "ui.common.ComponentRender",
    "ui.setting.SettingCom",
    "ui.role.CurrencyDB",
    "ui.chat.ChatCom",
    "ui.chat.ChatDB",
    "ui.chat.FriendCom",
    "ui.chat.FriendDB",
    "ui.travel.TravelCom",
    "ui.travel.TravelDB",
    "ui.bow.BowCom",
    "ui.bow.BowDB",
    "ui.mail.MailCom",
    "ui.mail.MailDB",
    "ui.attendant.AttendantCom",
    "ui.attendant.AttendantDB",
    "ui.wards.WardsCom",
    "ui.wards.WardsDB",
    "ui.wards.TavernCom",
    "ui.wards.TavernDB",
    "ui.deploy.DeployCom",
    "ui.deploy.DeployDB",
    "ui.rank.RankCom",
    "ui.rank.RankDB",
    "ui.shop.ShopCom",
    "ui.shop.ShopDB",
    "ui.league.LeagueCom",
    "ui.league.LeagueDB",
    "ui.league.leagueParty.LeaguePartyCom",
    "ui.league.leagueParty.LeaguePartyDB",
    "ui.boss.BossCom",
    "ui.boss.BossDB",
    "ui.timeActivity.TimeActivityCom",
    "ui.timeActivity.TimeActivityDB",
    "ui.interaction.InteractionCom",
    "ui.interaction.InteractionDB",
    "ui.talisman.TalismanCom",
    "ui.talisman.TalismanDB",
    "ui.sevenDay.SevenDayCom",
    "ui.sevenDay.SevenDayDB",
    "ui.ghostDup.GhostDupCom",
    "ui.ghostDup.GhostDupDB",
    "ui.monsterDup.MonsterDupCom",
    "ui.monsterDup.MonsterDupDB",
    "ui.monsterIIDup.MonsterIIDupCom",
    "ui.monsterIIDup.MonsterIIDupDB",
    "ui.task.TaskCom",
    "ui.task.TaskDB",
    "ui.equip.EquipCom",
    "ui.equip.EquipDB",
    "ui.zone.ZoneCom",
    "ui.forum.ForumCom",
    "ui.theme.ThemeCom",
    "ui.lingshan.LingShanCom",
    "ui.slg.SlgMapCom",
    "ui.slg.SlgBaseCom",
    "ui.championShip.CCChampionCom",
};

// The table is made at its first use, because static `GameModule` objects in other source files
// may register before this file's own statics exist. It is sorted by path, which settles the order
// of unlisted modules.
std::map<std::string, GameModule::Factory, std::less<>>& factories() {
  static std::map<std::string, GameModule::Factory, std::less<>> registered;
  return registered;
}

// Frame modules count too; otherwise `initGameModule` would make them a second time and replace
// those in use.
bool isListed(std::string_view path) {
  return std::ranges::count(kFrameModules, path) + std::ranges::count(kGameModules, path) > 0;
}

}  // namespace

// Only stores the factory, so it needs no `Game` yet; the module itself is made by `require`.
GameModule::GameModule(const char* path, Factory factory) {
  registerOnce(factories(), path, std::move(factory));
}

GameClass::GameClass() { Game = this; }

GameClass::~GameClass() {
  engine::director().end();
  while (!moduleLst_.empty()) moduleLst_.pop_back();  // the last first: it may use those before it
  // The clock is a member and dies after this body, so the global pointer to it is cleared here.
  // Modules are already gone by now and could still use both globals in their destructors.
  TimeUtil = nullptr;
  Game = nullptr;
}

// --- life ---

Module* GameClass::require(const std::string& path, const std::string& key) {
  const auto factory = factories().find(path);
  if (factory == factories().end()) {
    engine::printInfo("There is no module %s yet", path);
    return nullptr;
  }
  // The factory also points the member of `GameClass` at the new module, but only once its
  // constructor is through. It runs before the search below, so a constructor that calls `require`
  // itself can't spoil the iterator.
  Entry made{key.empty() ? path : key, factory->second(*this)};
  const auto old = std::find_if(moduleLst_.begin(), moduleLst_.end(),
                                [&](const Entry& entry) { return entry.key == made.key; });
  // Taken now, since the entry is moved away below. A replaced module keeps its place, and with it
  // its turn in the hooks.
  Module* module = made.module.get();
  if (old == moduleLst_.end()) {
    moduleLst_.push_back(std::move(made));
  } else {
    *old = std::move(made);
  }
  return module;
}

void GameClass::init() {
  if (initFlag_) {
    engine::printError("GameClass Init twice!!!");
    return;
  }
  initFlag_ = true;
  // Must come before the frame update is scheduled, which uses the clock made in here.
  initFrameModule();
  engine::events().listen(engine::EngineEvent::kKeyReleased,
                          {this, [this](const Value& key) { onKey(key.toText()); }});
  engine::events().listen(engine::EngineEvent::kBackground, engine::Callback(this, [this] { onBack(); }));
  engine::events().listen(engine::EngineEvent::kForeground, engine::Callback(this, [this] { onFore(); }));
  sdk_util::listenToPhone();
  engine::realTimeScheduler().every(0, {this, [this](double dt) { update(dt); }});
}

void GameClass::initFrameModule() {
  clock_ = std::make_unique<TimeEx>();
  // Set before the loop, so that module constructors can already ask for the time.
  TimeUtil = clock_.get();
  for (const char* path : kFrameModules) require(path);
  // A plain copy of the pointer: it is null until the loop has made the manager, and it doesn't
  // follow if that module is made anew.
  uiMgr = uiManager;
}

void GameClass::initGameModule() {
  for (const char* path : kGameModules) require(path);
  for (const auto& [path, factory] : factories()) {
    // Unlisted modules come last, sorted by path. Calling this method again replaces all game
    // modules with fresh ones.
    if (!isListed(path)) require(path);
  }
}

// --- hooks ---

/// Calls one after another, whatever a hook throws or changes.
template <class Hook>
void GameClass::forAllModules(Hook hook) {
  // The copy shares ownership, so a module that a hook replaces lives until the round is over, and
  // a list that grows doesn't upset the loop. Modules added meanwhile miss this round.
  const auto modules = moduleLst_;
  for (const Entry& entry : modules) engine::guarded([&] { hook(*entry.module); });
}

/// Screens close first: what they tell on their way out is forgotten with the rest.
void GameClass::resetData() {
  // Guarded by itself, so that a failing screen doesn't keep the modules from being cleared.
  engine::guarded([this] { uiManager->closeAllView(true); });
  forAllModules([](Module& module) { module.clear(); });
}

void GameClass::onDataReady() {
  forAllModules([](Module& module) { module.onDataReady(); });
}

void GameClass::onBeforeDawn() {
  forAllModules([](Module& module) { module.onBeforeDawn(); });
  // Sent after the modules' hooks, so listeners find them already prepared for the new day.
  dispatchCustomEvent(GlobalEvent::ON_BEFORE_DAWN);
}

void GameClass::onDisconnected(const std::string& host, int port) {
  dispatchCustomEvent("CMD_NET_EVENT",
                      Value::record({{"act", "c"}, {"net", host + ":" + std::to_string(port)}}));
  forAllModules([](Module& module) { module.onDisconnected(); });
}

// --- frames and events ---

void GameClass::update(double dt) {
  // First, because the check for midnight reads the time from this clock.
  TimeUtil->update(dt);
  handleBeforeDawn();
}

// Looks at the local hour every few seconds and calls `onBeforeDawn` when it goes from 23 to 0.
// The first look only stores the hour: a start at 0:30 triggers nothing.
void GameClass::handleBeforeDawn() {
  constexpr double kSampleStep = 2;
  const double stamp = TimeUtil->getCurTimeStamp();
  const bool isFirst = lastUpdateStamp_ == 0;
  // The absolute difference lets a clock that was set back count as well, instead of waiting until
  // the old stamp is passed.
  if (!isFirst && std::abs(stamp - lastUpdateStamp_) <= kSampleStep) return;
  const auto seconds = static_cast<std::time_t>(stamp);
  std::tm local{};
  localtime_r(&seconds, &local);
  lastUpdateStamp_ = stamp;
  // Stamp and hour are stored before the hooks run, so the same midnight isn't reported again at
  // the next look.
  const int hourBefore = std::exchange(lastHour_, local.tm_hour);
  if (!isFirst && hourBefore == 23 && local.tm_hour == 0) onBeforeDawn();
}

void GameClass::dispatchCustomEvent(std::string_view name, const Value& data) {
  engine::events().dispatch(name, data);
}

// The order matters: the connection goes first, then the login state changes, then the modules are
// cleared. Listeners of the closing event therefore meet starting values.
void GameClass::logOut() {
  netCom->cleanLibNetWork(true);
  loginCom->setLoginState(LoginState::Logout);
  resetData();
  dispatchCustomEvent(GlobalEvent::GAME_ON_LOGOUT_EVENT, Value::Record());
}

void GameClass::cacheAllClear() {
  engine::files().purgeCache();
  engine::pictures().removeAll();
  engine::skeletons().removeAll();
  engine::layouts().purge();
}
