/*
 * Plays the game's server on a local port, within the loop of the test engine and without a
 * thread. Each poll takes a new connection or reads what has come, cuts it into frames, keeps them
 * for the tests and answers logins and heartbeats unless told not to. Tests can also answer by
 * hand, send raw bytes or break the connection.
 */
#include "support/GamePeer.h"

#include <algorithm>
#include <array>
#include <asio/buffer.hpp>
#include <asio/write.hpp>

#include "engine/system/Delivery.h"
#include "lib/protocol/Protocol.h"

using asio::ip::tcp;
using engine::Value;

// Port 0 lets the system choose a free one.
GamePeer::GamePeer(TestEngine& engine)
    : engine_(engine), listener_(context_, {asio::ip::address_v4::loopback(), 0}) {
  // Accepting must not wait, as the client runs in the same loop and could never connect.
  listener_.non_blocking(true);
  engine.peers.push_back([this] { return poll(); });
}

void GamePeer::answer(const Frame& request, const Value& record) {
  const std::string payload = protocol.encode(protocol.messageOf(request.command), record);
  // The answer repeats the command and sequence of its request.
  sendBytes(Frame{request.command, request.sequence, payload}.toBytes());
}

void GamePeer::sendBytes(std::string_view bytes) { asio::write(*socket_, asio::buffer(bytes)); }

void GamePeer::drop() { socket_.reset(); }

void GamePeer::stop() {
  drop();
  listener_.close();
}

std::vector<Frame> GamePeer::requests(int command) const {
  std::vector<Frame> found;
  std::copy_if(requests_.begin(), requests_.end(), std::back_inserter(found),
               [command](const Frame& request) { return request.command == command; });
  return found;
}

bool GamePeer::poll() {
  std::error_code nothing;
  tcp::socket arrived(context_);
  listener_.accept(arrived, nothing);
  // An error here mostly means that nobody is waiting to connect.
  if (!nothing) {
    socket_ = std::move(arrived);
    socket_->non_blocking(true);
    // Half a frame from the former connection must not run into the new one.
    reader_ = {};
    ++connections;
    return true;
  }
  if (!socket_) return false;
  std::array<char, 4096> buffer{};
  const std::size_t size = socket_->read_some(asio::buffer(buffer), nothing);
  reader_.add({buffer.data(), size});
  while (const auto request = reader_.next()) handle(*request);
  return size > 0 || (socket_ && engine::isDelivering(*socket_));
}

void GamePeer::handle(const Frame& request) {
  // Requests are kept even if they get no answer.
  requests_.push_back(request);
  const double now = engine_.clock().now();
  if (request.command == 10001 && answersLogin) {
    answer(request,
           Value::record(
               {{"reason", loginReason}, {"uid", 77}, {"proto_ver", protocol.version()}, {"tick", now}}));
  }
  if (request.command == 10008 && answersHeartbeats) {
    const Value sent = protocol.decode("c2s_heart_beat", request.payload);
    answer(request, Value::record({{"syc", sent["syc"]}, {"time", now * 1000}}));
  }
}
