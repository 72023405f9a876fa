#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"
#include "lib/protocol/Frame.h"
#include "support/TestEngine.h"

/// The other end of the client's connection. It accepts logins and answers heartbeats, until told otherwise,
/// and beyond that says only what a test makes it say.
class GamePeer {
 public:
  explicit GamePeer(TestEngine& engine);

  int port() const { return listener_.local_endpoint().port(); }
  void push(int command, const engine::Value& record) { answer({command}, record); }
  void answer(const Frame& request, const engine::Value& record);
  void sendBytes(std::string_view bytes);
  /// Ends the connection.
  void drop();
  /// Nobody listens any more.
  void stop();

  /// The requests that arrived, of one command.
  std::vector<Frame> requests(int command) const;

  engine::Value loginReason = 0;
  bool answersLogin = true;
  bool answersHeartbeats = true;
  int connections = 0;

 private:
  bool poll();
  void handle(const Frame& request);

  TestEngine& engine_;
  asio::io_context context_;
  asio::ip::tcp::acceptor listener_;
  std::optional<asio::ip::tcp::socket> socket_;
  FrameReader reader_;
  std::vector<Frame> requests_;
};
