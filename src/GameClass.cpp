#include "GameClass.h"

#include "Module.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/EventDispatcher.h"

GameClass* Game = nullptr;

namespace {

// In the order of making: a constructor may use only the modules above it.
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

using Factory = std::function<std::unique_ptr<Module>(GameClass&)>;

std::map<std::string, Factory, std::less<>>& factories() {
  static std::map<std::string, Factory, std::less<>> registered;
  return registered;
}

}  // namespace

GameModule::GameModule(const char* path, Factory factory) { factories().emplace(path, std::move(factory)); }

GameClass::GameClass() = default;
GameClass::~GameClass() = default;

Module* GameClass::require(const std::string& path, const std::string& key) {
  const auto factory = factories().find(path);
  if (factory == factories().end()) {
    engine::printInfo("no module %s yet", path);
    return nullptr;
  }
  _moduleLst.emplace_back(key.empty() ? path : key, factory->second(*this));
  return _moduleLst.back().second.get();
}

void GameClass::initFrameModule() {
  for (const char* path : kFrameModules) require(path);
}

void GameClass::initGameModule() {
  for (const char* path : kGameModules) require(path);
}

void GameClass::tipMsg(const std::string&, double, engine::Callback, bool) {}
void GameClass::tipError(const engine::Value&, double, engine::Callback) {}
void GameClass::notify(const engine::Value&, const engine::Value&) {}

void GameClass::dispatchCustomEvent(std::string_view name, const engine::Value& data) {
  engine::events().dispatch(name, data);
}

void GameClass::exitGame(bool) { engine::Engine::get().quit(); }
