/*
 * Checks that client and server reckon the same power for a lineup, and that the rule they share
 * gives the right numbers. The fixture gives the server's player technologies and atlas
 * combinations; the first test then changes his soldiers, companions and talismans at random, has
 * the client fetch everything again, deploys and compares both sides. As agreement alone wouldn't
 * reveal a mistake in the shared rule, another test feeds it small tables whose result can be
 * worked out by hand.
 */
#include "config/AttCombineAtlasConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/BattleRestrainConfig.h"
#include "config/BreachConfig.h"
#include "config/SlgSoldierConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TalismanAttrConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "rules/LineupPower.h"
#include "server/Companions.h"
#include "server/HomeCity.h"
#include "server/Talismans.h"
#include "server/fight/Lineup.h"
#include "support/PlayTest.h"
#include "support/TestEngine.h"
#include "types/AttendantData.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/deploy/BattleKind.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCom.h"
#include "ui/equip/EquipCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/wards/TavernCom.h"

namespace {

/// A player whose city and atlas strengthen him.
class LineupPowerTest : public PlayTest {
 protected:
  LineupPowerTest() {
    server::Player& player = server_.player();
    // Pairs of a technology and its level.
    player.of<server::HomeCity>().technologies = {{1, 7}, {2, 3}, {4, 5}, {12, 4}, {20, 1}};
    player.of<server::Companions>().combinations = {1, 7, 12};
  }

  static std::int64_t pick(std::int64_t first, std::int64_t last) {
    return engine::randomSource().whole(first, last);
  }
  /// Some of them, each once, and free places.
  template <class Id, class Owned>
  static std::vector<Id> pickSome(const Owned& owned, std::size_t count) {
    std::vector<Id> some;
    for (const auto& [id, each] : owned) some.push_back(static_cast<Id>(id));
    // Shuffles from the back: each place is swapped with a random one at or before it, so no id is
    // lost or doubled.
    for (std::size_t i = some.size(); i > 1; --i)
      std::swap(some[i - 1], some[static_cast<std::size_t>(pick(0, static_cast<std::int64_t>(i) - 1))]);
    // Cuts the list to count or, if fewer are owned, fills it up with zeros, which stand for free
    // places.
    some.resize(count);
    return some;
  }
  /// What the client hears after a login.
  void refresh() {
    // The client keeps its own copies of all this. The requests are only sent here; play lets the
    // answers arrive.
    Game->slgCom->reqParams();
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->attendantCom->reqAttendantsList();
    Game->talismanCom->reqToGetTalismanList();
    Game->equipCom->reqEquipInfo();
    Game->equipCom->reqEquipDeployInfo();
    Game->tavernCom->reqTavernData();
    Game->deployCom->reqNormalDupSoliderNum();
    play();
  }
};

TEST_F(LineupPowerTest, ALineupFightsWithThePowerThatThePlayerReads) {
  server::Player& player = server_.player();
  const std::vector<DeployParams> battles{
      {.battle_type = E_BATTLE_TYPE::NORMAL_DUP},
      {.battle_type = E_BATTLE_TYPE::DEVIL_TOWN},
      {.battle_type = E_BATTLE_TYPE::BOSS},
      {.battle_type = E_BATTLE_TYPE::DAILY_DUP, .dup_id = 1001, .hard_idx = 1},
      {.battle_type = E_BATTLE_TYPE::BOW_SS_DEF},
      {.battle_type = E_BATTLE_TYPE::MONSTER_DUP},
      {.battle_type = E_BATTLE_TYPE::LING_SHAN},
      {.battle_type = E_BATTLE_TYPE::SLG_TREASURE}};
  // Forty rounds take each of the eight battles five times, with a new random lineup each time.
  for (int round = 0; round < 40; ++round) {
    DeployParams params = battles[static_cast<std::size_t>(round) % battles.size()];
    params.deploy_type = DeployCom::getDeployTypeByBattleType(params.battle_type, params);
    player.of<server::HomeCity>().soldiers = pick(0, 6000);
    const auto companions =
        pickSome<int>(player.of<server::Companions>().owned, static_cast<std::size_t>(pick(1, 5)));
    std::vector<std::int64_t> talismans(3);
    // About one talisman in three is put in its place, and of two with the same place the later
    // one stays. Places count from 1 in the table, hence the -1.
    for (const auto& [id, talisman] : player.of<server::Talismans>().owned) {
      if (pick(0, 2) == 0) talismans[static_cast<std::size_t>(BaseTalismanConfig.pos(talisman.tid) - 1)] = id;
    }
    // The client must know the new soldiers before it reckons, so this stands between the changes
    // on the server and the deployment.
    refresh();
    Game->deployCom->reqToDeployTroops(params.deploy_type, companions, talismans);
    play();
    // Made only after play, when the deployment has been answered.
    const DelegateDeploy lineup(params);
    EXPECT_EQ(lineup.getDeployPower(), lineupOf(player, params.deploy_type).power)
        << "battle " << params.battle_type;
    EXPECT_EQ(lineup.getUpperhandValue(), lineupOf(player, params.deploy_type).initiative);
    if (params.battle_type == E_BATTLE_TYPE::NORMAL_DUP) {
      EXPECT_EQ(lineup.getDeployPower(), Game->playerDB->getRoleFightPower())
          << "stages are compared with it";
    }
  }
}

/// Reckoned by hand, as both sides follow the same rule.
TEST(LineupPowerRuleTest, AllThatCountsIsAddedRaisedAndWeakenedByMissingSoldiers) {
  const TestEngine quiet;  // about the columns that these tables lack
  // Values are in ten-thousandths: 20000 makes a point of attack weigh 2.
  SystemParamConfig.load("key,value\nint,any\n5,20000\n6,10000\n7,5000\n");  // what attributes weigh
  BaseAttendantConfig.load("id,race\nint,int\n1,1\n2,1\n3,1\n4,1\n");
  BreachConfig.load("id,soldier_param\nint,int\n100,100\n200,100\n300,100\n400,100\n");
  // The key is the race and the number of companions who share it. Three give 10 %; a fourth would
  // give 90 %, which would show at once if the lent one were counted.
  BattleRestrainConfig.load("id,attr_percent\nint,triples\n13,\"{{2,1,1000}}\"\n14,\"{{2,1,9000}}\"\n");
  // In ten-thousandths for each soldier, so 200 soldiers add 200 to the attack.
  SlgSoldierConfig.load("lv,add_attr\nint,triples\n2,\"{{2,1,10000}}\"\n");
  // Technology 1 at level 2 is found under 102. Talismans work alike: 3001 has level 4 under
  // 3001004 and star 2 under 3001002.
  SlgTechLvConfig.load("id,add_attr_per\nint,triples\n102,\"{{2,1,500}}\"\n");
  AttCombineAtlasConfig.load("id,attrs_per\nint,triples\n7,\"{{2,1,500}}\"\n");
  TalismanAttrConfig.load("id,attr_list\nint,triples\n3001004,\"{{2,1,50}}\"\n");
  TalismanExAttrConfig.load(
      "id,ex_attr,ex_attr_percent\nint,triples,triples\n3001002,\"{{2,1,30}}\",\"{{2,1,1000}}\"\n");

  // Has its full size from the start, because the members of the lineup point into it.
  std::vector<AttendantData> companions(4);
  LineupParts lineup{.player = {{E_FIGHT_ATTR::ATK, 20}, {E_FIGHT_ATTR::UPPER_HAND, 80}},
                     .talismans = {{.tid = 3001, .level = 4, .star = 2}},
                     .equipment = {{E_FIGHT_ATTR::ATK, 100}},
                     .technologies = {{1, 2}},
                     .combinations = {7}};
  for (int tid = 1; tid <= 4; ++tid) {
    AttendantData& companion = companions[static_cast<std::size_t>(tid - 1)];
    companion.tid = tid;
    companion.base_attr = {{E_FIGHT_ATTR::ATK, 100}};
    const bool isLent = tid == 4;  // he resonates with nobody
    // The factor of 2 turns an own companion's 100 into 200, while the lent one stays at 100.
    lineup.members.push_back({&companion, isLent ? 1.0 : 2.0, isLent});
  }

  // (20 + 3 × 200 + 100 + 50 + 30) × 130 % + 100, of which each weighs 2
  EXPECT_EQ(calcLineupPower(lineup).power, 2 * 1140);
  EXPECT_EQ(calcLineupPower(lineup).initiative, 80);
  // Half of their soldiers add 200, and let them fight with half of all.
  lineup.soldiers = {.count = 200, .grade = 2};
  // The four can lead 100 each. So (800 + 200) × 130 % + 100 = 1,400, times the weight of 2, times
  // 200 / 400.
  EXPECT_EQ(calcLineupPower(lineup).power, 1400);
  // Neither the soldiers' bonus nor their lack touches the initiative.
  EXPECT_EQ(calcLineupPower(lineup).initiative, 80);
  lineup.soldiers->count = 1000;
  // Only 400 of the 1,000 count: (800 + 400) × 130 % + 100 = 1,660, at full strength.
  EXPECT_EQ(calcLineupPower(lineup).power, 2 * 1660) << "no more than they can lead";
}

TEST_F(LineupPowerTest, SoldiersAndTechnologiesCount) {
  server::Player& player = server_.player();
  const auto power = [&] { return lineupOf(player).power; };
  auto& city = player.of<server::HomeCity>();
  // The same plenty of soldiers for both readings, so that only the technology can make the
  // difference.
  city.soldiers = 100'000;
  const std::int64_t before = power();
  city.technologies[1] += 1;
  const std::int64_t taught = power();
  EXPECT_GT(taught, before);
  city.soldiers = 0;
  // Unlike soldiers that aren't set, a count of zero takes away all power.
  EXPECT_EQ(power(), 0);
}

}  // namespace
