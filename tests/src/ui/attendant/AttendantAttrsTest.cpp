/*
 * Checks the sums behind a companion's growth against values worked out by hand: attributes by
 * level, star, step, breach and aptitude, and the price of the next step or star. Companions are
 * built from their id and changed in place, without any screen. Items are granted only where a
 * check compares the price with what the player owns.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "rules/CompanionGrowth.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantRecord.h"

namespace {

using ::testing::ElementsAre;

constexpr int kCompanion = 2105;  // aptitude 90, HP 161 and growing by 46

class AttendantAttrsTest : public CompanionTest {};

TEST_F(AttendantAttrsTest, GrowthIsForeseen) {
  becomeNewcomer();  // whose rank adds nothing
  const struct {
    int level;
    int star;
    int step;
    int breach;
    int gained;
    double hp;
  } cases[] = {
      {1, 1, 0, 0, 0, 161},  {11, 1, 0, 0, 0, 322},  // 161 + 46 × 0.35 × 10
      {11, 2, 0, 0, 0, 960},  // × 1.2 is 386.4; the steps of the first star add 453 × 9/8 × 9/8
      {11, 1, 0, 1, 0, 371},  // × 1.15 is 370.3
      {1, 1, 2, 0, 0, 352},   // 151 × 9/8 is 169; × 9/8 is 190.125
      {1, 1, 0, 0, 9, 178},   // × 1.1 is 177.1
  };
  // Fractions of the final value are rounded up: two steps give 161 + 190.125 = 351.125, so 352 is
  // expected. Nine points gained on an aptitude of 90 make the factor 99 / 90 = 1.1.
  for (const auto& [level, star, step, breach, gained, hp] : cases) {
    AttendantData companion = *getAttendantInitDataByTid(kCompanion, level, star, breach);
    companion.sub_star = step;
    companion.ex_apti = gained;
    EXPECT_EQ(getCulBaseAttrValue(companion, E_FIGHT_ATTR::HP), hp) << level << " " << star << " " << step;
  }
}

TEST_F(AttendantAttrsTest, PelletsAndTalentsAreAddedToIt) {
  becomeNewcomer();
  AttendantData companion = *getAttendantInitDataByTid(kCompanion);
  // Added as it is, without any factor: 161 + 50 = 211.
  companion.pellet_attr[E_FIGHT_ATTR::HP] = 50;
  EXPECT_EQ(getCulBaseAttrValue(companion, E_FIGHT_ATTR::HP), 211);
  EXPECT_EQ(getBaseAttr(companion, 7), 0);
}

TEST_F(AttendantAttrsTest, StepsCostChipsAndStarsMoney) {
  AttendantData companion = *getAttendantInitDataByTid(kCompanion);
  EXPECT_THAT(getAttendantSubStarCost(companion), ElementsAre(Triple{E_ROLE_ATTR_TYPE::TOOL, 14105, 2}));
  EXPECT_FALSE(checkUpgradeStarChipEnough(companion));
  grant(E_ROLE_ATTR_TYPE::TOOL, 14105, 2);
  EXPECT_TRUE(checkUpgradeStarChipEnough(companion));

  companion.star = 8;  // past the list of prices
  EXPECT_THAT(getAttendantSubStarCost(companion), ElementsAre(Triple{E_ROLE_ATTR_TYPE::TOOL, 14105, 30}));
  // After the tenth step the next thing to pay for is the star itself, in silver instead of chips.
  companion.star = 2;
  companion.sub_star = 10;
  EXPECT_THAT(getAttendantSubStarCost(companion),
              ElementsAre(Triple{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 800'000}));
  EXPECT_EQ(getAptiAttrValueByStar(kCompanion, E_FIGHT_ATTR::HP, 2), 56);  // 55.2

  const SubStarDesc bonus = getAttendantSubStarDesc(1, 1, 90);
  // The shown bonus is rounded down, from 48.375 to 48, unlike the attribute values above.
  EXPECT_EQ(bonus.name + bonus.value, "攻击+48");  // 43 × 9/8
  EXPECT_EQ(getAttendantSubStarDesc(1, 0, 90).name, "");
}

TEST_F(AttendantAttrsTest, AptitudeIsDearerTheHigherItIs) {
  const std::pair<int, int> cases[] = {{99, 1}, {100, 2}, {130, 3}, {169, 4}, {220, 6}, {286, 0}};
  for (const auto& [aptitude, items] : cases) EXPECT_EQ(getAptitudeIdNeedNum(aptitude), items) << aptitude;
  EXPECT_FALSE(checkAptiIsMax(285));
  EXPECT_TRUE(checkAptiIsMax(286));

  AttendantData companion = *getAttendantInitDataByTid(kCompanion);
  companion.apti = 100;
  // The mark needs more than the price: at aptitude 100 the cost is 2, so it shows with 3 items
  // and not with 2.
  grant(E_ROLE_ATTR_TYPE::TOOL, 24105, 2);
  EXPECT_FALSE(checkAptiRed(companion));  // just the price
  grant(E_ROLE_ATTR_TYPE::TOOL, 24105, 1);
  EXPECT_TRUE(checkAptiRed(companion));
  // At the maximum of 286 no mark may show, however many items are left.
  companion.apti = 286;
  EXPECT_FALSE(checkAptiRed(companion));
}

}  // namespace
