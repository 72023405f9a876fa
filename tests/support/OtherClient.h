#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "lib/protocol/Frame.h"

namespace engine {
class Socket;
}
namespace server {
class GameServer;
}

/// A client without a game behind it, so that two players meet on one server. It sends what the test says,
/// and notes what it hears.
class OtherClient : public engine::Object {
 public:
  explicit OtherClient(const server::GameServer& server);
  ~OtherClient() override;

  void logIn(const std::string& account, const std::string& key);
  /// The fields in their order, with a count before each list.
  void send(int command, const engine::Value::List& payload, int sequence = 7);
  void write(const std::string& bytes);

  std::vector<std::string> heard;        // "sequence:command result"
  std::map<int, engine::Value> records;  // the last one of each command

 private:
  void receive(std::string_view bytes);

  FrameReader frames_;
  bool isConnected_ = false;
  std::string unsent_;  // until then
  std::unique_ptr<engine::Socket> socket_;
};
