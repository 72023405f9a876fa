/*
 * Checks what the client knows of the player's teams, of attacks on them and of his first castle.
 * The constructor enters the scene and asks for his part of the map, and then the tests push
 * states of teams and attacks with tellTeam() and tellAttacks(). A newcomer is another account
 * without a castle, with which the last two tests follow how he gets one.
 */
#include "data/GameSystemCom.h"
#include "server/Companions.h"
#include "server/HomeCity.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

using engine::Value;
using testing::IsEmpty;
using testing::SizeIs;

/// The player's teams, and who attacks them, as the server tells of it.
class SlgTeamsTest : public PlayTest {
 protected:
  SlgTeamsTest() {
    game_.enterScene();
    world_.reqMyMapInfo();
    world_.reqWorldPosState();
    play();
  }

  void tell(int command, const Value& message) {
    server_.player().push(command, message);
    play();
  }
  // Tells of one team. Without companions its list is sent empty, so the team has nobody in it.
  void tellTeam(int id, int state, const std::vector<int>& companions = {}) {
    Value::List members;
    for (const int companion : companions) members.push_back(Value::record({{"att_id", companion}}));
    tell(31120, Value::record({{"queue", Value::list({Value::record(
                                             {{"id", id}, {"state", state}, {"att_queue", members}})})}}));
  }
  // Times are those of the server: the march began five seconds ago and arrives after the given
  // seconds.
  Value attack(int id, double seconds) {
    const double now = server_->now();
    return Value::record({{"id", id}, {"ack_start_time", now - 5}, {"ack_time", now + seconds}});
  }
  void tellAttacks(Value::List attacks) { tell(31123, Value::record({{"info", std::move(attacks)}})); }

  SlgBaseCom& world_ = *Game->slgCom;
};

TEST_F(SlgTeamsTest, TeamsTakeTheirLineupsAndNames) {
  EXPECT_THAT(world_.getTeamList(), SizeIs(world_.getMaxTeamNum()));
  const int leader = server_.player().of<server::Companions>().owned.begin()->first;
  tellTeam(2, SLG_TEAM_STATE::Atk, {leader});
  // His lineup in the deployment follows the message, with the leader in the first place.
  EXPECT_EQ(Game->deployDB->getDeploySLGList(2).pos.front(), leader);
  EXPECT_TRUE(world_.checkTeamIsDeployed(2));
  EXPECT_TRUE(world_.checkHasTeamOutSide());
  EXPECT_NE(world_.getTeamName(2), world_.getTeamName(3)) << "it is called after who leads it";
  // There is no team 9; asking for it has to give one that can't be edited.
  EXPECT_FALSE(world_.getTeamInfo(9).isEditable());
}

TEST_F(SlgTeamsTest, RoomForAFreeCompanionIsMarked) {
  Game->gameSystemCom->reqSystemOpen();
  play();
  // This comes after the answer about the open systems, on which the mark may depend.
  world_.onDataReady();
  // With no companions known the empty team has room, but there is nobody to fill it.
  Game->attendantDB->clear();
  tellTeam(1, SLG_TEAM_STATE::Idle);
  EXPECT_FALSE(world_.isTeamDeployRed(1)) << "there is nobody yet";
  Game->attendantCom->reqAttendantsList();
  play();
  // There must be more than five: with fewer, resize() would fill up with zeros, and with just
  // five nobody would be free, so the last check would prove nothing about a full team.
  ASSERT_GT(Game->attendantDB->getAttendantsList().size(), 5u);
  EXPECT_TRUE(world_.isTeamDeployRed(1));
  tellTeam(1, SLG_TEAM_STATE::Atk);
  EXPECT_FALSE(world_.isTeamDeployRed(1)) << "nobody can join it on its way";
  tellTeam(1, SLG_TEAM_STATE::Idle);
  std::vector<int> all;
  for (const auto& companion : Game->attendantDB->getAttendantsList()) all.push_back(companion->tid);
  all.resize(5);
  Game->deployDB->replace({true, 1}, all, {1, 1, 1});
  EXPECT_FALSE(world_.isTeamDeployRed(1)) << "it is full";
}

TEST_F(SlgTeamsTest, AttacksEndWithTheirArrivalOrTheirTarget) {
  tellTeam(3, SLG_TEAM_STATE::Gatter);
  // Id 0 is the castle, whose defence is team 5. The third attack is on a castle he helps, and as
  // he helps none, two of the three count.
  tellAttacks({attack(0, 2.5), attack(3, 60), attack(SlgHelpTeamId, 60)});
  EXPECT_THAT(world_.getBeAckInfo(), SizeIs(2)) << "he helps nobody";
  EXPECT_TRUE(world_.isBeAttack() && world_.checkTeamBeAck(3) && world_.checkTeamBeAck(5));
  play(2);
  EXPECT_FALSE(world_.checkTeamBeAck(5));
  // Its attack had most of a minute to go, but the team has left the mine and can't be met there.
  tellTeam(3, SLG_TEAM_STATE::Idle);
  play(0.5);
  EXPECT_THAT(world_.getBeAckInfo(), IsEmpty());
  EXPECT_FALSE(world_.isBeAttack());

  tellAttacks({attack(0, 60)});
  // Ruins end the attack before its 60 seconds are over.
  tell(31149, Value::record({{"op", 1}, {"state", SLG_MY_CASTLE_STATE::Ruins}}));
  EXPECT_FALSE(world_.isBeAttack()) << "nobody attacks ruins";
}

TEST_F(SlgTeamsTest, ADefenceWithoutAnybodyHelpsNobody) {
  const Value help = Value::record({{"pos", 5005}, {"player_id", 42}});
  tell(31122, Value::record({{"help_info", help}}));
  // Team 4 being idle and empty says nothing about his help. Team 5 is the defence, so when it has
  // nobody, one request 31104 goes out.
  tellTeam(4, SLG_TEAM_STATE::Idle);
  EXPECT_THAT(server_.requests(31104), IsEmpty());
  tellTeam(5, SLG_TEAM_STATE::Idle);
  EXPECT_THAT(server_.requests(31104), SizeIs(1));
}

TEST_F(SlgTeamsTest, TheFirstCastleIsPlacedOnce) {
  // False means that no request was needed, as the castle exists; 0 stands for a position that
  // isn't known.
  EXPECT_FALSE(world_.reqInitWorlCastle()) << "who has come far has one";
  becomeNewcomer();
  world_.reqWorldPosState();
  play();
  EXPECT_EQ(world_.getSelfPos(), 0);
  // The castle gets its place with the answer, in area 1, and from then on a second call is
  // refused.
  EXPECT_TRUE(world_.reqInitWorlCastle());
  play();
  EXPECT_GT(world_.getSelfPos(), 0);
  EXPECT_EQ(world_.getSelfAreaId(), 1);
  EXPECT_FALSE(world_.reqInitWorlCastle());
}

TEST_F(SlgTeamsTest, WhoFollowsALinkToTheMapGetsHisCastleMeanwhile) {
  becomeNewcomer();
  world_.reqWorldPosState();
  play();
  ASSERT_EQ(world_.getSelfPos(), 0);
  // The founding happens on the server alone; the client has to ask for the buildings before it
  // lets him on the map.
  server::foundCity(server_->getPlayer("new"), 3, server_->now());  // which opens the map to him
  Game->ccBuildingCom->reqBuidingsInfo();
  play();
  Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  // The test doesn't ask for a castle itself; opening the map has to do it.
  Game->slgMapCom->openSlgMap(100200);
  play();
  EXPECT_GT(world_.getSelfPos(), 0);
}

}  // namespace
