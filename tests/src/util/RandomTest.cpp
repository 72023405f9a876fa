/*
 * Checks random texts, numbers and shuffling, with the clock set by hand where the result depends
 * on the time.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "support/TestEngine.h"
#include "util/common_util/Random.h"

namespace common_util {
namespace {

TEST(Random, EndsATextWithTheTime) {
  TestEngine engine;
  engine.clock().setNow(1'712'345'678.9);
  // The last six characters are the end of the whole seconds, 1712345678.
  const std::string id = randomString(16, 6);
  EXPECT_EQ(id.size(), 16U);
  EXPECT_TRUE(std::all_of(id.begin(), id.end(), [](unsigned char c) { return std::isalnum(c); }));
  EXPECT_EQ(id.substr(10), "345678");
  // Ten digits do not fit into four characters, so one stays random and three show the time.
  EXPECT_EQ(randomString(4, 10).substr(1), "678");
  EXPECT_EQ(randomString(0), "");
}

TEST(Random, KeepsToItsBounds) {
  TestEngine engine;
  double lowest = 1;
  double highest = 0;
  for (int i = 0; i < 1000; ++i) {
    const double number = randomFloat(0.2, 0.8);
    lowest = std::min(lowest, number);
    highest = std::max(highest, number);
  }
  // Both bounds must really come up within 1000 draws, which a finely divided range would hardly
  // ever manage.
  EXPECT_DOUBLE_EQ(lowest, 0.2);
  EXPECT_DOUBLE_EQ(highest, 0.8);
  EXPECT_THAT(shuffle(std::vector{1, 2, 3, 4}), testing::UnorderedElementsAre(1, 2, 3, 4));
}

}  // namespace
}  // namespace common_util
