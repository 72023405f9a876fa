/*
 * Checks the global game object: how it makes modules and passes hooks to them, notices midnight,
 * runs deferred commands, reports result codes and quits. Two small modules write each hook they
 * hear into a list that all tests share, and deferred commands write there too, so its order shows
 * who ran when. The fixture builds a game for each test and empties the list afterwards. Time
 * moves only as a test sets the clock and runs frames.
 */
#include <ctime>

#include "GameClass.h"
#include "Module.h"
#include "data/LogicCom.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/TimeEx.h"
#include "support/ShippedTables.h"
#include "support/TestGame.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"

namespace {

using engine::EngineEvent;
using engine::Value;
using ::testing::ElementsAre;

std::vector<std::string> calls;
// Keeps onDataReady() silent outside GameTest, where its exception would only disturb.
bool isWatched = false;  // every game of this program has these modules

/// Notes the hooks that it hears, and fails in one of them.
class Witness : public Module {
 public:
  explicit Witness(std::string name) : name_(std::move(name)) {}
  void clear() override { note("clear"); }
  void onDataReady() override {
    if (!isWatched) return;
    note("ready");
    // Thrown after the note, so the list shows that the hook was reached even though it failed.
    throw engine::Error("not ready");
  }

 private:
  void note(const std::string& hook) { calls.push_back(name_ + " " + hook); }
  std::string name_;
};

// Built at namespace scope, so the name can be required before any test starts.
const GameModule firstModule("test.First", [](GameClass&) { return std::make_unique<Witness>("first"); });
const GameModule secondModule("test.Second", [](GameClass&) { return std::make_unique<Witness>("second"); });

class GameTest : public ::testing::Test {
 protected:
  GameTest() {
    // The member game_ is already built here, so whatever its setup has noted is dropped, and its
    // setup ran with isWatched still false.
    calls.clear();
    isWatched = true;
  }
  ~GameTest() override { isWatched = false; }

  void releaseKey(const char* key) { engine::events().dispatch(EngineEvent::kKeyReleased, key); }
  /// Counts how often an event comes from here on.
  std::shared_ptr<int> countEvents(const char* event) {
    // Shared by the test and the listener's callback, so the counter outlives this method.
    auto count = std::make_shared<int>(0);
    engine::events().listen(event, engine::Callback(&listener_, [count] { ++*count; }));
    return count;
  }

  TestGame game_;

 private:
  engine::Object listener_;
};

TEST_F(GameTest, HooksReachAllModulesInTheOrderOfTheirMaking) {
  Game->require("test.First");
  Game->require("test.Second");
  Game->onDataReady();
  Game->resetData();
  // The second module is still called after the first has thrown: a failure is logged and doesn't
  // end the round.
  EXPECT_THAT(calls, ElementsAre("first ready", "second ready", "first clear", "second clear"));
  EXPECT_TRUE(game_.engine.hasLogged("not ready"));
}

TEST_F(GameTest, ALogoutClearsAllModulesAndIsAnnounced) {
  const auto logouts = countEvents(GlobalEvent::GAME_ON_LOGOUT_EVENT);
  Game->require("test.First");
  Game->logOut();
  EXPECT_THAT(calls, ElementsAre("first clear"));
  EXPECT_EQ(*logouts, 1);
}

TEST_F(GameTest, AModuleTakesThePlaceOfTheOneBeforeIt) {
  Game->require("test.First", "one");
  Game->require("test.Second", "two");
  Game->require("test.Second", "one");
  calls.clear();
  Game->resetData();
  // Both keys now hold a second module. The first one, replaced under "one", hears nothing more.
  EXPECT_THAT(calls, ElementsAre("second clear", "second clear"));
  EXPECT_EQ(Game->require("test.Nobody"), nullptr);
}

TEST_F(GameTest, ModulesThatNoListNamesAreMadeAsWell) {
  Game->initGameModule();
  Game->resetData();
  EXPECT_THAT(calls, ElementsAre("first clear", "second clear"));
}

TEST_F(GameTest, IsSetUpOnce) {
  // TestGame has set the game up already, so this is the second call.
  Game->init();
  EXPECT_TRUE(game_.engine.hasLogged("GameClass Init twice!!!"));
}

TEST_F(GameTest, NoticesANewDay) {
  const auto at = [](int day, int hour, int minute, int second) {
    std::tm time{
        .tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = day, .tm_mon = 4, .tm_year = 124};
    // Leaves daylight saving to mktime(), which reads the fields as local time, so hour 0 is local
    // midnight.
    time.tm_isdst = -1;
    return static_cast<double>(std::mktime(&time));
  };
  const auto days = countEvents(GlobalEvent::ON_BEFORE_DAWN);
  const auto daysAfter = [&](std::initializer_list<double> stamps) {
    *days = 0;
    for (const double stamp : stamps) {
      TimeUtil->setCurTimeStamp(stamp);
      game_.engine.frame();
    }
    return *days;
  };
  // Midnight lies between the first two stamps. The third is on the same new day and adds nothing.
  EXPECT_EQ(daysAfter({at(6, 23, 59, 58), at(7, 0, 0, 1), at(7, 0, 0, 4)}), 1);
  EXPECT_EQ(daysAfter({at(6, 22, 59, 0), at(7, 1, 0, 0)}), 0);
  // Samples are more than 2 s apart.
  EXPECT_EQ(daysAfter({at(6, 23, 59, 59), at(7, 0, 0, 0)}), 0);
  // What the game saw last carries over between calls; only the counter restarts. The frame at
  // 0:00:00 came 1 s after 23:59:59 and was passed over, but this one comes 3 s after it and
  // counts.
  EXPECT_EQ(daysAfter({at(7, 0, 0, 2)}), 1);
}

TEST_F(GameTest, RunsOneDeferredCommandAFrame) {
  Game->require("data.LogicCom");
  engine::Object owner;
  auto gone = std::make_unique<engine::Object>();
  bool isOpen = false;
  const auto run = [&](const char* name) {
    return engine::Callback(&owner, [name] { calls.emplace_back(name); });
  };
  const engine::Handler<bool()> always(&owner, [] { return true; });
  Game->logicCom->addCmd({&owner, [&] { return isOpen; }}, run("waits"));
  Game->logicCom->addCmd({gone.get(), [] { return true; }}, run("left"));
  Game->logicCom->addCmd(always, run("first"));
  Game->logicCom->addCmd(always, run("second"));
  // The owner goes after its command was queued, so "left" must never run although its condition
  // holds.
  gone.reset();
  game_.engine.frame();
  // "waits" is first in the queue but doesn't hold up the others, and "second" is ready too but
  // has to wait for the next frame.
  EXPECT_THAT(calls, ElementsAre("first"));
  game_.engine.frame();
  isOpen = true;
  game_.engine.frame();
  EXPECT_THAT(calls, ElementsAre("first", "second", "waits"));
  Game->logicCom->addCmd(always, run("of another account"));
  // A reset drops what is still queued, so the list stays at three entries.
  Game->resetData();
  game_.engine.frame();
  EXPECT_EQ(calls.size(), 3);
}

TEST_F(GameTest, ReportsResultCodesAsTheirTableRowsSay) {
  Game->initGameModule();
  loadShippedTables();
  const auto isReported = [&](const Value& code) {
    // Without this a report from an earlier code would count for the next one.
    game_.engine.log.clear();
    Game->tipError(code);
    return game_.engine.hasLogged("GOT SERVER ERROR CODE");
  };
  EXPECT_FALSE(isReported(Value()));
  EXPECT_FALSE(isReported("none"));
  EXPECT_FALSE(isReported(987654321));
  EXPECT_FALSE(isReported(101));  // asks to top up instead
  EXPECT_TRUE(isReported(3));
  EXPECT_TRUE(isReported("3"));
}

TEST_F(GameTest, TheBackKeyOnlyQuitsOnAndroid) {
  releaseKey("Escape");
  EXPECT_FALSE(engine::Engine::get().isQuitting());
  game_.engine.phone().platform = "android";
  releaseKey("Escape");
  EXPECT_FALSE(engine::Engine::get().isQuitting());
  releaseKey("AC Back");
  EXPECT_TRUE(engine::Engine::get().isQuitting());
}

TEST(Quitting, AsksThePublishersServiceFirst) {
  struct Case {
    Value isThirdSdk;
    std::optional<Value> exitView;  // what the service's own dialog answers
    bool quits;
  };
  // Without a service the game quits at once. With one it stays open, whether the dialog answers
  // 1, 0 or not at all.
  for (const Case& service : {Case{0, {}, true}, Case{1, 1, false}, Case{1, 0, false}, Case{1, {}, false}}) {
    TestGame game;
    game.engine.phone().platform = "android";
    game.engine.phone().answers["IsThirdSDK"] = service.isThirdSdk;
    if (service.exitView) game.engine.phone().answers["showExitView"] = *service.exitView;
    Game->exitGame();
    EXPECT_EQ(engine::Engine::get().isQuitting(), service.quits);
    // With true it quits in each of these cases, which leaves the engine quitting; the next case
    // therefore needs a game of its own.
    Game->exitGame(true);
    EXPECT_TRUE(engine::Engine::get().isQuitting());
  }
}

}  // namespace
