/*
 * Plays the balloon game from choosing a kind to the award, and checks what becomes of a balloon
 * when answers are refused or lost, or when the game closes. The fixture sets the gold and opens
 * the windows; tests blow by tapping or holding the button. The client shows a blow before the
 * server has answered, so many checks look twice: at what is shown at once and at what holds after
 * the answer. Long spans are skipped by moving the server's clock ahead.
 */
#include <algorithm>
#include <string>

#include "data/SystemKind.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Boards.h"
#include "server/Letters.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kGame = "BubbleView";
constexpr const char* kChoice = "BubbleSelect";
constexpr const char* kSettle = "BubbleSettle";
constexpr const char* kBlowButton = "panOp/panStart/btnBlow";
constexpr int kGum = 21006;  // four blows, and 300 at the most

class BubbleTest : public TapTest {
 protected:
  BubbleTest() {
    skipTales();
    standAfter(60);
    // The purchases are measured against this amount: 980 after one, 1000 after none.
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    play(2);
  }

  // Leaves the choice of balloons open with this many gums in the bag. With 0 a balloon can still
  // be bought.
  void enter(int gums) {
    setAmount(TOOL, kGum, gums);
    Game->themeCom->openBubbleView();
    untilOpen(kGame);
    clickOn(kGame, "panOp/panStop/btnSelect");
    untilOpen(kChoice);
    play(0.5);
  }
  static Widget& firstKind() {
    return *CellWindow::of(find<engine::ScrollView>(kChoice, "panMain/lv"))->getItems().front();
  }
  void choose() {
    tap(engine::get<Widget>(firstKind(), "panSel/btnSel"));
    play(0.5);
  }
  /// Holds the button until the dial is far to the right.
  void blowStrongly() {
    const Widget& button = find<Widget>(kGame, kBlowButton);
    const engine::Size size = button.getContentSize();
    const engine::Vec2 middle = button.convertToWorld({size.width / 2, size.height / 2});
    constexpr float kStrong = 80;
    engine::touches().began(0, middle);
    // Gives up after 100 steps of 0.05, five seconds, so a dial that doesn't move can't hang the
    // test.
    for (int i = 0; i < 100 && find<engine::LoadingBar>(kGame, "panOp/panStart/pb").getPercent() < kStrong;
         ++i)
      play(0.05);
    engine::touches().ended(0, middle);
    play(3);
  }
  const Balloon& balloon() const { return Game->themeCom->getDB().getBalloon(); }
  static std::string result(const char* text) {
    return find<Text>(kSettle, ("panel/pan/" + std::string(text) + "/txt").c_str()).getString();
  }
};

TEST_F(BubbleTest, GentleBlowsBringALittle) {
  enter(2);
  choose();
  EXPECT_FALSE(isOpen(kChoice));
  // The blow shows at once and is taken back with the refusal, and all four blows are there again.
  server_->behaviours[Cmd::balloon_blow] = {.error = 1};
  tap(kGame, kBlowButton);
  play();
  EXPECT_EQ(balloon().fullness, 1);
  play(3);
  EXPECT_EQ(balloon().fullness, 0) << "refused";
  EXPECT_EQ(balloon().times, 4);

  // The answer takes longer than the 2.5 seconds until the second tap. That tap must be ignored,
  // so one blow is gone and not two.
  server_->behaviours[Cmd::balloon_blow] = {.delay = 3};
  tap(kGame, kBlowButton);
  play(2.5);
  tap(kGame, kBlowButton);  // the answer to the first one is still on its way
  play(4);
  EXPECT_EQ(balloon().fullness, 1);
  EXPECT_EQ(balloon().times, 3);

  server_->behaviours.clear();
  // One of four blows is used, and these three end the balloon.
  for (int i = 0; i < 3; ++i) {
    tap(kGame, kBlowButton);
    play(2.5);
  }
  untilOpen(kSettle);
  EXPECT_EQ(result("txt1"), "4");
  EXPECT_EQ(result("txt2"), "4");
  // The score is credited when the result is closed, not when it appears.
  EXPECT_EQ(Game->themeCom->getScore(), 0);
  clickOn(kSettle, "panel/btn");
  play(1);
  EXPECT_EQ(Game->themeCom->getScore(), 4);
  EXPECT_FALSE(Game->themeCom->getDB().hasStarted());
  EXPECT_EQ(ThemeCom::getBubbleNum(), 1);
  EXPECT_EQ(Game->themeCom->getDB().getLog().size(), 1U);
}

TEST_F(BubbleTest, WhoeverReachesTheRedLineBurstsIt) {
  enter(1);
  choose();
  // A balloon has four blows, so more rounds would be of no use; the check below fails if it still
  // holds.
  for (int i = 0; i < 4 && !balloon().isBlast; ++i) blowStrongly();
  ASSERT_TRUE(balloon().isBlast);
  untilOpen(kSettle);
  EXPECT_EQ(result("txt2"), "爆炸");
  // A burst balloon still brings 50, which is also the score at the end.
  EXPECT_EQ(result("txt3"), "50");
  // A refused claim leaves a way back to it.
  server_->behaviours[Cmd::balloon_award] = {.error = 1};
  clickOn(kSettle, "panel/btnClose");
  play(1);
  server_->behaviours.clear();
  // The balloon is still unpaid, so this button has to bring the result back for a second try.
  clickOn(kGame, "panOp/panStart/btnStop");
  untilOpen(kSettle);
  clickOn(kSettle, "panel/btnClose");
  play(1);
  EXPECT_FALSE(Game->themeCom->getDB().hasStarted());
  EXPECT_EQ(Game->themeCom->getScore(), 50);
}

TEST_F(BubbleTest, AfterALostBlowTheServerTellsWhereTheBalloonIs) {
  enter(1);
  choose();
  tap(kGame, kBlowButton);
  play(3);
  server_->behaviours[Cmd::balloon_blow] = {.silent = true};
  tap(kGame, kBlowButton);
  play(2);
  // The client's own guess, as nothing has come back for the second blow.
  EXPECT_EQ(balloon().fullness, 2);
  // Long enough for the client to give up waiting and ask. The server knows of one blow, so the
  // balloon returns to 1 with three left, and the next blow counts normally.
  play(20);
  server_->behaviours.clear();
  EXPECT_EQ(balloon().fullness, 1);
  EXPECT_EQ(balloon().times, 3);
  tap(kGame, kBlowButton);
  play(3);
  EXPECT_EQ(balloon().times, 2);
}

/// The answer has got lost with the connection.
TEST_F(BubbleTest, ABalloonWhoseAwardHasComeIsPutAway) {
  enter(1);
  choose();
  for (int i = 0; i < 4 && !balloon().isOver(); ++i) blowStrongly();
  untilOpen(kSettle);
  // Claims the award on the server alone, so the client still believes that the balloon waits. Its
  // own claim then comes too late, and the balloon has to go all the same.
  EXPECT_EQ(server_->perform(server_.player(), Cmd::balloon_award, {})["code"], 0);
  EXPECT_TRUE(Game->themeCom->getDB().hasStarted());
  clickOn(kSettle, "panel/btnClose");
  play(1);
  EXPECT_FALSE(Game->themeCom->getDB().hasStarted());
}

TEST_F(BubbleTest, PlacesArePaidWhenTheDayIsOver) {
  const auto countLetters = [this] {
    const auto& letters = server_.player().of<server::Letters>().all;
    return std::ranges::count(letters, "吹泡泡个人排行", &server::Letter::title);
  };
  constexpr int kMoreThanAnybody = 40;
  setAmount(TOOL, kGum, kMoreThanAnybody);
  // Played directly on the server to save the windows. Each balloon gets 100 + 50 = 150, so 40 of
  // them make 6000, enough for the first place checked below.
  for (int i = 0; i < kMoreThanAnybody; ++i) {
    for (const int amount : {100, 50}) {  // half of what it holds is safe
      server_->perform(server_.player(), Cmd::balloon_blow, Value::record({{"tid", 1}, {"amount", amount}}));
    }
    server_->perform(server_.player(), Cmd::balloon_award, {});
  }
  EXPECT_EQ(server::standingsOf(*server_.operator->(), 10).front().player, &server_.player());
  EXPECT_EQ(countLetters(), 0);
  // One day on, the places are paid. There must be one letter, and none before.
  server_->clockAhead += 86400;
  play(6);
  EXPECT_EQ(countLetters(), 1);
}

TEST_F(BubbleTest, GumCallsOnlyWhileTheGameIsOpen) {
  setAmount(TOOL, kGum, 2);
  play();
  const SystemKind& game = systemKind(E_SYSTEM_TYPE::POMELI_BUBBLE);
  EXPECT_EQ(game.waiting(), 2);
  // An empty list closes every activity. The gum is still in the bag, but it must no longer call
  // for attention.
  server_.player().push(Cmd::theme_activities, Value::record({{"open", Value::List()}}));
  play();
  EXPECT_EQ(game.waiting(), 0);
}

TEST_F(BubbleTest, ABoughtBalloonIsTheNextOne) {
  enter(0);
  // Does nothing once the choice has closed, and confirms the purchase if a dialog asks.
  const auto buy = [this] {
    if (!isOpen(kChoice)) return;
    tap(engine::get<Widget>(firstKind(), "panBuy/btnBuy"));
    play(0.5);
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  };
  ask(Cmd::activity_buy, buy, [this] { return balloon().kind == 1; });
  EXPECT_FALSE(isOpen(kChoice));
  // The bought gum is still there, as no blow has been made; it cost 1000 - 980 = 20 gold.
  EXPECT_EQ(ThemeCom::getBubbleNum(), 1);
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD), 980);
}

TEST_F(BubbleTest, AHalfBlownBalloonIsPaidWhenTheGameCloses) {
  constexpr double kDays = 14;
  enter(1);
  choose();
  blowStrongly();
  ASSERT_TRUE(Game->themeCom->getDB().hasStarted());
  // Far enough ahead for the game to close with the balloon begun and not claimed.
  server_->clockAhead += kDays * 86400;
  play(6);
  const auto isPaid = [](const server::Letter& letter) {
    // Letters without parameters are passed over first, as front() needs one.
    return !letter.params.empty() && letter.params.front()["value"][0] == "吹泡泡";
  };
  EXPECT_EQ(std::ranges::count_if(server_.player().of<server::Letters>().all, isPaid), 1);
  // The server has put the balloon away as well, so it can't be paid again.
  EXPECT_EQ(server_->perform(server_.player(), Cmd::balloon, {})["tid"], 0);
}

TEST_F(BubbleTest, NobodyBuysGumForAGameThatHasClosed) {
  constexpr double kDays = 14;
  enter(0);
  ASSERT_TRUE(isOpen(kChoice));
  server_->clockAhead += kDays * 86400;
  play(6);
  EXPECT_FALSE(isOpen(kChoice));
  // Goes past the closed window and asks directly; neither gum nor gold may change.
  Game->themeCom->c2sBuyTools(1);
  play(0.5);
  EXPECT_EQ(ThemeCom::getBubbleNum(), 0);
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD), 1000);
}

}  // namespace
