/*
 * Checks how DeployDB turns message 18004 into lineups, keeps troops apart from other lineups, and
 * counts companions by race. The fixture loads the shipped tables first, since getHaloList() is
 * given nothing but ids.
 */
#include "support/ShippedTables.h"
#include "support/UiTest.h"
#include "ui/deploy/DeployDB.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr int kSpirit = 2102;  // companions by their races
constexpr int kOtherSpirit = 2103;
constexpr int kThirdSpirit = 2104;
constexpr int kDemon = 2101;

class DeployDBTest : public UiTest {
 protected:
  DeployDBTest() { loadShippedTables(); }

  void receive(bool isTroop, int type, const std::vector<std::pair<int, int>>& places) {
    Value::List ids;
    for (const auto& [place, id] : places) ids.push_back(Value::record({{"pos", place}, {"tid", id}}));
    db_.onProtocol(18004, Value::record({{"flag", isTroop ? 1 : 0}, {"type", type}, {"ids", ids}}));
  }

  DeployDB& db_ = *Game->deployDB;
};

TEST_F(DeployDBTest, PlacesOnTheWireBecomePositionsAndSlots) {
  // Places 1 to 5 become positions one lower, so place 3 is index 2. Places 11, 21 and 22 fill the
  // three talisman slots in that order, and 7, 29 and 0 are dropped.
  receive(false, E_DEPLOY_TYPE::BOSS,
          {{1, 11}, {3, 12}, {11, 501}, {21, 503}, {22, 507}, {7, 1}, {29, 1}, {0, 1}});
  EXPECT_THAT(db_.getDeployListByType(E_DEPLOY_TYPE::BOSS).pos, ElementsAre(11, 0, 12, 0, 0));
  EXPECT_THAT(db_.getDeployListByType(E_DEPLOY_TYPE::BOSS).talisman_list, ElementsAre(501, 503, 507));
  EXPECT_TRUE(db_.checkIsInDeploy(12, E_DEPLOY_TYPE::BOSS));
  EXPECT_FALSE(db_.checkIsInDeploy(0, E_DEPLOY_TYPE::BOSS)) << "a free place is nobody";
}

TEST_F(DeployDBTest, TroopsAndKindsOfBattleAreApart) {
  receive(false, 3, {{1, 11}});
  receive(true, 3, {{1, 12}});
  EXPECT_EQ(db_.getDeployListByType(3).pos[0], 11);
  EXPECT_EQ(db_.getDeploySLGList(3).pos[0], 12);
  db_.clear();
  EXPECT_EQ(db_.getDeploySLGList(3).pos[0], 0);
}

TEST_F(DeployDBTest, WhatIsSavedKeepsWhatTheServerHasWorkedOut) {
  // This message brings a power but no places. replace() then sets only companions and talismans,
  // filling up with zeros, and the 900 must survive it.
  const Value power = Value::record({{"flag", 0}, {"type", 0}, {"power", 900}});
  db_.onProtocol(18004, power);
  db_.replace({false, 0}, {11, 12, 13, 14}, {501});  // a helper has left a gap
  EXPECT_THAT(db_.getDeployListByType(0).pos, ElementsAre(11, 12, 13, 14, 0));
  EXPECT_THAT(db_.getDeployListByType(0).talisman_list, ElementsAre(501, 0, 0));
  EXPECT_EQ(db_.getDeployListByType(0).power, 900);
}

TEST_F(DeployDBTest, ThreeOfARaceResonate) {
  // The first entry is 3 as long as no race has three companions, and 0 once one has. The entries
  // behind it count the companions of a race.
  EXPECT_THAT(DeployDB::getHaloList({kSpirit, kOtherSpirit, kThirdSpirit, 0, 0}), ElementsAre(0, 3, 0, 0, 0));
  EXPECT_THAT(DeployDB::getHaloList({kSpirit, kDemon}), ElementsAre(3, 1, 1, 0, 0));
  EXPECT_THAT(DeployDB::getHaloList({}), ElementsAre(3, 0, 0, 0, 0));
  EXPECT_EQ(DeployDB::getHaloIcon(1, 4), "battle/bufficon/712.png");
  EXPECT_EQ(DeployDB::getHaloIcon(1, 2), "battle/bufficon/710.png");
  EXPECT_EQ(DeployDB::getHaloIcon(0, 3), "battle/bufficon/701.png");
}

}  // namespace
