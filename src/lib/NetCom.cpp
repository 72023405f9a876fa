/*
 * Carries requests out over one socket and brings the frames that come back to those who wait for
 * them. The socket's callbacks queue bytes and events, and the tick works them off: events, then
 * frames, then the waiting times, so an answer that is already here is heard before its time can
 * run out. The sequence ties a sent request to its wait, its reply and its kept object in
 * `pending_`.
 */
#include "lib/NetCom.h"

#include "GameClass.h"
#include "Settings.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Network.h"
#include "lib/ConnectHandler.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/LoginCipher.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"

using engine::Value;

NetCom* netCom = nullptr;

namespace {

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
  if (heldBack_ && command != Cmd::account_login) {
    heldBack_->push_back(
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
  // Only a request that went out uses up a number. With `sequence_` at 7, a sent one waits under 7
  // and the next gets 8; a failed one is passed as 0, and 7 stays free.
  pending_.add(command, isSent ? sequence_++ : 0, std::move(reply), timeout, std::move(kept));
  Game->dispatchCustomEvent("CMD_NET_EVENT", Value::record({{"act", "s"}, {"cmd", command}}));
  if (isSent && command == Cmd::account_login) sendHeldBack();
}

/// Without a connection as well: they have to end.
void NetCom::sendHeldBack() {
  const auto requests = std::exchange(heldBack_, {});
  if (!requests) return;
  for (const auto& request : *requests) request();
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
    // The reply goes, but a wait with a `timeout` function stays, so the caller still hears of the
    // end when the time is up.
    pending_.dropReply(frame.sequence);
    return;
  }

  // A code other than 0 is shown once per frame, before the first function that hears it. A reply
  // after a push handler adds no second tip, and without either there is none.
  bool isReported = data["code"].toNumber().toInt() == 0;
  const auto call = [&](const Reply& function) {
    if (!std::exchange(isReported, true)) engine::guarded([&] { Game->tipError(data["code"]); });
    engine::guarded([&] { function(data, frame.command); });
  };
  if (const auto found = handlers_.find(frame.command); found != handlers_.end()) {
    // Copied, and erased if it was for one frame, before the call: the handler may then register
    // another for the same command without losing it.
    const PushHandler handler = found->second;
    if (!handler.persistent) handlers_.erase(found);
    call(handler.function);
  }
  // Looked up only now: if the handler has broken the connection off, the reply is gone and isn't
  // called.
  if (const Reply reply = pending_.take(frame.sequence)) call(reply);
}

// --- the connection ---

bool NetCom::initNetWork(const std::string& host, int port, engine::Callback onConnected) {
  if (host.empty()) {
    Game->tipMsg(stringCfgCom.content("ip_address_is_null"));
    return false;
  }
  next_ = {host, port, std::move(onConnected)};
  forgetAttempts();
  events_.push_back(SocketEvent::Create);
  return true;
}

void NetCom::handleSocketEvents() {
  // Counts the events that were there at the start, so those added meanwhile wait for the next
  // tick. `createSocket` empties the queue, hence the second condition.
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
  forgetConnection();
  received_.clear();
  events_.clear();
  pending_.clearWaits();
  current_ = next_;

  const auto connected = [this] {
    engine::printRelease("Socket Connet OK");
    probe_.reset();
    // Set here and not in `onConnected`, so that a request made before the next tick can't
    // overtake the login.
    heldBack_.emplace();
    events_.push_back(SocketEvent::Connected);
  };
  const auto ended = [this] {
    events_.push_back(SocketEvent::Close);
    // Replies stay until `onClose`, for frames that came before the end are still to be handled.
    pending_.clearWaits();
  };
  const auto closed = [ended] {
    engine::printRelease("Socket Closed!");
    ended();
  };
  const auto failed = [ended](const std::string& reason) {
    engine::printRelease("Socket Error : %s", reason);
    ended();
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
  // Read after `onDisconnected`, so that a connection ordered in there counts too.
  const bool isNextOrdered = !events_.empty();
  Game->connectHandler->onClosed(isNextOrdered);
}

bool NetCom::isConnected() const {
  const ConnectState state = Game->connectHandler->getConnectState();
  return state == ConnectState::LoggingIn || state == ConnectState::Playing || state == ConnectState::Silent;
}

bool NetCom::getTimeoutFlag() const {
  // Also true before the first frame. At exactly 180 it is still false.
  return !lastReceived_ || engine::deviceClock().steady() - *lastReceived_ > kLongestPause;
}

void NetCom::cleanLibNetWork(bool final) {
  forgetAttempts();
  if (socket_) socket_->close();
  forgetConnection();
  // Otherwise frames that have come are still handled in the next tick, but by push handlers
  // alone, since the replies are gone.
  if (!final) return;
  received_.clear();
  pending_.clear();
  Game->connectHandler->onCalledOff();
}

/// That a connection has ended is told all the same.
void NetCom::forgetAttempts() {
  // A Connected goes too, so the callback of a replaced connection isn't run.
  std::erase_if(events_, [](SocketEvent event) { return event != SocketEvent::Close; });
}

void NetCom::forgetConnection() {
  // The socket goes first, so that the held requests are entered as unsent. They come last,
  // because `clearReplies` would drop what is kept for them. The reader starts empty, or half a
  // frame would be joined to the next connection's bytes.
  socket_.reset();
  reader_ = {};
  pending_.clearReplies();
  sendHeldBack();
}
