#pragma once

#include <array>
#include <asio/ip/tcp.hpp>
#include <memory>
#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "lib/protocol/Frame.h"

namespace server {

class Player;

/// The connection of one client. It lives until it is closed from either side.
class Session : public engine::Object, public std::enable_shared_from_this<Session> {
 public:
  using Receive = engine::Handler<void(Session&, const Frame&)>;

  Session(asio::ip::tcp::socket socket, Receive receive);
  void start() { read(); }

  /// Sends the record as the protocol describes the command.
  void send(int command, int sequence, const engine::Value& record);
  /// A client that reads nothing any more is dropped once too much waits for it.
  void write(std::string bytes);
  /// What was sent before still arrives.
  void close();
  bool isOpen() const { return isOpen_; }
  /// Whether bytes are still on their way to the client.
  bool isDelivering();

  engine::Weak<Player> player;  // once it has logged in
  engine::Callback ended;       // hears of it once no more requests come

 private:
  void read();
  void writeNext();
  void drop();

  asio::ip::tcp::socket socket_;
  Receive receive_;
  FrameReader frames_;
  std::array<char, 1U << 14U> input_{};
  std::string output_;  // waits for what is being written
  std::string writing_;
  bool isOpen_ = true;
};

}  // namespace server
