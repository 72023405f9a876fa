/*
 * Runs the real server and clients over sockets in one thread and checks what the clients hear.
 * The fixture gives the engine a peer that works through the network's events, so traffic moves
 * when a test plays frames and stands still otherwise. A client notes each message as the number
 * of its request, the command and a code, with number 0 for what the server sends unasked. Most
 * tests replace a command with a small function or change its behaviour, then compare those notes
 * in order.
 */
#include <asio/io_context.hpp>

#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Network.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/LoginCipher.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"
#include "server/GameServer.h"
#include "server/Player.h"
#include "server/Session.h"
#include "support/OtherClient.h"
#include "support/TestEngine.h"
#include "types/AttrType.h"

namespace {

using engine::Value;
using ::testing::AllOf;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::IsSupersetOf;
using ::testing::Not;

// Server and client must use the same key, or the login is refused.
constexpr const char* kKey = "0123456789abcdef";
constexpr int kLevy = 31351;

class GameServerTest : public ::testing::Test {
 protected:
  GameServerTest() {
    protocol.load(engine::files());
    // Tells the engine that there is still something to do as long as events were handled or the
    // server has replies under way.
    engine_.peers.push_back([this] { return context_.poll() > 0 || server_.isDelivering(); });
    engine_.frame();
  }

  /// A client that is logged in and has heard nothing yet.
  std::unique_ptr<OtherClient> enter(const std::string& account) {
    auto client = std::make_unique<OtherClient>(server_);
    // A frame has to pass for the server to take the connection before the login is sent.
    engine_.frame();
    client->logIn(account, kKey);
    engine_.play(0.1);
    client->heard.clear();
    return client;
  }

  TestEngine engine_;
  // Declared before the server that runs on it, so it is destroyed after it.
  asio::io_context context_;
  server::GameServer server_{context_, engine::deviceClock(), engine::realTimeScheduler(), 0, kKey};
};

TEST_F(GameServerTest, ALoginOpensTheWorld) {
  server_.clockAhead = 60;
  OtherClient client(server_);
  engine_.frame();
  // A wrong key, an empty account and one of 500 characters are each refused with the same code,
  // three in all. The connection outlives them, so the fourth login can succeed on it.
  client.logIn("lin", "another key");
  client.logIn("", kKey);
  client.logIn(std::string(500, 'x'), kKey);  // boards list it to everybody
  client.logIn("lin", kKey);
  engine_.play(0.1);
  EXPECT_THAT(client.heard, IsSupersetOf({"1:10001 10001001", "1:10001 0", "0:11000 "}));
  EXPECT_EQ(std::ranges::count(client.heard, "1:10001 10001001"), 3);
  EXPECT_EQ(client.records[10001]["proto_ver"], Value("5C8626F8"));
  // The engine's clock starts at 1'700'000'000, and the 60 by which the server is ahead show in
  // the tick.
  EXPECT_EQ(client.records[10001]["tick"], Value(1'700'000'060));
  EXPECT_EQ(client.records[11000]["player_info"]["uid"], client.records[10001]["uid"]);
}

TEST_F(GameServerTest, HeartbeatsTellTheTime) {
  OtherClient client(server_);
  engine_.frame();
  client.send(10008, {5});
  engine_.frame();
  EXPECT_THAT(client.heard, ElementsAre("7:10008 "));
  EXPECT_EQ(client.records[10008]["syc"], Value(5));
  // This time is in milliseconds, unlike the tick of the login, and may be off by the moment that
  // passed on the way.
  EXPECT_NEAR(client.records[10008]["time"].toReal(), 1'700'000'000'000, 100);
}

TEST_F(GameServerTest, ChangesArriveBeforeTheReplyThatMadeThem) {
  constexpr int kType = E_ROLE_ATTR_TYPE::ASSETS;
  constexpr int kSilver = E_CURRENCY_ATTR::SILVER;
  // Granted before the login, so it is part of the first player_info and not a change that would
  // be heard later.
  server_.getPlayer("lin").grant({{kType, kSilver, 100}});
  server_.commands[kLevy] = [](server::Player& player, const Value&) {
    return Value::record({{"code", player.spend({{kType, kSilver, 60}})}});
  };
  const auto client = enter("lin");
  EXPECT_EQ(client->records[11000]["player_info"]["attr"][0]["value"], Value(100));
  client->send(kLevy, {0}, 7);
  client->send(kLevy, {0}, 8);
  engine_.frame();
  // Of 100 the first request takes 60 and leaves 40, told before its reply. The second can't be
  // paid: it gets code 102, and no change comes before it.
  EXPECT_THAT(client->heard, ElementsAre("0:11001 ", "7:31351 0", "8:31351 102"));
  EXPECT_EQ(client->records[11001]["attr_list"][0]["value"], Value(40));
}

TEST_F(GameServerTest, PlayersShareOneWorld) {
  server_.commands[kLevy] = [this](server::Player&, const Value&) {
    for (const auto& [account, player] : server_.players()) player->push(11009, {});
    return Value();
  };
  const auto lin = enter("lin");
  const auto mei = enter("mei");
  lin->send(kLevy, {0});
  engine_.frame();
  EXPECT_THAT(mei->heard, ElementsAre("0:11009 "));

  // A second login to the same account sends the first client away, with the reason before the
  // close.
  const auto other = enter("lin");
  EXPECT_THAT(lin->heard, IsSupersetOf({"0:11009 ", "7:31351 ", "0:10007 10007001"}));
  EXPECT_EQ(lin->heard.back(), "closed");
  // The end of the old connection must not take the new one's session from the player.
  EXPECT_TRUE(server_.getPlayer("lin").session);
}

/// Each takes a descriptor, of which there are not many.
TEST_F(GameServerTest, WhoNeverLogsInIsntKept) {
  const auto player = enter("lin");
  OtherClient silent(server_);
  // Both clients are quiet for this minute. Only the one that hasn't logged in is closed.
  engine_.play(60, 1);
  EXPECT_THAT(silent.heard, ElementsAre("closed"));
  EXPECT_THAT(player->heard, Not(Contains("closed")));
}

TEST_F(GameServerTest, ACommandBelongsToOneFeature) {
  // The command already belongs to the mail feature. The error has to name both claimants, so that
  // whoever reads it knows where to look.
  const auto takeAgain = [this] { server_.take(Cmd::mail_list, typeid(GameServerTest), {}); };
  const auto namesBoth = AllOf(HasSubstr("::Mail"), HasSubstr("GameServerTest"));
  EXPECT_THAT(takeAgain, ::testing::ThrowsMessage<std::logic_error>(namesBoth));
}

TEST_F(GameServerTest, AnyCommandCanFailBeLateOrStaySilent) {
  const auto client = enter("lin");
  constexpr int kFriends = 24000;  // its reply has no place for a refusal
  server_.behaviours = {
      {10008, {.delay = 2}}, {11009, {.silent = true}}, {kLevy, {.error = 5}}, {kFriends, {.error = 4}}};
  for (const int command : {10008, 11009, kLevy, kFriends}) client->send(command, {1});
  // 1.9 s is just short of the delay of 2. The late reply doesn't hold up those requested after
  // it, and the silent command is never heard of.
  engine_.play(1.9);
  EXPECT_THAT(client->heard, ElementsAre("7:31351 5", "7:11061 4"));
  engine_.play(0.2);
  EXPECT_THAT(client->heard, ElementsAre("7:31351 5", "7:11061 4", "7:10008 "));
}

TEST_F(GameServerTest, DropsAClientThatNeverReads) {
  using asio::ip::tcp;
  tcp::acceptor listener(context_, {asio::ip::address_v4::loopback(), 0});
  tcp::socket client(context_);
  client.connect(listener.local_endpoint());
  // The session stands alone here, without a server, and is given an empty receiver since this
  // client sends nothing.
  const auto session = std::make_shared<server::Session>(listener.accept(), server::Session::Receive());
  session->start();
  int megabytes = 0;
  // The system's own buffers take the first part, so a session may stay open for some rounds. It
  // has to give up by itself before 100 megabytes are waiting.
  for (; session->isOpen() && megabytes < 100; ++megabytes) {
    session->write(std::string(1U << 20U, 'x'));
    context_.poll();
  }
  EXPECT_LT(megabytes, 100);
  // Runs the handlers that the close left waiting while the sockets are still there.
  context_.poll();
}

TEST_F(GameServerTest, SurvivesWhatClientsSend) {
  const auto client = enter("lin");
  client->send(10008, {});                      // a field is missing
  client->send(22222, {0});                     // no feature has it
  // The length is given because the text begins with a zero byte and would otherwise count as
  // empty.
  client->write(std::string("\x00\x02??", 4));  // too short for a frame
  client->write(Frame{10001, 7, "not enciphered"}.toBytes());
  client->send(10008, {1});
  engine_.frame();
  // The first three messages bring one reply between them. That the last heartbeat is answered
  // shows that the connection survived them all.
  EXPECT_THAT(client->heard, ElementsAre("7:11061 6", "7:10001 10001001", "7:10008 "));
  EXPECT_TRUE(engine_.hasLogged("cmd 10008 can't be answered"));
  EXPECT_TRUE(engine_.hasLogged("cmd 22222 is refused"));
}

}  // namespace
