/*
 * Checks draws, tickets, atlas rewards and book exchanges by sending requests through the client's
 * own objects and reading the stores that the replies fill. Whatever a test grants on the server
 * reaches those stores only after play(). DrawsTest works out prices without a game, and the last
 * test asks the server directly to get many draws quickly.
 */
#include <set>

#include "config/LuckDrawConfig.h"
#include "config/LuckPoolConfig.h"
#include "lib/NetCom.h"
#include "lib/protocol/Commands.h"
#include "rules/Draws.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/UIManager.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/WardsCom.h"
#include "ui/wards/WardsDB.h"

namespace {

using engine::Value;

constexpr int kSilverPool = 1;
constexpr int kGoldPool = E_LUCK_TYPE::TAIJI;
constexpr int kDrawsOfBoth = 5;

/// A player who recruits companions.
class TavernComTest : public PlayTest {
 protected:
  TavernComTest() {
    play(2);  // until all stores are filled
  }

  static std::int64_t tools(int tid) { return Game->toolDB->getToolNum(tid); }
  static std::int64_t silver() { return Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER); }
  // Sends a draw and plays long enough for the reply, which is returned whole. A refusal comes
  // back too, with its "code"; without a reply the value stays empty.
  Value draw(int pool, int count) {
    Value reply;
    com_.reqToLotteryDraw(
        pool, count, engine::Handler<void(const Value&)>{this, [&](const Value& data) { reply = data; }});
    play(0.3);
    return reply;
  }

  // PlayTest is built before these members, so Game is there to take them from. One test reads
  // store_ after resetData(), which therefore has to empty the store in place rather than replace
  // it.
  TavernCom& com_ = *Game->tavernCom;
  const TavernDB& store_ = *Game->tavernDB;
};

TEST_F(TavernComTest, TheFirstDrawIsFreeAndTheNextHasItsPrice) {
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1'000'000}});
  play();
  // Zero or less means that the free draw is ready; taking it sets a time to wait.
  EXPECT_LE(store_.getRefreshTime(kSilverPool), 0);
  const std::int64_t before = silver();
  EXPECT_EQ(draw(kSilverPool, 1)["luck_award"].size(), 1);
  EXPECT_EQ(silver(), before);
  EXPECT_GT(store_.getRefreshTime(kSilverPool), 0);

  EXPECT_EQ(draw(kSilverPool, kDrawsOfBoth)["luck_award"].size(), 5);
  // Five draws at 100,000 silver each. The pool then counts 6 draws in all, 1 free and 5 paid, but
  // only the 5 paid ones as such.
  EXPECT_EQ(silver(), before - 500'000);
  EXPECT_EQ(store_.getDivtTimesByType(kSilverPool), 6);
  EXPECT_EQ(store_.getLdGoldDrawCount(kSilverPool), 5);
}

TEST(DrawsTest, PaidDrawsRaiseThePriceAndTheMonthCardLowersIt) {
  LuckPoolConfigRow pool;
  // The second argument of getDrawPrice, the draws already paid, picks the entry. With 0 paid,
  // several draws cost 5 * 80 = 400, and with the month card 400 * 0.8 = 320. With 1 paid, the
  // next costs 101 * 0.8 = 80.8, which becomes 80. Without month_effect the factor is ignored.
  pool.draw_price = {{1, 11, 80}, {1, 11, 101}};
  EXPECT_EQ(getDrawPrice(pool, 0, kSeveralDraws, 0.8).amount, 400) << "it has no discount";
  pool.month_effect = 1;
  EXPECT_EQ(getDrawPrice(pool, 0, kSeveralDraws, 0.8).amount, 320);
  EXPECT_EQ(getDrawPrice(pool, 1, 1, 0.8).amount, 80) << "rounded down";
}

TEST_F(TavernComTest, ADrawIsSeenBeforeItsCompanionArrives) {
  const int before = Game->attendantDB->getAttendantNum();
  int atReply = 0;
  int card = 0;
  // The handler notes the number of companions at the very moment of the reply. It must still be
  // the old one, since the companion arrives separately, within the time played below.
  com_.reqToLotteryDraw(
      kSilverPool, 1, engine::Handler<void(const Value&)>{this, [&](const Value& reply) {
                                                            atReply = Game->attendantDB->getAttendantNum();
                                                            card = reply["luck_award"][0]["tid"].toInt<int>();
                                                          }});
  play(0.3);
  EXPECT_EQ(atReply, before);
  // The reply names the card, which is a tool, so its id is turned into the companion's first.
  EXPECT_TRUE(Game->attendantDB->isHaveAttendant(ToolDB::getCardToAttendantId(card))) << card;
}

TEST_F(TavernComTest, ToastsTellWhatADrawHasBroughtWhenTheHallHasClosed) {
  game_.enterScene();
  play(1);
  EXPECT_FALSE(Game->uiManager->isOpen("TipsView"));
  draw(kSilverPool, kDrawsOfBoth);
  EXPECT_TRUE(Game->uiManager->isOpen("TipsView"));
}

TEST_F(TavernComTest, TicketsPayFirst) {
  // The gold pool refuses players of too low a rank, as a later test shows.
  server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1100}});
  play();
  const std::int64_t tickets = tools(10112);
  // One ticket pays for all five draws. They don't count as paid ones, so the count of the pool
  // stays at 0.
  EXPECT_EQ(store_.getLotteryDrawCost(kGoldPool, kDrawsOfBoth), (Triple{E_ROLE_ATTR_TYPE::TOOL, 10112}));
  draw(kGoldPool, kDrawsOfBoth);
  EXPECT_EQ(tools(10112), tickets - 1);
  EXPECT_EQ(store_.getLdGoldDrawCount(kGoldPool), 0);
}

TEST_F(TavernComTest, ARefusalLeavesPoolsAndAtlasAsTheyAre) {
  Game->wardsCom->reqToGetAtlasRewards(WardsCom::SINGLE, 2101);
  play();
  ASSERT_TRUE(store_.singleAtalsHasGain(2101));
  // From here on the server refuses to send the tavern's data. The reward taken before must still
  // be known afterwards; only resetData() forgets it.
  server_->behaviours[20100].error = 1;
  com_.reqTavernData();
  play();
  EXPECT_TRUE(store_.singleAtalsHasGain(2101));
  EXPECT_EQ(draw(kGoldPool, 1)["code"], 20101002);  // the player's rank is too low
  Game->resetData();
  EXPECT_FALSE(store_.singleAtalsHasGain(2101));
}

TEST_F(TavernComTest, TheAtlasRewardsWhatHasBeenGathered) {
  constexpr int kThreeFriends = 1;  // 2102, 2103 and 2105
  int taken = 0;
  const auto take = [&](WardsCom::AtlasKind kind, int id) {
    Game->wardsCom->reqToGetAtlasRewards(kind, id, engine::Callback{this, [&] { ++taken; }});
    play();
  };
  // The set isn't complete yet, so the server refuses and the callback isn't run.
  take(WardsCom::COMBINATION, kThreeFriends);
  EXPECT_EQ(taken, 0);
  // 2103 isn't granted, because the player has him from the start; these two complete the set.
  server_.player().grant({{E_ROLE_ATTR_TYPE::ATTENDANT, 2102}, {E_ROLE_ATTR_TYPE::ATTENDANT, 2105}});
  play(0.3);
  EXPECT_TRUE(store_.isCombiCanGet(kThreeFriends));
  EXPECT_TRUE(store_.getSingleAtlasCanGetNum(2102));
  take(WardsCom::COMBINATION, kThreeFriends);
  take(WardsCom::SINGLE, 2102);
  EXPECT_EQ(taken, 2);
  EXPECT_TRUE(store_.isCombiAlreadyGet(kThreeFriends));
  EXPECT_FALSE(store_.getSingleAtlasCanGetNum(2102));
}

TEST_F(TavernComTest, BooksOfOneGradeMakeThoseOfTheNext) {
  const std::int64_t low = tools(10206);
  const std::int64_t high = tools(10207);
  // Three books of 10206 make one of 10207, so four cost 12.
  Game->wardsCom->reqToExchangeLB(1, 4);
  play();
  EXPECT_EQ(tools(10206), low - 12);
  EXPECT_EQ(tools(10207), high + 4);
  EXPECT_EQ(WardsDB::getLBList(WardsDB::HIGH_TO_LOW).size(), 3);
  // 10209 is the highest grade, so there is nothing it could be made into.
  EXPECT_EQ(WardsDB::getLBData(10209, WardsDB::LOW_TO_HIGH), nullptr);
}

TEST_F(TavernComTest, RanksShowWhoCanBeRecruitedUpToTheNextOne) {
  const std::vector<DhRecruits> groups = TavernDB::getAllDhAttList();
  std::vector<int> ranks;
  for (const DhRecruits& group : groups) {
    for (const DhRecruits::Rank& rank : group.ranks) ranks.push_back(rank.dh);
  }
  // The order counts as well: the highest rank comes first.
  EXPECT_EQ(ranks, (std::vector{1200, 1100}));
}

TEST_F(TavernComTest, APoolBringsWhomItsPreviewShows) {
  using namespace E_ROLE_ATTR_TYPE;
  constexpr double kDay = 86400;
  server_->clockAhead = 6 * kDay;  // both pools of activities are open
  // Twenty rounds of five silver draws cost 10 million at 100,000 each, so these sums leave ample
  // room and no draw fails for want of money.
  server_.player().grant({{PLAYER, E_BASE_ATTR::DH_ID, 1200},
                          {PLAYER, E_ROLE_ATTR::DUP_PROCESS, 15},
                          {ASSETS, E_CURRENCY_ATTR::SILVER, 1e9},
                          {ASSETS, E_CURRENCY_ATTR::GOLD, 1e7}});
  for (const LuckPoolConfigRow& pool : LuckPoolConfig.getRows()) {
    SCOPED_TRACE(pool.id);
    // The preview of a pool consists of the first award of each of its rows.
    std::set<int> shown;
    for (const LuckDrawConfigRow& row : LuckDrawConfig.getRows()) {
      if (row.pool_type == pool.id) shown.insert(row.award.front().id);
    }
    // Draws are random, so each pool gets 100 of them to give rare awards a chance to show up.
    for (int i = 0; i < 20; ++i) {
      const Value reply = server_->perform(server_.player(), Cmd::draw,
                                           Value::record({{"pool", pool.id}, {"kind", kDrawsOfBoth}}));
      EXPECT_EQ(reply["luck_award"].size(), 5);
      for (const Triple& drawn : gainsOf(reply["luck_award"])) {
        // Only companions have to be in the preview; other gains may be anything.
        EXPECT_TRUE(!ToolDB::isAttendantCard(drawn) || shown.contains(drawn.id)) << drawn.id;
      }
    }
  }
}

}  // namespace
