/*
 * Leads the player from the login screen through sign-in, connection and data loading to the main
 * scene, and back on logout, kick or silence. loginToServer starts the connection; reqDataSeries
 * then runs a LoginSeries, whose progress raises step_ and restarts the patience_ timer through
 * onProgress. onAllDataLoad queues openNextScene in LogicCom until the player's base data is
 * there. The queued and delayed steps that lead on are bound to series_, so resetting it in clear,
 * onDisconnected or onKicked calls them off. The way back ends in returnToLogin, at once or after
 * the delay of return_.
 */
#include "data/LoginCom.h"

#include <map>

#include "BuildSettings.h"
#include "GameClass.h"
#include "LoginSeries.h"
#include "data/ChannelInfo.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "data/LogicCom.h"
#include "data/LoginDB.h"
#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "lib/ConnectHandler.h"
#include "lib/NetCom.h"
#include "lib/SubPkgHandler.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "types/SvrState.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/UIManager.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/MakerApi.h"
#include "util/PhoneCall.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule loginComModule("data.LoginCom", &GameClass::loginCom);

namespace {

constexpr double kStepPatience = 15;  // for one step of the series

void after(double seconds, engine::Callback function) {
  engine::realTimeScheduler().after(seconds, std::move(function));
}

bool isInLoginScene() { return Game->getScenceIdx() == SCENCE_ID::LOGIN; }

}  // namespace

LoginCom::LoginCom() {
  pushes({{Cmd::account_logout, {[this](const Reply& push) { onKicked(push.data["reason"]); }}}});
  engine::events().listen(engine::EngineEvent::kBackground,
                          engine::Callback(this, [this] { onBackground(); }));
  engine::events().listen(engine::EngineEvent::kForeground,
                          engine::Callback(this, [this] { onForeground(); }));
}

LoginCom::~LoginCom() = default;

void LoginCom::clear() {
  series_.reset();
  patience_.stop();
  // The count starts over here but not in onDisconnected, so after a reconnect it goes on from
  // where it was.
  step_ = 0;
}

/// The next login starts a new series.
void LoginCom::onDisconnected() {
  series_.reset();
  patience_.stop();
}

// --- the login screen ---

void LoginCom::onBackground() {
  if (isPhone() && isInLoginScene() && !isLogined()) setTouchView(false);
}

/// The publisher's screen may have been left without an answer. A tap then begins the login anew.
void LoginCom::onForeground() {
  if (!isPhone() || !isInLoginScene()) return;
  // Before a login, taps stay blocked for 2.2 s, a little longer than the 2 s after which the
  // panel returns, so no tap falls in between.
  engine::touches().blockFor(isLogined() ? 1 : 2.2);
  if (isLogined()) return;
  setTouchView(false);
  after(2, {this, [this] {
              if (!isLogined()) setTouchView(true);
            }});
}

// --- the chosen server ---

int LoginCom::getCurSvrIndexOrInit() {
  // An unset choice reads as 0. When the list doesn't hold the stored position, the newest server
  // is chosen and stored, so even a getter such as getCurSvrName can write to the user store.
  const auto chosen = static_cast<int>(Game->localDB->getIntForKey("svrId"));
  if (ServerListConfig.find(chosen)) return chosen;
  const int newest = ServerListConfig.newest();
  if (newest > 0) chooseSvr(newest);
  return newest;
}

void LoginCom::chooseSvr(int position) {
  Game->localDB->setIntForKey("svrId", position);
  Game->localDB->setStringForKey("curSvr", ServerListConfig.find(position)->desc);
}

const GameServer* LoginCom::currentServer() { return ServerListConfig.find(getCurSvrIndexOrInit()); }

std::string LoginCom::getCurSvrName() {
  const GameServer* const server = currentServer();
  return server ? server->desc : "";
}

Value LoginCom::getCurSvrId() {
  const GameServer* const server = currentServer();
  return server ? server->id : Value();
}

int LoginCom::getCurSvrState() {
  const GameServer* const server = currentServer();
  return server ? server->status : SvrState::SVR_MAINTAIN;
}

std::string LoginCom::getCurSvrMsgUrl() {
  const GameServer* const server = currentServer();
  return server ? server->message_url : notice_url_tab.normal;
}

// --- signing in at the publisher's service ---

void LoginCom::onSDKLogin() {
  if (!sdk_util::isThirdSDK()) return;
  if (state_ == LoginState::Logout) {
    after(1, {this, [] { sdk_util::relogin(); }});
  } else {
    sdk_util::login();
  }
  state_ = LoginState::LoginingSdk;
}

void LoginCom::onOpenSDKLogin(SDK_AGENT_CFG agent, const std::string& reply, const SdkDone& done) {
  const Value answer = engine::readJson(reply).value_or(Value());
  const std::string uid = answer["uid"].print();
  // Both must hold: the expected agent and a uid in the answer. Otherwise the state falls back to
  // LoginNull and the panel is shown for another try.
  const bool isGood = agent == SDK_AGENT_CFG::AGENT_QZTSDK && !uid.empty();
  setLoginState(isGood ? LoginState::Logined : LoginState::LoginNull);
  setTouchView(!isGood);
  if (isGood) {
    Value record = answer;
    record.set("sdk_code", answer["code"])
        .set("acnt", uid)
        .set("rem", 1)
        .set("agent", agent)
        .set("data", Value::list({uid, ""}));
    Game->loginDB->setLoginInfo(record, {}, true);
    openNoticeView();
    platform_util::pushGamePoint("SdkUserLogin");
  } else {
    engine::printError("The publisher's service has signed nobody in");
  }
  done(isGood ? "login" : "error");
}

void LoginCom::onSDKLogout() {
  // In the login scene with nobody signed in, the sign-out is taken as the echo of this client's
  // own logout, and there is nowhere to return to. Otherwise the player goes back to the login,
  // without asking the service to sign out again.
  const bool answersOurs = isInLoginScene() && !isLogined();
  if (!answersOurs) doChangeToLoginScence(false);
}

void LoginCom::onSDKRealNameCallback(const Value&) {
  if (Game->actCom) Game->actCom->refreshData();
}

void LoginCom::onSDKPhoneBindCallback(const Value& reply) {
  const bool isBound = reply["code"].toNumber() == Value(0) && reply["state"].toNumber() == Value(1);
  Game->loginDB->setIsPhoneBind(isBound);
  if (isBound && Game->actCom) Game->actCom->refreshData();
}

// --- from the login button to the main scene ---

bool LoginCom::loginToServer() {
  if (Game->loginDB->getAccount().empty()) {
    Game->tipMsg(stringCfgCom.content("login_account_hint"));
    return false;
  }
  const GameServer* const server = currentServer();
  if (!server || !checkNetWork()) return false;
  // Another tap while the connection to the same host and port is under way only restarts the
  // waiting time instead of connecting anew.
  if (Game->connectHandler->isOnTheWayTo(server->host_name, server->port)) {
    waitForServer();
    return true;
  }
  Game->connectHandler->setGameSvrIpPort(server->host_name, server->port);
  return Game->initNetWork();
}

bool LoginCom::checkNetWork() const {
  if (netCom->isHostFound()) return true;
  Game->tipMsg(stringCfgCom.content("login_no_network"));
  return false;
}

int LoginCom::getTotalStep() const { return LoginSeries::getTotalStep(); }

void LoginCom::reqDataSeries() {
  isAllDataLoaded_ = false;
  // Replaces a series that is still running, and with it the callbacks bound to that one. It is
  // stored before start(), since onAllDataLoad binds its command to series_.get().
  series_ = std::make_unique<LoginSeries>(engine::Callback(this, [this] {
    ++step_;
    onProgress();
  }));
  onProgress();
  series_->start();
}

void LoginCom::onProgress() {
  refreshView();
  waitForServer();
}

void LoginCom::waitForServer() {
  patience_.stop();
  if (isInLoginScene()) {
    showProgress();
    // The old timer is stopped above, so the 15 s count for one step: steps that end after 10, 20
    // and 30 s don't run out of time, though together they take longer than 15 s.
    patience_ = engine::realTimeScheduler().after(kStepPatience, {this, [this] { onSeriesStuck(); }});
  }
}

void LoginCom::onNoAnswer() {
  Game->tipMsg(stringCfgCom.content("login_is_long_time_norsp"), 1);
  showBtnLogin();
}

void LoginCom::onSeriesStuck() {
  const UIManager& screens = *Game->uiManager;
  // While a tip or dialog waits for the player, the silence may be his, so the time starts again.
  if (screens.isOpen("ComTipUI") || screens.isOpen("ModalDialog")) return waitForServer();
  if (Game->connectHandler->getConnectState() == ConnectState::LoggingIn) return onNoAnswer();
  returnToLogin(true);
  Game->tipMsg(stringCfgCom.content("login_is_long_time_norsp"));
}

void LoginCom::onAllDataLoad() {
  platform_util::pushGamePoint("FinishLogin");
  isAllDataLoaded_ = true;
  const auto isKnown = [] { return Game->playerCom->hasGotBaseData() && Game->storyCom->getBaseData(); };
  // Both handlers belong to the series. Once it is reset the condition turns empty and LogicCom
  // drops the command at its next update, so an abandoned login opens no scene.
  Game->logicCom->addCmd({series_.get(), isKnown}, {series_.get(), [this] { openNextScene(); }});
}

void LoginCom::openNextScene() {
  patience_.stop();
  const auto scene = Game->getScenceIdx();
  // Gender 0 marks a player without a role, who has to create one first.
  const bool isNew = Game->playerDB->getGender() == 0;
  const bool isThere =
      isNew ? scene == SCENCE_ID::CREATEROLE : scene == SCENCE_ID::PLATEFORM || scene == SCENCE_ID::BATTLE;
  if (isThere) return;  // since before the connection broke
  if (isNew) {
    Game->openGameWithIdx(SCENCE_ID::CREATEROLE);
  } else if (DebugCfg.USE_SKILL_TEST) {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);  // to which the battle returns
    Game->battleCom->openSkillTest();
  } else {
    Game->subPkgHandler->JustDoRepeatCreateOrDown(1);
    const auto enter = [this] {
      patience_.stop();  // the series' last step may have ended in the meantime
      Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    };
    // Bound to the series as well: a kick or disconnect within this half second keeps the main
    // scene from opening.
    after(0.5, {series_.get(), enter});
  }
}

// --- and back ---

void LoginCom::onKicked(const Value& reason) {
  struct Kick {
    const char* text;
    int closeReason;
  };
  // The texts aren't numbered like the codes: 10007001 shows offline_tip_3, and 10007002 shows
  // offline_tip_1. A reason outside this table is ignored, without a dialog or a change to the
  // connection.
  static const std::map<std::int64_t, Kick> kKicks = {
      {10007001, {"offline_tip_3", GAME_NETCLOSE_REASON::CLOSE_10007001}},
      {10007002, {"offline_tip_1", GAME_NETCLOSE_REASON::CLOSE_10007002}},
      {10007003, {"offline_tip_2", GAME_NETCLOSE_REASON::CLOSE_10007003}},
  };
  const auto kick = kKicks.find(reason.toInt());
  if (kick == kKicks.end()) return;
  series_.reset();  // or the next scene would take the question away
  patience_.stop();
  Game->tinyCom->setCanShowLoading(false);
  const engine::Callback leave(this, [this] { doChangeToLoginScence(); });
  showConfirmTip({.sTip = stringCfgCom.content(kick->second.text),
                  .fCallBack1 = leave,
                  .fCallBack2 = leave,
                  .mustAnswer = true},
                 UIZorder::NetCloseTips);
  Game->connectHandler->onRefused(kick->second.closeReason);
}

void LoginCom::onLogout(const engine::Callback& done, bool tellSdk) {
  // `done` runs here only when the service isn't asked; the game's own logout follows in both
  // cases.
  if (tellSdk && sdk_util::isUsing()) {
    sdk_util::logout();
  } else {
    done();
  }
  Game->logOut();
}

void LoginCom::doChangeToLoginScence(bool tellSdk) {
  // A second request during the 0.6 s is dropped, so the logout runs once and the first caller's
  // tellSdk decides.
  if (return_.isRunning()) return;
  return_ = engine::realTimeScheduler().after(0.6, {this, [this, tellSdk] { returnToLogin(tellSdk); }});
}

void LoginCom::returnToLogin(bool tellSdk) {
  onLogout({}, tellSdk);
  // The battle lies on top of the main scene, so it is popped before the login scene opens.
  if (Game->getScenceIdx() == SCENCE_ID::BATTLE) engine::director().popScene();
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
}
