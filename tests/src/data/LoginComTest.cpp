/*
 * Plays the way from the login screen to the main scene against a game server and disturbs it with
 * late, refused and missing answers, broken connections, and another account or server chosen
 * midway. Each case starts logged out at the login button. It sets behaviours for single commands,
 * taps on what is on screen, lets time pass, and looks at the scene, the open views and the
 * requests. The login that PlayTest has made before counts in logins(), so one more makes 2. Two
 * cases draw their steps at random, but from a fixed seed.
 */
#include <array>
#include <asio/io_context.hpp>
#include <regex>

#include "BuildSettings.h"
#include "Settings.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/NetworkManager.h"
#include "data/ServerListConfig.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "lib/protocol/Commands.h"
#include "server/MakerService.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/SampleBattle.h"
#include "support/ScriptedNetwork.h"
#include "types/CommType.h"
#include "types/SvrState.h"
#include "ui/mail/MailCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/MakerApi.h"

namespace {

using engine::Value;

constexpr int kLogin = 10001;
constexpr int kCity = 31000;
constexpr int kKickedOut = 10007001;

/// A player who has logged out, and stands before the login screen with his account typed in.
class LoginComTest : public PlayTest, public OnScreen {
 protected:
  LoginComTest() {
    ServerListConfig.replace({{.id = 1, .host_name = "127.0.0.1", .port = server_->port(), .desc = "一区"}});
    // Stored before the login screen opens, because comeToLogin confirms the account that is
    // already filled in.
    Game->localDB->setStringForKey("acnt", "lin");
    comeToLogin();
  }
  // The list of servers outlives the test, so it is emptied for the next one.
  ~LoginComTest() override { ServerListConfig.replace({}); }

  void comeToLogin() {
    login_.onLogout();
    Game->openGameWithIdx(SCENCE_ID::LOGIN);
    play();
    tap("InputView", "panel/btn");
    play();
  }
  static bool shows(const char* path) {
    return isOpen("LoginFront") && find<engine::Widget>("LoginFront", path).isShow();
  }
  // The assertion makes a missing button a clear failure, unlike tapOn, which passes over it.
  void pressLogin() {
    ASSERT_TRUE(shows("Panel_button/btnLogin"));
    tap("LoginFront", "Panel_button/btnLogin");
  }
  // Does nothing if the view or the button isn't there, so it can be called in any state.
  static void tapOn(const char* screen, const char* path) {
    if (isOpen(screen) && find<engine::Widget>(screen, path).isShow()) tap(screen, path);
  }
  void breakLine() {
    for (const auto& [account, player] : server_->players()) {
      // Players who aren't connected have no session.
      if (player->session) player->session->close();
    }
  }
  /// Nothing goes wrong any more, and he taps on whatever leads on.
  void expectWayIn() {
    const auto isIn = [] {
      return Game->getScenceIdx() == SCENCE_ID::PLATEFORM && !Game->networkMgr->getNetBad();
    };
    server_->behaviours.clear();
    // Gives him 40 seconds at most, with one round of taps in each. The order of the taps follows
    // the way in: first the questions, then the account, then the login.
    for (int tries = 0; tries < 40 && !isIn(); ++tries) {
      tapOn("ModalDialog", "panel/btn2");
      tapOn("ComTipUI", "panContent/btn1");
      tapOn("InputView", "panel/btn");
      tapOn("LoginFront", "Panel_button/btnLogin");
      play(1);
    }
    // Whatever is still on its way has time to arrive, and must neither throw him out nor ask him
    // anything.
    play(8);
    ASSERT_TRUE(isIn());
    ASSERT_FALSE(isOpen("ComTipUI"));
  }
  void expectMainScene() {
    play(3);
    EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
    EXPECT_TRUE(Game->uiManager->isShow("HomeView"));
    EXPECT_TRUE(Game->uiManager->isShow("HudView"));
    EXPECT_FALSE(isOpen("LoginFront"));
  }

  LoginCom& login_ = *Game->loginCom;
};

TEST_F(LoginComTest, LeadsFromTheLoginButtonToTheMainScene) {
  const std::size_t before = server_.requests(kCity).size();
  pressLogin();
  EXPECT_TRUE(shows("panPb"));
  EXPECT_FALSE(shows("Panel_button/btnLogin"));
  // Catches the series of steps halfway: it stands at 2 here and ends at 4.
  play(0.45);
  EXPECT_EQ(login_.getCurStep(), 2);
  expectMainScene();
  EXPECT_EQ(login_.getCurStep(), 4);
  EXPECT_EQ(server_.requests(kCity).size(), before + 1);
}

TEST_F(LoginComTest, TheMainSceneStaysWhateverComesLate) {
  server_->behaviours[11052].delay = 0.3;
  pressLogin();
  expectMainScene();
  // Asks for the server list, and the wait for it runs out while he is already playing. That
  // failure must not reach him.
  platform_util::getSvrList();  // nobody answers
  play(16);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
  EXPECT_FALSE(isOpen("ComTipUI"));
}

/// Teams open with the last step, which mustn't wait for ever.
TEST_F(LoginComTest, ALostAnswerToTheTaleLocksNothing) {
  server_->behaviours[11052].silent = true;
  pressLogin();
  expectMainScene();
  // Longer than the step waits. It has given up the answer by now, and the last step has opened
  // the teams.
  play(16);
  EXPECT_TRUE(Game->slgCom->checkTeamOpen(2));
}

TEST_F(LoginComTest, EveryFailureBringsTheButtonBack) {
  struct Case {
    const char* what;
    int command;
    server::GameServer::Behaviour behaviour;
    double seconds;  // until the client gives up
  };
  const Case cases[] = {
      {"refused", kLogin, {.error = 10001001}, 1},
      {"no answer to the city", kCity, {.silent = true}, 17},
  };
  for (const Case& failure : cases) {
    SCOPED_TRACE(failure.what);
    server_->behaviours[failure.command] = failure.behaviour;
    pressLogin();
    play(failure.seconds);
    EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
    server_->behaviours.clear();
    // A failure may lead back to the typing of the account, which has to be confirmed before the
    // button is there.
    if (isOpen("InputView")) tap("InputView", "panel/btn");
    play();
    EXPECT_TRUE(shows("Panel_button/Panel_server"));
  }
  pressLogin();
  expectMainScene();
}

TEST_F(LoginComTest, WhoseLoginIsAnsweredLateGetsInAllTheSame) {
  server_->behaviours[kLogin].delay = 9;
  pressLogin();
  // The client shows the button again before the answer comes at 9 seconds. The second tap joins
  // the login that is under way: with the fixture's there are 2 logins, not 3.
  play(6);
  EXPECT_TRUE(shows("Panel_button/btnLogin"));
  pressLogin();  // the first one is still on its way
  EXPECT_TRUE(shows("panPb"));
  play(3);
  expectMainScene();
  EXPECT_EQ(server_.logins(), 2);
}

/// Who taps again meanwhile isn't thrown out for it, and the third tap makes a new connection.
TEST_F(LoginComTest, ALoginWithoutAGoodAnswerLeavesHimAtTheButton) {
  for (const server::GameServer::Behaviour& trouble :
       {server::GameServer::Behaviour{.silent = true}, {.error = 10001001, .delay = 8}}) {
    server_->behaviours[kLogin] = trouble;
    pressLogin();
    play(6);
    // The first login is still open after 6 seconds. In the second round its refusal comes at 8,
    // thus after this tap, and must not send him to the typing of the account.
    pressLogin();
    play(16);
    EXPECT_FALSE(isOpen("InputView"));
  }
  server_->behaviours.clear();
  pressLogin();
  expectMainScene();
}

/// The first one was refused, or is still waited for.
TEST_F(LoginComTest, WhoeverTypesAnotherAccountComesInAsThatOne) {
  struct Case {
    const char* account;
    server::GameServer::Behaviour before;
  };
  for (const Case& other : {Case{"mei", {.error = 10001001}}, Case{"bai", {.delay = 7}}}) {
    SCOPED_TRACE(other.account);
    server_->behaviours[kLogin] = other.before;
    pressLogin();
    play(6);
    tap("LoginFront", "Panel_button/btnAccount");
    // For "bai" the answer to the first login comes now, at 7 of the 9 seconds, while he is
    // choosing an account. It must not lead him in as the one before.
    play(3);
    EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
    find<engine::TextField>("InputView", "panel/pan1/tf").setString(other.account);
    tap("InputView", "panel/btn");
    play();
    server_->behaviours.clear();
    pressLogin();
    expectMainScene();
    EXPECT_EQ(Game->playerDB->getPlayerName(), other.account);
    comeToLogin();
  }
}

TEST_F(LoginComTest, AnotherServerIsntEnteredByTheLateAnswerOfTheFirst) {
  // Both entries lead to the same server, so nothing but his choice tells them apart.
  ServerListConfig.replace({{.id = 1, .host_name = "127.0.0.1", .port = server_->port(), .desc = "一区"},
                            {.id = 2, .host_name = "127.0.0.1", .port = server_->port(), .desc = "二区"}});
  server_->behaviours[kLogin].delay = 7;
  pressLogin();
  play(6);
  tap("LoginFront", "Panel_button/Panel_server");
  tap("LoginFront", "Panel_svr_list/server/one");
  // The answer comes one second after he has chosen the second server. It belongs to the first, so
  // the button stays.
  play(3);
  EXPECT_EQ(login_.getCurSvrName(), "二区");
  EXPECT_TRUE(shows("Panel_button/btnLogin"));
}

TEST_F(LoginComTest, AnAcceptedLoginWithoutARecordBringsTheButtonBack) {
  // The reply that would bring his record is no longer heard. The login is accepted, but nothing
  // can follow it.
  netCom->unRegisterCallBack(11000);
  pressLogin();
  // The progress bar still shows at 14.5 seconds and is gone at 15.5, so the wait ends in between.
  play(14.5);
  EXPECT_TRUE(shows("panPb"));
  play(1);
  EXPECT_FALSE(shows("panPb"));
}

TEST_F(LoginComTest, AServerWithoutAHostIsRefused) {
  // Without an address no attempt is made, and the button doesn't even go away for a moment.
  ServerListConfig.replace({{.id = 1, .desc = "一区"}});
  pressLogin();
  EXPECT_TRUE(shows("Panel_button/btnLogin"));
}

TEST_F(LoginComTest, TheSeriesEndsWithItsConnection) {
  pressLogin();
  play(0.45);
  ASSERT_EQ(login_.getCurStep(), 2);
  // The login that follows the break gets no answer, so no new series can begin and the step stays
  // where the lost connection left it.
  server_->behaviours[kLogin].silent = true;
  server_.session().close();
  play(3);
  EXPECT_EQ(login_.getCurStep(), 2);
  EXPECT_FALSE(login_.getAllDataLoaded());
}

TEST_F(LoginComTest, WithoutTheWebServiceOnlyThoseAreAskedWhoHaveNoServers) {
  // The web service doesn't answer in all this time, but he has a server to choose and isn't
  // bothered with it. With an empty list the question comes within 21 seconds.
  play(45);
  EXPECT_FALSE(isOpen("ComTipUI"));
  ServerListConfig.replace({});
  play(21);
  EXPECT_TRUE(isOpen("ComTipUI"));
}

TEST_F(LoginComTest, AfterALostConnectionOneLostAnswerHoldsNothingUpForEver) {
  pressLogin();
  expectMainScene();
  // After the break the answer about the city is missing. The mail list is asked for later in the
  // series, so one more request for it shows that the series went on.
  server_->behaviours[kCity].silent = true;
  server_.session().close();
  play(5);
  const std::size_t before = server_.requests(Cmd::mail_list).size();
  play(15);
  EXPECT_EQ(server_.requests(Cmd::mail_list).size(), before + 1);
}

/// What came after the home view had opened shows there all the same.
TEST_F(LoginComTest, ASlowLineLeadsToTheSameHome) {
  // Gathers the texts that show in the scene. Running times are replaced by a word, and whatever
  // is said in a bubble is left out, because both change from one look to the next.
  const auto readHome = [] {
    static const std::regex time(R"(\d+:\d+:\d+)");
    std::vector<std::string> texts;
    visitShown(*Game->getNowScenceObj(), [&texts](const engine::Node& node) {
      const auto* const text = dynamic_cast<const engine::Text*>(&node);
      // Climbs from the text to the root and ends at a "bubble" or at null. For a node that isn't
      // a text it starts at null.
      const engine::Node* saidIn = text;
      while (saidIn && saidIn->getName() != "bubble") saidIn = saidIn->getParent();
      if (text && !saidIn) texts.push_back(std::regex_replace(text->getString(), time, "time"));
    });
    return texts;
  };
  for (const double delay : {1.5, 7.0}) {
    SCOPED_TRACE(delay);
    for (const auto& [command, answer] : server_->commands) server_->behaviours[command] = {.delay = delay};
    server_->behaviours[kLogin] = {.delay = delay};
    pressLogin();
    // Grows with the delay, since several answers follow on one another: 15 seconds for 1.5, and
    // 48 for 7.
    play(6 + 6 * delay);
    const auto first = readHome();
    // Two empty screens would be equal as well, so there must be something to compare.
    EXPECT_GT(first.size(), 50);
    // Opens the scene anew when all data is there. That is the picture which the slow way must
    // have reached by itself.
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play(3 + 2 * delay);
    EXPECT_EQ(readHome(), first);
    comeToLogin();
  }
}

TEST_F(LoginComTest, SomebodyElseFindsNothingOfTheOneBefore) {
  pressLogin();
  expectMainScene();
  const Value before = Game->playerDB->getPlayerUid();
  login_.doChangeToLoginScence();
  // The second call must not start another change. The scene is still the old one after 0.5
  // seconds and the login scene after 0.8.
  login_.doChangeToLoginScence();
  play(0.5);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
  play(0.3);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  EXPECT_TRUE(Game->playerDB->getPlayerUid().isNothing());
  EXPECT_FALSE(isOpen("HomeView"));
  EXPECT_EQ(login_.getCurStep(), 0);

  // Goes past the typing and the button, straight to the login. His uid must differ from the one
  // noted before.
  Game->loginDB->setAccount("mei");
  EXPECT_TRUE(login_.loginToServer());
  expectMainScene();
  EXPECT_EQ(Game->playerDB->getPlayerName(), "mei");
  EXPECT_NE(Game->playerDB->getPlayerUid(), before);
}

/// Whatever the server does, and in whatever order he taps on what there is.
TEST_F(LoginComTest, EveryWayLeadsInAsWhomHeHasTyped) {
  constexpr std::array kAccounts{"lin", "mei", "bai"};
  const server::GameServer::Behaviour kTroubles[] = {{},
                                                     {.delay = 1.5},
                                                     {.delay = 7},
                                                     {.error = 10001001},
                                                     {.error = 10001004, .delay = 3},
                                                     {.silent = true}};
  // The fixed seed draws the same steps on each run, so a way that fails can be played again by
  // its number.
  engine::Random chance(7);
  // Each step may come at any time, so each one copes with a view that isn't there.
  const std::function<void()> kSteps[] = {
      [&] { server_->behaviours[kLogin] = kTroubles[chance.whole(0, std::size(kTroubles) - 1)]; },
      [&] { tapOn("LoginFront", "Panel_button/btnLogin"); },
      [&] { tapOn("LoginFront", "Panel_button/btnAccount"); },
      [&] {
        if (!isOpen("InputView")) return;
        find<engine::TextField>("InputView", "panel/pan1/tf").setString(kAccounts[chance.whole(0, 2)]);
      },
      [&] { tapOn("InputView", "panel/btn"); },
      [&] { tapOn("ModalDialog", "panel/btn2"); },
      [&] { tapOn("ComTipUI", chance.whole(0, 1) ? "panContent/btn1" : "panContent/btn2"); },
      [&] { breakLine(); },
  };
  // 40 ways of 12 steps with pauses of up to 4 seconds, each ending with the server in order and
  // him inside.
  for (int way = 0; way < 40; ++way) {
    SCOPED_TRACE(way);
    for (int i = 0; i < 12; ++i) {
      kSteps[chance.whole(0, std::size(kSteps) - 1)]();
      play(chance.real(0, 4));
    }
    expectWayIn();
    // A fatal assertion leaves only the helper, so the test has to stop by itself.
    if (HasFatalFailure()) return;
    // The account that the client has stored last is the one he must be playing as. The server
    // knows its id.
    const std::string account = Game->localDB->getStringForKey("acnt");
    ASSERT_EQ(Game->playerDB->getPlayerUid().toInt(), server_->getPlayer(account).id) << account;
    comeToLogin();
  }
}

/// Whatever becomes of the line, the device's network and the server while he plays.
TEST_F(LoginComTest, EveryBreakMends) {
  pressLogin();
  expectMainScene();
  engine::Random chance(11);
  // Tosses a coin, so that most steps can make things worse as well as mend them.
  const auto isSo = [&chance] { return chance.whole(0, 1) == 1; };
  ScriptedNetwork& network = ScriptedNetwork::get();
  const std::function<void()> kSteps[] = {
      [&] { server_->behaviours[Cmd::heart_beat] = {.delay = 6, .silent = isSo()}; },
      [&] { server_->behaviours[kLogin] = {.delay = 6, .silent = isSo()}; },
      [&] { server_->behaviours.clear(); },
      [&] { settings().set(isSo() ? "probe_host=no such host" : "probe_host=localhost"); },
      [&] { network.swallowsAttempts = isSo(); },
      [&] { isSo() ? network.stall() : network.goOn(); },
      [] { Game->closeNetWork(); },
      [] { Game->mailCom->openMailBox(); },
      [] { tapOn("ComTipUI", "panContent/btn1"); },
      [&] { breakLine(); },
  };
  for (int round = 0; round < 30; ++round) {
    SCOPED_TRACE(round);
    for (int i = 0; i < 8; ++i) {
      kSteps[chance.whole(0, std::size(kSteps) - 1)]();
      play(chance.real(0, 8));
    }
    // Sets the device's network right again. The server's behaviours are cleared in expectWayIn.
    settings().set("probe_host=localhost");
    network.swallowsAttempts = false;
    network.goOn();
    expectWayIn();
    if (HasFatalFailure()) return;
    // The main scene alone doesn't prove a connection. New heartbeats within 9 seconds do.
    const std::size_t heartbeats = server_.requests(Cmd::heart_beat).size();
    play(9);
    ASSERT_GT(server_.requests(Cmd::heart_beat).size(), heartbeats);
  }
}

TEST_F(LoginComTest, ANewcomerFirstHearsHowItBegan) {
  Game->loginDB->setAccount("new");
  pressLogin();
  // Goes in small steps for 10 seconds at most and stops as soon as the story is there, before it
  // can end.
  for (int i = 0; i < 200 && !isOpen("StoryView"); ++i) play(0.05);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::CREATEROLE);
  EXPECT_TRUE(isOpen("StoryView"));

  const engine::Node* const scene = Game->getNowScenceObj();
  server_->getPlayer("new").session->close();
  play(4);
  // The fixture, the newcomer and the login after the break make 3.
  EXPECT_EQ(server_.logins(), 3);
  EXPECT_EQ(Game->getNowScenceObj(), scene) << "what he has chosen stays";
}

TEST_F(LoginComTest, WhoIsKickedOnTheWayStaysInTheLoginScene) {
  pressLogin();
  while (!login_.getAllDataLoaded()) play(0.05);
  server_.player().kick(kKickedOut);
  play(3);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  // The reason for the stop is kept, and no further login is tried: 2 with that of the fixture.
  EXPECT_TRUE(Game->checkStopReason());
  EXPECT_EQ(server_.logins(), 2);
}

TEST_F(LoginComTest, ABattleThatComesOnTheWayWaitsForTheMainScene) {
  pressLogin();
  play(0.45);
  // Comes while the steps are still running. The battle must be kept until there is a main scene
  // under it.
  server_.player().push(17001, Value::record({{"code", 0}, {"battle", Value::list({sampleBattle()})}}));
  play(0.2);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  play(3);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::BATTLE);
  // Leaving the battle shows that it was laid over the main scene and didn't replace it.
  engine::director().popScene();
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
}

TEST_F(LoginComTest, WhoIsChosenOnTheWayLogsInAnew) {
  pressLogin();
  play(0.45);
  // Opens the typing while the series is running. The account he confirms there ends that series,
  // so 3 seconds later he is still in the login scene.
  login_.showInputView();
  play();
  find<engine::TextField>("InputView", "panel/pan1/tf").setString("mei");
  tap("InputView", "panel/btn");
  play(3);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  tap("InputView", "panel/btn");
  play();
  pressLogin();
  expectMainScene();
  EXPECT_EQ(Game->playerDB->getPlayerName(), "mei");
}

TEST_F(LoginComTest, ALoginAgainAfterALostConnectionKeepsTheMainScene) {
  pressLogin();
  expectMainScene();
  const engine::Node* const scene = Game->getNowScenceObj();
  // This question stays open, so that the loading wait is there when the connection breaks.
  server_->behaviours[19000].silent = true;
  Game->mailCom->reqMailList();
  play(1.2);
  EXPECT_TRUE(isOpen("LoadingWait"));
  server_.session().close();
  play(1);
  EXPECT_FALSE(isOpen("LoadingWait"));  // nobody waits for the old connection
  play(3);
  EXPECT_EQ(server_.logins(), 3);
  EXPECT_EQ(Game->getNowScenceObj(), scene);
  // A first login ends at step 4. After the login that follows the break the count stands at 8.
  EXPECT_EQ(login_.getCurStep(), 8);
  EXPECT_TRUE(login_.isLogined());
}

TEST_F(LoginComTest, QuestionsOfALostOrEndedConnectionLeadBack) {
  pressLogin();
  expectMainScene();
  server_.player().kick(kKickedOut);
  play(1);
  // The second button leads to the login scene, after a kick here and after a lost connection
  // below.
  tap("ComTipUI", "panContent/btn2");
  play(1);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  tap("InputView", "panel/btn");
  pressLogin();
  expectMainScene();
  // With the server gone he stays in the main scene and is asked there. A new login then fails and
  // brings the question as well.
  server_.stop();
  play(6);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
  tap("ComTipUI", "panContent/btn2");
  play(1);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  tap("InputView", "panel/btn");
  pressLogin();
  play(6);
  EXPECT_TRUE(isOpen("ComTipUI"));
}

TEST_F(LoginComTest, ALateAnswerToTheLoginTakesTheQuestionBack) {
  pressLogin();
  expectMainScene();
  server_->behaviours[kLogin].delay = 6;
  server_.session().close();
  play(6);
  // The question comes before the answer does. The login is accepted a moment after 6 seconds,
  // since the connection had to be made first, and the question then goes away by itself.
  EXPECT_TRUE(isOpen("ComTipUI"));
  play(1);
  EXPECT_FALSE(isOpen("ComTipUI"));
}

TEST_F(LoginComTest, WhoAsksToReconnectDoesntBeginASlowLoginAnew) {
  pressLogin();
  expectMainScene();
  server_->behaviours[kLogin].delay = 10;
  server_.session().close();
  play(6);
  // He asks for another attempt twice, at about 6 and 8 seconds. If either began a new login, its
  // 10 seconds would start again and the question would still be there at the end.
  for (int answers = 0; answers < 2; ++answers) {
    EXPECT_TRUE(isOpen("ComTipUI"));
    tap("ComTipUI", "panContent/btn1");
    play(2.1);
  }
  play(1);
  EXPECT_FALSE(isOpen("ComTipUI"));
  EXPECT_EQ(server_.logins(), 3);
}

TEST_F(LoginComTest, WhatOpensLateLiesUnderNoCover) {
  pressLogin();
  expectMainScene();
  server_->behaviours[Cmd::mail_list].delay = 5;
  Game->mailCom->openMailBox();
  // Just short of the 5 seconds the wait still lies over the screen. It must be gone when the
  // mailbox opens, or it would cover it.
  play(4.9);
  EXPECT_TRUE(isOpen("LoadingWait"));
  play(0.3);
  EXPECT_TRUE(isOpen("MailBox"));
  EXPECT_FALSE(isOpen("LoadingWait"));
}

TEST_F(LoginComTest, SignsInByItselfOnce) {
  Build.AUTO_LOGIN = true;
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
  // Opening the login scene uses the setting up, so that a later return to it doesn't sign him in
  // again.
  EXPECT_FALSE(Build.AUTO_LOGIN);
  expectMainScene();
}

TEST_F(LoginComTest, AServerThatHasMovedIsFoundByWhoKeepsTrying) {
  asio::io_context context;
  const server::MakerService maker(context, engine::realTimeScheduler(), 0, settings().text("sign_salt"),
                                   server_->port());
  // The service runs in this same thread, so it is polled whenever the game plays.
  game_.engine.peers.push_back([&context] { return context.poll() > 0; });
  settings().set("api_bases=" + engine::writeJson(Value::list({maker.address()})));
  // The client knows the server under a wrong port, and the service knows the right one.
  ServerListConfig.replace({{.id = 1, .host_name = "127.0.0.1", .port = 1, .desc = "一区"}});
  // The first attempt still goes to the old address. The second can use what the service has told
  // since.
  for (int tries = 0; tries < 2; ++tries) {
    Build.AUTO_LOGIN = true;
    Game->openGameWithIdx(SCENCE_ID::LOGIN);
    play(2);
  }
  expectMainScene();
  // The entry refers to context, which ends with this body, while the engine lives on in the
  // fixture.
  game_.engine.peers.pop_back();
}

TEST_F(LoginComTest, AFailedSignInAtThePublisherLeavesAWayOn) {
  game_.engine.phone().platform = "ios";
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
  play(0.2);
  // Hands in a reply as the publisher's login would give it and returns what the client makes of
  // it; the result stays empty if nothing is called within 0.2 seconds.
  const auto answer = [&](SDK_AGENT_CFG agent, const char* reply) {
    std::string result;
    login_.onOpenSDKLogin(agent, reply, {this, [&](const std::string& text) { result = text; }});
    play(0.2);
    return result;
  };
  // No reply, one without a uid, and one with an empty uid. Each must leave him the place to tap
  // for another attempt.
  for (const char* reply : {"", "{}", R"({"uid": ""})"}) {
    EXPECT_EQ(answer(SDK_AGENT_CFG::AGENT_QZTSDK, reply), "error");
    EXPECT_FALSE(login_.isLogined());
    EXPECT_TRUE(shows("pan_touchshowlogin"));
  }
  // The uid is good here, but for this agent the result is an error all the same.
  EXPECT_EQ(answer(SDK_AGENT_CFG::AGENT_SELFUSE, R"({"uid": "7"})"), "error");
  EXPECT_EQ(answer(SDK_AGENT_CFG::AGENT_QZTSDK, R"({"uid": "7", "token": "secret", "userName": "mei"})"),
            "login");
  EXPECT_TRUE(login_.isLogined());
  EXPECT_FALSE(shows("pan_touchshowlogin"));
  EXPECT_TRUE(shows("Panel_button/btnLogin"));
  // The uid becomes the account, not the user name, and the token becomes the sign.
  EXPECT_EQ(Game->loginDB->getAccount(), "7");
  EXPECT_EQ(Game->loginDB->getLoginSign(), "secret");
}

TEST_F(LoginComTest, ServersAreListedInPagesTheNewestFirst) {
  std::vector<GameServer> servers(45);
  for (std::size_t i = 0; i < servers.size(); ++i) servers[i].desc = std::to_string(i + 1);
  // The 45th is hidden, and the release setting below makes that count.
  servers.back().show = false;
  ServerListConfig.replace(servers);
  Build.RELEASE_VERSION = true;
  tap("LoginFront", "Panel_button/Panel_server");
  const auto& list = find<engine::ListView>("LoginFront", "Panel_svr_list/svrlist");
  std::vector<std::string> names;
  for (const auto& line : list.getItems()) {
    for (const auto& cell : line->getChildren()) {
      // Cells that don't show are noted as empty texts. The newest page goes down to 41, and 45
      // isn't named.
      names.push_back(cell->isVisible() ? engine::get<engine::Text>(*cell, "txtName").getString() : "");
    }
  }
  EXPECT_THAT(names, ::testing::ElementsAre("", "44", "43", "42", "41", ""));
  tap("LoginFront", "Panel_svr_list/server/one");
  EXPECT_EQ(login_.getCurSvrName(), "44");
  EXPECT_FALSE(shows("Panel_svr_list"));
}

TEST_F(LoginComTest, TheNewestServerThatThisBuildShowsIsTheFirstChoice) {
  ServerListConfig.replace(
      {{.id = 11, .desc = "一区"}, {.id = 12, .desc = "二区"}, {.id = 13, .show = false}});
  // A choice made before stays when a new list comes that still has it.
  EXPECT_EQ(login_.getCurSvrName(), "一区");  // chosen before
  // Chooses by the place in the list, not by id: the third is the one with id 13.
  login_.chooseSvr(3);
  ServerListConfig.replace({{.id = 11, .desc = "一区"}, {.id = 12, .show = false}});
  // 13 is missing from the new list, so the last entry takes its place. It is marked as hidden,
  // but that doesn't count before the release setting is made.
  EXPECT_EQ(login_.getCurSvrId(), Value(12));
  Build.RELEASE_VERSION = true;
  login_.chooseSvr(2);
  ServerListConfig.replace({{.id = 11, .desc = "一区"}});
  EXPECT_EQ(login_.getCurSvrId(), Value(11));
  // With no servers at all there is no id, the state reads as maintenance, and a login is turned
  // down at once.
  ServerListConfig.replace({});
  EXPECT_TRUE(login_.getCurSvrId().isNothing());
  EXPECT_EQ(login_.getCurSvrState(), SvrState::SVR_MAINTAIN);
  EXPECT_FALSE(login_.loginToServer());
}

}  // namespace
