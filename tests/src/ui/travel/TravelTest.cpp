/*
 * Travels over the board with a die, through its windows and against the server, and checks what
 * TravelDB knows afterwards. A roll sends 25001, whose reply names the place and its event; after
 * the walk the event window opens, and the answer goes back with 25003. Boxes filled by rolling
 * are opened with 25004. Tests either let the server choose the events or put a handler of their
 * own in the place of 25001. Until an event is finished the player counts as traveling and can't
 * go on.
 */
#include "BuildSettings.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/GameServer.h"
#include "server/Journeys.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/BoxState.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendData.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kBoard = "TravelUI";
constexpr const char* kEvent = "TravelEventUI";
constexpr const char* kDie = "panMain/panBottom/panDice/imgDice";
// Seconds that are enough for any walk of these tests to end.
constexpr double kWalk = 12;

class TravelTest : public TapTest {
 protected:
  TravelTest() {
    skipTales();
    standAfter(100);
    setPower(1e7);
    setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, 200);
    setAmount(TOOL, TravelDB::kDice, 5);
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 1e6);
    play(5);  // until it is known what is open
  }
  // Build is shared by all tests, and some change TRAVEL_DB_CLOSED, so it is set up anew for the
  // next one.
  ~TravelTest() override { setUpBuild(); }

  TravelDB& db() const { return *Game->travelDB; }
  void enterBoard() {
    Game->travelCom->openTravelUI();
    // The level choice may come first or be passed over, so either window will do.
    until([] { return isOpen("TravelLevelUI") || isOpen(kBoard); }, "the way to the board");
    if (isOpen("TravelLevelUI")) tap("TravelLevelUI", "panMain/btnGo");
    untilOpen(kBoard);
    play(1);
  }
  /// What the next walk leads to.
  void expectEvent(int type, int event, int npc = 0) {
    // Takes the place of the real handler until the test ends: the server itself makes no walk and
    // waits for no answer. The values are captured by copy because the handler outlives this call.
    server_->commands[25001] = [=](server::Player&, const Value&) {
      return Value::record(
          {{"code", 0}, {"grid", 4}, {"event_type", type}, {"event_id", event}, {"npc", npc}});
    };
  }
  void roll() {
    play(4);  // the die rests between two throws
    tap(kBoard, kDie);
  }
  /// Does what he is asked to at the place where he has arrived, and fights whoever stands in his way.
  void meet() {
    until([] { return isOpen(kEvent); }, "the event");
    play(0.5);
    // Answers come before the button, and a fight can only follow from these taps. Whatever window
    // is still open at the end is closed, so that the next roll is possible.
    if (shows("panMain/panAnswers")) clickOn(kEvent, "panMain/panAnswers/pan_1");
    if (shows("panMain/btnRight")) clickOn(kEvent, "panMain/btnRight");
    play(1);
    if (isOpen(kLineup)) fight();
    if (isOpen(kEvent)) leave(kEvent, "panMain/btnClose");
  }
  void fight() {
    startBattle();
    play(1);
    // Leaves the battle early; the wait after it is for the way back to the board.
    Game->battleCom->exitBat();
    play(3);
  }
  void turnWheel() {
    play(1);
    tap("WheelUI", "panMain/btnGo");
    // The second tap must not start another turn.
    tap("WheelUI", "panMain/btnGo");
    play(8);
    EXPECT_FALSE(find<Widget>("WheelUI", "panMain/btnGo").isVisible()) << "it turns once";
    leave("WheelUI", "panWindow/btnClose");
  }
  /// Many rolls, with all that the places and boxes ask for, and answers that take their time.
  void travel(int rolls) {
    // All five travel commands are slowed, so that taps and windows meet answers that are still
    // under way.
    for (int command = 25000; command <= 25004; ++command) server_->behaviours[command] = {.delay = 0.3};
    const std::size_t before = server_.requests(25001).size();
    for (int i = 0; i < rolls; ++i) {
      // Filled up before each roll, so vitality can't run out on a long journey.
      setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, 30);
      tap(kBoard, kDie);
      meet();
      play(0.5);
      if (isOpen("WheelUI")) turnWheel();
    }
    // One request for each roll: none was swallowed and none sent twice.
    EXPECT_EQ(server_.requests(25001).size(), before + static_cast<std::size_t>(rolls));
    play(4);
    EXPECT_FALSE(db().isTraveling());
  }
  void befriend(server::Player& other) {
    server::Player& player = server_.player();
    // Friendship is kept by both players, so both sides have to be set.
    player.ties[other.id].isFriend = other.ties[player.id].isFriend = true;
  }
  bool shows(const char* path) const { return find<Widget>(kEvent, path).isVisible(); }
  std::string says() const { return find<engine::Text>(kEvent, "panMain/txtDesc").getString(); }
};

TEST_F(TravelTest, TheDieLeadsFromPlaceToPlace) {
  enterBoard();
  const std::size_t before = server_.requests(25001).size();
  tap(kBoard, kDie);
  tap(kBoard, kDie);
  play(0.5);
  EXPECT_EQ(server_.requests(25001).size(), before + 1) << "an impatient player throws once";
  // Two seconds after the throw he is still walking, which the attempt to close the board needs.
  play(1.5);
  EXPECT_TRUE(db().isTraveling());
  tap(kBoard, "panMain/btnClose");
  EXPECT_TRUE(isOpen(kBoard)) << "nobody leaves in the middle of a walk";
  play(kWalk);
  // The journey begins at place 1, so a larger number shows that he has moved.
  EXPECT_GT(db().getCurGrid(), 1);
  EXPECT_TRUE(isOpen(kEvent));
}

TEST_F(TravelTest, AJourneyWithAFriendBringsAllBoxes) {
  setUpBuild();  // as shipped
  server::Player& other = *server_->neighbours.front();
  befriend(other);
  enterBoard();
  clickOn(kBoard, "panMain/panBottom/panDice/btnFriend");
  untilOpen("TravelInviteUI");
  const auto& friends = find<engine::ScrollView>("TravelInviteUI", "panMain/panFriends/lv");
  // He has a single friend here, so the first line is the one invited.
  tap(engine::get<Widget>(*CellWindow::of(friends)->getItems().front(), "line/btnInvited"));
  play(1);
  EXPECT_EQ(db().getInvitedPlayerData().player_id, other.id);
  // Thirty rolls fill all three boxes, which also ends the journey with this friend.
  travel(30);
  EXPECT_EQ(server_.requests(25004).size(), 3U) << "each box opens once";
  EXPECT_EQ(db().getTotalDiceNum(), 0) << "and then they fill anew";
  // The companion is gone once the boxes are through; a new journey begins alone.
  EXPECT_EQ(db().getInvitedPlayerData().player_id, 0);
  ASSERT_EQ(other.of<server::Journeys>().log.size(), 1U);
  // The friend's own log must show more than 15000 for the first award.
  EXPECT_GT(other.of<server::Journeys>().log.front()["award"][0]["num"].toInt(), 5 * 3000)
      << "friends bring more home";
  const int grid = db().getCurGrid();
  // Replaces what the client has worked out during the walks with the server's view.
  Game->travelCom->reqTravelData();
  play(1);
  EXPECT_EQ(db().getCurGrid(), grid) << "the server knows him where he stands";

  EXPECT_TRUE(db().isTravelRecordUnget());
  Game->travelCom->reqToGetTravelRecordAward(other.id);
  // Asked a second time before the first answer is in; the record must still end up as taken.
  Game->travelCom->reqToGetTravelRecordAward(other.id);
  play(1);
  EXPECT_FALSE(db().isTravelRecordUnget());
}

/// Then the client begins each login at the first place, wherever the server has the player.
TEST_F(TravelTest, AClosedStoreStillLeadsOn) {
  Build.TRAVEL_DB_CLOSED = true;
  enterBoard();
  travel(3);
  clickOn(kBoard, "panMain/btnClose");
  // Forgets the client's state as a new login would, while the server keeps the place.
  db().clear();
  enterBoard();
  travel(2);
  // With the store closed the client holds no boxes at all.
  EXPECT_TRUE(db().getBoxStateList().empty());
}

TEST_F(TravelTest, EachKindOfEventHasItsAnswers) {
  enterBoard();
  using namespace E_TRAVEL_EVENT_TYPE;
  // The flags say which controls the event window must show. An event with neither just tells what
  // happened.
  const struct {
    int type;
    int event;
    bool hasButtons;
    bool hasAnswers;
  } kinds[] = {{GAIN_TOOL, 101, false, false},
               {GAIN_BOX, 103, true, false},
               {BUY_STUFF, 105, true, false},
               {EXAM, 1101, false, true},
               {E_TRAVEL_EVENT_TYPE::ATTENDANT, 102, false, false},
               {E_TRAVEL_EVENT_TYPE::BATTLE, 201, true, false}};
  for (const auto& kind : kinds) {
    SCOPED_TRACE(kind.event);
    expectEvent(kind.type, kind.event, kind.type == EXAM ? 2103 : 0);
    roll();
    until([] { return isOpen(kEvent); }, "the event");
    play(0.5);
    EXPECT_EQ(shows("panMain/btnRight"), kind.hasButtons);
    EXPECT_EQ(shows("panMain/panAnswers"), kind.hasAnswers);
    if (kind.type == EXAM) {
      EXPECT_THAT(says(), HasSubstr("傒囊"));
    }
    // Counted before closing, as the earlier kinds have added answers of their own.
    const std::size_t answers = server_.requests(25003).size();
    tap(kEvent, "panMain/btnClose");
    play(1);
    EXPECT_FALSE(isOpen(kEvent));
    // Closing counts as a refusal only where there was a button to accept: GAIN_BOX sends one
    // answer, EXAM none.
    EXPECT_EQ(server_.requests(25003).size(), answers + (kind.hasButtons ? 1 : 0)) << "turning away declines";
  }
}

TEST_F(TravelTest, AnEventThatNoTableHasFreesTheBoard) {
  enterBoard();
  // No event has this id, so there is nothing to show when the walk ends.
  expectEvent(1, 999999);
  roll();
  play(kWalk);
  EXPECT_FALSE(isOpen(kEvent));
  // Were he still traveling, he could not roll again.
  EXPECT_FALSE(db().isTraveling());
}

TEST_F(TravelTest, AFightEndsItsEvent) {
  enterBoard();
  auto& roll25001 = server_->commands[25001];
  // A copy of the real handler, taken before the slot that roll25001 refers to is overwritten.
  const auto real = roll25001;
  // The server has to wait for the answer itself: it is asked until a fight comes.
  Value enemy;
  // The limit keeps the search from running forever if no fight turns up.
  for (int i = 0; i < 2000 && enemy.isNothing(); ++i) {
    const Value met = real(server_.player(), Value::record({}));
    setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, 200);
    if (met["event_type"] == Value(E_TRAVEL_EVENT_TYPE::BATTLE)) {
      enemy = met;
    } else {
      // Other events are answered at once, so that the server accepts the next roll. The fight is
      // left open.
      server_->perform(server_.player(), 25003, Value::record({{"level", 1}, {"choice", 1}}));
    }
  }
  ASSERT_FALSE(enemy.isNothing());
  // The client's roll gets the reply already drawn. A new draw could bring another event than the
  // one the server is waiting on.
  roll25001 = [enemy](server::Player&, const Value&) { return enemy; };
  tap(kBoard, kDie);
  until([] { return isOpen(kEvent); }, "the event");
  play(1);
  tap(kEvent, "panMain/btnRight");
  untilOpen(kLineup);
  fight();
  EXPECT_FALSE(isOpen(kEvent));
  EXPECT_TRUE(isOpen(kBoard));
  EXPECT_FALSE(find<Widget>("HudView", "panBottom").isVisible()) << "the HUD keeps clear of the board";
  EXPECT_FALSE(db().isTraveling());
}

TEST_F(TravelTest, BoxesAreTakenOnceAndTheWheelStopsWhereTheServerSays) {
  Build.TRAVEL_DB_CLOSED = false;
  enterBoard();
  // Rolls on the server alone, which saves the walks; the short play lets the client hear of the
  // new total. At 30 all three boxes are full.
  for (int i = 0; i < 200 && db().getTotalDiceNum() < 30; ++i) {
    setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, 200);
    server_->perform(server_.player(), 25001, Value::record({{"level", 1}}));
    server_->perform(server_.player(), 25003, Value::record({{"level", 1}, {"choice", 1}}));
    play(0.05);
  }
  play();
  EXPECT_THAT(db().getBoxStateList(), ElementsAre(BoxState::CanGet, BoxState::CanGet, BoxState::CanGet));

  const auto takeFirst = [this] {
    if (!isOpen("OpenBoxView")) tap(kBoard, "panMain/panBottom/panTips/reward_1");
    play(0.5);
    tap("OpenBoxView", "panel/btnGet");
  };
  takeFirst();
  play(1);
  // The first box is marked as taken in the client's list, which later taps go by.
  EXPECT_EQ(db().getBoxStateList().front(), BoxState::Got);

  tap(kBoard, "panMain/panBottom/panTips/reward_3");
  untilOpen("WheelUI");
  play(1);
  // The wheel has to keep turning until the answer tells where to stop, and the second tap falls
  // into that wait.
  server_->behaviours[25004] = {.delay = 1.5};
  tap("WheelUI", "panMain/btnGo");
  tap("WheelUI", "panMain/btnGo");
  play(10);
  // One for the first box and one for the wheel, in spite of its two taps.
  EXPECT_EQ(server_.requests(25004).size(), 2U);
  EXPECT_FALSE(find<Widget>("WheelUI", "panMain/btnGo").isVisible()) << "it turns once";
}

TEST_F(TravelTest, ANewLevelIsMarkedOnceTheRoadHasLedThere) {
  Build.TRAVEL_DB_CLOSED = false;
  setAmount(PLAYER, E_BASE_ATTR::DH_ID, 1100);
  play();
  // The client knows level 1 as the highest so far; the mark depends on the difference to what
  // comes next.
  db().setCurMaxLevel(1);
  setAmount(PLAYER, E_BASE_ATTR::DH_ID, 3100);
  // Having passed the dungeon isn't enough: the level is compared when the dungeon data arrives.
  Game->dungeonCom->reqGetDungeonData();
  play();
  EXPECT_TRUE(db().getShowLevelRed());
}

TEST_F(TravelTest, AnnouncementsKeepClearOfTheBoxes) {
  enterBoard();
  server_->announce("云梦泽莲花已开");
  play(1);
  const auto& bar = find<Widget>("MsgDisplayer", "bar");
  // Heights count from the bottom, so the bar has to be above the panel with the boxes.
  EXPECT_GT(bar.getPositionY(), find<Widget>(kBoard, "panMain/panBottom").getContentHeight());
  Game->uiManager->closeView(kBoard);
  play(0.5);
  // The same bar moves back down once the board is gone.
  EXPECT_LT(bar.getPositionY(), 200);
}

}  // namespace
