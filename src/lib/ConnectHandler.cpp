/*
 * Takes the client from a chosen server address to a running session and keeps that session alive.
 * `doConnect` opens the socket, `onConnected` raises an event that hands over to `Game`, and
 * `loginToGameSvr` sends the request whose answer leads to `Playing`; from then on `update` sends
 * heartbeats. Every change of state goes through `enter`, and callbacks that arrive late compare
 * the state before they act. The address has to be set before connecting, and a login only counts
 * while the state is `LoggingIn`.
 */
#include "lib/ConnectHandler.h"

#include <utility>

#include "ClientVersion.h"
#include "GameClass.h"
#include "data/GameCom.h"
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
#include "ui/slg/SlgMapCom.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"

using engine::Value;

static const GameModule connectHandlerModule("lib.ConnectHandler", &GameClass::connectHandler);

namespace {

constexpr int kRefusedForGood = 10'001'004;

constexpr int kMaxRetries = 6;
constexpr double kRetryPause = 0.5;
constexpr double kPatience = 10;
constexpr double kLoginPatience = 15;  // then a new connection may help

constexpr double kHeartbeatPause = 8;
// At a beat every 8 seconds, three can go unanswered, after 8, 16 and 24 seconds, before the
// silence counts as too long.
constexpr double kLongestSilence = 30;

double steadyTime() { return engine::deviceClock().steady(); }

/// In the order of `c2s_account_login`, in which the account has this place.
constexpr std::size_t kAccount = 4;
// The server reads these by position. A field put in before the account would also have to move
// `kAccount`, on which `identity` relies.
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

// --- the state ---

void ConnectHandler::enter(ConnectState state) {
  // Entering the same state again mustn't renew `since_`: `isOnTheWay` measures the login's
  // patience from it, and a login's timeout recognises its own attempt by it.
  if (state == state_) return;
  const ConnectState before = std::exchange(state_, state);
  since_ = steadyTime();
  if (before == ConnectState::Silent) Game->networkMgr->clearSyc();
  const bool isGood = state == ConnectState::Playing;
  // Only coming into `Playing` or leaving it is worth a log line; a step such as `Connecting` to
  // `LoggingIn` ends here.
  if (!isGood && before != ConnectState::Playing) return;
  engine::printRelease("Network Status : %s", isGood ? "CONNECTED" : "BAD");
  engine::printRelease(engine::callTrace());
  if (!isGood) return;
  // Without this, the time spent away would count as silence, and the next `update` could find the
  // server overdue at once.
  last_recv_heart_beat_ = steadyTime();
  Game->destroyNetBadUI();
}

bool ConnectHandler::isOnTheWay() const {
  return state_ == ConnectState::Connecting ||
         (state_ == ConnectState::LoggingIn && steadyTime() - since_ < kLoginPatience);
}

bool ConnectHandler::isOnTheWayTo(const std::string& host, int port) const {
  return isOnTheWay() && host == nServerHost_ && port == nServerPort_;
}

// From here on `isWanted` is false, so the closing of the socket that follows doesn't make
// `onClosed` try again.
void ConnectHandler::onRefused(int reason) {
  Game->setNetCloseReason(reason);
  enter(ConnectState::Refused);
}

// Moves only between `Playing` and `Silent`; in any other state the report is ignored, so it can't
// make an unfinished login look complete.
void ConnectHandler::setSilent(bool isSilent) {
  if (state_ == ConnectState::Playing && isSilent) enter(ConnectState::Silent);
  if (state_ == ConnectState::Silent && !isSilent) enter(ConnectState::Playing);
}

// --- connecting ---

void ConnectHandler::setGameSvrIpPort(const std::string& host, int port) {
  nServerHost_ = host;
  nServerPort_ = port;
  identity_.clear();
}

bool ConnectHandler::doConnect() {
  engine::printLog("NET DEBUG", "Start Reconnect" + std::string(32, '.'));
  // On failure nothing has been touched yet: the state, the timers and the last close reason stay
  // as they were.
  if (!netCom->initNetWork(nServerHost_, nServerPort_, {this, [this] { onConnected(); }})) return false;
  Game->setNetCloseReason({});
  enter(ConnectState::Connecting);
  // A retry that is still waiting would close the connection just begun.
  retry_.stop();
  // One span of 10 seconds covers a whole row of attempts; starting it anew with each would let
  // them go on for longer.
  if (!patience_.isRunning()) {
    patience_ = engine::realTimeScheduler().after(kPatience, {this, [this] { giveUp(); }});
  }
  return true;
}

void ConnectHandler::onConnected() {
  engine::printLog("NETWORK", "net ok");
  patience_.stop();
  // Has to come before the event: the login it sets off takes `since_` as its mark, and its reply
  // is dropped in any other state.
  enter(ConnectState::LoggingIn);
  Game->dispatchCustomEvent("CONNECT_HANDLE_NET_FINISH_CONNECT_SERVER");
}

void ConnectHandler::onClosed(bool isNextOrdered) {
  if (!isWanted()) return;
  Game->tinyCom->openLoadingView();
  if (Game->slgMapCom) Game->slgMapCom->closeSlgMap();
  // The next connection is already someone else's task, so this closing neither counts as a retry
  // nor changes the state.
  if (isNextOrdered) return;
  // Six closings in a row are each followed by a retry after half a second; the seventh gives up.
  // A timeout reported by `netCom` gives up at once.
  if (retries_ == kMaxRetries || netCom->getTimeoutFlag()) return giveUp();
  ++retries_;
  enter(ConnectState::Connecting);
  retry_ = engine::realTimeScheduler().after(kRetryPause, {this, [] { Game->closeNetWork(); }});
}

void ConnectHandler::giveUp() {
  Game->closeNetWork(true);
  onCalledOff();
  // The next time somebody connects, all six retries are there again.
  retries_ = 0;
  Game->showNetCloseTips();
}

void ConnectHandler::onCalledOff() {
  retry_.stop();
  patience_.stop();
  enter(ConnectState::Offline);
}

// --- login ---

const Value::List& ConnectHandler::identity() {
  const Value::List signedIn = loginRequest();
  // Another account signed in on the device doesn't replace the one in play: if A is playing and B
  // signs in, a reconnect still sends A's request. For the same account the fresh request is
  // taken, with its current tick and sign.
  if (identity_.empty() || identity_[kAccount] == signedIn[kAccount]) identity_ = signedIn;
  return identity_;
}

void ConnectHandler::loginToGameSvr(engine::Callback done) {
  const auto onTimeout = [this, since = since_] {
    // After a reconnect the state may be `LoggingIn` again, but `since_` has changed, so the
    // timeout of the earlier request does nothing.
    const bool isThisOne = state_ == ConnectState::LoggingIn && since_ == since;
    if (isThisOne) onLoginTimeout();
  };
  netCom->send(identity(), Cmd::account_login,
               {this, [this, done](const Value& reply, int) { onLoginReply(reply, done); }},
               {this, onTimeout});
}

void ConnectHandler::onLoginReply(const Value& reply, const engine::Callback& done) {
  if (state_ != ConnectState::LoggingIn) return;
  if (reply["reason"] != Value(0)) return onLoginRefused(reply["reason"]);
  sdk_util::ExtDataStateLoginRole = true;
  Game->setLoginTime(TimeUtil->getCurTimeStamp());
  sdk_util::setJpushAlias(Cmd::account_login, reply["uid"]);
  sdk_util::setUpushAlias(reply["uid"]);
  Game->loginDB->setSvrProtocolVer(reply["proto_ver"]);
  Game->loginDB->checkSvrAndCliProtocolVer();
  enter(ConnectState::Playing);
  // The first heartbeat follows a full pause after the login, not at once.
  heart_cnt_ = kHeartbeatPause;
  // The server clock is set before `done` runs, so what it starts can already rely on that time.
  if (reply["tick"].isNumber()) TimeUtil->setCurTimeStamp(reply["tick"].toReal());
  done();
}

void ConnectHandler::onLoginRefused(const Value& reason) {
  Game->tipError(reason, 1);
  netCom->cleanLibNetWork(true);
  if (reason == Value(kRefusedForGood)) onRefused(GAME_NETCLOSE_REASON::CLOSE_10001004);
  if (Game->getScenceIdx() == SCENCE_ID::LOGIN) {
    Game->loginCom->showBtnLogin();
  } else {
    Game->loginCom->doChangeToLoginScence();
  }
}

/// The answer may still come, and leads on then.
void ConnectHandler::onLoginTimeout() {
  if (Game->getScenceIdx() == SCENCE_ID::LOGIN) {
    Game->loginCom->onNoAnswer();
  } else {
    Game->showNetCloseTips();
  }
}

// --- heartbeat ---

void ConnectHandler::update(double dt) {
  if (state_ != ConnectState::Playing) return;
  // Checked before the countdown, so no regular heartbeat goes out while the server is overdue.
  if (steadyTime() - last_recv_heart_beat_ >= kLongestSilence) {
    // The device may just have slept: the probe tells.
    Game->networkMgr->onOverdue();
    return;
  }
  heart_cnt_ -= dt;
  if (heart_cnt_ > 0) return;
  heart_cnt_ = kHeartbeatPause;
  sendHeartBeat();
}

std::int64_t ConnectHandler::sendHeartBeat(Answer answer) {
  const auto onReply = [this, sentAt = steadyTime(), answer = std::move(answer)](const Value& heartbeat,
                                                                                 int) {
    // The caller hears of every reply, but only one with a numeric time renews the sign of life
    // and sets the clock.
    answer(heartbeat);
    if (!heartbeat["time"].isNumber()) return;
    last_recv_heart_beat_ = steadyTime();
    // The server sends milliseconds, and half the round trip is added for the way back: 5,000,000
    // after a round trip of 0.4 seconds gives 5000.2.
    TimeUtil->setCurTimeStamp(heartbeat["time"].toReal() / 1000 + (steadyTime() - sentAt) / 2);
  };
  // Counted up before sending, so the number sent is also the one returned; the very first
  // heartbeat carries 2.
  netCom->send(Value::list({++heartSyc_}), Cmd::heart_beat, {this, onReply});
  return heartSyc_;
}
