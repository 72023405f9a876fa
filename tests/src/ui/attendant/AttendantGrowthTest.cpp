/*
 * Checks the rules that decide whether a companion can rise or break through, on records built by
 * hand and amounts set in the fixture. No server answers: `at` makes a companion with a given
 * breakthrough and level, and the rules are asked directly. Costs, talents and skills are compared
 * with the tables.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "ui/attendant/AttendantGrowth.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;

class AttendantGrowthTest : public CompanionTest {
 protected:
  static constexpr int kCompanion = 2101;

  // Fields not named here keep their defaults; a test that needs experience sets it itself.
  static AttendantData at(int breach, int level) {
    AttendantData companion;
    companion.id = companion.tid = kCompanion;
    companion.breach = breach;
    companion.level = level;
    return companion;
  }
};

TEST_F(AttendantGrowthTest, ALevelTakesItsPartOfTheTable) {
  EXPECT_EQ(getAttendantLevelExp(1), 170);
  EXPECT_EQ(getAttendantLevelExp(2), 210);
  // Past the last level the answer is 0, not a read beyond the table.
  EXPECT_EQ(getAttendantLevelExp(getAttendantMaxLevel() + 1), 0);
}

TEST_F(AttendantGrowthTest, EssenceHasToCoverTheWholeLevelBelowTheCap) {
  const auto setEssence = [this](int amount) {
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, amount);
  };
  // One short of the 170 that level 1 takes. With 1 point of experience already there, 169 + 1 is
  // enough.
  setEssence(169);
  AttendantData companion = at(0, 1);
  EXPECT_FALSE(isCanUpgrade(companion));
  companion.exp = 1;
  EXPECT_TRUE(isCanUpgrade(companion));

  // So much that essence can't be the reason for a refusal; what remains is the cap, which allows
  // level 99 to rise but not 100.
  setEssence(100'000'000);
  const LevelCap cap = getCurMaxLevelLimit();
  EXPECT_EQ(cap.level, 100);  // of a building at level 15
  EXPECT_EQ(cap.building, 15);
  EXPECT_TRUE(isCanUpgrade(at(0, cap.level - 1)));  // a breakthrough that is due doesn't matter
  EXPECT_FALSE(isCanUpgrade(at(0, cap.level)));
}

TEST_F(AttendantGrowthTest, ABreakthroughIsDueAtItsLevel) {
  const struct {
    int breach;
    int level;
    // The last two cases ask for breakthroughs at which none is due any more: even level 200 gives
    // false, and 50 must not fail for want of a row.
    bool isDue;
  } cases[] = {{0, 14, false}, {0, 15, true},    {1, 15, false},
               {1, 35, true},  {17, 200, false}, {50, 200, false}};
  for (const auto& [breach, level, isDue] : cases) {
    EXPECT_EQ(isNeedToBreach(at(breach, level)), isDue) << breach << " at level " << level;
  }
}

TEST_F(AttendantGrowthTest, ABreakthroughTakesAllItsCosts) {
  const AttendantData companion = at(0, 15);
  for (const Triple& cost : getBreachComsume(kCompanion, 0)) {
    // Asked before each amount is set, so in the last round a single missing cost is what forbids
    // it.
    EXPECT_FALSE(isCanBreach(companion));
    setAmount(cost.type, cost.id, static_cast<std::int64_t>(cost.amount));
  }
  EXPECT_TRUE(isCanBreach(companion));
  // Everything is paid for, but level 14 is one below the 15 required.
  EXPECT_FALSE(isCanBreach(at(0, 14)));

  EXPECT_THAT(getBreachMaterial(kCompanion, 0), ElementsAre(Triple{E_ROLE_ATTR_TYPE::TOOL, 17003, 10},
                                                            Triple{E_ROLE_ATTR_TYPE::TOOL, 17004, 10}));
  EXPECT_EQ(getBreachAssets(kCompanion, 0),
            (Triple{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 20000}));
}

TEST_F(AttendantGrowthTest, TalentsAreToldInWords) {
  // Attributes are told with their amount, a skill by a fixed phrase. The separator stands after
  // the phrase but not before it, and the text has to match exactly.
  EXPECT_EQ(getTalentStrByList({{2, E_FIGHT_ATTR::ATK, 100}, {4, 105, 210110}, {2, E_FIGHT_ATTR::HP, 300}}),
            "攻击+100领悟新的绝技、气血+300");
  const std::vector<Talent> talents = getTalenList(at(1, 20));
  ASSERT_FALSE(talents.empty());
  EXPECT_EQ(talents.front().breach, 1);
  EXPECT_TRUE(talents.front().isHave);
  EXPECT_FALSE(talents.back().isHave);
}

TEST_F(AttendantGrowthTest, BreakthroughsBringSkills) {
  const int first = companion(kCompanion)->skill;
  EXPECT_EQ(getFinalSkillId(kCompanion, 0), first);
  EXPECT_EQ(getFinalSkillId(kCompanion, 1), 210110);
  EXPECT_EQ(getBreachSkillId(kCompanion, 1), 210110);
  // A breakthrough without a skill of its own falls back to the companion's first one, not to the
  // 210110 gained just before.
  EXPECT_EQ(getBreachSkillId(kCompanion, 2), first);  // brings none itself
}

}  // namespace
