/*
 * Checks steps that run in turn and the splitting of a total into packages.
 */
#include <gmock/gmock.h>

#include "util/common_util/Lists.h"

namespace common_util {
namespace {

using testing::ElementsAre;

TEST(Lists, RunsTheStepsOfASeriesInTurn) {
  engine::Object owner;
  std::vector<std::string> calls;
  engine::Callback reply;
  const auto step = [&](const std::string& name) {
    return SeriesStep(&owner, [&, name](const engine::Callback& next) {
      calls.push_back(name);
      next();
    });
  };
  const SeriesStep waits(&owner, [&](const engine::Callback& next) { reply = next; });
  // The last callback follows each finished step, not just the whole series: once after a, once
  // after the reply and once after b.
  series({step("a"), waits, step("b")}, {&owner, [&] { calls.push_back("done"); }});
  EXPECT_THAT(calls, ElementsAre("a", "done"));
  reply();
  EXPECT_THAT(calls, ElementsAre("a", "done", "done", "b", "done"));
  // A repeated reply must not run b again.
  reply();
  EXPECT_EQ(calls.size(), 5U);
}

TEST(Lists, GoesOnWithTheReplyOfARequest) {
  engine::Object owner;
  engine::Handler<void(const std::string& reply)> done;
  int replies = 0;
  const SeriesStep request(&owner, [&done](const engine::Callback& next) { done = next; });
  series({request}, {&owner, [&replies] { ++replies; }});
  done("reply");
  EXPECT_EQ(replies, 1);
  series({});
}

TEST(Lists, FillsATotalWithPackages) {
  // The result lists indices, largest package first: 10 + 5 + 1 + 1 makes 17. A third argument
  // limits their number.
  EXPECT_THAT(packageList(17, {1, 5, 10}), ElementsAre(2, 1, 0, 0));
  EXPECT_THAT(packageList(17, {1, 5, 10}, 2), ElementsAre(2, 1));
  EXPECT_THAT(packageList(3, {5, 10}), ElementsAre());
}

}  // namespace
}  // namespace common_util
