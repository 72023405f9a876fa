/*
 * Follows a command from a BaseCom to the server and back: which steps a reply sets off, what a
 * tap may send, and whether a screen may still open when its data arrives. ShopKeeper writes what
 * happens to it into events, and the fixture connects it to a LocalServer that keeps silent on
 * both its commands. A test therefore sends, plays a moment so that the request arrives, and then
 * decides with answer when the reply comes and with which code. The order of the events is what
 * most cases check.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/BaseCom.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "data/TapRequest.h"
#include "engine/widgets/Widget.h"
#include "lib/TimeEx.h"
#include "support/LocalServer.h"
#include "support/TestGame.h"
#include "types/CommType.h"
#include "ui/common/UIer.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr int kBuy = 31351;
constexpr int kAsk = 20003;

/// A shop that notes what happens.
class ShopKeeper : public BaseCom {
 public:
  ShopKeeper() {
    // An accepted reply takes all these steps in order, so whoever asked is called twice. After a
    // refused one, of these only one of the two callbacks and the always step still run.
    commands({
        {kBuy,
         {[this](const Reply& reply) { note("bought " + reply.sent["id"].print()); }, [this] { ask({}); },
          callback(), unlessRefused(callback()), always([this] { note("end"); })}},
    });
    // Heard whether the server sends kAsk by itself or as a reply, and in a reply before the
    // callback of whoever asked.
    pushes({{kAsk, {[this] { note("stock"); }}}});
  }
  void buy(int item, Done done) { request(kBuy, {item}, std::move(done)); }
  void ask(Done done) { request(kAsk, {0}, std::move(done)); }
  // What is wrapped in opening may be dropped when the answer comes, while the push handler notes
  // "stock" all the same. The tests tell the two apart by that.
  void open() {
    ask(opening([this] { note("open"); }));
  }
  using BaseCom::scheduleUpdate;
  using BaseCom::unscheduleUpdate;

  void note(std::string event) { events.push_back(std::move(event)); }
  std::vector<std::string> events;
  int updates = 0;

 protected:
  void update(double) override { ++updates; }
};

class BaseComTest : public ::testing::Test, public engine::Object {
 protected:
  // The commands are silenced before the connection is made, and the last line gives it time to
  // stand before a test sends anything.
  BaseComTest() {
    Game->setScenceIdx(SCENCE_ID::PLATEFORM);
    for (const int command : {kBuy, kAsk}) server_->behaviours[command].silent = true;
    netCom->startSchedule();
    Game->initNetWork();
    play(0.2);
  }

  void play(double seconds) { game_.engine.play(seconds, 0.05); }
  // Answers the newest request of this command, so one must have reached the server before: play
  // after sending. Plays on afterwards, so the client has dealt with the reply on return.
  void answer(int command, int code) {
    server_.answer(server_.requests(command).back(), Value::record({{"code", code}}));
    play(0.1);
  }
  engine::Handler<void(const Value&)> noteAnswer() {
    return {this, [this](const Value& data) { shop_->note("answer " + data["code"].print()); }};
  }

  // The order matters: the server needs the game and the shop needs both, and they are destroyed
  // the other way round.
  TestGame game_;
  LocalServer server_{game_};
  std::unique_ptr<ShopKeeper> shop_ = std::make_unique<ShopKeeper>();
};

TEST_F(BaseComTest, AReplyTakesTheStepsOfItsCommand) {
  // The item in "bought 3" comes from the request kept with the reply, since the server's answer
  // holds nothing but a code.
  shop_->buy(3, noteAnswer());
  play(0.1);
  answer(kBuy, 0);
  EXPECT_THAT(shop_->events, ElementsAre("bought 3", "answer 0", "answer 0", "end"));
  EXPECT_EQ(server_.requests(kAsk).size(), 1);
}

TEST_F(BaseComTest, ARefusedReplyOnlyReachesWhoAsked) {
  shop_->buy(3, noteAnswer());
  play(0.1);
  answer(kBuy, 4);
  EXPECT_THAT(shop_->events, ElementsAre("answer 4", "end"));
  EXPECT_THAT(server_.requests(kAsk), IsEmpty());
}

TEST_F(BaseComTest, AScreenOpensOnceAndNeverOverABattle) {
  shop_->open();
  // Both questions go out and both answers bring "stock", yet only one "open" follows.
  shop_->open();
  play(0.1);
  for (const Frame& request : server_.requests(kAsk)) server_.answer(request, Value::record({{"code", 0}}));
  play(0.1);
  EXPECT_THAT(shop_->events, ElementsAre("stock", "stock", "open"));
  shop_->open();
  play(0.1);
  // The scene changes while the answer is on its way. The stock is still taken in, but no screen
  // opens over the battle.
  Game->setScenceIdx(SCENCE_ID::BATTLE);
  answer(kAsk, 0);
  EXPECT_THAT(shop_->events, ElementsAre("stock", "stock", "open", "stock"));
}

TEST_F(BaseComTest, WhatATapAsksForGoesOutOnce) {
  const auto button = std::make_shared<engine::Widget>();
  const auto twin = std::make_shared<engine::Widget>();
  const auto tapToBuy = [this](engine::Widget& widget, int item) {
    TapRequest::click(widget, {this, [this, item] { shop_->buy(item, noteAnswer()); }});
  };
  tapToBuy(*button, 3);
  // The same request is already out for the first button, so nothing is sent and this widget
  // doesn't become busy.
  tapToBuy(*twin, 3);  // as after a list was drawn anew
  EXPECT_TRUE(TapRequest::isBusy(*button));
  EXPECT_FALSE(TapRequest::isBusy(*twin));
  play(0.5);
  EXPECT_LT(button->getOpacity(), 255);
  // Another item makes another request, so this one goes out: two in all.
  tapToBuy(*twin, 4);
  play(0.1);
  EXPECT_EQ(server_.requests(kBuy).size(), 2);
  // Answers item 4, the newest request. The twin stays busy even so, because an accepted purchase
  // asks for the stock, and that question remains open.
  answer(kBuy, 0);
  play(14);  // the other one is never answered
  EXPECT_TRUE(TapRequest::isBusy(*twin));
  play(2);
  // Both waits have run out by now, without any answer. The widgets are free again and the same
  // item can be asked for once more.
  EXPECT_FALSE(TapRequest::isBusy(*button) || TapRequest::isBusy(*twin));
  EXPECT_EQ(button->getOpacity(), 255);
  tapToBuy(*button, 3);
  // The same request as the tap just before, but the check for doubles holds for taps alone, so
  // the count goes from 2 to 4.
  shop_->buy(3, {});  // not by a tap
  play(0.1);
  EXPECT_EQ(server_.requests(kBuy).size(), 4);
}

TEST_F(BaseComTest, AWidgetWaitsForAllThatItsTapHasAskedFor) {
  const auto button = std::make_shared<engine::Widget>();
  TapRequest::click(*button, {this, [this] {
                                shop_->buy(3, {});
                                shop_->ask({});
                              }});
  play(0.5);
  EXPECT_LT(button->getOpacity(), 255);
  // A refused purchase doesn't ask for the stock, so what the button still waits for is the
  // question of the tap itself.
  answer(kBuy, 4);
  EXPECT_TRUE(TapRequest::isBusy(*button));
  answer(kAsk, 0);
  EXPECT_FALSE(TapRequest::isBusy(*button));
  EXPECT_EQ(button->getOpacity(), 255);

  TapRequest::click(*button, {this, [this] { shop_->buy(3, {}); }});
  play(0.1);
  // The follow-up question belongs to the tap as well, so the button passes from one wait into the
  // next without becoming free.
  answer(kBuy, 0);  // whereupon it asks for the stock
  EXPECT_TRUE(TapRequest::isBusy(*button));
  answer(kAsk, 0);
  EXPECT_FALSE(TapRequest::isBusy(*button));
}

TEST_F(BaseComTest, PushesAreHeardAgainAndAgainAndBeforeTheCallback) {
  server_.player().push(kAsk, {});
  play(0.1);
  shop_->ask(noteAnswer());
  play(0.1);
  answer(kAsk, 0);
  // One "stock" is for the push and one for the reply. The code is missing after "answer" because
  // the one who asked for kAsk is called without it.
  EXPECT_THAT(shop_->events, ElementsAre("stock", "stock", "answer "));
}

TEST_F(BaseComTest, NobodyHearsAReplyThatComesTooLate) {
  shop_->buy(3, noteAnswer());
  play(0.1);
  // The handler from noteAnswer reaches through shop_, which is empty from here on. The reply must
  // therefore find no callback left.
  shop_.reset();
  answer(kBuy, 0);
  EXPECT_FALSE(game_.engine.hasLogged("[ERR]"));
}

/// What lies below it still shows.
struct Window : UIer {
  explicit Window(const char* name) : UIer(name) { setViewType(ViewType::partScr); }
};

TEST_F(BaseComTest, AScreenComesLateOnlyWhereThePlayerHasStayed) {
  // The seconds are how long the answer takes, and inFront is the view on top when it comes. After
  // 3 seconds a screen in front doesn't matter yet; after 8 it does, unless it is the home view or
  // the notice of an attack.
  const struct {
    const char* what;
    double seconds;
    const char* inFront;  // by then
    bool opens;
  } cases[] = {{"the loading wait has kept him", 3, "settingUI", true},
               {"he has waited", 8, "HomeView", true},
               {"he has opened another screen", 8, "settingUI", false},
               {"he has waited, and is told of an attack", 8, "CCSlgBeAttack", true}};
  game_.enterScene();
  const auto news = std::make_shared<Window>("CCSlgLogNotify");  // lies over all that opens on the world map
  // Stays on top through all the cases, also those in which the screen opens, so it must not count
  // as a screen the player has gone to.
  news->addToScene(UIZorder::Highest);
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    const auto home = std::make_shared<UIer>("HomeView");
    const auto front = std::make_shared<Window>(each.inFront);
    home->addToScene();
    shop_->events.clear();
    shop_->open();
    play(each.seconds);
    // For the case named HomeView nothing is added, because home is that view already.
    if (each.inFront != home->getClassName()) front->addToScene();
    answer(kAsk, 0);
    EXPECT_EQ(std::ranges::count(shop_->events, "open"), each.opens ? 1 : 0);
    home->removeSelf();
    front->removeSelf();
  }
}

TEST_F(BaseComTest, AScreenFollowsTheAnswerThatHasClosedTheOneBefore) {
  game_.enterScene();
  const auto home = std::make_shared<UIer>("HomeView");
  const auto shop = std::make_shared<Window>("settingUI");
  home->addToScene();
  shop->addToScene();
  const auto button = std::make_shared<engine::Widget>();
  // Closes first and opens then, so the home view is in front both when the stock is asked for and
  // when its answer comes 4 seconds later.
  const auto goOn = [&](const Value&) {
    shop->removeSelf();
    shop_->open();
  };
  TapRequest::click(*button, {this, [&] { shop_->buy(3, {this, goOn}); }});
  play(4);
  answer(kBuy, 0);
  play(4);
  answer(kAsk, 0);
  EXPECT_EQ(std::ranges::count(shop_->events, "open"), 1);
}

TEST_F(BaseComTest, HasOneUpdate) {
  shop_->scheduleUpdate();
  // Scheduling twice still gives one update a frame, and a single unscheduleUpdate ends it.
  shop_->scheduleUpdate();
  game_.engine.frame();
  EXPECT_EQ(shop_->updates, 1);
  shop_->unscheduleUpdate();
  game_.engine.frame();
  EXPECT_EQ(shop_->updates, 1);
}

TEST_F(BaseComTest, AScreenThatClosesOnlyForgetsItself) {
  const auto older = std::make_shared<UIer>("ShopUI");
  const auto newer = std::make_shared<UIer>("ShopUI");
  // Both views have the same name, and the newer takes the place of the older. Erasing the older
  // afterwards must compare the view itself, or it would throw out the newer one.
  shop_->addView(*older);
  shop_->addView(*newer);
  shop_->eraseView(*older);
  EXPECT_EQ(shop_->getView("ShopUI"), newer.get());
  shop_->eraseView(*newer);
  EXPECT_FALSE(shop_->isOpen("ShopUI"));
}

TEST_F(BaseComTest, ASilencedQuestionIsAnsweredUntilTheDayEnds) {
  Game->initGameModule();
  int confirmed = 0;
  const ModalDialogParams dialog{.callback2 = {this, [&] { ++confirmed; }}};
  // The key is made of the class name, the given suffix and a fixed ending, so "1" and "2" are
  // silenced apart from each other.
  const std::string key = shop_->tryShowModalDialog(dialog, "1");
  EXPECT_THAT(key, ::testing::EndsWith("ShopKeeper1no_Tips"));
  EXPECT_EQ(confirmed, 0);
  Game->localDB->setStringForKey(key, "true");  // as the dialog does
  EXPECT_EQ(shop_->tryShowModalDialog(dialog, "1"), key);
  EXPECT_EQ(confirmed, 1);
  shop_->tryShowModalDialog(dialog, "2");
  // A day has 86400 seconds. The "true" under the key no longer counts after it, so the dialog
  // asks again and callback2 isn't called for the player.
  game_.engine.clock().setNow(engine::deviceClock().now() + 86400);
  shop_->tryShowModalDialog(dialog, "1");
  EXPECT_EQ(confirmed, 1);
}

}  // namespace
