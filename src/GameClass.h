#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scheduler.h"
#include "types/Triple.h"

namespace engine {
class Node;
}

class Module;
class TimeEx;

/// The one game object. It holds every module under its member name; include a module's header to use it.
class GameClass : public engine::Object {
 public:
  GameClass();
  /// The scenes leave first, while their modules are still there.
  ~GameClass() override;

  // --- frame modules, made at the start ---
  class LocalDB* localDB = nullptr;                // local storage
  class AttrCom* attrCom = nullptr;                // display data of reward and cost triples
  class NetworkManager* networkMgr = nullptr;      // net-bad state and probing
  class UIManager* uiManager = nullptr;            // registry of open screens
  UIManager* uiMgr = nullptr;                      // the same object
  class HttpCom* httpCom = nullptr;                // HTTP requests and downloads
  class RichTextUtil* richTextUtil = nullptr;      // rich message layout
  class ActionEx* actionEx = nullptr;              // canned node animations
  class ConnectHandler* connectHandler = nullptr;  // game-server connection and heartbeat
  class LoginDB* loginDB = nullptr;                // account, channel and device identity
  class LoginCom* loginCom = nullptr;              // login flow
  class EffectManager* effectManager = nullptr;    // effect framework
  class GuideMgr* guideMgr = nullptr;              // guides and stories
  class PerformMgr* pfmMgr = nullptr;              // toasts and performance views
  class GameCom* tinyCom = nullptr;                // dialogs, loading wait and common pop-ups
  class MsgCom* msgCom = nullptr;                  // marquee
  class DebugCom* debugCom = nullptr;              // developer panel
  class SubPkgHandler* subPkgHandler = nullptr;    // sub-package downloads
  // --- game modules, made when the player enters the game ---
  class PlayerCom* playerCom = nullptr;              // player controller
  class PlayerDB* playerDB = nullptr;                // player record
  class OperateExecutor* opCom = nullptr;            // operation guide state machine
  class ActivityCom* actCom = nullptr;               // activity framework
  class RechargeCom* rcgCom = nullptr;               // top-up
  class DevilTownCom* dvTownCom = nullptr;           // devil-town elite dungeons
  class RcCom* rcCom = nullptr;                      // new-role opening story
  class MovieCom* movieCom = nullptr;                // cut-scenes
  class StoryExecutor* storyCom = nullptr;           // stories
  class BattleCom* battleCom = nullptr;              // battle replay
  class DailyDungeonCom* ddCom = nullptr;            // daily dungeons
  class LogicCom* logicCom = nullptr;                // deferred commands
  class HudCom* hudCom = nullptr;                    // main HUD
  class HallCom* hallCom = nullptr;                  // home view and hall
  class CCBuildingCom* ccBuildingCom = nullptr;      // city buildings and technologies
  class CCJuLingTaiCom* ccJuLingTaiCom = nullptr;    // companion training building
  class DungeonCom* dungeonCom = nullptr;            // main and hard dungeons
  class SmeltCom* smeltCom = nullptr;                // smelting
  class ToolCom* toolCom = nullptr;                  // item controller
  class ToolDB* toolDB = nullptr;                    // bag of items
  class DailySignCom* dailySignCom = nullptr;        // monthly sign-in
  class GameSystemCom* gameSystemCom = nullptr;      // feature unlocking
  class ComponentRender* componentRender = nullptr;  // shared widget groups
  class SettingCom* settingCom = nullptr;            // settings
  class CurrencyDB* currencyDB = nullptr;            // currencies
  class ChatCom* chatCom = nullptr;                  // chat controller
  class ChatDB* chatDB = nullptr;                    // chat messages
  class FriendCom* friendCom = nullptr;              // friends controller
  class FriendDB* friendDB = nullptr;                // friend records
  class TravelCom* travelCom = nullptr;              // travel board controller
  class TravelDB* travelDB = nullptr;                // travel board state
  class BowCom* bowCom = nullptr;                    // ladder and rank arena controller
  class BowDB* bowDB = nullptr;                      // ladder and rank arena data
  class MailCom* mailCom = nullptr;                  // mail controller
  class MailDB* mailDB = nullptr;                    // mail lists
  class AttendantCom* attendantCom = nullptr;        // companion controller
  class AttendantDB* attendantDB = nullptr;          // companion roster
  class WardsCom* wardsCom = nullptr;                // companion gains and exchanges
  class WardsDB* wardsDB = nullptr;                  // exchange lists
  class TavernCom* tavernCom = nullptr;              // recruitment
  class TavernDB* tavernDB = nullptr;                // recruitment pools
  class DeployCom* deployCom = nullptr;              // lineups controller
  class DeployDB* deployDB = nullptr;                // lineups
  class RankCom* rankCom = nullptr;                  // leaderboards controller
  class RankDB* rankDB = nullptr;                    // leaderboards
  class ShopCom* shopCom = nullptr;                  // shops controller
  class ShopDB* shopDB = nullptr;                    // shop goods
  class LeagueCom* leagueCom = nullptr;              // league controller
  class LeagueDB* leagueDB = nullptr;                // league data
  class LeaguePartyCom* leaguePartyCom = nullptr;    // league banquet controller
  class LeaguePartyDB* leaguePartyDB = nullptr;      // league banquet data
  class BossCom* bossCom = nullptr;                  // world boss controller
  class BossDB* bossDB = nullptr;                    // world boss data
  class TimeActivityCom* timeActivityCom = nullptr;  // timed activities controller
  class TimeActivityDB* timeActivityDB = nullptr;    // timed activities
  class InteractionCom* interactionCom = nullptr;    // friend-home visit controller
  class InteractionDB* interactionDB = nullptr;      // friend-home visit data
  class TalismanCom* talismanCom = nullptr;          // talismans controller
  class TalismanDB* talismanDB = nullptr;            // talismans
  class SevenDayCom* sevenDayCom = nullptr;          // seven-day event controller
  class SevenDayDB* sevenDayDB = nullptr;            // seven-day event data
  class GhostDupCom* ghostDupCom = nullptr;          // league ghost tower controller
  class GhostDupDB* ghostDupDB = nullptr;            // league ghost tower data
  class MonsterDupCom* monsterDupCom = nullptr;      // monster tower controller
  class MonsterDupDB* monsterDupDB = nullptr;        // monster tower data
  class MonsterIIDupCom* monsterIIDupCom = nullptr;  // second monster tower controller
  class MonsterIIDupDB* monsterIIDupDB = nullptr;    // second monster tower data
  class TaskCom* taskCom = nullptr;                  // tasks controller
  class TaskDB* taskDB = nullptr;                    // tasks
  class EquipCom* equipCom = nullptr;                // equipment controller
  class EquipDB* equipDB = nullptr;                  // equipment
  class ZoneCom* zoneCom = nullptr;                  // companion zone and nicknames
  class ForumCom* forumCom = nullptr;                // comment boards
  class ThemeCom* themeCom = nullptr;                // themed mini-games
  class LingShanCom* lingshanCom = nullptr;          // Lingshan mode
  class SlgMapCom* slgMapCom = nullptr;              // world-map block cache and view subscription
  class SlgBaseCom* slgCom = nullptr;                // world-map state and teams
  class CCChampionCom* championCom = nullptr;        // championship screens
  class EsqCom* esqCom = nullptr;                    // floating button; no module of ours

  // --- life ---
  /// Makes the frame modules and starts the frame update. A second call is refused.
  void init();
  void initFrameModule();
  /// Those that have a place in the list of GameClass.cpp, then all others that are registered.
  void initGameModule();
  /// Makes the module that is registered under the path and holds it, replacing one of the same key in its
  /// place. Null, with a log line, when there is none.
  Module* require(const std::string& path, const std::string& key = {});

  // --- hooks of all modules, in the order in which they were made ---
  /// Logout: every module returns to its starting values.
  void resetData();
  void onDataReady();
  void onBeforeDawn();
  void onDisconnected(const std::string& host, int port);

  // --- frames, events and the player's comings and goings ---
  void dispatchCustomEvent(std::string_view name, const engine::Value& data = {});
  void onBack() { isFore_ = false; }
  void onFore() { isFore_ = true; }
  bool isFore() const { return isFore_; }
  void setLoginTime(double stamp) { loginTime_ = stamp; }
  std::optional<double> getLoginTime() const { return loginTime_; }
  void logOut();
  /// Forgets pictures, skeletons, layouts and where files lie, so that they are read anew.
  void cacheAllClear();

  // --- scenes ---
  /// Replaces the scene by the one with this id, a SCENCE_ID.
  void openGameWithIdx(int scene);
  /// The first scene: the logo, or the login after a hot reload.
  void gameStart(bool afterReload);
  /// Opens the update screen, which leads on to the login scene.
  void openUpdate();
  std::optional<int> getScenceIdx() const { return scenceIdx_; }
  void setScenceIdx(int scene) { scenceIdx_ = scene; }
  /// The root of the current scene, parent of all screens; null before the first one.
  engine::Node* getNowScenceObj() const { return nowScenceObj_.get(); }
  void setNowScenceObj(engine::Node* view);

  // --- tips ---
  /// Shows a toast for `hold` seconds; an empty text shows nothing. While toasts are locked only `force`
  /// shows.
  void tipMsg(const std::string& text, double hold = 1, engine::Callback done = {}, bool force = false);
  /// Shows a result code of the server as its table row says.
  void tipError(const engine::Value& code, double hold = 1, engine::Callback done = {});

  // --- rewards, costs and conditions (GameChecks.cpp) ---
  /// How much the player has of it; gold and diamonds apart.
  std::int64_t getNum(int type, int id) const;
  /// Whether he meets it. Diamonds stand in for gold.
  bool checkEnough(const Triple& triple) const;
  bool checkConditionList(const std::vector<Triple>& list) const { return !findUnmet(list); }
  /// The first one that he doesn't meet.
  std::optional<Triple> findUnmet(const std::vector<Triple>& list) const;
  /// Runs the action when all are met. Otherwise leads the player to the first one that isn't, or shows the
  /// tip where it only tells a total.
  bool checkEnoughAndTips(const std::vector<Triple>& list, const engine::Callback& action = {},
                          const std::string& tip = {});
  /// Runs the action when at least one is met. Otherwise leads the player to each.
  bool checkSatisfyOne(const std::vector<Triple>& list, const engine::Callback& action = {});
  /// Costs in gold or diamonds become costs in the one that covers them; gold goes first.
  std::vector<Triple> convertGoldAnDiamond2EnougthOne(std::vector<Triple> costs) const;

  // --- screens ---
  /// Adds a screen to the current scene, or above all scenes at `UIZorder::NetCloseTips`.
  void addLayer(std::shared_ptr<engine::Node> screen, int z = 100, bool center = false);
  /// Hands command and data once to every open screen.
  void notify(const engine::Value& command, const engine::Value& data = {});
  /// What a reply or a push has brought shows wherever its command is named.
  void redraw(int command);
  /// One dark layer over a parent, or over the scene at a level.
  void addDark(engine::Node* parent = nullptr, int z = 100);
  void removeDark();
  /// One mask over everything; it is kept for the next time.
  void addMask(engine::Node* parent = nullptr, int z = 2000);
  void removeMask();
  /// Whether a blocked word occurs in the text.
  bool checkIsHadBlock(std::string_view text) const;

  // --- connection ---
  void setNetCloseReason(std::optional<int> reason) { netCloseReason_ = reason; }
  std::optional<int> getNetCloseReason() const { return netCloseReason_; }
  /// The server doesn't want this client back: it was kicked or refused.
  bool checkStopReason() const;
  /// Asks whether to reconnect, while the connection is bad.
  void showNetCloseTips();
  /// The connection is good again without an answer.
  void destroyNetBadUI();
  /// Breaks the connection off and, unless told otherwise, makes a new one.
  void closeNetWork(bool noReconnect = false);
  /// The first connection, once a server is chosen. False, with a toast, when the server has no host.
  bool initNetWork();
  /// A connection has been made: logs in to the game server.
  void onGameFinishLogin();
  bool isGameNeedReconn() const;

  // --- quitting ---
  /// Quits. Unless forced, the publisher's service or the player may object.
  void exitGame(bool force = false);
  void openGMView();

 private:
  void update(double dt);
  void handleBeforeDawn();
  /// Keys that work everywhere, and those that a scene's view hears.
  void onKey(const std::string& key);
  void onSceneKey(const std::string& key);
  template <class Hook>
  void forAllModules(Hook hook);

  struct Entry {
    std::string key;
    std::shared_ptr<Module> module;
  };
  std::vector<Entry> moduleLst_;
  std::unique_ptr<TimeEx> clock_;
  std::optional<int> netCloseReason_;
  bool isFore_ = true;
  bool initFlag_ = false;
  std::optional<int> scenceIdx_;
  engine::Weak<engine::Node> nowScenceObj_;
  std::vector<std::string> blockStrs_;  // there are none yet
  double lastUpdateStamp_ = 0;
  int lastHour_ = 0;
  std::optional<double> loginTime_;
  engine::EventDispatcher::Id sceneKeys_ = 0;
  std::shared_ptr<engine::Node> darkLayer_;
  std::shared_ptr<engine::Node> mask_;
};

/// The one that there is, or null.
extern GameClass* Game;

/// One line beside a module's class registers it:
/// `static const GameModule mailComModule("ui.mail.MailCom", &GameClass::mailCom);`
class GameModule {
 public:
  template <class T>
  GameModule(const char* path, T* GameClass::*member)
      : GameModule(path, [member](GameClass& game) -> std::unique_ptr<Module> {
          auto module = std::make_unique<T>();
          game.*member = module.get();
          return module;
        }) {}

  using Factory = std::function<std::unique_ptr<Module>(GameClass&)>;
  GameModule(const char* path, Factory factory);
};
