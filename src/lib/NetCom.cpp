#include "lib/NetCom.h"

#include "GameClass.h"
#include "Settings.h"
#include "data/GameCom.h"
#include "data/NetworkManager.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Network.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/LoginCipher.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"
#include "ui/slg/SlgMapCom.h"

using engine::Value;

NetCom* netCom = nullptr;

namespace {

constexpr int kMaxRetries = 6;
constexpr double kRetryPause = 0.5;
constexpr double kPatience = 10;
constexpr double kLongestPause = 180;

}  // namespace

NetCom::NetCom() { netCom = this; }
NetCom::~NetCom() { netCom = nullptr; }

void NetCom::startSchedule() {
  update_.stop();
  update_ = engine::realTimeScheduler().every(0, {this, [this](double dt) { tick(dt); }});
}

void NetCom::tick(double dt) {
  probe_.update(dt);
  handleSocketEvents();
  receive_message();
  pending_.update(dt);
}

// --- requests and pushes ---

void NetCom::send(const Value& payload, int command, Reply reply, const engine::Callback& timeout,
                  std::shared_ptr<void> kept) {
  if (state_ == State::Connected && !isLoginSent_ && command != Cmd::account_login) {
    heldBack_.push_back(
        [this, payload, command, reply, timeout, kept] { send(payload, command, reply, timeout, kept); });
    return;
  }
  engine::printInfo("Socket send cmd = %d seq = %d", command, sequence_);
  Frame frame{command, sequence_, packing::flatten(payload)};
  if (command == Cmd::account_login) {
    engine::printInfo("Recv Socket MSG ID = %d Len = %d", command, frame.payload.size());
    frame.payload = encipherLogin(settings().text("login_key"), frame.payload);
  }
  const bool fits = frame.payload.size() <= Frame::kMaxPayload;
  if (!fits) engine::printError("cmd %d: a request of %d bytes is too long", command, frame.payload.size());
  const bool isSent = fits && socket_ && socket_->write(frame.toBytes());
  pending_.add(command, isSent ? sequence_++ : 0, std::move(reply), timeout, std::move(kept));
  Game->dispatchCustomEvent("CMD_NET_EVENT", Value::record({{"act", "s"}, {"cmd", command}}));
  if (!isSent || command != Cmd::account_login) return;
  isLoginSent_ = true;
  sendHeldBack();
}

/// Without a connection as well: they have to end.
void NetCom::sendHeldBack() {
  for (const auto& request : std::exchange(heldBack_, {})) request();
}

void NetCom::registerCallBack(int command, Reply handler, bool persistent) {
  handlers_.insert_or_assign(command, PushHandler{std::move(handler), persistent});
}

void NetCom::receive(std::string_view bytes) {
  reader_.add(bytes);
  while (auto frame = reader_.next()) received_.push_back(std::move(*frame));
}

void NetCom::receive_message() {
  // A handler may log out, and then the rest is gone.
  while (!received_.empty()) {
    const Frame frame = std::move(received_.front());
    received_.pop_front();
    handleFrame(frame);
    lastReceived_ = engine::deviceClock().steady();
  }
}

void NetCom::handleFrame(const Frame& frame) {
  if (frame.command == Cmd::fish_photo) pending_.clearWaits();
  const auto kept = pending_.endWait(frame.sequence);  // until the answer has been heard
  if (frame.command == Cmd::heart_beat) pending_.onHeartbeat(frame.sequence);

  Value data;
  try {
    data = protocol.decode(protocol.messageOf(frame.command), frame.payload);
  } catch (const BrokenPayload& problem) {
    engine::printRelease("cmd %d seq %d can't be read: %s", frame.command, frame.sequence, problem.what());
    pending_.dropReply(frame.sequence);
    return;
  }

  bool isReported = data["code"].toNumber().toInt() == 0;
  const auto call = [&](const Reply& function) {
    if (!std::exchange(isReported, true)) engine::guarded([&] { Game->tipError(data["code"]); });
    engine::guarded([&] { function(data, frame.command); });
  };
  if (const auto found = handlers_.find(frame.command); found != handlers_.end()) {
    const PushHandler handler = found->second;
    if (!handler.persistent) handlers_.erase(found);
    call(handler.function);
  }
  if (const Reply reply = pending_.take(frame.sequence)) call(reply);
}

// --- the connection ---

bool NetCom::initNetWork(const std::string& host, int port, engine::Callback onConnected) {
  if (host.empty()) {
    Game->tipMsg(stringCfgCom.content("ip_address_is_null"));
    return false;
  }
  retry_.stop();
  next_ = {host, port, std::move(onConnected)};
  events_ = {SocketEvent::Create};
  return true;
}

void NetCom::handleSocketEvents() {
  for (std::size_t left = events_.size(); left > 0 && !events_.empty(); --left) {
    // What has come before, such as the reason. It may lead to other events.
    if (events_.front() == SocketEvent::Close) receive_message();
    const SocketEvent event = events_.front();
    events_.pop_front();
    if (event == SocketEvent::Create) createSocket();
    if (event == SocketEvent::Connected) onConnected();
    if (event == SocketEvent::Close) onClose();
  }
}

void NetCom::createSocket() {
  Game->setNetCloseReason({});
  if (state_ == State::Connecting) return;
  forgetConnection();
  received_.clear();
  events_.clear();
  pending_.clearWaits();
  current_ = next_;
  wantsReconnect_ = true;
  state_ = State::Connecting;
  if (!patience_.isRunning()) {
    patience_ = engine::realTimeScheduler().after(kPatience, {this, [this] { giveUp(); }});
  }

  const auto connected = [this] {
    engine::printRelease("Socket Connet OK");
    probe_.reset();
    state_ = State::Connected;
    patience_.stop();
    events_.push_back(SocketEvent::Connected);
  };
  const auto closed = [this] {
    engine::printRelease("Socket Closed!");
    state_ = State::Idle;
    events_.push_back(SocketEvent::Close);
    pending_.clearWaits();
  };
  const auto failed = [this](const std::string& reason) {
    engine::printRelease("Socket Error : %s", reason);
    state_ = State::Idle;
    if (wantsReconnect_) events_.push_back(SocketEvent::Close);
    pending_.clearWaits();
  };
  socket_ = engine::network().connect(current_.host, current_.port, {},
                                      {{this, connected},
                                       {this, [this](std::string_view bytes) { receive(bytes); }},
                                       {this, closed},
                                       {this, failed}});
}

void NetCom::onConnected() {
  const std::string address = current_.host + ":" + std::to_string(current_.port);
  Game->dispatchCustomEvent("CMD_NET_EVENT", Value::record({{"act", "o"}, {"net", address}}));
  std::exchange(current_.onConnected, {})();
  engine::printInfo("onConnected" + std::string(40, '-'));
  // Whoever still waits does so for the old connection.
  Game->tinyCom->setCanShowLoading(false);
  Game->tinyCom->setCanShowLoading(true);
}

void NetCom::onClose() {
  pending_.clearReplies();
  Game->onDisconnected(current_.host, current_.port);
  if (Game->checkStopReason() || !wantsReconnect_) return;
  Game->tinyCom->openLoadingView();
  if (Game->slgMapCom) Game->slgMapCom->closeSlgMap();
  if (retries_ == kMaxRetries || getTimeoutFlag()) return giveUp();
  ++retries_;
  retry_ = engine::realTimeScheduler().after(kRetryPause, {this, [] { Game->closeNetWork(); }});
}

void NetCom::giveUp() {
  retry_.stop();
  patience_.stop();
  Game->networkMgr->setNetBad(true, true);
  Game->closeNetWork(true);
  Game->showNetCloseTips();
  wantsReconnect_ = false;
  retries_ = 0;
}

bool NetCom::getTimeoutFlag() const {
  return !lastReceived_ || engine::deviceClock().steady() - *lastReceived_ > kLongestPause;
}

void NetCom::cleanLibNetWork(bool final) {
  if (final) {
    wantsReconnect_ = false;
    retry_.stop();
    patience_.stop();
    connectBroken();
    received_.clear();
    pending_.clear();
  } else if (socket_) {
    connectBroken();
    wantsReconnect_ = true;
  }
}

void NetCom::connectBroken() {
  if (socket_) socket_->close();
  forgetConnection();
  Game->networkMgr->setNetBad(true, true);
}

void NetCom::forgetConnection() {
  socket_.reset();
  state_ = State::Idle;
  isLoginSent_ = false;
  reader_ = {};
  pending_.clearReplies();
  sendHeldBack();
  Game->networkMgr->clearSyc();
}
