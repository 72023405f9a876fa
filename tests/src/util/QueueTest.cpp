/*
 * Checks the queue's order, and that a found item can be moved to the front.
 */
#include <string>

#include "util/Queue.h"

TEST(Queue, HandsOutInOrderUnlessOneIsBroughtForward) {
  Queue<std::string> queue;
  EXPECT_EQ(queue.pop(), std::nullopt);
  for (const char* item : {"a", "b", "c", "d"}) queue.push(item);
  // A failed search leaves the order alone.
  EXPECT_EQ(queue.find([](const std::string& item) { return item == "x"; }, true), nullptr);
  EXPECT_EQ(*queue.find([](const std::string& item) { return item == "c"; }, true), "c");
  EXPECT_EQ(queue.pop(), "c");
  EXPECT_EQ(queue.pop(), "a");
  // Only b and d are waiting; b goes.
  queue.popLengthSubOne();
  EXPECT_EQ(queue.length(), 1);
  EXPECT_EQ(*queue.front(), "d");
}
