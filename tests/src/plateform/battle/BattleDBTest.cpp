/*
 * Checks the battle's data without any screen: BattleDB takes a report, keeps each side's HP,
 * sends events when it changes and names the fighters whose turn is next. The fixture loads
 * sampleBattle, so the expected numbers, such as 1000 HP and the companions 2102, 2103 and 2105,
 * come from that report. Asking for the next fighter moves a queue on, which makes the order of
 * calls part of each test.
 */
#include <gmock/gmock.h>

#include "engine/scene/EventDispatcher.h"
#include "plateform/battle/models/BattleDB.h"
#include "support/PlayTest.h"
#include "support/SampleBattle.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using enum SideEnum::Type;

class BattleDBTest : public PlayTest {
 protected:
  BattleDBTest() { battle_.setReport(sampleBattle()); }
  BattleDB battle_;
};

TEST_F(BattleDBTest, WhatAReportLeavesOutIsntZero) {
  const BattleReport& report = battle_.getReport();
  EXPECT_EQ(report.id, 999999);
  EXPECT_EQ(report.scene_id, 999999);
  EXPECT_FALSE(report.isQuick);
  EXPECT_EQ(report.me.lead, 12);
  // An empty report is valid input and clears what the sample had set; the getters then answer
  // with 0, null or an empty list.
  battle_.setReport(Value::Record());
  EXPECT_THAT(battle_.getReport().rounds, IsEmpty());
  EXPECT_EQ(battle_.getHPPercent(ME), 0);
  EXPECT_EQ(battle_.getFuryPercent(ME), 0);
  EXPECT_EQ(battle_.getNextEnemy(), nullptr);
  EXPECT_EQ(battle_.getNextOutAAtdInfo(), 0);
}

TEST_F(BattleDBTest, ParametersAreKeysAndValues) {
  // The pairs come out sorted by key, so new_rank stands before old_rank, and "odd" is dropped
  // because it has no value.
  EXPECT_THAT(paramSplit("old_rank=12;new_rank=9;odd"),
              ElementsAre(Pair("new_rank", "9"), Pair("old_rank", "12")));
  EXPECT_THAT(paramSplit(""), IsEmpty());
}

TEST_F(BattleDBTest, DamageAndHealingChangeTheHP) {
  const auto changed = listen(BattleEvent::BATTLE_HP_EVENT);
  const auto critical = listen(BattleEvent::BATTLE_CRIT_EVENT);
  // More damage than the enemy has HP, which must stop at 0 and not go below.
  battle_.onDamage({.damage_part = ENEMY, .damage = 1500, .damage_res = DamageResult::CRIT_BLOCK});
  EXPECT_EQ(battle_.getCurHP(ENEMY), 0);
  battle_.onDamage({.damage_part = ME, .damage_type = DamageType::ADD_HP, .damage = 50});
  // Healing isn't capped at the start value: 1000 + 50 gives 1050, or 105 percent.
  EXPECT_EQ(battle_.getCurHP(ME), 1050);
  EXPECT_EQ(battle_.getHPPercent(ME), 105);
  // Both calls change the HP, but only the first one was critical.
  EXPECT_EQ(changed->size(), 2);
  ASSERT_EQ(critical->size(), 1);
  EXPECT_EQ(critical->front()["side"], Value(ENEMY));
}

TEST_F(BattleDBTest, AttackersLineUpInTheOrderOfTheRounds) {
  EXPECT_EQ(battle_.getNextEnemy()->atd_tid, 2105);
  // The report has a single enemy to call up, so the queue is empty after one.
  EXPECT_EQ(battle_.getNextEnemy(), nullptr);
  EXPECT_EQ(battle_.getNextOutAAtdInfo(), 2102);
  EXPECT_EQ(battle_.getNextOutAAtdInfo(), 2103);
  EXPECT_EQ(battle_.getNextOutAAtdInfo(2103), 2102);  // then in turn
  EXPECT_EQ(battle_.getNextOutAAtdInfo(2102), 2103);
  // A companion who isn't in the line has no successor.
  EXPECT_EQ(battle_.getNextOutAAtdInfo(1), 0);
}

TEST_F(BattleDBTest, ABossShowsItsSkillsForCards) {
  constexpr int kBoss = 10001;
  constexpr int kNoBoss = 10006;
  const Value companions =
      Value::list({Value::record({{"atd_tid", 2112}, {"skill_id", Value::list({1, 2, 3})}}),
                   Value::record({{"atd_tid", 2102}})});
  const auto fight = [&](int monster) {
    const Value team = Value::record({{"type", 2}, {"attend_id", monster}});
    battle_.setReport(sampleBattle({{"b_bat_info", team}, {"b_atd_info", companions}}));
  };
  fight(kBoss);
  EXPECT_TRUE(battle_.checkEnemyIsBoss());
  // The boss has 3 cards for its three skills, while the other monster below has 2 for its two
  // companions.
  EXPECT_EQ(battle_.getHeadNum(ENEMY), 3);
  fight(kNoBoss);
  EXPECT_EQ(battle_.getHeadNum(ENEMY), 2);
  EXPECT_THAT(battle_.getEnemyBossSkillList(), IsEmpty());
}

TEST_F(BattleDBTest, TheSameReportStartsTheSameBattleAgain) {
  battle_.onDamage({.damage_part = ME, .damage = 10});
  battle_.getNextEnemy();
  // Undoes both steps above: the HP goes from 990 back to 1000 and the queue of enemies starts
  // over.
  battle_.regetReport();
  EXPECT_EQ(battle_.getCurHP(ME), 1000);
  EXPECT_EQ(battle_.getNextEnemy()->atd_tid, 2105);
}

}  // namespace
