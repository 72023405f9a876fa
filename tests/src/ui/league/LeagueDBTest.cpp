/*
 * Hands protocol records straight to LeagueDB::onProtocol and checks the state, the orders and the
 * events that follow from them; no league screen is opened. The fixture empties the shared
 * LeagueDB first, so a test builds on nothing but the records it sends. Answers to 27017 and 27018
 * pass through update(), which adds the items the question was about. The rules on levels and
 * privileges are called as plain functions, without a message.
 */
#include "rules/Leagues.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"

namespace {

using engine::Value;
using namespace E_LEAGUE_JOB;

class LeagueDBTest : public PlayTest {
 protected:
  LeagueDBTest() { league().clear(); }
  static LeagueDB& league() { return *Game->leagueDB; }
  /// The answer to a question for some items.
  static void update(int command, const Value::List& items, Value data) {
    // The handler learns from ids_list which items the answer is about, so an answer built without
    // it would lack what a real question leaves behind.
    data.set("ids_list", items);
    league().onProtocol(command, data);
  }
  // The flag is inverted on the wire: 0 stands for a member who is there, 1 for one who isn't. The
  // level is simply the id.
  static Value member(int id, int job, bool isOnline, int donated) {
    return Value::record(
        {{"player_id", id}, {"job", job}, {"is_online", isOnline ? 0 : 1}, {"adevote", donated}, {"lv", id}});
  }
  static std::vector<std::int64_t> sorted(int order) {
    std::vector<std::int64_t> ids;
    for (const LeagueMemberData& each : league().getSortMemberList(order)) ids.push_back(each.player_id);
    return ids;
  }
};

TEST_F(LeagueDBTest, ExperienceMakesLevels) {
  const std::int64_t second = 20000;
  const std::int64_t top = 3'022'000;
  // A level begins exactly at its threshold: 19999 is still level 1, 20000 is level 2. Above the
  // last threshold the level stays at 10, and the limit of level 10 is that threshold itself.
  EXPECT_EQ(leagueLevelOf(second - 1), 1);
  EXPECT_EQ(leagueLevelOf(second), 2);
  EXPECT_EQ(leagueLevelOf(top * 2), 10);
  EXPECT_EQ(leagueExpLimit(1), second);
  EXPECT_EQ(leagueExpLimit(10), top);

  const auto levelUps = listen(GlobalEvent::ON_LEAGUE_LEVEL_UP);
  // An emptied LeagueDB has level 0. The answer with 20000 leads to level 2 and 20001 changes
  // nothing, so one event is heard for two answers.
  EXPECT_EQ(league().getCurLeagueLv(), 0);
  for (const std::int64_t exp : {second, second + 1}) {
    update(27017, {E_LEAGUE_UPDATE_ID::LEAGUE_EXP}, Value::record({{"exp", exp}}));
  }
  EXPECT_EQ(levelUps->size(), 1);
  EXPECT_EQ(league().getLeagueData().member_limit, 17);
}

TEST_F(LeagueDBTest, JobsDecideWhatOneMayDoToAnother) {
  using namespace E_LEAGUE_PRIVILEGE_TYPE;
  const struct {
    int own;
    int other;
    std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> privileges;
  } kCases[] = {
      {LEADER, LEADER, {}},
      {LEADER, MANAGER, {PROMOTION, DEMOTION, FIRE}},
      {LEADER, FOLLOWER, {PROMOTION, FIRE}},
      {MANAGER, MANAGER, {}},
      {MANAGER, FOLLOWER, {FIRE}},
      {FOLLOWER, FOLLOWER, {}},
      {0, FOLLOWER, {}},
  };
  for (const auto& each : kCases) {
    // The lists are compared element by element, so the order of the privileges counts too.
    // Somebody with job 0 has none, even over a follower.
    EXPECT_EQ(privilegesOver(each.own, each.other), each.privileges) << each.own << " over " << each.other;
  }
  EXPECT_TRUE(mayQuitLeague(LEADER, 1));
  EXPECT_FALSE(mayQuitLeague(LEADER, 2));
  EXPECT_TRUE(mayQuitLeague(FOLLOWER, 2));
}

TEST_F(LeagueDBTest, ThoseWhoAreThereComeFirstInEveryOrder) {
  using namespace E_LEAGUE_SORT_TYPE;
  update(27017, {E_LEAGUE_UPDATE_ID::MEMBER},
         Value::record({{"member", Value::list({member(1, LEADER, false, 50), member(2, FOLLOWER, true, 10),
                                                member(3, MANAGER, true, 30)})}}));
  using Ids = std::vector<std::int64_t>;
  // Member 1 leads and has given the most, but is away and so comes last each time. Of the two
  // present, the manager 3 precedes the follower 2 by default; by adverse contribution 10 precedes
  // 30.
  EXPECT_EQ(sorted(DEFAULT), Ids({3, 2, 1}));
  EXPECT_EQ(sorted(JOB_ADVERSE), Ids({2, 3, 1}));
  EXPECT_EQ(sorted(TOTAL_CONTRIBUTION_ADVERSE), Ids({2, 3, 1}));
  EXPECT_EQ(sorted(POWER), Ids({2, 3, 1})) << "members have no such order";
}

TEST_F(LeagueDBTest, OnlyWhatWasAskedForChanges) {
  league().onProtocol(27000, Value::record({{"id", 7}, {"name", "听松阁"}, {"notice", "喝茶"}}));
  league().onProtocol(27010, Value::record({{"id", 7}, {"job", LEADER}, {"devote", 40}}));
  // LEAGUE_ID is asked for, but the answer carries no league fields: the notice from 27000 must
  // survive. For the banquet, is_open 0 means open.
  update(27017, {E_LEAGUE_UPDATE_ID::PARTY, E_LEAGUE_UPDATE_ID::LEAGUE_ID},
         Value::record({{"is_open", 0}, {"deadline", 99}}));
  EXPECT_EQ(league().getLeagueData().announcement, "喝茶");
  EXPECT_TRUE(Game->leaguePartyDB->getPartyOpen());
  update(27018, {E_LEAGUE_UPDATE_ID::ACTIVE_SCORE}, Value::record({{"active", 5}}));
  EXPECT_EQ(league().getMyData().active, 5);
  EXPECT_EQ(league().getMyData().cur_contribution, 40);
}

TEST_F(LeagueDBTest, RecordsWithoutARowStandWithTheActiveOnes) {
  const auto line = [](int id, double time) { return Value::record({{"id", id}, {"time", time}}); };
  EXPECT_FALSE(league().getNewRecord());
  league().onProtocol(27019,
                      Value::record({{"log", Value::list({line(2, 10), line(301, 30), line(9999, 20)})}}));
  league().onProtocol(27020, Value::record({{"log", line(3, 15)}}));
  const auto others = league().getLeagueRecordByType(E_RECORD_TYPE::OTHER);
  // These are 2 and 3, with the times 10 and 15. Had 301 or 9999 been among them, their times 30
  // and 20 would have put them in front.
  ASSERT_EQ(others.size(), 2);
  EXPECT_EQ(others.front().id, 3) << "the newest first";
  EXPECT_EQ(league().getLeagueRecordByType(E_RECORD_TYPE::ACTIVE).size(), 1);
  EXPECT_EQ(league().getNewRecord()->id, 301);
}

TEST_F(LeagueDBTest, GiftsEndByTheClock) {
  const double now = server_->now();
  const auto gift = [](int id, double time) {
    return Value::record({{"id", id}, {"tid", 1}, {"time", time}});
  };
  // Gift 1 has five seconds left, so the seven played below outlast it. Gift 2 has the time 0,
  // which never runs out.
  const Value gifts = Value::list({gift(1, now - kLeagueGiftTime + 5), gift(2, 0)});
  league().onProtocol(27120, Value::record({{"gift_list", gifts}, {"last_quit_time", now - 10}}));
  EXPECT_FALSE(league().isLeagueGiftRed()) << "he has just left another league";
  play(7);
  EXPECT_FALSE(league().getGiftList().contains(1));
  EXPECT_TRUE(league().getGiftList().contains(2)) << "one without a time";

  // The last departure now lies one second further back than kLeagueGiftTime, so gifts count
  // again. Gift 1 has run out by now, which leaves gift 2 to light the mark.
  league().onProtocol(27120,
                      Value::record({{"gift_list", gifts}, {"last_quit_time", now - kLeagueGiftTime - 1}}));
  EXPECT_TRUE(league().isLeagueGiftRed());
  league().onProtocol(27121, Value::record({{"del_list", Value::list({1, 2})}}));
  EXPECT_FALSE(league().isLeagueGiftRed());
}

}  // namespace
