/*
 * Feeds LeaguePartyDB with banquet messages and checks desks, heat, boxes and ranks without
 * opening the hall. A full list comes with 27024 through arrive(), a single guest's move with
 * 27022 and the opened boxes with 27025. The rules on reward factors are called directly, with no
 * message.
 */
#include <gmock/gmock.h>

#include "GameClass.h"
#include "engine/core/Value.h"
#include "rules/Banquet.h"
#include "support/PlayTest.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Value;
using testing::ElementsAre;
using testing::Pair;

class LeaguePartyDBTest : public PlayTest {
 protected:
  // The position is a list of desk, x and y. Desk 0 means that the guest has left.
  static Value member(std::int64_t id, int desk, int x = 0, int y = 0, int heat = 0) {
    return Value::record({{"player_id", id}, {"pos", Value::list({desk, x, y})}, {"heat", heat}});
  }
  void arrive(Value::List members, int heat = 0) {
    party_.onProtocol(27024, Value::record({{"info", Value::record({{"heat", heat}, {"member", members}})}}));
  }

  std::int64_t self_ = Game->playerDB->getPlayerUid().toInt();
  LeaguePartyDB& party_ = *Game->leaguePartyDB;
};

TEST_F(LeaguePartyDBTest, TheFirstFreeDeskIsOneThatNobodyElseHas) {
  arrive({member(1, 1), member(2, 2), member(4, 4), member(self_, 3)});
  // Desk 3 is his own and so counts as available to him: only the desks 1, 2 and 4 of the others
  // are passed over.
  EXPECT_EQ(party_.getAvailableDesk(), 3);
  EXPECT_EQ(party_.getMyPosData().desk_id, 3);
  EXPECT_EQ(party_.getMemberCount(), 4);

  Value::List all;
  for (int desk = 1; desk <= LeaguePartyDB::getDeskLimit(); ++desk) all.push_back(member(desk, desk));
  arrive(all);
  EXPECT_EQ(party_.getAvailableDesk(), 0);
  // Player 5 gives up desk 5. As the others still hold theirs, it is the only one to be found,
  // where 0 had meant that none was free.
  party_.onProtocol(27022, member(5, 0));
  EXPECT_EQ(party_.getAvailableDesk(), 5) << "who has left keeps no desk";
  EXPECT_EQ(party_.getMemberCount(), LeaguePartyDB::getDeskLimit() + 1) << "but still counts";
}

TEST_F(LeaguePartyDBTest, WhoIsNotThereYetComesInByTheDoor) {
  arrive({});
  EXPECT_EQ(party_.getMyPosData(), LeaguePartyDB::getDefaultPos());
  EXPECT_FALSE(LeaguePartyDB::getDefaultPos().isGone());
}

TEST_F(LeaguePartyDBTest, HeatOpensBoxesAndRaisesRewards) {
  arrive({}, 120);
  party_.onProtocol(27025, Value::record({{"box", Value::list({1})}}));
  // With a heat of 120 two boxes are within reach, and the first has been opened already. The
  // third needs more.
  EXPECT_THAT(party_.getBoxStateList(),
              ElementsAre(Pair(1, BoxState::Got), Pair(2, BoxState::CanGet), Pair(3, BoxState::CantGet),
                          Pair(4, BoxState::CantGet), Pair(5, BoxState::CantGet)));
  EXPECT_EQ(LeaguePartyDB::getBoxHeatLimit(), 500);

  const struct {
    int level;
    int heat;
    // Level and heat add up: level 3 gives 0.3 and the two full hundreds in 250 give 0.2, so 1.5
    // in all. Level 0 counts like level 1, and 1500 shows that the growth by heat ends.
    double factor;
  } cases[] = {{0, 99, 1.1}, {1, 99, 1.1}, {1, 100, 1.2}, {3, 250, 1.5}, {10, 1500, 3}};
  for (const auto& [level, heat, factor] : cases)
    EXPECT_NEAR(calcBanquetFactor(level, heat), factor, 1e-9) << level << " at " << heat;
  const std::vector<Triple> rewards = calcBanquetRewards(3, 250);
  EXPECT_EQ(rewards.at(0).amount, 7500);
  EXPECT_EQ(rewards.at(1).amount, 1);
}

TEST_F(LeaguePartyDBTest, WhatIsMissingInAMessageChangesNothing) {
  arrive({member(self_, 2, 0, 0, 35), member(8, 1, 0, 0, 35), member(7, 3, 0, 0, 35)});
  // This move carries a heat of 0, yet the 35 from the full list has to stay.
  party_.onProtocol(27022, member(self_, 2));
  EXPECT_EQ(party_.getMyHeat(), 35);
  party_.onProtocol(27024, {});
  party_.onProtocol(27022, {});
  EXPECT_EQ(party_.getMemberCount(), 3);
  std::vector<std::int64_t> order;
  for (const PartyMemberData& rank : party_.getPartyRankList()) order.push_back(rank.player_id);
  EXPECT_TRUE(std::ranges::is_sorted(order, std::greater<>())) << "equal heat: the larger id first";
}

}  // namespace
