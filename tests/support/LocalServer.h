#pragma once

#include <asio/io_context.hpp>
#include <memory>
#include <string>
#include <vector>

#include "lib/protocol/Frame.h"
#include "server/GameServer.h"
#include "server/Player.h"
#include "server/Session.h"

class OtherClient;
class TestGame;

/// The local game server, run by the test itself on the client's clock. The client finds it there.
class LocalServer {
 public:
  explicit LocalServer(TestGame& game);

  /// Its world: what it answers is for each test to say.
  server::GameServer* operator->() { return server_.get(); }
  /// The client's player, once it has logged in.
  server::Player& player();
  server::Session& session() { return *player().session.get(); }
  /// Somebody else logs in. He is there once the test goes on.
  std::unique_ptr<OtherClient> join(const std::string& account);
  /// Answers a request that the server itself left alone.
  void answer(const Frame& request, const engine::Value& record);
  /// Nobody listens any more.
  void stop() { server_.reset(); }

  /// The requests that arrived, of one command.
  std::vector<Frame> requests(int command) const;
  /// How often the client has logged in.
  int logins() const { return static_cast<int>(requests(10001).size()); }

 private:
  asio::io_context context_;
  std::unique_ptr<server::GameServer> server_;
  std::vector<Frame> requests_;
};
