/*
 * Checks the score of a single cast, then what a whole round of fishing brings in weight, awards
 * and points. The casts need no tables; the rounds are reckoned from the shipped ones.
 */
#include <gtest/gtest.h>

#include "rules/Fishing.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"

namespace {

TEST(FishingRuleTest, TheNearerTheMarkTheBetterTheCast) {
  // A miss by 1 costs nothing, one by 2 costs 3 points, and the casts far off all get 40.
  constexpr struct {
    double pointer;
    int mark;
    int score;
  } kCasts[] = {{20, 20, 100}, {19, 20, 100}, {18, 20, 97},   {0, 20, 40},    {30, 10, 40},
                {0, 15, 40},   {30, 15, 40},  {31.4, 10, 40}, {20.6, 20, 100}};
  for (const auto& cast : kCasts) {
    EXPECT_EQ(fishing::castScore(cast.pointer, cast.mark), cast.score) << cast.pointer << " " << cast.mark;
  }
}

TEST(FishingRuleTest, AFishBringsAllStepsUpToItsWeight) {
  const TestEngine engine;
  loadShippedTables();
  constexpr int kCarp = 6;
  constexpr int kShoe = 1;
  // A carp's weight grows with the score, and with it the awards, up to four. When it is lost it
  // weighs 0 and leaves one award and 100 points, while a shoe weighs 0 but keeps its full score.
  const struct {
    FishingRound round;
    std::int64_t weight;
    std::size_t awards;
    std::int64_t score;
  } kRounds[] = {
      {{.bait = 1, .fish = kCarp, .score = 90}, 1, 1, 90},
      {{.bait = 1, .fish = kCarp, .score = 250}, 3, 3, 250},
      {{.bait = 1, .fish = kCarp, .score = 460}, 5, 4, 460},
      {{.bait = 1, .fish = kCarp, .score = 250, .isBroken = true}, 0, 1, 100},
      {{.bait = 1, .fish = kCarp, .times = 1, .score = 250}, 0, 1, 100},
      {{.bait = 1, .fish = kShoe, .score = 180}, 0, 1, 180},
      {{.bait = 1, .score = 70}, 0, 0, 70},
  };
  for (const auto& each : kRounds) {
    EXPECT_EQ(fishing::weightOf(each.round), each.weight) << each.round.score;
    EXPECT_EQ(fishing::awardsOf(each.round).size(), each.awards) << each.round.score;
    EXPECT_EQ(fishing::scoreOf(each.round), each.score) << each.round.score;
  }
}

}  // namespace
