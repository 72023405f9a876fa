/*
 * Checks that a list can be changed while it is being walked or cleared.
 */
#include <gmock/gmock.h>

#include "engine/core/SafeList.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(SafeList, MayChangeDuringAWalk) {
  SafeList<int> list;
  for (const int item : {1, 2, 3}) list.add(item);
  std::vector<int> visited;
  // Item 1 removes itself and 2, so 3 comes next; the nines added meanwhile aren't visited. One
  // item and 2 · 100 nines remain.
  list.forEach([&](int item) {
    visited.push_back(item);
    if (item == 1) list.removeIf([](int other) { return other < 3; });
    for (int i = 0; i < 100; ++i) list.add(9);
  });
  EXPECT_THAT(visited, ElementsAre(1, 3));
  EXPECT_EQ(list.size(), 201U);
}

TEST(SafeList, MayBeUsedByWhatARemovedItemTakesWithIt) {
  struct Heavy {
    SafeList<std::shared_ptr<Heavy>>* list;
    ~Heavy() {
      // Runs while clear() is at work; the null list keeps the new item from adding another.
      if (list) list->add(std::make_shared<Heavy>(nullptr));
    }
  };
  SafeList<std::shared_ptr<Heavy>> list;
  for (int i = 0; i < 4; ++i) list.add(std::make_shared<Heavy>(&list));
  list.clear();
  EXPECT_EQ(list.size(), 4U);
}

}  // namespace
}  // namespace engine
