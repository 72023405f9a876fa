/*
 * Walks a table of steps, each a list of calls, one call after the other, first to fill the stores
 * after a login and then to lead into the game. `run` makes one call and hands it a continuation
 * that runs the next; `endStep` goes on to the next step or ends the round. After the first full
 * round a timer looks once a second whether the day has changed, and if so the request steps alone
 * are run again and the visible screens refreshed. `isComplete_` tells the two kinds of round
 * apart.
 */
#include "LoginSeries.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/LoginCom.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/scene/Scheduler.h"
#include "lib/PendingRequests.h"
#include "lib/SubPkgHandler.h"
#include "lib/TimeEx.h"
#include "types/CommType.h"
#include "types/SlgType.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/bow/BowCom.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/equip/EquipCom.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/league/LeagueCom.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/mail/MailCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/monsterDup/MonsterDupCom.h"
#include "ui/monsterIIDup/MonsterIIDupCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/task/TaskCom.h"
#include "ui/theme/ThemeCom.h"
#include "ui/timeActivity/TimeActivityCom.h"
#include "ui/tool/ToolCom.h"
#include "ui/wards/TavernCom.h"

namespace {

using Next = engine::Callback;

/// One call of a step. The next one follows at once, unless the function takes `next` and calls it later.
struct Call {
  // A function without parameters can't say when it is done, so `next` follows as soon as it
  // returns. A request made this way is sent without waiting for its answer.
  template <std::invocable Function>
  Call(Function function)  // NOLINT: is meant to convert
      : run([function](const Next& next) {
          engine::guarded(function);
          next();
        }) {}
  // Whoever takes `next` must see to it that it is called. If it isn't, the series stands still in
  // the login scene, and elsewhere it waits for the time limit set in `run`.
  template <std::invocable<const Next&> Function>
  Call(Function function) : run(function) {}  // NOLINT

  std::function<void(const Next& next)> run;
};
using Step = std::vector<Call>;

void wait(double seconds, const Next& next) { engine::realTimeScheduler().after(seconds, next); }

/// Once it is known whether the player has one.
void askForLeague() {
  if (!Game->playerDB->isInLeague()) return;
  Game->ghostDupCom->reqToGetGhostDupData();
  Game->leagueCom->reqLeagueData();
  Game->leagueCom->reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::PARTY});
  Game->leagueCom->reqLeagueGiftInfo();
}

/// A newcomer's first archives get a moment more.
double timeForReplies() {
  const bool isNewcomer = Game->playerDB->getGender() == 0;
  // The 0.6 s take both a gender of 0 and sub-packages that are still unfinished.
  return isNewcomer && !Game->subPkgHandler->checkAllSubPkgFinish() ? 0.6 : 0.5;
}

const std::vector<Step>& steps() {
  // Built at the first call and then shared. The functions look up `Game` and its members when
  // they run, so the steps can be counted before those exist.
  static const std::vector<Step> kSteps = {
      {
          [] { Game->playerCom->reqServerOpenTime(); },
          [] { Game->gameSystemCom->reqSystemOpen(); },
          [] { Game->slgCom->reqParams(); },
          [] { Game->actCom->c2sGetReadList(); },
          [] { Game->actCom->c2sGetManaData(); },
          [] { Game->actCom->c2sGetJuData(); },
          [] { Game->playerCom->reqToGetWorshipList(); },
          [] { Game->toolCom->reqToolList(); },
          [] { Game->talismanCom->reqToGetTalismanList(); },
          [] { Game->playerCom->reqToGetRedValue(); },
          [] {
            // The league requests depend on this answer but hold nothing up: the next call follows
            // at once, and they are sent whenever the answer comes.
            Game->leagueCom->reqPlayerLeagueData({Game, [](const engine::Value&) { askForLeague(); }});
          },
          [] { Game->leagueCom->reqToGetLeagueSkill(); },
          [] { Game->chatCom->reqAllChatData(); },
          [](const Next& next) { wait(0.1, next); },
          [] { Game->friendCom->reqToInteractRocord(); },
          [] { Game->subPkgHandler->JustDoRepeatCreateOrDown(1); },
      },
      {
          // Much of what follows is worked out from the city.
          [](const Next& next) { Game->ccBuildingCom->reqBuidingsInfo(next); },
      },
      {
          [] { Game->friendCom->reqToGetMyChipData(); },
          [] { Game->friendCom->reqFriendList(); },
          [] { Game->attendantCom->reqAttendantsList(); },
          [] { Game->attendantCom->reqToGetSkinList(); },
          [] { Game->equipCom->reqEquipInfo(); },
          [] { Game->equipCom->reqEquipDeployInfo(); },
          [] { Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::ATTENDANT); },
          [] { Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::BOW); },
          [] { Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::BOW_SS_DEF); },
          [] {
            if (Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::BOW)) Game->bowCom->reqToGetBowData();
          },
          [] {
            // Teams count from 1: with a maximum of 3 the requests are for 1, 2 and 3, and with 0
            // there are none.
            const int teams = Game->slgCom->getMaxTeamNum();
            for (int team = 1; team <= teams; ++team) Game->deployCom->reqSLGDeployTroopsData(team);
          },
          [] { Game->slgMapCom->reqLeagueHelpPosData(); },
          [] { Game->slgCom->reqWorldPosState(); },
          [] { Game->slgCom->reqMyMapInfo(); },
          [] { Game->slgCom->reqBeAckInfo(); },
          [] { Game->slgCom->reqMonKillInfo(); },
          [] { Game->slgCom->reqTreasureBoxInfo(); },
          [] { Game->slgCom->reqGetFavoriteList(); },
          [] { Game->slgCom->reqCaveOpenList(); },
          [] { Game->slgCom->reqCaveMyInfo(); },
          [] { Game->slgCom->reqTreasureMapOp(E_TREASURE_OPT::QUERY); },
          [] { Game->lingshanCom->reqInitInfo(); },
          [] { Game->timeActivityCom->reqTimeActivityList(); },
          [] { Game->mailCom->reqMailList(); },
          [] { Game->shopCom->reqShopData(); },
          [] { Game->tavernCom->reqTavernData(); },
          [] { Game->ddCom->c2sGetDailyDungeonData(); },
          [] { Game->actCom->reqToGetInvestmentData(); },
          [] { Game->monsterDupCom->reqToGetMonsterDupData(); },
          [] { Game->monsterIIDupCom->reqToGetMonsterIIDupData(); },
          [] { Game->sevenDayCom->reqToSevenDayData(); },
          [] { Game->taskCom->reqAchData(); },
          [] { Game->themeCom->c2sGetOpenList(); },
          [] { Game->taskCom->reqBoxData(); },
          [] { Game->taskCom->reqSlgTaskData(); },
          [] { Game->taskCom->reqSlgAwardBox(true); },
          [] { Game->rcgCom->c2sGetTotalRcg(); },
          [] { Game->rcgCom->c2sGetLotteryData(); },
          [] { Game->rcgCom->reqRcgLst(); },
          [] { Game->rcgCom->c2sGetGiftState(); },
          [] { Game->opCom->c2sGetGuideData(); },
          [] { Game->dungeonCom->reqGetDungeonData(); },
          [] { Game->deployCom->reqNormalDupSoliderNum(); },
          [] { Game->dvTownCom->c2sGetDupData(); },
          [] { Game->dungeonCom->c2sGetHardDupInfo(); },
          [] { Game->dungeonCom->c2sGetRewardData(); },
          [](const Next& next) { wait(timeForReplies(), next); },
      },
      {
          [] { Game->loginCom->onAllDataLoad(); },
          [] { Game->slgCom->reqCaveConqueryShow(); },
          [] { Game->storyCom->c2sGetStoryPrgs(); },
          [](const Next& next) { Game->storyCom->c2sStartStory(next); },
      },
      {
          [] { Game->gameSystemCom->sytemUpdateEnable(); },
          [] { Game->onDataReady(); },
      },
  };
  return kSteps;
}

/// Those that only ask. The others lead into the game.
constexpr std::size_t kRequestSteps = 3;

void refreshScreens() {
  for (UIer* const screen : Game->uiManager->getShowViewByDrawOrder()) screen->requestRefresh();
}

}  // namespace

int LoginSeries::getTotalStep() { return static_cast<int>(steps().size()); }

void LoginSeries::run(std::size_t step, std::size_t call) {
  const Step& calls = steps()[step];
  if (call < calls.size()) {
    // `isDone` is shared by all copies of this function, the one given to the call and the one
    // inside `doWithout`. Whichever comes first makes the next call and the other finds the flag
    // set, so a late answer can't run the rest of the table a second time.
    const auto goOn = [this, step, call, isDone = std::make_shared<bool>()] {
      if (!std::exchange(*isDone, true)) run(step, call + 1);
    };
    // In the login scene all begins anew when an answer stays away. In the game what the stores hold does.
    const auto doWithout = [goOn] {
      if (Game->getScenceIdx() != SCENCE_ID::LOGIN) goOn();
    };
    // Armed before the call, so that it stands even if the call throws. Nothing cancels it after
    // an answer; it then fires and finds `isDone` set.
    engine::realTimeScheduler().after(PendingRequests::kLatestAnswer, {this, doWithout});
    // Calls that continue at once nest: each runs the next from inside itself, until one waits.
    calls[call].run({this, goOn});
  } else {
    endStep(step);
  }
}

void LoginSeries::endStep(std::size_t step) {
  // A repeated round covers steps 0, 1 and 2: after step 1, 2 < 3 leads on, and after step 2, 3 <
  // 3 fails and the screens are refreshed. `stepDone_` isn't called. A request step added to the
  // table needs `kRequestSteps` raised, or the repeated round leaves out the last one.
  if (isComplete_) return step + 1 < kRequestSteps ? run(step + 1, 0) : refreshScreens();
  if (step + 1 < steps().size()) {
    stepDone_();
    return run(step + 1, 0);
  }
  constexpr double kLook = 1;
  // From here on `endStep` takes its first branch. `day_` must be set before the first look, as
  // `watchDay` would take the initial 0 for a day long past and ask again at once.
  isComplete_ = true;
  day_ = TimeUtil->getZeroTime();
  watch_ = engine::realTimeScheduler().every(kLook, {this, [this](double) { watchDay(); }});
}

/// Not all clients at once, and none before the server has begun the day.
void LoginSeries::watchDay() {
  constexpr double kHour = 3600;
  const double day = TimeUtil->getZeroTime();
  // `day_` takes the new value at every look, but only a jump forward of an hour or more counts.
  // From 86400 to 172800 the test is 86400 > 169200, which is false, so the day has changed. A
  // correction by a few seconds, or backwards, returns here.
  if (std::exchange(day_, day) > day - kHour) return;
  const double pause = engine::randomSource().real(5, 10);
  engine::realTimeScheduler().after(pause, {this, [this] { askAgain(); }});
}

void LoginSeries::askAgain() {
  // The event goes out before the first request, so no store has an answer of this round yet when
  // it is sent.
  Game->dispatchCustomEvent(kNewDay);
  run(0, 0);
}
