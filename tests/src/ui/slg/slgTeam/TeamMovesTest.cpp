#include <vector>

#include "support/PlayTest.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/TeamMoves.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Move = std::vector<std::int64_t>;

constexpr int kMove = 18021;
// Companions of the player.
constexpr int kLi = 2101;
constexpr int kYun = 2102;
constexpr int kBai = 2103;

class TeamMovesTest : public PlayTest {
 protected:
  TeamMovesTest() {
    play(2);  // until the login's own lineups are there
    // The handler agrees to a move but changes no team, so the lineups pushed by setTeam still
    // hold for the next expectation in the same test.
    server_->commands[kMove] = [this](server::Player&, const Value& request) {
      moves_.push_back({request["from"].toInt(), request["from_pos"].toInt(), request["to"].toInt(),
                        request["to_pos"].toInt()});
      return Value::record({{"code", 0}});
    };
  }
  void setTeam(int team, int state, const std::vector<int>& companions) {
    Value::List members;
    for (const int tid : companions) members.push_back(Value::record({{"att_id", tid}}));
    const Value record = Value::record({{"id", team}, {"state", state}, {"att_queue", members}});
    server_.player().push(31120, Value::record({{"queue", Value::list({record})}}));
    play();
  }
  std::vector<Move> movesOf(int companion, const TeamPlace& from, const TeamPlace& to) {
    moves_.clear();
    moveCompanion(companion, from, to);
    play();
    return moves_;
  }

  std::vector<Move> moves_;
};

TEST_F(TeamMovesTest, WhoeverIsDroppedJoinsTheOthers) {
  setTeam(1, SLG_TEAM_STATE::Idle, {kLi});
  setTeam(2, SLG_TEAM_STATE::Def, {kYun, kBai});
  // Places count from 1. Team 2 has two members, so a drop on place 4 is sent as place 3, the
  // first free one, while place 2 is taken and stays as asked.
  EXPECT_THAT(movesOf(kLi, {1, 1}, {2, 4}), ElementsAre(Move{1, 1, 2, 3})) << "no gap stays before him";
  EXPECT_THAT(movesOf(kLi, {1, 1}, {2, 2}), ElementsAre(Move{1, 1, 2, 2})) << "takes another's place";
  EXPECT_THAT(movesOf(kYun, {2, 1}, {2, 2}), ElementsAre(Move{2, 1, 2, 2})) << "they change places";
  EXPECT_THAT(movesOf(kYun, {2, 1}, {2, 1}), IsEmpty());
  EXPECT_THAT(movesOf(kYun, {2, 1}, {2, 5}), IsEmpty()) << "he stands in the team already";
}

TEST_F(TeamMovesTest, WhatHasChangedMeanwhileIsLeftAlone) {
  setTeam(1, SLG_TEAM_STATE::Idle, {kYun});
  setTeam(2, SLG_TEAM_STATE::Idle, {kBai});
  EXPECT_THAT(movesOf(kLi, {1, 1}, {2, 1}), IsEmpty()) << "somebody else stands there by now";
  // A team that has set out neither takes in a companion nor gives one up, so both directions are
  // tried.
  setTeam(2, SLG_TEAM_STATE::Atk, {kBai});
  EXPECT_THAT(movesOf(kYun, {1, 1}, {2, 1}), IsEmpty()) << "the team has set out";
  EXPECT_THAT(movesOf(kBai, {2, 1}, {1, 1}), IsEmpty());
}

}  // namespace
