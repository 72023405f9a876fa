/*
 * Checks that roundUp lifts 110.5 to 111 but ignores the tiny excess that 100 * 1.1 has as a
 * double.
 */
#include "rules/Rounding.h"

namespace {

TEST(RoundingTest, RoundsUpWithoutTheNoiseOfRealNumbers) {
  EXPECT_EQ(roundUp(100 * 1.1), 110);
  EXPECT_EQ(roundUp(110.5), 111);
  EXPECT_EQ(roundUp(41900 * 1.1), 46090);
}

}  // namespace
