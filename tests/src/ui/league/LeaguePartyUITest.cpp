/*
 * Plays a banquet through its hall: taking desks, walking, paying for heat, opening boxes, talking
 * and the several ways it can end. The constructor clears the neighbours out of the league, so
 * that desk 1 falls to the tester's player, and loads league and banquet data before the hall
 * opens. The second guest acts on the server through moveOther(), whose reply also tells whether a
 * desk is free there. Late, refused or missing answers are set up through behaviours, and the
 * server's clock is pushed ahead to reach the end.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ScrollView.h"
#include "server/Leagues.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/common/PlayerComp.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Value;
using engine::Vec2;
using engine::Widget;

constexpr const char* kRank = "LeaguePartyRankUI";
constexpr int kMove = 27022;
constexpr int kEvent = 27023;
constexpr int kBox = 27025;

/// A player in the hall of his league's banquet, which has just begun. Nobody else is there.
class LeaguePartyUITest : public TapTest {
 protected:
  static constexpr const char* kHall = "LeaguePartyUI";

  LeaguePartyUITest() {
    skipTales();
    for (server::Player* neighbour : server_->neighbours) neighbour->league = 0;
    other_.gender = 2;
    other_.league = me().league;
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    Game->leagueCom->reqLeagueData();
    Game->leagueCom->reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::PARTY});
    play(0.5);
    Game->leaguePartyCom->openLeaguePartyUI();
    untilOpen(kHall);
  }

  server::Player& me() { return server_.player(); }
  // Desk 0 makes him leave. A reply with a code other than 0 means that the server has refused the
  // desk, which the tests use to learn whether somebody holds it.
  Value moveOther(int desk, int x = 0, int y = 0) {
    const Value reply = server_->perform(other_, kMove, Value::record({{"pos", Value::list({desk, x, y})}}));
    play(0.2);
    return reply;
  }
  static Widget& hall() {
    // Desks and figures lie in the container of the scroll view, so places are compared in its
    // coordinates, whatever has been scrolled.
    return static_cast<Widget&>(find<engine::ScrollView>(kHall, "scvHall").getContainer());
  }
  static Widget* figure(const std::string& name) {
    for (const auto& child : hall().getChildren()) {
      const auto* player = child->getPart<PlayerComp>();
      if (player && player->getPlayerName() == name) return static_cast<Widget*>(child.get());
    }
    return nullptr;
  }
  Widget& own() { return *figure(Game->playerDB->getPlayerName()); }
  static Vec2 placeOf(int desk) {
    return engine::get<Widget>(hall(), "desk" + std::to_string(desk)).getPosition();
  }
  void tapDesk(int desk) { tap(engine::get<Widget>(hall(), "desk" + std::to_string(desk) + "/panTouch")); }
  static void tapFloor(Vec2 point) {
    const Vec2 world = hall().convertToWorld(point);
    engine::touches().began(0, world);
    engine::touches().ended(0, world);
  }
  void agree() { clickOn("ModalDialog", "panel/btn2"); }
  /// He has left, and is on his way back while the answer to a request is so late.
  void comeBack(int request, double delay) {
    clickOn(kHall, "btnClose");
    agree();
    // The delay is set only after he has left, so it meets the requests of his way back. The half
    // second below is shorter than the delays in use, and the caller goes on while the answer is
    // still due.
    server_->behaviours[request] = {.delay = delay};
    Game->leaguePartyCom->openLeaguePartyUI();
    play(0.5);
  }

  server::Player& other_ = server_->getPlayer("邻席道友");
};

TEST_F(LeaguePartyUITest, GuestsTakeDesksAndWalk) {
  EXPECT_EQ(own().getPosition(), placeOf(1));
  moveOther(2);
  ASSERT_NE(figure(other_.name), nullptr);
  EXPECT_EQ(figure(other_.name)->getPosition(), placeOf(2));
  tapDesk(2);
  play(0.5);
  EXPECT_EQ(own().getPosition(), placeOf(1)) << "it is taken";
  tapDesk(3);
  play(0.5);
  EXPECT_EQ(own().getPosition(), placeOf(3));
  EXPECT_NE(moveOther(3)["code"].toInt(), 0) << "for the server as well";

  // A tap on the floor would cost him his desk, so the hall asks first and moves him only after
  // consent.
  tapFloor({300, 620});
  ASSERT_TRUE(isOpen("ModalDialog")) << "his desk still pays";
  agree();
  EXPECT_EQ(own().getPosition(), Vec2(300, 620)) << "who leaves a desk doesn't walk around it";
  tapFloor({500, 600});
  play(0.3);
  // He has done about 90 of the 200 in 0.3 seconds. The hall can't be scrolled while he walks, and
  // the second that follows is enough to arrive and release it.
  EXPECT_NEAR(own().getPositionX(), 390, 20);
  EXPECT_FALSE(find<engine::ScrollView>(kHall, "scvHall").isTouchEnabled());
  play(1);
  EXPECT_EQ(own().getPosition(), Vec2(500, 600));
  EXPECT_TRUE(find<engine::ScrollView>(kHall, "scvHall").isTouchEnabled());
  moveOther(0);
  EXPECT_EQ(figure(other_.name), nullptr);
}

TEST_F(LeaguePartyUITest, WhoFindsHisDeskTakenLooksForAnother) {
  comeBack(27024, 1);
  moveOther(1);  // between the answer and his first step
  untilOpen(kHall);
  // Desk 1 is gone by the time he asks for it, so he has to go on to desk 2 instead of failing to
  // enter.
  EXPECT_EQ(own().getPosition(), placeOf(2));
  play(1);
  EXPECT_NE(figure(other_.name), nullptr);
}

/// He would earn there without being there.
TEST_F(LeaguePartyUITest, WhoTurnsToSomethingElseOnHisWayInLeavesHisDesk) {
  comeBack(kMove, 1);
  // His request for a desk is still unanswered when he opens another view. The late answer may not
  // open the hall over it, and the desk it grants has to be given back, as the other guest's
  // success shows.
  clickOn("HudView", "panBottom/panSides/pan5/btn5");
  ASSERT_TRUE(isOpen("TaskView"));
  play(3);
  EXPECT_FALSE(isOpen(kHall));
  EXPECT_EQ(moveOther(1)["code"].toInt(), 0);
}

TEST_F(LeaguePartyUITest, TwoWaysInLeadToOneHall) {
  comeBack(kMove, 1.5);
  // The second call comes while the first still waits for its desk. Neither may undo the other:
  // one hall opens, and desk 1 stays his.
  Game->leaguePartyCom->openLeaguePartyUI();
  play(4);
  EXPECT_TRUE(isOpen(kHall));
  EXPECT_NE(moveOther(1)["code"].toInt(), 0) << "he has kept his desk";
}

TEST_F(LeaguePartyUITest, WhomTheServerRefusesIsBackInHisPlace) {
  // The figure sits down at once, without waiting for the server. After half a second he is at
  // desk 4, and the refusal after 1.5 seconds takes him back to desk 1.
  server_->behaviours[kMove] = {.error = 1, .delay = 1.5};
  tapDesk(4);
  play(0.5);
  EXPECT_EQ(own().getPosition(), placeOf(4));
  play(1.5);
  EXPECT_EQ(own().getPosition(), placeOf(1));
  // With no answer at all he may not stay at desk 4 either: he is back within the six seconds.
  server_->behaviours[kMove] = {.silent = true};
  tapDesk(4);
  play(6);
  EXPECT_EQ(own().getPosition(), placeOf(1)) << "unanswered";
  server_->behaviours[kMove] = {.delay = 1.5};
  tapDesk(5);
  play(0.5);
  // Desk 6 is tapped while the answer for desk 5 is still due. The last wish counts, and four
  // seconds leave room for two answers of 1.5 seconds each.
  tapDesk(6);
  play(4);
  EXPECT_EQ(own().getPosition(), placeOf(6));
  // The behaviours are cleared before the session closes, so that the new login gets its answers
  // without delay.
  server_->behaviours.clear();
  server_.session().close();
  play(6);
  EXPECT_TRUE(isOpen(kHall));
  EXPECT_NE(moveOther(6)["code"].toInt(), 0) << "he has kept his desk through a new login";
}

TEST_F(LeaguePartyUITest, HeatIsPaidForAndOpensBoxes) {
  const auto heat = [] { return Game->leaguePartyDB->getTotalHeat(); };
  const std::int64_t before = heat();
  const auto agreeTo = [this] {
    if (!isOpen("ModalDialog")) tap(kHall, "panSides/btnEvent4");
    play(0.1);
    if (isOpen("ModalDialog")) tap("ModalDialog", "panel/btn2");
  };
  server_->behaviours[kEvent] = {.error = 1};
  agreeTo();
  play(1);
  EXPECT_EQ(heat(), before) << "refused";
  server_->behaviours[kEvent] = {.delay = 1.5};
  // The second round comes while the first is unanswered. Heat rises by 40 and gold falls from
  // 1000 to 940, so one payment of 60 was taken, not two.
  agreeTo();
  agreeTo();
  play(3);
  EXPECT_EQ(heat(), before + 40);
  EXPECT_EQ(me().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD), 940) << "once";

  ASSERT_GE(heat(), 50);
  ask(
      kBox,
      [this] {
        // The view is opened only if it isn't there yet, so the step can be repeated until the box
        // counts as opened.
        if (!isOpen("OpenBoxView")) tap(kHall, "panBottom/barHeat/box1");
        play(0.3);
        tap("OpenBoxView", "panel/btnGet");
      },
      [] { return Game->leaguePartyDB->getBoxStateList()[1] == BoxState::Got; });
}

TEST_F(LeaguePartyUITest, WhoSpeaksIsHeardInTheHall) {
  moveOther(2);
  server_->perform(
      other_, 12000,
      Value::record({{"channel", 1}, {"content", "这鱼不错"}, {"msg_type", 1}, {"object_id", 0}}));
  play(0.5);
  EXPECT_TRUE(engine::get<Widget>(*figure(other_.name), "bubble").isVisible());
  play(6);
  EXPECT_FALSE(engine::get<Widget>(*figure(other_.name), "bubble").isVisible());
  clickOn(kHall, "panSides/btnRank");
  untilOpen(kRank);
  leave(kRank, "panMain/btnClose");
}

TEST_F(LeaguePartyUITest, TheEndShowsWhatEachHasEarned) {
  // Moving the clock alone starts nothing; catchUp() then works off what has fallen due. After
  // 1000 seconds the banquet still runs and has paid something, and another 900 take it past its
  // end.
  server_->clockAhead += 1000;
  server_->world.agenda.catchUp();
  play(0.5);
  EXPECT_GT(Game->leaguePartyDB->getHangUpTimes(), 0);
  server_->clockAhead += 900;
  server_->world.agenda.catchUp();
  play(1);
  EXPECT_FALSE(isOpen(kHall));
  ASSERT_TRUE(isOpen("LeaguePartyResultUI"));
  leave("LeaguePartyResultUI", "panMain/btnOk");
  EXPECT_FALSE(Game->leaguePartyDB->getPartyOpen());
}

/// He sits down with his new friends, and what he has earned before isn't lost.
TEST_F(LeaguePartyUITest, WhoChangesHisLeagueGoesOnEarning) {
  constexpr int kLook = 27024;
  const auto rounds = [this] {
    // This reads the first guest the server lists in the hall that other_ would see, so it follows
    // him from one league to the next.
    return server_->perform(other_, kLook, {})["info"]["member"][0]["times"].toInt();
  };
  const auto essence = [this] { return other_.has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN); };
  const auto pass = [this](double seconds) {
    server_->clockAhead += seconds;
    server_->world.agenda.catchUp();
  };
  moveOther(2);
  pass(100);
  const std::int64_t before = rounds();
  ASSERT_GT(before, 0);
  server_->leagues.leave(other_);
  // League 3 is taken if the tester's is 2, and otherwise league 2, so the new one is surely
  // different.
  server_->leagues.join(other_, *server_->leagues.find(me().league == 2 ? 3 : 2));
  EXPECT_EQ(moveOther(1)["code"], 0);
  EXPECT_EQ(figure(other_.name), nullptr) << "his old place is free";
  pass(100);
  // The count goes on from the old league's value; starting anew at 0 would lose what he had
  // earned there.
  EXPECT_GT(rounds(), before);

  server_->leagues.leave(other_);
  // He is in no league when the banquet ends, and still his purse must grow by what is due to him.
  const std::int64_t purse = essence();
  pass(1800);
  EXPECT_GT(essence(), purse);
}

TEST_F(LeaguePartyUITest, TheEndWaitsForABattle) {
  // The box view lies open over the hall when the battle begins. On the return both have to go,
  // and the result appears in their place.
  tap(kHall, "panBottom/barHeat/box1");
  play(0.5);
  engine::director().pushScene(std::make_shared<engine::Scene>());
  server_->clockAhead += 1000;
  server_->world.agenda.catchUp();
  server_->clockAhead += 900;
  server_->world.agenda.catchUp();
  play(1);
  engine::director().popScene();
  play(1);
  EXPECT_FALSE(isOpen(kHall));
  EXPECT_FALSE(isOpen("OpenBoxView")) << "nothing to open any more";
  EXPECT_TRUE(isOpen("LeaguePartyResultUI"));
}

TEST_F(LeaguePartyUITest, HoweverHeLeavesTheOthersSeeIt) {
  clickOn(kHall, "btnClose");
  agree();
  EXPECT_FALSE(isOpen(kHall));
  EXPECT_EQ(moveOther(1)["code"].toInt(), 0) << "the desk is free";
  // The other guest gives desk 1 back before each new attempt, so that the next check again tells
  // whether the tester's player has released it.
  moveOther(0);
  Game->leaguePartyCom->openLeaguePartyUI();
  untilOpen(kHall);
  // The back key closes the hall without the question that the button asks, but the server must
  // hear of the departure all the same.
  Game->uiManager->popShowUILayer2();
  play(0.5);
  EXPECT_EQ(moveOther(1)["code"].toInt(), 0) << "also by the back key";

  moveOther(0);
  Game->leaguePartyCom->openLeaguePartyUI();
  untilOpen(kHall);
  server_->leagues.leave(me());
  play(1);
  EXPECT_FALSE(isOpen(kHall)) << "without a league there is no banquet";
}

}  // namespace
