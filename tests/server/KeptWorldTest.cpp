/*
 * Checks that a world can be packed, read back and opened again without losing anything, even if
 * much time has passed or tables have lost rows meanwhile. A day is lived in one world, its packed
 * state goes through the same form as a file, and a new server is opened with it. An inquirer then
 * performs all commands and notes the answers and messages, so two worlds can be compared note by
 * note. Errors that end a request or an event are collected rather than thrown on, and tests look
 * at that list at the end.
 */
#include <gmock/gmock.h>

#include <asio/io_context.hpp>
#include <sstream>

#include "config/CultivatedChestConfig.h"
#include "data/tables/TableBase.h"
#include "engine/core/Guard.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Protocol.h"
#include "server/GameServer.h"
#include "server/KeptWorld.h"
#include "server/Letters.h"
#include "server/Player.h"
#include "support/OtherClient.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "walk/Life.h"

namespace {

using engine::Value;
using server::GameServer;
using server::KeptWorld;
using ::testing::Each;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

constexpr const char* kAccount = "lin";  // to whom nearly everything is open
constexpr const char* kLoginKey = "0123456789abcdef";

/// Rows leave the table. Which ones tells `leaves` by their numbers and texts.
template <class Leaves>
void loseRows(const std::string& table, Leaves leaves) {
  // Reads the shipped file each time and not the table, so rows lost in an earlier call are back
  // and losses don't add up.
  std::istringstream lines(engine::files().read("config/" + table + ".csv").value());
  std::string left;
  int number = 0;
  for (std::string line; std::getline(lines, line); ++number) {
    if (number < 2 || !leaves(number, line)) left += line + '\n';  // the first two say what its columns are
  }
  TableBase::get(table).load(left);
}

/// Every second one: the first, the third and so on, or all others.
void thinOut(const std::string& table, int first) {
  // Rows of data begin at number 2. With 0 the numbers 2, 4 and so on leave, with 1 it is 3, 5 and
  // so on; together the two calls cover every row.
  loseRows(table, [first](int number, const std::string&) { return number % 2 == first; });
}
void loseRow(const std::string& table, const std::string& id) {
  // The comma belongs to the comparison, or 12 would take 122 with it.
  loseRows(table, [&id](int, const std::string& line) { return line.starts_with(id + ","); });
}

class KeptWorldTest : public ::testing::Test {
 protected:
  KeptWorldTest() {
    protocol.load(engine::files());
    // Tables are shared by the whole program and tests here take rows out of them, so each test
    // starts by loading them again.
    loadShippedTables();
    engine_.peers.push_back([this] { return context_.poll() > 0; });
  }
  // The handler installed below points into this fixture and must not outlive it.
  ~KeptWorldTest() override { engine::setErrorHandler(before_); }

  std::unique_ptr<GameServer> open(const KeptWorld& kept = {}) {
    return std::make_unique<GameServer>(context_, engine::deviceClock(), engine::realTimeScheduler(), 0,
                                        kLoginKey, kept);
  }

  /// As a file brings it back.
  static KeptWorld copy(const KeptWorld& world) {
    KeptWorld read;
    // Whatever packing leaves out is lost here too, which handing on the structure itself would
    // hide.
    server::unpack(server::pack(world), read);
    return read;
  }

  TestEngine engine_;
  asio::io_context context_;
  std::vector<std::string> problems_;  // that ended an event or a request
  // Installed while the members are set up, so the list it writes to has to be declared before it.
  engine::ErrorHandler before_ = engine::setErrorHandler(
      [this](const std::string& message, const std::string&) { problems_.push_back(message); });
};

/// A client that asks for everything, and notes what it hears by what has brought it.
class Inquirer {
 public:
  // Holds on to the world and its player by reference, so it has to go before the world does. What
  // the login brings is noted at once, before anything is asked.
  Inquirer(TestEngine& engine, GameServer& world, const std::string& account)
      : engine_(engine), world_(world), player_(world.getPlayer(account)), client_(world) {
    client_.logIn(account, kLoginKey);
    listen(account + " logs in");
  }

  std::map<std::string, Value> askForAll() {
    constexpr int kBreath = 20;
    int asked = 0;
    for (const auto& [command, answer] : world_.commands) {
      // Seeded before each command, so chance falls the same way in both worlds, however much of
      // it the commands before have used.
      engine::randomSource().seed(1);
      // A command that fails goes to the error handler and leaves no note, and the round goes on
      // with the next.
      engine::guarded([&, command = command] {
        notes_[std::to_string(command) + " answers"] = world_.perform(player_, command, Value::record({}));
      });
      // Messages are collected after every 20 requests, so a note's cause means one of those 20
      // and not surely the one it names.
      if (++asked % kBreath == 0) listen(std::to_string(command) + " or one before brings");
    }
    listen("the end brings");
    // Hands the notes over and gives up its own, so an inquirer is good for one round.
    return std::move(notes_);
  }

 private:
  void listen(const std::string& cause) {
    // A sixteenth is exact in binary, so sums of frames are equal in both worlds; 0.1 would leave
    // small differences in the times compared.
    constexpr double kFrame = 1.0 / 16;  // as times are exact then
    engine_.play(kFrame, kFrame);
    // Takes the records away as it reads them, so that each counts for the cause just before it.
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
  auto world = open();
  world->getPlayer(kAccount);
  world->pack();  // what changes from here on is written again
  Life(*world, kAccount, Purse::light).liveADay();
  // Packed before the questions, as asking for everything changes the world too.
  const KeptWorld kept = copy(world->pack());
  std::map<std::string, Value> before = Inquirer(engine_, *world, kAccount).askForAll();

  world.reset();
  // Asking has moved the clock. The second world has to start at the moment the first was packed,
  // or times would differ.
  engine_.clock().setNow(kept.time);
  world = open(kept);
  for (const auto& [cause, record] : Inquirer(engine_, *world, kAccount).askForAll()) {
    // Leaves an empty value behind. Whatever still has content after this loop was noted in the
    // first world alone, and the next loop reports it.
    const Value known = std::exchange(before[cause], {});
    EXPECT_TRUE(known == record) << cause << "\nbefore: " << engine::writeJson(known)
                                 << "\nafter:  " << engine::writeJson(record);
  }
  for (const auto& [cause, record] : before) {
    EXPECT_TRUE(record.isNothing()) << cause << "\nbefore: " << engine::writeJson(record);
  }
  EXPECT_THAT(problems_, IsEmpty());
}

/// Its file isn't written all the time because a client is connected.
TEST_F(KeptWorldTest, AWorldInWhichNothingHappensStaysTheSame) {
  const auto world = open();
  OtherClient client(*world);
  client.logIn(kAccount, kLoginKey);
  // Gives what the login sets off time to settle before the first state is taken.
  engine_.play(5, 0.1);
  const KeptWorld before = world->pack();
  engine_.play(10, 0.1);
  const KeptWorld after = world->pack();
  // These comparisons one by one name the part that differs; isLike at the end would only say that
  // something does.
  for (const auto& [name, state] : after.states) EXPECT_EQ(state, before.states.at(name)) << name;
  for (const auto& [account, player] : after.players) {
    EXPECT_EQ(player.self, before.players.at(account).self) << account;
    for (const auto& [name, state] : player.states)
      EXPECT_EQ(state, before.players.at(account).states.at(name)) << account << " " << name;
  }
  EXPECT_TRUE(after.isLike(before));
}

/// Its player is away for a year, this device's clock is wrong and then put right, and another version has
/// other tables.
TEST_F(KeptWorldTest, ALivedInWorldStartsWhateverHasHappened) {
  constexpr double kDay = 86400;
  auto world = open();
  Life(*world, kAccount, Purse::light).liveADay();
  const KeptWorld kept = copy(world->pack());
  // Opens the same kept state each time, so the cases don't build on one another. A negative pause
  // puts the clock back.
  const auto startAfter = [&](double pause) {
    world.reset();
    engine_.clock().setNow(kept.time + pause);
    world = open(kept);
  };
  const auto playTwoDays = [&] {
    Inquirer(engine_, *world, kAccount).askForAll();
    engine_.clock().advance(kDay);
    Inquirer(engine_, *world, kAccount).askForAll();
  };

  startAfter(365 * kDay);
  playTwoDays();
  // Emptied here, so that the next case answers for its own problems only.
  EXPECT_THAT(std::exchange(problems_, {}), IsEmpty());
  // A year of catching up must not make the neighbours grow without end or fill their letter
  // boxes.
  for (server::Player* const neighbour : world->neighbours) {
    EXPECT_LT(neighbour->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER), 2'000'000) << neighbour->name;
    EXPECT_THAT(neighbour->of<server::Letters>().all, IsEmpty());
  }

  // The world starts 30 days before it was kept, and only then is the clock put right. It has to
  // come back to the device's time, within a minute.
  startAfter(-30 * kDay);
  engine_.clock().setNow(kept.time);
  playTwoDays();
  EXPECT_THAT(std::exchange(problems_, {}), IsEmpty());
  EXPECT_NEAR(world->now(), engine_.clock().now(), 60);

  constexpr const char* kTables[] = {
      "ActivityConfig",      "ActivityContentConfig", "AttendantSkinConfig",   "BallonConfig",
      "BaseAttendantConfig", "BaseTalismanConfig",    "CultivatedChestConfig", "DailyDungeonConfig",
      "EquipmentConfig",     "FishBaitConfig",        "GhostDupConfig",        "ItemConfig",
      "LeagueGiftConfig",    "LuckPoolConfig",        "RoleResConfig",         "ShopConfig",
      "SteryShopConfig",     "TaskAchConfig",         "TaskCoreConfig",        "TaskDailyConfig",
      "TaskMainConfig",      "TravelEventConfig",     "WorldMineConfig",       "WorldMonsterConfig"};
  // Two rounds, so each row of these tables is gone in one of them.
  for (const int first : {1, 0}) {
    for (const char* const table : kTables) thinOut(table, first);
    startAfter(0);
    playTwoDays();
    EXPECT_THAT(problems_, Each(HasSubstr("has no row"))) << "which ends nothing but that request or event";
    const Value chests = world->perform(world->getPlayer(kAccount), Cmd::chest_list, {})["culti_chest"];
    // Chests whose row has gone must have left the player's list, not just be passed over.
    for (const Value& chest : chests.items()) {
      EXPECT_NE(CultivatedChestConfig.find(chest["tid"].toInt()), nullptr) << "takes a place for ever";
    }
  }
}

/// A request that needs a row which has gone ends there, before anything is paid.
TEST_F(KeptWorldTest, WhatHasNoRowAnyMoreIsNeitherUsedNorPaidFor) {
  const auto world = open();
  server::Player& player = world->getPlayer(kAccount);
  // With this much gold the purchase can't fail for want of money, so an unchanged sum means that
  // nothing was taken.
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1e6}});
  // Chest and companion are looked up while the tables are whole; their rows are taken out
  // afterwards.
  const Value chest = world->perform(player, Cmd::chest_list, {})["culti_chest"][1];
  const Value companion = world->perform(player, Cmd::companion_list, Value::record({{"id", 0}}))["atts"][0];
  const std::int64_t gold = player.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD);
  loseRow("CultivatedChestConfig", chest["tid"].print());
  loseRow("SystemParamConfig", "122");  // what a bun gives
  constexpr int kBuy = 2;
  engine::guarded([&] {
    world->perform(player, Cmd::open_chest, Value::record({{"id", chest["id"]}, {"action", kBuy}}));
  });
  EXPECT_THAT(problems_, testing::ElementsAre(HasSubstr("has no row")));
  EXPECT_EQ(player.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD), gold);
  // Not guarded, unlike the purchase: without its row this request has to end quietly, and an
  // error would fail the test.
  world->perform(player, Cmd::companion_spirit, Value::record({{"id", companion["id"]}, {"num", 1}}));
}

}  // namespace
