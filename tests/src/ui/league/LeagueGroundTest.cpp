/*
 * Walks two players over the ground of their league and seats them together. The tester's own
 * player is moved by taps on the client, while the other one acts on the server through perform(),
 * and what he does reaches the client as news. The constructor puts both into one league and opens
 * the ground before the other one appears there. Tests then compare three places that have to
 * agree: the figures on the road, the pairing in LeagueDB and the server's record of each walk.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"
#include "rules/Pairing.h"
#include "server/Hall.h"
#include "server/Leagues.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/Crowd.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/HallCom.h"
#include "ui/mainhall/HallDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgMapCom.h"

namespace {

using engine::Value;
using engine::Vec2;
using engine::Widget;

constexpr const char* kGround = "LeagueEnterUi";
constexpr const char* kRoad = "panLayers/panGround/panRoad";
constexpr int kPairStep = 27051;
constexpr int kAnswer = 27054;
constexpr int kAward = 27056;

/// A player on the ground of his league, where another one walks as well.
class LeagueGroundTest : public TapTest {
 protected:
  LeagueGroundTest() {
    skipTales();
    server_->neighbours.clear();  // they would walk about
    other_.gender = 1;
    other_.league = me().league;
    Game->leagueCom->openLeagueEnterUI();
    untilOpen(kGround);
    play(1);
    walkOther(480, 100);
  }

  server::Player& me() { return server_.player(); }
  // The scene is worked out from other_.league, which must therefore be set before the first call.
  // The short play lets the news reach the client.
  void walkOther(int x, int y, int direction = 1) {
    server_->perform(
        other_, 11201,
        Value::record({{"pos", Value::list({x, y, direction})}, {"scene", server::groundOf(other_.league)}}));
    play(0.2);
  }
  // Step 0 invites, 1 agrees and 2 ends the rest. The seat belongs to the other one, who performs
  // the step, and otherSeat to the tester's player; both are x, y and direction.
  void pairStep(int step, Value::List seat = {}, Value::List otherSeat = {}) {
    server_->perform(
        other_, kPairStep,
        Value::record({{"step", step}, {"player_id", me().id}, {"seat", seat}, {"other_seat", otherSeat}}));
    play(0.2);
  }

  static Widget& road() { return find<Widget>(kGround, kRoad); }
  /// The figure of a player; null when he isn't there.
  static Widget* figure(const std::string& name) {
    for (const auto& child : road().getChildren()) {
      const auto* player = child->getPart<PlayerComp>();
      if (player && player->getPlayerName() == name) return static_cast<Widget*>(child.get());
    }
    return nullptr;
  }
  // own() and partner() dereference what figure() finds, so they may be called only while that
  // player is on the road.
  Widget& own() { return *figure(Game->playerDB->getPlayerName()); }
  Widget& partner() { return *figure(other_.name); }
  static void tapRoad(Vec2 point) {
    // Touches are given in world coordinates, whereas the tests name points on the road. Going
    // through the touch system lets the road itself decide what a tap at that point means.
    const Vec2 world = road().convertToWorld(point);
    engine::touches().began(0, world);
    engine::touches().ended(0, world);
  }
  /// The other one has agreed, and both sit.
  void sitTogether() {
    tap(engine::get<Widget>(partner(), "btnInvite"));
    play(0.5);
    pairStep(1, {600, 120, 1}, {420, 120, 2});
    // The way to the seat depends on where he stands, so the end of the walk is awaited instead of
    // a fixed time.
    until([this] { return own().getPosition() == Vec2(420, 120); }, "the seat");
    play(0.5);
  }
  static Widget& board() { return find<Widget>(kGround, "panLayers/panGround/panRoad/panPair"); }
  bool isPaired() const { return Game->leagueDB->isMyInLeagueCp(); }

  // Member initialisers run before the constructor's body, so the body can already change this
  // player. It is a reference: gender and league are set on the server's own player.
  server::Player& other_ = server_->getPlayer("隔壁道友");
};

TEST_F(LeagueGroundTest, BelongsToALeagueWhateverItsNumber) {
  // The number doesn't fit into 32 bits, so a scene number worked out in a narrower type would
  // differ from the expected one.
  constexpr std::int64_t kLeague = 5'000'000'000;
  Game->uiManager->closeView(kGround);
  Game->playerDB->setLeagueID(kLeague);
  Game->leagueCom->openLeagueEnterUI();
  untilOpen(kGround);
  // The last move request is decoded from its bytes, which checks what was really sent and not
  // what the client believes.
  const Value move = protocol.decodeRequest(Cmd::move, server_.requests(Cmd::move).back().payload);
  EXPECT_EQ(move["scene"], HallDB::numberOf(kLeague, GAME_SCENE_TYPE::League));
}

TEST_F(LeagueGroundTest, MembersWalkBeforeEachOthersEyes) {
  ASSERT_NE(figure(other_.name), nullptr);
  tapRoad({300, 150});
  play(2);
  EXPECT_NEAR(own().getPositionX(), 300, 1);
  EXPECT_EQ(me().of<server::Walk>().place, Value::list({300, 150, 2}));
  // The second tap comes while he is still under way to 500. He must turn back to 200, and the
  // direction on the server changes from 2 to 1.
  tapRoad({500, 150});
  play(0.3);
  tapRoad({200, 150});
  play(2);
  EXPECT_NEAR(own().getPositionX(), 200, 1) << "a new walk replaces the one before";
  EXPECT_EQ(me().of<server::Walk>().place, Value::list({200, 150, 1}));

  walkOther(280, 100);
  play(0.3);
  // Half a second has passed since he set out from 480, 0.2 of it within walkOther(). Being near
  // 380 means that he has covered about 100 and is still walking, not set down at 280.
  EXPECT_NEAR(partner().getPositionX(), 380, 30);
  // Scene 0 stands for being on no ground at all, which takes his figure off the road.
  server_->perform(other_, 11201, Value::record({{"pos", Value::list({0, 0, 0})}, {"scene", 0}}));
  play(0.5);
  EXPECT_EQ(figure(other_.name), nullptr);

  tapRoad({146, 200});
  until([] { return !isOpen(kGround); }, "the way out through the gate");
  play(1);
  EXPECT_EQ(me().of<server::Walk>().scene, 0);
  EXPECT_TRUE(isOpen("HomeView"));
}

TEST_F(LeagueGroundTest, TwoSitTogetherUntilTheLastBox) {
  sitTogether();
  ASSERT_TRUE(isPaired());
  EXPECT_TRUE(board().isVisible());
  EXPECT_FALSE(engine::get<Widget>(partner(), "btnInvite").isVisible());
  tapRoad({900, 100});
  play(1);
  EXPECT_EQ(own().getPosition(), Vec2(420, 120)) << "who sits stays";
  EXPECT_EQ(me().of<server::Walk>().place, Value::list({420, 120, 2})) << "for the others, too";

  // Late answers leave time for the client to ask again for an award it is still waiting for. The
  // count of requests below shows that it doesn't.
  server_->behaviours[kAward] = {.delay = 1.5};
  const std::int64_t silver = me().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER);
  play(getPairLength());
  until([] { return isOpen("GetGoodsView"); }, "the end");
  EXPECT_EQ(server_.requests(kAward).size(), kPairAwards) << "each once, though the answers are late";
  EXPECT_GT(me().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER), silver);
  EXPECT_FALSE(isPaired());
  EXPECT_FALSE(board().isVisible());
}

TEST_F(LeagueGroundTest, EventsSaveTimeAndTheOtherOneSpeaksOfThem) {
  sitTogether();
  Widget& mark = engine::get<Widget>(partner(), "btnEvent");
  until([&mark] { return mark.isVisible(); }, "an event");
  // The first answer is refused on purpose: the event may go only when the server has accepted it,
  // and until then its id stays in LeagueDB.
  server_->behaviours[kAnswer] = {.error = 1};
  const double begin = Game->leagueDB->getBeginCpTime();
  // Events differ in kind. Some are settled by the tap on the mark alone; others open a view,
  // where whichever way of answering is shown gets tapped.
  const auto answer = [this, &mark] {
    if (!isOpen("LeagueRestEventUI")) tap(mark);
    play(1);
    if (!isOpen("LeagueRestEventUI")) return;  // helping needs no answer
    for (const char* way : {"panMain/btnLeft", "panMain/panAnswers/pan_1"}) {
      if (find<Widget>("LeagueRestEventUI", way).isShow()) tap("LeagueRestEventUI", way);
    }
  };
  answer();
  play(2);
  EXPECT_NE(Game->leagueDB->getNewCpEventId(), 0) << "refused: it still waits";
  server_->behaviours[kAnswer] = {.delay = 1.5};
  answer();
  play(3);
  EXPECT_EQ(Game->leagueDB->getNewCpEventId(), 0);
  // The time saved is booked by moving the beginning of the rest back, so that it ends sooner.
  EXPECT_LT(Game->leagueDB->getBeginCpTime(), begin);
  leave("LeagueRestEventUI", "panMain/btnClose");
  play(0.5);
  EXPECT_FALSE(mark.isVisible());
}

TEST_F(LeagueGroundTest, WhoIsAskedCanRefuseForTheWholeStay) {
  pairStep(0);
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  until([this] { return isPaired() && board().isVisible(); }, "two seats");
  // Stopping early asks for consent first, and what has been earned until then is still shown in
  // GetGoodsView.
  tap(engine::get<Widget>(own(), "btnStop"));
  play(0.5);
  clickOn("ModalDialog", "panel/btn2");
  play(1);
  EXPECT_FALSE(isPaired());
  leave("GetGoodsView", "panel/btn");

  pairStep(0);
  // The tick has to be set before refusing with btn1. The invitation after it then raises no
  // dialog and is not accepted either.
  clickOn("ModalDialog", "panel/panColumn/panNoTips/cb");
  clickOn("ModalDialog", "panel/btn1");
  pairStep(0);
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_FALSE(isPaired());
}

TEST_F(LeagueGroundTest, WithoutThePartnerOrTheLeagueItEnds) {
  sitTogether();
  server_->perform(other_, 11201, Value::record({{"pos", Value::list({0, 0, 0})}, {"scene", 0}}));
  play(1);
  EXPECT_FALSE(isPaired());
  // So short a rest may have earned nothing, so the view is closed only if it came up.
  if (isOpen("GetGoodsView")) leave("GetGoodsView", "panel/btn");

  walkOther(480, 100);
  sitTogether();
  // Only the client's league number is cleared here; the notification makes the open ground look
  // at it again.
  Game->playerDB->setLeagueID(0);
  Game->notify(27018);
  play(2);
  EXPECT_FALSE(isOpen(kGround));
  EXPECT_TRUE(isOpen("ComTipUI"));
}

TEST_F(LeagueGroundTest, WhatHappensDuringABattleIsThereAfterwards) {
  const auto duringABattle = [this](const std::function<void()>& act) {
    // An empty scene on top stands in for the battle. What act() does reaches the client while the
    // ground lies beneath, and its effects are looked for only after the scene is popped.
    engine::director().pushScene(std::make_shared<engine::Scene>());
    play(0.5);
    act();
    play(1);
    engine::director().popScene();
    play(1.5);
  };
  duringABattle([this] { pairStep(0); });
  EXPECT_TRUE(isOpen("ModalDialog")) << "an invitation";
  clickOn("ModalDialog", "panel/btn2");
  until([this] { return isPaired() && board().isVisible(); }, "two seats");
  duringABattle([this] {
    // The whole rest passes beneath the battle before the partner ends it with step 2, so the
    // rewards have to wait for the return.
    play(getPairLength());
    pairStep(2);
  });
  EXPECT_FALSE(isPaired());
  ASSERT_TRUE(isOpen("GetGoodsView")) << "the end, with all that was due";
  leave("GetGoodsView", "panel/btn");
  duringABattle([this] { server_->leagues.leave(me()); });
  EXPECT_FALSE(isOpen(kGround));
  EXPECT_TRUE(isOpen("ComTipUI"));
}

TEST_F(LeagueGroundTest, TheWorldMapLeadsAway) {
  Game->slgMapCom->openSlgMap();
  untilOpen("CCslgMapUI");
  EXPECT_FALSE(isOpen(kGround));
  EXPECT_EQ(me().of<server::Walk>().scene, 0);
}

TEST_F(LeagueGroundTest, ANewLoginBringsThePlayerHome) {
  sitTogether();
  server_.session().close();
  until([] { return !isOpen(kGround); }, "home");
  play(2);
  EXPECT_TRUE(isOpen("HomeView"));
  EXPECT_EQ(me().of<server::Walk>().scene, 0);
  // The new login must also free the partner on the server, who would otherwise stay paired with
  // somebody who has gone home.
  EXPECT_FALSE(other_.of<server::Walk>().isPaired);
}

}  // namespace
