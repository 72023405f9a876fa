/*
 * Drives the network layer against a server in the same process and checks logins, heartbeats,
 * timeouts and reconnects. A test connects, changes how the server behaves, lets time pass with
 * play() in steps of 0.05 seconds, and then compares what the server received with what the game
 * noticed. What the game noticed gathers in events_, questions_ and answers_, which callbacks fill
 * while play() runs, so checks belong after it. The spans given to play() are part of each test,
 * because they sit just before or just after a limit of the network layer.
 */
#include "Settings.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/NetworkManager.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/ConnectHandler.h"
#include "lib/NetCom.h"
#include "support/LocalServer.h"
#include "support/ScriptedNetwork.h"
#include "support/TestGame.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"

using engine::Value;
using namespace std::string_literals;

namespace {

constexpr int kLogin = 10001;
constexpr int kHeartbeat = 10008;

class NetComTest : public testing::Test, public engine::Object {
 protected:
  NetComTest() {
    game_.game.setScenceIdx(SCENCE_ID::PLATEFORM);
    netCom->startSchedule();
    // Each event adds its code to one string, so a test can compare the whole order at once, as in
    // "okc". The code "s" is left out and never appears in those strings.
    engine::events().listen("CMD_NET_EVENT", {this, [this](const Value& event) {
                                                if (event["act"] != Value("s"))
                                                  events_ += event["act"].toText();
                                              }});
    engine::events().listen(GlobalEvent::ON_GAME_CLOSE_TIPS_SHOW,
                            {this, [this](const Value&) { ++questions_; }});
  }

  // The 0.2 seconds are enough for connecting and for the answer to the login. A failed assertion
  // leaves this helper only, and the calling test goes on.
  void connect() {
    game_.game.initNetWork();
    play(0.2);
    ASSERT_FALSE(isBad());
  }
  void play(double seconds) { game_.engine.play(seconds, 0.05); }
  /// Nobody answers these.
  void silence(std::initializer_list<int> commands) {
    // An entry stays until the test erases it. The server still records silent requests, so a test
    // can fetch them with requests() and answer them late by hand.
    for (const int command : commands) server_->behaviours[command].silent = true;
  }
  bool isBad() const { return game_.game.networkMgr->getNetBad(); }
  /// Notes each answer of a request as its `code`.
  NetCom::Reply note() {
    // An answer without a `code` adds an entry too, so tests that send an empty answer check the
    // size of answers_ and not its values.
    return {this, [this](const Value& data, int) { answers_.push_back(data["code"].toInt()); }};
  }

  // The server is built from the game, so game_ has to be declared before server_.
  TestGame game_;
  LocalServer server_{game_};
  std::string events_;
  int questions_ = 0;  // whether to reconnect
  std::vector<std::int64_t> answers_;
};

TEST_F(NetComTest, LogsInAndSetsTheClock) {
  // The server is 100'000'000 seconds ahead, so the game reaches 1'800'000'000 only if the login
  // takes over the server's time.
  server_->clockAhead = 100'000'000;
  connect();
  EXPECT_EQ(server_.logins(), 1);
  EXPECT_NEAR(TimeUtil->getCurTimeStamp(), 1'800'000'000, 1);
  EXPECT_EQ(events_, "o");
}

TEST_F(NetComTest, SendsAHeartbeatEveryEightSeconds) {
  connect();
  play(7.8);
  EXPECT_EQ(server_.requests(kHeartbeat).size(), 0U);
  // Together with the 7.8 seconds above this makes 24.3, just past the third beat at about 24
  // seconds. The payload is a counter packed into one byte that grows by one with each beat, from
  // 2 to 4.
  play(16.5);
  const auto heartbeats = server_.requests(kHeartbeat);
  ASSERT_EQ(heartbeats.size(), 3U);
  EXPECT_EQ(heartbeats[0].payload, "\x02");
  EXPECT_EQ(heartbeats[2].payload, "\x04");
}

TEST_F(NetComTest, RepliesAndPushesReachWhoWaits) {
  connect();
  int pushes = 0;
  netCom->registerCallBack(31351, {this, [&pushes](const Value&, int) { ++pushes; }});
  server_->commands[31351] = [](server::Player&, const Value&) { return Value::record({{"code", 0}}); };
  // The reply carries the code 0 and the later push the code 5, so answers_ shows that the
  // request's own callback gets its reply and not the push of the same command.
  netCom->send(Value::list({1}), 31351, note());
  play(0.1);
  server_.player().push(31351, Value::record({{"code", 5}}));
  play(0.1);
  EXPECT_EQ(answers_, std::vector<std::int64_t>{0});
  EXPECT_EQ(pushes, 1);  // the handler wasn't persistent
}

TEST_F(NetComTest, ASlowServerMakesTheNetBadUntilThreeHeartbeatsAnswer) {
  connect();
  int timeouts = 0;
  engine::events().listen(
      GlobalEvent::NET_PACKET_TIME_OUT,
      {this, [&timeouts](const Value& event) { timeouts += event["id"] == Value(19000) ? 1 : 0; }});
  silence({19000, 23000, kHeartbeat});
  netCom->send(Value::list({0}), 23000);  // never expires
  netCom->send(Value::list({0}), 19000);
  play(4.8);
  EXPECT_EQ(timeouts, 1);
  EXPECT_TRUE(isBad());
  const auto heartbeats = server_.requests(kHeartbeat);
  ASSERT_EQ(heartbeats.size(), 5U);
  const auto answer = [&](int i) {
    // Small numbers are packed as a single byte of the same value, so the first byte of the
    // payload is the counter that the answer has to repeat.
    server_.answer(heartbeats[i], Value::record({{"syc", heartbeats[i].payload[0]}}));
  };
  // The order of the answers doesn't matter: after beats 0 and 4 the net is still bad, and the
  // older beat 2 is the third answer that makes it good.
  answer(0);
  answer(4);
  play(0.1);
  EXPECT_TRUE(isBad());
  answer(2);
  play(0.1);
  EXPECT_FALSE(isBad());
}

/// Also when the request ends in its own way, or not at all.
TEST_F(NetComTest, EveryOverdueAnswerIsAskedAfterByHeartbeats) {
  connect();
  silence({19001, 23000});
  // Counts only the beats sent while this request waits. The regular rhythm of eight seconds gives
  // at most one in 5.2 seconds, so five or more must come from the overdue answer.
  const auto countHeartbeatsAfter = [this](int command, const engine::Callback& timeout) {
    const std::size_t before = server_.requests(kHeartbeat).size();
    netCom->send(Value::list({0}), command, {}, timeout);
    play(5.2);
    return server_.requests(kHeartbeat).size() - before;
  };
  EXPECT_GE(countHeartbeatsAfter(23000, {}), 5U);
  EXPECT_GE(countHeartbeatsAfter(19001, {this, [] {}}), 5U);
}

TEST_F(NetComTest, AServerThatFallsSilentGetsOneNewConnectionAndThenThePlayerIsAsked) {
  connect();
  // The login falls silent only after connect(), so the first login succeeds and the second one
  // stays without an answer.
  silence({kLogin, kHeartbeat});
  play(8 + 4.5 + 10 + 1);  // until the heartbeat, its answer and those of the probe
  EXPECT_EQ(server_.logins(), 2);
  EXPECT_EQ(questions_, 0);
  // The unanswered second login must lead to the question and not to a third login.
  play(5);
  EXPECT_EQ(server_.logins(), 2);
  EXPECT_EQ(questions_, 1);
}

TEST_F(NetComTest, ADeviceThatHasSleptKeepsItsConnection) {
  connect();
  play(9);
  // One frame of 60 seconds is what the game sees when the device wakes up. The heartbeat at 8
  // seconds was answered, and the jump itself must not count as silence of the server.
  game_.engine.frame(60);
  play(0.2);
  EXPECT_FALSE(isBad());
  const std::size_t heartbeats = server_.requests(kHeartbeat).size();
  // The rhythm must go on as before: one beat in eight seconds, with none made up for the time
  // asleep.
  play(8);
  EXPECT_EQ(server_.requests(kHeartbeat).size(), heartbeats + 1);
  EXPECT_EQ(server_.logins(), 1);
}

TEST_F(NetComTest, SilenceCountsFromTheLoginOn) {
  connect();
  silence({kHeartbeat});
  game_.engine.frame(40);  // the device has slept before any heartbeat was answered
  play(0.2);
  EXPECT_TRUE(isBad());
  // The silence lasts, so within this time the game replaces the connection, which shows as the
  // second login.
  play(15);
  EXPECT_EQ(server_.logins(), 2);
}

TEST_F(NetComTest, HeartbeatsSetTheClockByTheirOwnTravelTime) {
  connect();
  silence({kHeartbeat});
  for (int i = 0; i < 2; ++i) game_.game.connectHandler->sendHeartBeat();
  play(0.4);
  const auto heartbeats = server_.requests(kHeartbeat);
  const double late = 1'800'000'000;  // the first answer moves the clock while the second is under way
  // The server's time is in milliseconds, hence the factor 1000.
  for (const Frame& heartbeat : heartbeats) server_.answer(heartbeat, Value::record({{"time", late * 1000}}));
  // A frame without any duration handles both answers, so no further travel time is added.
  game_.engine.frame(0);
  // Each beat was under way for about 0.4 seconds, and half of that is added to the server's time,
  // hence 0.2. If the trip were measured with the clock that the first answer moves, the second
  // result would be far off.
  EXPECT_NEAR(TimeUtil->getCurTimeStamp(), late + 0.2, 0.05);
}

TEST_F(NetComTest, ARequestWithATimeoutAlwaysEnds) {
  connect();
  silence({19000, 19001});
  int timeouts = 0;
  const engine::Callback timeout{this, [&timeouts] { ++timeouts; }};
  netCom->send(Value::list({0}), 19000, note(), timeout);
  netCom->send(Value::list({0}), 19001, note(), timeout);
  play(0.1);
  server_.answer(server_.requests(19001)[0], {});
  // Long enough for the time limit to pass. 19000 ends by its timeout, while 19001 has had its
  // answer and must not time out as well, so each request ends exactly once.
  play(6);
  EXPECT_EQ(timeouts, 1);
  EXPECT_EQ(answers_.size(), 1U);

  // Without a connection the request can't leave, but its timeout must still run, or whoever waits
  // for it would wait forever. The count of answers stays at one.
  netCom->cleanLibNetWork(false);
  netCom->send(Value::list({0}), 19002, note(), timeout);  // can't be sent
  play(6);
  EXPECT_EQ(timeouts, 2);
  EXPECT_EQ(answers_.size(), 1U);
}

TEST_F(NetComTest, WhatIsKeptForARequestOutlastsAStall) {
  connect();
  // The only strong pointer left after the return is the one handed to send(), so the weak pointer
  // tells whether the request is still remembered.
  const auto ask = [] {
    const auto kept = std::make_shared<int>();
    netCom->send(Value::list({0}), 14000, {}, {}, kept);
    return std::weak_ptr<int>(kept);
  };
  silence({14000, kHeartbeat});
  const auto stalled = ask();
  play(12);
  EXPECT_FALSE(stalled.expired());
  server_.answer(server_.requests(14000)[0], {});
  play(0.1);
  EXPECT_TRUE(stalled.expired());

  const auto cutOff = ask();
  play(1);
  // Losing the connection drops what was kept, since an answer can no longer arrive on it.
  server_.session().close();
  play(0.2);
  EXPECT_TRUE(cutOff.expired());

  play(2);
  // From here on heartbeats are answered and only 14000 stays silent. Such a request is given up
  // between 14 and 16 seconds after it was sent.
  server_->behaviours.erase(kHeartbeat);
  const auto ignored = ask();
  play(14);
  EXPECT_FALSE(ignored.expired());
  play(2);
  EXPECT_TRUE(ignored.expired());
}

TEST_F(NetComTest, NothingIsAskedBeforeTheLogin) {
  std::vector<int> commands;
  // The server's own handler is kept and called after noting the command, otherwise no request
  // would be dealt with and the login would fail.
  const auto earlier = server_->onRequest;
  server_->onRequest = [&](const Frame& request) {
    commands.push_back(request.command);
    earlier(request);
  };
  silence({19000});
  // Sends at the very moment the connection is announced, which is the earliest a listener can.
  // The login must still be the first request on the wire.
  engine::events().listen("CMD_NET_EVENT", {this, [](const Value& event) {
                                              if (event["act"] == Value("o"))
                                                netCom->send(Value::list({0}), 19000);
                                            }});
  connect();
  EXPECT_THAT(commands, testing::ElementsAre(kLogin, 19000));
}

TEST_F(NetComTest, WhoPlaysStaysTheSameUntilHeLogsOut) {
  connect();
  // The name changes while the session is merely interrupted, so the reconnect must still log in
  // the player from before. Only after logOut() does the next login use "mei".
  game_.game.loginDB->setAccount("mei");
  server_.session().close();
  play(2);
  EXPECT_TRUE(server_.player().session);
  game_.game.logOut();
  connect();
  EXPECT_FALSE(server_.player().session);
  EXPECT_TRUE(server_->getPlayer("mei").session);
}

TEST_F(NetComTest, RequestsTooLongForAFrameAreNotSent) {
  connect();
  silence({19001});
  // A text of this length gets a prefix of 3 bytes, and command and sequence take 8. So 32'756
  // characters make 32'767 bytes, the largest signed 16-bit number, and one character more is too
  // long.
  netCom->send(std::string(32'757, 'x'), 19000);
  netCom->send(std::string(32'756, 'x'), 19001);
  play(0.2);
  EXPECT_EQ(server_.requests(19000).size(), 0U);
  ASSERT_EQ(server_.requests(19001).size(), 1U);
  EXPECT_TRUE(game_.engine.hasLogged("cmd 19000"));
}

TEST_F(NetComTest, ReconnectsSixTimesAndThenAsks) {
  connect();
  // Each drop is followed by a successful login within a second, but these logins don't start the
  // count anew. The seventh drop brings the question instead of an eighth login.
  for (int drops = 1; drops <= 6; ++drops) {
    server_.session().close();
    play(1);
    EXPECT_EQ(server_.logins(), 1 + drops);
    EXPECT_FALSE(isBad());
  }
  EXPECT_EQ(questions_, 0);
  server_.session().close();
  play(2);
  EXPECT_EQ(server_.logins(), 7);
  EXPECT_EQ(questions_, 1);
  EXPECT_TRUE(isBad());
}

TEST_F(NetComTest, GivesUpAtOnceWhereNoServerEverAnswered) {
  server_.stop();
  game_.game.initNetWork();
  play(3);
  // No "o" comes first, and a single "c" in three seconds shows that the failure is announced
  // once.
  EXPECT_EQ(events_, "c");
  EXPECT_TRUE(isBad());
}

TEST_F(NetComTest, AsksWhereAttemptsDisappear) {
  connect();
  // A swallowed attempt reports neither success nor failure, so only a time limit can end it. The
  // question comes between 10 and 11 seconds and isn't repeated in the 20 seconds after that.
  ScriptedNetwork::get().swallowsAttempts = true;
  server_.session().close();
  play(10);
  EXPECT_EQ(questions_, 0);
  play(1);
  EXPECT_EQ(questions_, 1);
  play(20);
  EXPECT_EQ(questions_, 1);
}

TEST_F(NetComTest, StaysAwayAfterAKick) {
  connect();
  // The push arrives before the connection closes, so the handler has set the refusal by the time
  // the close is handled, and no reconnect is planned.
  netCom->registerCallBack(10007,
                           {this, [this](const Value&, int) {
                              events_ += "k";
                              game_.game.connectHandler->onRefused(GAME_NETCLOSE_REASON::CLOSE_10007002);
                            }});
  server_.player().push(10007, {});
  server_.session().close();
  play(2);
  EXPECT_EQ(events_, "okc");  // it hears why before it hears that it's over
  // After a login that wasn't refused this call brings a new connection, as a later test shows.
  // After a refusal it must not.
  game_.game.closeNetWork();  // as after a long time in the background
  play(2);
  EXPECT_EQ(server_.logins(), 1);
}

TEST_F(NetComTest, WhoIsThrownOutWhileHeLogsInStaysOut) {
  // The answer comes a second after the refusal and falls within play(3). It must not turn the
  // refused connection into a logged-in one.
  server_->behaviours[kLogin].delay = 2;
  game_.game.initNetWork();
  play(1);
  ConnectHandler& connection = *game_.game.connectHandler;
  ASSERT_EQ(connection.getConnectState(), ConnectState::LoggingIn);
  connection.onRefused(GAME_NETCLOSE_REASON::CLOSE_10007002);
  play(3);
  EXPECT_EQ(connection.getConnectState(), ConnectState::Refused);
}

TEST_F(NetComTest, ALogoutEndsEverything) {
  connect();
  silence({19000});
  // While a new attempt is planned, and with frames that wait behind the one whose handler logs out.
  netCom->registerCallBack(11018, {this, [this](const Value&, int) { game_.game.logOut(); }});
  // This handler is persistent and shares note() with the request, so a frame delivered after the
  // logout would show up in answers_. The ten seconds also leave room for a late reconnect.
  netCom->registerCallBack(11000, note(), true);
  netCom->send(Value::list({0}), 19000, note());
  play(0.1);
  server_.player().push(11018, {});
  server_.player().push(11000, {});
  server_.answer(server_.requests(19000)[0], {});
  play(10);
  EXPECT_TRUE(answers_.empty());
  EXPECT_EQ(server_.logins(), 1);

  connect();
  server_.session().close();
  // The lost connection has been noticed, but the next login hasn't happened yet. logOut() has to
  // cancel it, so the count stays at two.
  play(0.2);
  game_.game.logOut();
  play(2);
  EXPECT_EQ(server_.logins(), 2);
}

TEST_F(NetComTest, ASecondLoginReplacesTheFirstConnection) {
  connect();
  connect();
  EXPECT_EQ(server_.logins(), 2);
  play(2);
  EXPECT_EQ(server_.logins(), 2);
  // There is no "c" between the two, because the replaced connection isn't announced as lost,
  // unlike after closeNetWork() in the next test.
  EXPECT_EQ(events_, "oo");
}

TEST_F(NetComTest, EverybodyHearsThatANewConnectionEndsTheOneBefore) {
  connect();
  game_.game.closeNetWork();
  // The new connection comes without another call. The two seconds after it make sure that the end
  // of the old one doesn't cause a further login.
  play(0.2);
  EXPECT_EQ(events_, "oco");
  play(2);
  EXPECT_EQ(server_.logins(), 2);
}

TEST_F(NetComTest, AsksWhetherToReconnectUnlessTheServerDoesntWantItBack) {
  // Takes the count and sets it back to zero, so each call reports only its own questions.
  const auto countQuestions = [this] {
    game_.game.showNetCloseTips();
    return std::exchange(questions_, 0);
  };
  connect();
  EXPECT_EQ(countQuestions(), 0);
  game_.game.networkMgr->setNetBad(true);
  EXPECT_EQ(countQuestions(), 1);
  game_.game.connectHandler->onRefused(GAME_NETCLOSE_REASON::CLOSE_10007001);
  EXPECT_EQ(countQuestions(), 0);
}

TEST_F(NetComTest, ARefusedLoginIsOver) {
  server_->behaviours[kLogin].error = 10'001'004;
  game_.game.setScenceIdx(SCENCE_ID::LOGIN);
  game_.game.initNetWork();
  // Leaves time for a further attempt, which would show as a second login.
  play(3);
  EXPECT_EQ(server_.logins(), 1);
  EXPECT_FALSE(netCom->isConnected());
  EXPECT_EQ(game_.game.getNetCloseReason(), GAME_NETCLOSE_REASON::CLOSE_10001004);
}

TEST_F(NetComTest, AnUnreachableHostIsProbedOnceItIsBack) {
  connect();
  settings().set("probe_host=no such host");
  // The net counts as bad while the probed host can't be found, although the connection to the
  // server stays open. That is why there is still just one login after the host is back.
  play(2);
  EXPECT_FALSE(netCom->isHostFound());
  EXPECT_TRUE(isBad());
  settings().set("probe_host=localhost");
  play(2);
  EXPECT_TRUE(netCom->isHostFound());
  EXPECT_FALSE(isBad());
  EXPECT_EQ(server_.logins(), 1);

  // The server that doesn't answer gets one fresh connection.
  silence({kHeartbeat});
  settings().set("probe_host=no such host");
  play(2);
  settings().set("probe_host=localhost");
  play(15);
  EXPECT_EQ(server_.logins(), 2);
  EXPECT_FALSE(isBad());
}

TEST_F(NetComTest, BrokenFramesHurtNobodyElse) {
  connect();
  silence({31351});
  int timeouts = 0;
  // Persistent, because two broken frames of the same command come first. If one of them were
  // delivered, answers_ would hold more than one entry.
  netCom->registerCallBack(10007, note(), true);
  netCom->registerCallBack(10009,
                           {this, [](const Value&, int) { throw std::runtime_error("a faulty handler"); }});
  netCom->send(Value::list({0}), 31351, note(), {this, [&timeouts] { ++timeouts; }});
  play(0.1);
  const Frame request = server_.requests(31351)[0];
  server_.session().write(
      Frame{10007, 0, "\xDB\xFF\xFF\xFF\xFFno"s}.toBytes());  // a text longer than the frame
  server_.session().write(Frame{10007, 0, std::string(9'000, '\x91')}.toBytes());
  // It has the right command and sequence but nothing to read, so it must not count as the answer.
  // The request goes on waiting and ends by its timeout.
  server_.session().write(Frame{31351, request.sequence, ""}.toBytes());
  // The length 3 is shorter than the 8 bytes of command and sequence. The reader has to step over
  // it and find the frames behind it.
  server_.session().write(
      "\x00\x03"
      "abc"s);
  server_.player().push(10009, {});
  // This readable frame comes last, after the broken ones and the handler that throws, and its
  // arrival shows that none of them stopped the connection.
  server_.player().push(10007, Value::record({{"reason", 1}}));
  play(0.1);
  EXPECT_EQ(answers_.size(), 1U);
  EXPECT_TRUE(game_.engine.hasLogged("cmd 10007 seq 0 can't be read: values nested too deep"));
  EXPECT_TRUE(game_.engine.hasLogged("cmd 31351"));
  play(6);
  EXPECT_EQ(timeouts, 1);
}

}  // namespace
