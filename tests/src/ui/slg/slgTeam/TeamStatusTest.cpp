/*
 * Checks the order and content of the list that listTeamStatus makes from teams and attacks. The
 * fixture loads the systems and buildings, and the tests push team and attack records to the
 * client. They then compare the list as pairs of kind and team, so one team may appear several
 * times.
 */
#include <algorithm>

#include "data/GameSystemCom.h"
#include "support/PlayTest.h"
#include "types/SlgType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/TeamStatus.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::Pair;

/// All five teams are unlocked.
class TeamStatusTest : public PlayTest {
 protected:
  TeamStatusTest() {
    Game->gameSystemCom->reqSystemOpen();
    Game->ccBuildingCom->reqBuidingsInfo();
    play(2);
    Game->slgCom->onDataReady();
  }
  // The march began 40 seconds ago and ends in left seconds. A negative value puts its end in the
  // past, as if it had arrived without the client being told.
  void setTeam(int team, int state, const std::vector<int>& companions = {2101}, double left = 60) {
    const double now = server_->now();
    Value::List members;
    for (const int tid : companions) members.push_back(Value::record({{"att_id", tid}}));
    const Value march = Value::record({{"start_time", now - 40}, {"end_time", now + left}});
    push(31120, "queue",
         Value::record(
             {{"id", team}, {"state", state}, {"att_queue", members}, {"line_state", Value::list({march})}}));
  }
  void attack(int target) {
    const double now = server_->now();
    push(31123, "info",
         Value::record({{"id", target}, {"ack_start_time", now - 10}, {"ack_time", now + 90}}));
  }
  void push(int command, const char* field, const Value& record) {
    server_.player().push(command, Value::record({{field, Value::list({record})}}));
    play();
  }
  static std::vector<std::pair<int, int>> list() {
    std::vector<std::pair<int, int>> list;
    for (const TeamStatus& status : listTeamStatus()) list.push_back({status.kind, status.team});
    return list;
  }
};

TEST_F(TeamStatusTest, DangerComesFirstAndIdleTeamsLast) {
  setTeam(1, SLG_TEAM_STATE::Idle);
  setTeam(2, SLG_TEAM_STATE::Atk);
  setTeam(3, SLG_TEAM_STATE::Back, {2102}, -5);  // it is as good as home
  setTeam(4, SLG_TEAM_STATE::BackHome);
  setTeam(5, SLG_TEAM_STATE::Idle, {});
  attack(0);
  // Team 5 is empty and idle, so it appears three times: as the target of the attack, as a missing
  // defence and as idle. Teams 3 and 4 are left out, being home or as good as home. Once team 5
  // defends, the attack is met and its other two entries give way to one under march.
  EXPECT_THAT(list(), ElementsAre(Pair(TeamStatus::attack, 5), Pair(TeamStatus::march, 2),
                                  Pair(TeamStatus::noDefence, 5), Pair(TeamStatus::idle, 1),
                                  Pair(TeamStatus::idle, 5)));
  EXPECT_TRUE(listTeamStatus().front().isUnmet());
  setTeam(5, SLG_TEAM_STATE::Def);
  EXPECT_FALSE(listTeamStatus().front().isUnmet());
  EXPECT_THAT(list(), ElementsAre(Pair(TeamStatus::attack, 5), Pair(TeamStatus::march, 2),
                                  Pair(TeamStatus::march, 5), Pair(TeamStatus::idle, 1)));
}

}  // namespace
