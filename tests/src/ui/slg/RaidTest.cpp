/*
 * Lets the server attack or ruin the player's castle and watches how the client learns of it. The
 * constructor waits for the home screen and takes the shield away, so that a raid can be started.
 * The tests then change the server's world directly and wait with until for the news to reach
 * slgCom, or for the dialog it opens.
 */
#include "lib/protocol/Commands.h"
#include "rules/CastleMove.h"
#include "rules/CityOutput.h"
#include "server/HomeCity.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using engine::Value;
using server::Castles;

/// Somebody whose castle is attacked while he plays.
class RaidTest : public TapTest {
 protected:
  RaidTest() {
    skipTales();
    untilOpen("HudView");
    untilOpen("HomeView");
    play(5);
    // The shield is ended on the server, whose state decides whether a raid may start.
    server_.player().of<server::HomeCity>().shieldEnd = 0;
  }
};

TEST_F(RaidTest, AttackersAreAnnouncedUntilTheyHaveCome) {
  const Value raid = Value::record({{"text", "raid me"}});
  // Sent as a chat line, and code 0 means the server has accepted it.
  ASSERT_EQ(server_->perform(server_.player(), 16000, raid)["code"], 0);
  until([] { return Game->slgCom->isBeAttack(); }, "the alarm");
  untilOpen("CCSlgBeAttack");
  // Ten minutes on, the attackers have arrived, and the alarm has to end without any action of the
  // player.
  server_->clockAhead += 600;
  until([] { return !Game->slgCom->isBeAttack(); }, "the end of it");
}

TEST_F(RaidTest, WhoMovesAwayIsNotAttackedAnyMore) {
  server::Player& player = server_.player();
  ASSERT_TRUE(server_->world.roaming.raid(player));
  until([] { return Game->slgCom->isBeAttack(); }, "the alarm");
  setAmount(E_ROLE_ATTR_TYPE::TOOL, kCastleMoveItem, 1);
  const int place = server_->world.ground.findFree(convertKeyToGrid(Castles::posOf(player)), 3);
  // The move is made on the server itself, past the client's menus, so the alarm can end only
  // through what the server tells the client.
  ASSERT_EQ(server_->world.castles.move(player, place), 0);
  play(0.5);
  EXPECT_FALSE(Game->slgCom->isBeAttack());
}

TEST_F(RaidTest, ACastleInRuinsIsRaisedElsewhere) {
  server::Player& player = server_.player();
  const int before = Castles::posOf(player);
  // A reference to the server's buildings, so the loop near the end compares with their amounts
  // after the move, not with those from before.
  auto& buildings = player.of<server::HomeCity>().buildings;
  // An hour's output is now waiting in each store. The client fetches it before the castle falls,
  // so that it holds figures that could become outdated.
  for (auto& [id, building] : buildings) building.store.since -= 3600;
  Game->ccBuildingCom->reqBuidingsInfo();
  play(0.5);
  Prosperity& castle = player.of<server::HomeCity>().castle;
  // Losing the whole of its prosperity is what turns the castle into ruins; refresh then works out
  // the new state.
  castle.lost = castle.total;
  castle.since = server_->now();
  server_->world.castles.refresh(player);
  until([] { return Game->slgCom->getCastleState() == SLG_MY_CASTLE_STATE::Ruins; }, "the news");
  untilOpen("ModalDialog");
  // When raising the castle fails, the dialog must close and not trap him. Entering the home view
  // offers it again.
  server_->behaviours[Cmd::castle_state] = {.error = 1};
  clickOn("ModalDialog", "panel/btn2");
  play(2);
  EXPECT_FALSE(isOpen("ModalDialog")) << "he can do something else meanwhile";
  server_->behaviours.clear();
  Game->dispatchCustomEvent(GlobalEvent::ON_ENTER_HOME_VIEW);
  untilOpen("ModalDialog");  // which offers it again
  clickOn("ModalDialog", "panel/btn2");
  until([] { return Game->slgCom->getCastleState() == SLG_MY_CASTLE_STATE::Nomarl; }, "the new castle");
  play(0.5);
  for (const auto& [id, building] : buildings) {
    // Buildings that produce nothing have no store to compare.
    if (!isProducing(getBuildingType(id))) continue;
    const auto shown = static_cast<double>(Game->ccBuildingCom->getBuildingOutput(id).stored);
    // The client has to show what the server's store holds after the move, to within 10.
    EXPECT_NEAR(shown, static_cast<double>(building.store.amount), 10) << id;
  }
  // The castle stands elsewhere than before, and both ends agree on where.
  EXPECT_NE(Game->slgCom->getSelfPos(), before);
  EXPECT_EQ(Game->slgCom->getSelfPos(), Castles::posOf(player));
  untilOpen("ModalDialog");  // which leads there
  leave("ModalDialog", "panel/btn1");
}

TEST_F(RaidTest, AnAttackIsToldToWhoeverComesBack) {
  // The raid starts while the connection is closed, so its announcement can't reach him then. The
  // alarm has to come from what he is told once connected again.
  server_.session().close();
  ASSERT_TRUE(server_->world.roaming.raid(server_.player()));
  until([] { return Game->slgCom->isBeAttack(); }, "the alarm");
}

}  // namespace
