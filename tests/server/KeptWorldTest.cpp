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

constexpr const char* kKey = "0123456789abcdef";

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

  TestEngine engine_;
  asio::io_context context_;
};

/// A client that asks for everything, and notes what it hears: a line for each message.
class Inquirer {
 public:
  Inquirer(TestEngine& engine, GameServer& world, const std::string& account)
      : engine_(engine), world_(world), player_(world.getPlayer(account)), client_(world) {
    client_.logIn(account, kKey);
    listen(account + " logs in");
  }

  std::vector<std::string> askForAll() {
    for (const auto& [command, answer] : world_.commands) {
      const Value reply = world_.perform(player_, command, Value::record({}));
      notes_.push_back(std::to_string(command) + " answers " + engine::writeJson(reply));
      listen(std::to_string(command) + " brings");
    }
    return std::move(notes_);
  }

 private:
  void listen(const std::string& cause) {
    constexpr double kFrame = 1.0 / 16;  // as times are exact then
    engine_.play(2 * kFrame, kFrame);
    for (const auto& [command, record] : std::exchange(client_.records, {})) {
      notes_.push_back(cause + " " + std::to_string(command) + " " + engine::writeJson(record));
    }
  }

  TestEngine& engine_;
  GameServer& world_;
  server::Player& player_;
  OtherClient client_;
  std::vector<std::string> notes_;
};

/// Whatever a feature keeps and doesn't let be written makes a difference here.
TEST_F(KeptWorldTest, AWorldGoesOnAsItWasLeft) {
  constexpr const char* kAccounts[] = {"new player", "lin"};
  auto world = open();
  for (const char* account : kAccounts) Life(*world, account, true).liveADay();
  const KeptWorld kept = copy(world->pack());

  const auto inquire = [&] {
    std::map<std::string, std::vector<std::string>> notes;
    for (const char* account : kAccounts) {
      engine::randomSource().seed(1);
      notes[account] = Inquirer(engine_, *world, account).askForAll();
    }
    return notes;
  };
  const auto before = inquire();
  world.reset();
  engine_.clock().setNow(kept.time);
  world = open(kept);
  const auto after = inquire();
  for (const char* account : kAccounts) {
    const auto& [one, other] = std::pair(before.at(account), after.at(account));
    EXPECT_EQ(one.size(), other.size());
    for (std::size_t i = 0; i < std::min(one.size(), other.size()); ++i) EXPECT_EQ(one[i], other[i]);
  }
}

}  // namespace
