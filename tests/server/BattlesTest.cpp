/*
 * Starts battles on the server and checks who wins, what that brings, and how the reports can be
 * read later. The power given to the player's lineup settles the outcome in advance. After a
 * battle the player counts as watching it until he sends 17003, and a new one is refused until
 * then, so tests that fight repeatedly send it in between.
 */
#include "server/Battles.h"
#include "server/Companions.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"

namespace {

using engine::Value;

constexpr int kStage = 20;
constexpr int kSilver = E_CURRENCY_ATTR::SILVER;

class BattlesTest : public PlayTest {
 protected:
  /// Asks the server as the player's client does.
  Value ask(int command, const Value& request = {}) {
    return server_->commands[command](server_.player(), request);
  }
  // Overwrites the power worked out for the lineup, so the result doesn't hang on the companions:
  // 1 loses against this stage and 1'000'000 wins.
  server::Battles::Outcome start(std::int64_t power) {
    server::Lineup own = lineupOf(server_.player());
    own.power = power;
    return server_->battles.start(server_.player(), {.challenger = own,
                                                     .defender = server::monstersOf(kStage),
                                                     .scene = kStage,
                                                     .award = {{E_ROLE_ATTR_TYPE::ASSETS, kSilver, 50}}});
  }
};

TEST_F(BattlesTest, OnlyVictoriesAreRewarded) {
  const auto silver = [this] { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, kSilver); };
  const std::int64_t before = silver();
  EXPECT_FALSE(start(1).isVictory);
  EXPECT_EQ(silver(), before);
  // Ends the watching; otherwise the next start would answer 124 and no second battle would take
  // place.
  ask(17003);
  EXPECT_TRUE(start(1'000'000).isVictory);
  EXPECT_EQ(silver(), before + 50);
}

TEST_F(BattlesTest, OnlyVictoriesTeachAndOnlyThePlayersOwnCompanions) {
  server::Lineup own = lineupOf(server_.player());
  // The first fighter is marked as borrowed, so he must be absent from what is learnt: one change
  // fewer than there are fighters.
  own.fighters.front().isLent = true;
  const auto learntFrom = [&](std::int64_t power) {
    own.power = power;
    server_->battles.start(server_.player(),
                           {.challenger = own, .defender = server::monstersOf(kStage), .experience = 30});
    ask(17003);
    // Battles are numbered from 1 in the order they start. This holds only if the call with power
    // 1 comes first and each call is made once.
    return server_->battles.find(power == 1 ? 1 : 2)["att_exp_changes"];
  };
  EXPECT_EQ(learntFrom(1).size(), 0);
  const Value learnt = learntFrom(1'000'000);
  ASSERT_EQ(learnt.size(), own.fighters.size() - 1);
  for (const Value& change : learnt.items()) {
    const auto* companion = server::findCompanion(server_.player(), change["att_id"].toInt<int>());
    // The report keeps the experience from before and the gain; the companion already has the sum.
    EXPECT_EQ(companion->totalExp, change["old_exp"].toInt() + change["add_exp"].toInt());
  }
}

TEST_F(BattlesTest, AFightOfATaleBringsSomethingOnce) {
  constexpr int kTale = 15001;
  // Measures by the difference in silver, since the reply itself is only checked for its code.
  const auto gainOf = [this](int stage) {
    const auto before = server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, kSilver);
    EXPECT_EQ(ask(17004, Value::record({{"id", stage}}))["code"], Value(0));
    ask(17003);
    return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, kSilver) - before;
  };
  EXPECT_GT(gainOf(kTale), 0);
  // The same tale again is still accepted, but brings nothing. So does a stage that is no tale.
  EXPECT_EQ(gainOf(kTale), 0);
  EXPECT_EQ(gainOf(kStage), 0);
}

TEST_F(BattlesTest, NobodyFightsAlone) {
  EXPECT_EQ(server_->battles.start(server_.player(), {.defender = server::monstersOf(kStage)}).code, 111);
  EXPECT_EQ(start(100).code, 0);  // he isn't watching anything
}

TEST_F(BattlesTest, APlayerWatchesOneBattleAtATime) {
  EXPECT_EQ(start(100).code, 0);
  EXPECT_EQ(start(100).code, 124);
  ask(17003);
  EXPECT_EQ(start(100).code, 0);
}

TEST_F(BattlesTest, BattlesCanBeSeenAgain) {
  start(1'000'000);
  // The first battle of this server has id 1; there is no second, so id 2 is refused.
  const Value seen = ask(17000, Value::record({{"id", 1}}));
  EXPECT_EQ(seen["battle"][0]["scene_id"], Value(kStage));
  EXPECT_EQ(seen["battle"][0]["award"].size(), 1U);
  EXPECT_NE(ask(17000, Value::record({{"id", 2}}))["code"], Value(0));
}

TEST_F(BattlesTest, TheSampleShowsFiveAgainstFive) {
  const Value report = ask(17002)["battle"][0];
  EXPECT_EQ(report["a_atd_info"].size(), 5U);
  EXPECT_EQ(report["b_atd_info"].size(), 5U);
  EXPECT_EQ(report["result"], Value(1));
  // Naming both sides replaces the usual five against five.
  const Value duel =
      ask(17002, Value::record({{"own", Value::list({2101})}, {"enemy", Value::list({2102})}}));
  EXPECT_EQ(duel["battle"][0]["b_atd_info"][0]["atd_tid"], Value(2102));

  // The sample must not depend on what the player owns.
  becomeNewcomer();
  EXPECT_EQ(ask(17002)["battle"][0]["a_atd_info"].size(), 5U) << "whoever asks for it";
}

}  // namespace
