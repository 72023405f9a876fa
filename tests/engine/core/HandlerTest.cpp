/*
 * Checks that a handler is tied to the life of its object, holds out while it is being replaced,
 * and can ignore arguments.
 */
#include <gtest/gtest.h>

#include "engine/core/Handler.h"

namespace engine {
namespace {

TEST(Handler, DoesNothingOnceItsObjectHasDied) {
  auto object = std::make_unique<Object>();
  const Handler<int(int)> twice(object.get(), [](int number) { return 2 * number; });
  EXPECT_EQ(twice(2), 4);
  object.reset();
  EXPECT_FALSE(twice);
  // A dead handler returns the empty value of its result type.
  EXPECT_EQ(twice(2), 0);
}

TEST(Handler, OutlivesItsOwnCall) {
  Object object;
  int calls = 0;
  Callback callback;
  // Clears itself, then still reads `kept`, so the captures have to live until the call returns.
  callback = {&object, [&callback, &calls, kept = std::make_shared<int>(1)] {
                callback = nullptr;
                calls += *kept;
              }};
  callback();
  EXPECT_EQ(calls, 1);
}

TEST(Handler, StandsForOneWithArguments) {
  auto object = std::make_unique<Object>();
  int calls = 0;
  const Handler<void(int, const std::string&)> handler = Callback(object.get(), [&calls] { ++calls; });
  handler(1, "word");
  object.reset();
  handler(1, "word");
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE((Handler<void(int)>(Callback())));
}

}  // namespace
}  // namespace engine
