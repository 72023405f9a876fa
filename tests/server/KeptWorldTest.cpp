#include <gmock/gmock.h>

#include <asio/io_context.hpp>

#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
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

/// A client that asks for everything, and notes what it hears by what has brought it.
class Inquirer {
 public:
  Inquirer(TestEngine& engine, GameServer& world, const std::string& account)
      : engine_(engine), world_(world), player_(world.getPlayer(account)), client_(world) {
    client_.logIn(account, kKey);
    listen(account + " logs in");
  }

  std::map<std::string, Value> askForAll() {
    constexpr int kBreath = 20;
    int asked = 0;
    for (const auto& [command, answer] : world_.commands) {
      engine::randomSource().seed(1);
      const Value reply = world_.perform(player_, command, Value::record({}));
      notes_[std::to_string(command) + " answers"] = reply;
      if (++asked % kBreath == 0) listen(std::to_string(command) + " or one before brings");
    }
    listen("the end brings");
    return std::move(notes_);
  }

 private:
  void listen(const std::string& cause) {
    constexpr double kFrame = 1.0 / 16;  // as times are exact then
    engine_.play(kFrame, kFrame);
    for (const auto& [command, record] : std::exchange(client_.records, {})) {
      if (command == Cmd::chat) continue;  // neighbours talk whenever they like
      notes_[cause + " " + std::to_string(command)] = record;
    }
  }

  TestEngine& engine_;
  GameServer& world_;
  server::Player& player_;
  OtherClient client_;
  std::map<std::string, Value> notes_;
};

/// Whatever a feature keeps and doesn't let be written makes a difference here.
TEST_F(KeptWorldTest, AWorldGoesOnAsItWasLeft) {
  constexpr const char* kAccount = "lin";  // to whom nearly everything is open
  auto world = open();
  Life(*world, kAccount, Purse::light).liveADay();
  const KeptWorld kept = copy(world->pack());
  std::map<std::string, Value> before = Inquirer(engine_, *world, kAccount).askForAll();

  world.reset();
  engine_.clock().setNow(kept.time);
  world = open(kept);
  for (const auto& [cause, record] : Inquirer(engine_, *world, kAccount).askForAll()) {
    const Value known = std::exchange(before[cause], {});
    EXPECT_TRUE(known == record) << cause << "\nbefore: " << engine::writeJson(known)
                                 << "\nafter:  " << engine::writeJson(record);
  }
  for (const auto& [cause, record] : before) {
    EXPECT_TRUE(record.isNothing()) << cause << "\nbefore: " << engine::writeJson(record);
  }
}

}  // namespace
