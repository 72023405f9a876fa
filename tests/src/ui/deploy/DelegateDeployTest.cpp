/*
 * Checks the lineup a player edits before a battle: who may join, how helpers lent by the league
 * are kept apart from his own companions, and how soldiers and race change its strength. Apart
 * from one request for the buildings, the fixture feeds messages and lineups straight into the
 * client's databases. A DelegateDeploy starts from the lineup stored in deployDB, so store() comes
 * before its construction. While it lives its changes show in deployDB, and they are taken back at
 * its end unless they were stored meanwhile.
 */
#include "server/GameServer.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanDB.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::SizeIs;

constexpr int kFirst = 2101;  // of 500 soldiers each
constexpr int kSecond = 2102;
constexpr int kThird = 2103;
constexpr int kFourth = 2104;
constexpr std::int64_t kMember = 7;

Value companion(int tid, int hp = 1000) {
  const Value attr = Value::record({{"subtype", E_FIGHT_ATTR::HP}, {"value", hp}});
  return Value::record({{"id", tid}, {"level", 11}, {"star", 1}, {"base_attr", Value::list({attr})}});
}

/// A player with four companions, in a league whose member 7 lends one.
class DelegateDeployTest : public PlayTest {
 protected:
  // The hit points fall from 4000 to 1000 in the order of the ids, which is the order
  // onBtnMaxClicked() is expected to choose. The stored lineup leaves position 3 as the first free
  // one, where the tests put their helper.
  DelegateDeployTest() {
    Game->ccBuildingCom->reqBuidingsInfo();
    play();
    Game->attendantDB->onProtocol(
        18000, Value::record({{"id", 0},
                              {"atts", Value::list({companion(kFirst, 4000), companion(kSecond, 3000),
                                                    companion(kThird, 2000), companion(kFourth, 1000)})}}));
    Game->playerDB->setLeagueID(1);
    lend(kSecond, 0);
    store({kFirst, kThird, 0, 0, 0});
  }

  // Member 7 offers tid with 9000 hit points and always kFourth beside him, so there is a second
  // helper to try. A further call replaces the offer: whoever was lent before and isn't named
  // again is gone.
  static void lend(int tid, int used) {
    const Value member = Value::record({{"player_id", kMember},
                                        {"name", "邻居"},
                                        {"used", used},
                                        {"att", Value::list({companion(tid, 9000), companion(kFourth)})}});
    Game->leagueDB->onProtocol(27100,
                               Value::record({{"can_use", 1}, {"league_atts", Value::list({member})}}));
  }
  // Writes the lineup as if the server had confirmed it; talismans are left empty.
  static void store(const std::vector<int>& companions, int type = E_DEPLOY_TYPE::ATTENDANT) {
    Game->deployDB->replace({false, type}, companions, {});
  }
  // Only the companion is filled in. A lent one also carries his lender, which is how two entries
  // with the same id are told apart.
  static LeagueHelpData own(int tid) { return {.companion = Game->attendantDB->getAttendantDataByTid(tid)}; }
  // The result is dereferenced, so tid must be among those lend() offered last.
  static LeagueHelpData lent(int tid) { return *Game->leagueDB->getLeagueHelpData(tid, kMember); }
  static const std::array<int, 5>& stored() {
    return Game->deployDB->getDeployListByType(E_DEPLOY_TYPE::ATTENDANT).pos;
  }
};

TEST_F(DelegateDeployTest, HelpersTravelWithTheChallengeAndNotWithTheLineup) {
  DelegateDeploy lineup({});
  // Positions count from 1, so the helper at index 2 stands at position 3. He is left out of the
  // player's own list altogether, which shrinks to four entries, and travels in the help list with
  // his lender and position.
  lineup.setAttendantDeploy(lent(kSecond), lineup.getFreePosition());
  EXPECT_THAT(lineup.getDeployAttendantList(), ElementsAre(kFirst, kThird, kSecond, 0, 0));
  EXPECT_THAT(lineup.getMyDeployList(), ElementsAre(kFirst, kThird, 0, 0));
  const Value::List help = lineup.getHelpDeployList();
  ASSERT_THAT(help, SizeIs(1));
  EXPECT_EQ(help[0], Value::record({{"att_id", kSecond}, {"player_id", kMember}, {"pos", 3}}));
  EXPECT_EQ(lineup.checkIsSelect(lent(kSecond)), 3);
  EXPECT_EQ(lineup.checkIsSelect(own(kSecond)), 0) << "the player's own one isn't in the lineup";

  // findObstacle() gives the key of the text that explains a refusal, or null when the companion
  // may join. The second argument names the position he would take over, so a helper standing
  // there no longer counts against the limit of one.
  EXPECT_STREQ(lineup.findObstacle(lent(kFourth)), "deploy_tips_18") << "one helper";
  EXPECT_EQ(lineup.findObstacle(lent(kFourth), 3), nullptr) << "but another one can take his place";
  EXPECT_STREQ(lineup.findObstacle(own(kSecond)), "deploy_tips_13") << "nobody fights beside himself";
}

TEST_F(DelegateDeployTest, AnOwnCompanionInTheirPlaceIsNoHelper) {
  DelegateDeploy lineup({});
  lineup.setAttendantDeploy(lent(kSecond), 3);
  lineup.setAttendantDeploy(own(kSecond), 3);
  EXPECT_THAT(lineup.getMyDeployList(), ElementsAre(kFirst, kThird, kSecond, 0, 0));

  lineup.setAttendantDeploy(lent(kSecond), 3);
  // The button ranks only the player's own companions: the helper goes, kFourth comes in, and the
  // list has five entries again.
  lineup.onBtnMaxClicked();
  EXPECT_THAT(lineup.getMyDeployList(), ElementsAre(kFirst, kSecond, kThird, kFourth, 0));
}

TEST_F(DelegateDeployTest, UsedHelpersAreRefused) {
  lend(kSecond, 1);
  DelegateDeploy lineup({});
  EXPECT_STREQ(lineup.findObstacle(lent(kSecond)), "deploy_tips_11");
}

TEST_F(DelegateDeployTest, AMarkAsksForHelpersUntilTheLastOneOfTheDay) {
  const auto marksAfter = [](int uses) {
    Value::List members;
    // One member more than the limit lends a companion, so an unused helper is left even at the
    // limit. With a limit of 3 there would be four members: after 2 uses the mark shows, after 3
    // it doesn't.
    for (int member = 0; member <= LeagueDB::getHelpLimit(); ++member) {
      members.push_back(Value::record({{"player_id", kMember + member},
                                       {"used", member < uses ? 1 : 0},
                                       {"att", Value::list({companion(kSecond)})}}));
    }
    const Value own = Value::list({companion(kFirst)});
    Game->leagueDB->onProtocol(27100,
                               Value::record({{"can_use", 1}, {"my_att", own}, {"league_atts", members}}));
    return DelegateDeploy({}).checkAssisRed();
  };
  EXPECT_TRUE(marksAfter(LeagueDB::getHelpLimit() - 1));
  EXPECT_FALSE(marksAfter(LeagueDB::getHelpLimit()));
}

TEST_F(DelegateDeployTest, AHelperLeavesOnceHeIsLentNoMore) {
  DelegateDeploy lineup({});
  lineup.setAttendantDeploy(lent(kSecond), 3);
  // Reading the list anew keeps a helper who is still on offer. Once the offer names kFirst
  // instead, he is dropped, his position is free and another helper may join.
  lineup.initList();
  EXPECT_THAT(lineup.getDeployAttendantList(), ElementsAre(kFirst, kThird, kSecond, 0, 0));
  lend(kFirst, 0);
  lineup.initList();
  EXPECT_THAT(lineup.getDeployAttendantList(), ElementsAre(kFirst, kThird, 0, 0, 0));
  EXPECT_THAT(lineup.getHelpDeployList(), SizeIs(0));
  EXPECT_EQ(lineup.findObstacle(lent(kFourth)), nullptr);
}

TEST_F(DelegateDeployTest, TheOthersCloseUpAndSoldiersLeave) {
  store({kFirst, kSecond, kThird, 0, 0});
  DelegateDeploy lineup({});
  const std::int64_t all = lineup.calcSoldierTotalNeed();
  ASSERT_GT(all, 0);
  lineup.addSoldier();
  EXPECT_TRUE(lineup.isSoldierEnough());
  // Taking out the middle one moves kThird up to position 2. The soldiers added for three are cut
  // to what the remaining two need.
  lineup.onCancelSelectDeploy(kSecond);
  EXPECT_THAT(lineup.getDeployAttendantList(), ElementsAre(kFirst, kThird, 0, 0, 0));
  EXPECT_EQ(lineup.getSoldierNum(), lineup.calcSoldierTotalNeed());
  EXPECT_LT(lineup.getSoldierNum(), all);
}

TEST_F(DelegateDeployTest, OnlyWhatTheServerHasAcceptedStays) {
  {
    // The inner block ends the editor's life before the check: its destructor puts back the lineup
    // that was stored before.
    DelegateDeploy lineup({});
    lineup.setAttendantDeploy(own(kSecond), 3);
    EXPECT_EQ(stored()[2], kSecond) << "others see it while the player is at it";
  }
  EXPECT_THAT(stored(), ElementsAre(kFirst, kThird, 0, 0, 0));
  {
    DelegateDeploy lineup({});
    lineup.setAttendantDeploy(own(kSecond), 3);
    // Stands for the server's acceptance. It has to come before the block ends, or the destructor
    // would take the change back.
    store(lineup.getMyDeployList());
  }
  EXPECT_THAT(stored(), ElementsAre(kFirst, kThird, kSecond, 0, 0));
}

TEST_F(DelegateDeployTest, SomeDailyDungeonsAdmitOnlyOneRace) {
  constexpr int kForSpirits = 1001;
  const auto rank = [](int difficulty) {
    DelegateDeploy lineup(
        {.battle_type = E_BATTLE_TYPE::DAILY_DUP, .dup_id = kForSpirits, .hard_idx = difficulty});
    lineup.onBtnMaxClicked();
    return lineup.getDeployAttendantList();
  };
  // The same dungeon admits everyone at difficulty 1. At 3 it turns kFirst away, and the others
  // move up by one.
  EXPECT_THAT(rank(1), ElementsAre(kFirst, kSecond, kThird, kFourth, 0));
  EXPECT_THAT(rank(3), ElementsAre(kSecond, kThird, kFourth, 0, 0)) << "2101 is a demon";
}

TEST_F(DelegateDeployTest, CompanionsServeInOneTroop) {
  // kFirst serves in troop 2, so the list for troop 1 offers three of the four.
  Game->deployDB->replace({true, 2}, {kFirst}, {});
  const DelegateDeploy lineup({.battle_type = E_BATTLE_TYPE::SLG_TROOP, .troop_id = 1});
  EXPECT_THAT(lineup.getAttendantListByType(E_DEPLOY_ATT_FILTER::ALL), SizeIs(3));
}

TEST_F(DelegateDeployTest, FiveOfARaceLastLonger) {
  constexpr int kSpirits[] = {kSecond, kThird, kFourth, 2110, 2201};
  Value::List companions{companion(kFirst)};
  for (const int tid : kSpirits) companions.push_back(companion(tid));
  Game->attendantDB->onProtocol(18000, Value::record({{"id", 0}, {"atts", companions}}));
  // Both lineups have five companions of 1000 hit points, so they differ only in the fifth one's
  // race. If the player himself adds 1000, the five of a race gain 15% of 6000, which is 900. The
  // tolerance of 1 leaves room for rounding.
  const auto hpWith = [&](int fifth) {
    store({kSecond, kThird, kFourth, 2110, fifth}, E_DEPLOY_TYPE::DEVIL_TOWN);
    const DelegateDeploy lineup(
        {.battle_type = E_BATTLE_TYPE::DEVIL_TOWN, .deploy_type = E_DEPLOY_TYPE::DEVIL_TOWN});
    return lineup.getTotalDeployAttrList().at(E_FIGHT_ATTR::HP);
  };
  const auto together = static_cast<double>(5000 + Game->playerDB->getFightAttrByType(E_FIGHT_ATTR::HP));
  EXPECT_NEAR(hpWith(2201) - hpWith(kFirst), together * 0.15, 1) << "but their equipment does as before";
}

TEST_F(DelegateDeployTest, WithoutSoldiersALineupIsWeak) {
  const auto hpOf = [](const DelegateDeploy& lineup) {
    return lineup.getTotalDeployAttrList().at(E_FIGHT_ATTR::HP);
  };
  store({kFirst, 0, 0, 0, 0});
  store({kFirst, 0, 0, 0, 0}, E_DEPLOY_TYPE::DEVIL_TOWN);
  const DelegateDeploy withoutSoldiers(
      {.battle_type = E_BATTLE_TYPE::DEVIL_TOWN, .deploy_type = E_DEPLOY_TYPE::DEVIL_TOWN});
  const double whole = hpOf(withoutSoldiers);
  EXPECT_GE(whole, 4000);

  // Set before the lineup is built, which then counts for nothing in hit points and power. The
  // same companion in DEVIL_TOWN keeps his full value without soldiers and serves as the measure.
  Game->deployDB->setNormalDupSoldierNum(0);
  DelegateDeploy lineup({});
  EXPECT_EQ(hpOf(lineup), 0);
  EXPECT_EQ(lineup.getDeployPower(), 0);
  lineup.addSoldier();
  EXPECT_GE(hpOf(lineup), whole) << "soldiers add to it";
}

}  // namespace
