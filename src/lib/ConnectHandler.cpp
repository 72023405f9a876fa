#include "lib/ConnectHandler.h"

#include "ClientVersion.h"
#include "GameClass.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/NetworkManager.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/system/Phone.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule connectHandlerModule("lib.ConnectHandler", &GameClass::connectHandler);

namespace {

constexpr int kRefusedForGood = 10'001'004;

constexpr double kHeartbeatPause = 8;
constexpr double kLongestSilence = 30;

/// In the order of `c2s_account_login`, in which the account has this place.
constexpr std::size_t kAccount = 4;
Value::List loginRequest() {
  const LoginDB& login = *Game->loginDB;
  return {login.getTick(),
          login.getLoginSign(),
          ClientAppVersion,
          login.getLoginAgent(),
          login.getAccount(),
          login.getAcntName(),
          "",
          login.getPlatformChanleId(),
          engine::phone().getPlatform(),
          login.getDeviceId(),
          login.getCliProtocolVer(),
          login.getGuid(),
          login.getCPExt(),
          login.getDisbuteId(),
          platform_util::getMacAddr(),
          platform_util::getBDBindChanleId()};
}

}  // namespace

ConnectHandler::ConnectHandler() {
  engine::events().listen("CONNECT_HANDLE_NET_FINISH_CONNECT_SERVER",
                          {this, [](const Value&) { Game->onGameFinishLogin(); }});
}

void ConnectHandler::setGameSvrIpPort(const std::string& host, int port) {
  nServerHost_ = host;
  nServerPort_ = port;
}

bool ConnectHandler::doConnect() {
  isLoginUnanswered_ = false;
  engine::printLog("NET DEBUG", "Start Reconnect" + std::string(32, '.'));
  return netCom->initNetWork(nServerHost_, nServerPort_,
                             {this, [this] {
                                engine::printLog("NETWORK", "net ok");
                                Game->dispatchCustomEvent("CONNECT_HANDLE_NET_FINISH_CONNECT_SERVER");
                                startHeartBeat();
                              }});
}

// --- login ---

const Value::List& ConnectHandler::identity() {
  const Value::List signedIn = loginRequest();
  if (identity_.empty() || identity_[kAccount] == signedIn[kAccount]) identity_ = signedIn;
  return identity_;
}

bool ConnectHandler::isLoggingIn(const std::string& host, int port) const {
  return isLoginUnanswered_ && netCom->isConnected() && host == nServerHost_ && port == nServerPort_;
}

void ConnectHandler::loginToGameSvr(engine::Callback done) {
  isLoginUnanswered_ = true;
  netCom->send(identity(), Cmd::account_login,
               {this, [this, done](const Value& reply, int) { onLoginReply(reply, done); }},
               {this, [this] { onLoginTimeout(); }});
}

void ConnectHandler::onLoginReply(const Value& reply, const engine::Callback& done) {
  isLoginUnanswered_ = false;
  if (reply["reason"] != Value(0)) return onRefused(reply["reason"]);
  sdk_util::ExtDataStateLoginRole = true;
  Game->setLoginTime(TimeUtil->getCurTimeStamp());
  sdk_util::setJpushAlias(Cmd::account_login, reply["uid"]);
  sdk_util::setUpushAlias(reply["uid"]);
  Game->loginDB->setSvrProtocolVer(reply["proto_ver"]);
  Game->loginDB->checkSvrAndCliProtocolVer();
  Game->networkMgr->setNetBad(false);
  if (reply["tick"].isNumber()) TimeUtil->setCurTimeStamp(reply["tick"].toReal());
  done();
}

void ConnectHandler::onRefused(const Value& reason) {
  Game->tipError(reason, 1);
  if (reason == Value(kRefusedForGood)) Game->setNetCloseReason(GAME_NETCLOSE_REASON::CLOSE_10001004);
  netCom->cleanLibNetWork(true);
  if (Game->getScenceIdx() == SCENCE_ID::LOGIN) {
    Game->loginCom->showBtnLogin();
  } else {
    Game->loginCom->doChangeToLoginScence();
  }
}

/// The answer may still come, and leads on then.
void ConnectHandler::onLoginTimeout() {
  if (Game->getScenceIdx() != SCENCE_ID::LOGIN) return Game->showNetCloseTips();
  Game->tipMsg(stringCfgCom.content("login_is_long_time_norsp"), 1);
  Game->loginCom->showBtnLogin();
}

// --- heartbeat ---

void ConnectHandler::startHeartBeat() {
  heartBeating_ = true;
  last_recv_heart_beat_ = engine::deviceClock().steady();
  heart_cnt_ = kHeartbeatPause;
}

void ConnectHandler::setPauseUpdate(bool pause) {
  pauseUpdate_ = pause;
  last_recv_heart_beat_ = engine::deviceClock().steady();
}

void ConnectHandler::update(double dt) {
  if (pauseUpdate_ || !heartBeating_) return;
  if (engine::deviceClock().steady() - last_recv_heart_beat_ >= kLongestSilence) {
    // The device may just have slept: the probe tells.
    Game->networkMgr->checkNetworkState();
    Game->networkMgr->setNetBad(true);
    return;
  }
  heart_cnt_ -= dt;
  if (heart_cnt_ > 0) return;
  heart_cnt_ = kHeartbeatPause;
  sendHeartBeat();
}

std::int64_t ConnectHandler::sendHeartBeat(Answer answer) {
  const double sentAt = engine::deviceClock().steady();
  const auto onReply = [this, sentAt, answer = std::move(answer)](const Value& heartbeat, int) {
    answer(heartbeat);
    if (!heartbeat["time"].isNumber()) return;
    const double now = engine::deviceClock().steady();
    TimeUtil->setCurTimeStamp(heartbeat["time"].toReal() / 1000 + (now - sentAt) / 2);
    last_recv_heart_beat_ = now;
  };
  netCom->send(Value::list({++heartSyc_}), Cmd::heart_beat, {this, onReply});
  return heartSyc_;
}
