#include <gmock/gmock.h>

#include <asio/io_context.hpp>

#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "lib/protocol/Protocol.h"
#include "server/GameServer.h"
#include "server/KeptWorld.h"
#include "server/Player.h"
#include "support/OtherClient.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "walk/Life.h"

namespace {

using engine::Value;
using server::GameServer;
using server::KeptWorld;

class KeptWorldTest : public ::testing::Test {
 protected:
  KeptWorldTest() {
    protocol.load(engine::files());
    loadShippedTables();
    engine_.peers.push_back([this] { return context_.poll() > 0; });
  }

  std::unique_ptr<GameServer> open(const KeptWorld& kept = {}) {
    return std::make_unique<GameServer>(context_, engine::deviceClock(), engine::realTimeScheduler(), 0, kKey,
                                        kept);
  }

  /// As a file brings it back.
  static KeptWorld copy(const KeptWorld& world) {
    KeptWorld read;
    server::unpack(server::pack(world), read);
    return read;
  }

  static constexpr const char* kKey = "0123456789abcdef";
  TestEngine engine_;
  asio::io_context context_;
};

/// What a client hears in a world, whatever it asks for.
class Listener {
 public:
  Listener(TestEngine& engine, GameServer& world, const std::string& account)
      : engine_(engine), world_(world), client_(world), player_(world.getPlayer(account)) {
    engine::randomSource().seed(1);
    client_.logIn(account, "0123456789abcdef");
    engine.play(0.2);
  }
  /// The answer, and what has come with it.
  std::string ask(int command) {
    engine::randomSource().seed(1);
    const Value reply = world_.perform(player_, command, Value::record({}));
    engine_.play(0.05);
    return engine::writeJson(reply) + "\n" + hear();
  }
  /// A line for each message.
  std::string hear() {
    std::string lines;
    for (const auto& [command, record] : std::exchange(client_.records, {})) {
      lines += std::to_string(command) + " " + engine::writeJson(record) + "\n";
    }
    return lines;
  }

 private:
  TestEngine& engine_;
  GameServer& world_;
  OtherClient client_;
  server::Player& player_;
};

TEST_F(KeptWorldTest, AWorldGoesOnAsItWasLeft) {
  const auto before = open();
  for (const char* account : {"new player", "lin"}) Life(*before, account, true).liveADay();
  const auto after = open(copy(before->pack()));
  for (const char* account : {"new player", "lin"}) {
    Listener one(engine_, *before, account);
    Listener other(engine_, *after, account);
    EXPECT_EQ(one.hear(), other.hear()) << account;
    for (const auto& [command, answer] : before->commands) {
      EXPECT_EQ(one.ask(command), other.ask(command)) << account << " asks for " << command;
    }
  }
}

}  // namespace
