/*
 * Checks the two lists that the world keeps for the player: his bookmarks, and the counts of rare
 * things by area. Bookmarks go to the test server and back, so play() has to follow a request
 * before names() shows its effect. The counts are pushed by the server without a request.
 */
#include <algorithm>

#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgBookmarks.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::Field;

class SlgBookmarksTest : public PlayTest {
 protected:
  // The names come in the order of the client's list, which is what the tests compare.
  std::vector<std::string> names() {
    std::vector<std::string> names;
    std::ranges::transform(world_.getFavoriteList(), std::back_inserter(names), &Bookmark::mark_name);
    return names;
  }

  SlgBaseCom& world_ = *Game->slgCom;
};

TEST_F(SlgBookmarksTest, AChangedBookmarkKeepsItsPlace) {
  using namespace E_BOOKMARK_OPT;
  // Tile 100100 is renamed after 7003 was added and still comes first. The last two additions
  // leave no trace: 7003 is taken, and key 9 would be column 0.
  for (const auto& [operation, tile, name] : {std::tuple{ADD, 100100, "竹林"},
                                              {ADD, 7003, "渡口"},
                                              {CHANGE, 100100, "老竹林"},
                                              {ADD, 7003, "又一个"},  // there is one already
                                              {ADD, 9, "世外"}}) {
    world_.reqAddFavorite(operation, tile, name);
    play();
  }
  EXPECT_THAT(names(), ElementsAre("老竹林", "渡口"));

  world_.reqAddFavorite(REMOVE, 100100);
  play();
  EXPECT_THAT(names(), ElementsAre("渡口"));
  // The client's own list is emptied first, so what names() finds afterwards can only come from
  // the server.
  world_.clear();
  world_.reqGetFavoriteList();
  play();
  EXPECT_THAT(names(), ElementsAre("渡口")) << "the server keeps them";
}

/// An area that is known leaves when nothing is left there; one that is new to the list stays, even empty.
TEST_F(SlgBookmarksTest, RareThingsAreCountedByArea) {
  const auto push = [this](const std::vector<std::pair<int, int>>& areas) {
    Value::List list;
    for (const auto& [area, count] : areas) {
      list.push_back(Value::record({{"area_id", area}, {"num", count}}));
    }
    server_.player().push(31221, Value::record({{"spec_monster", list}}));
    play();
  };
  const auto is = [](int area, int count) {
    return AllOf(Field(&SpecialSpots::Area::id, area), Field(&SpecialSpots::Area::count, count));
  };
  // Whatever the login brought is dropped, so that both areas are unknown at first.
  world_.clear();
  push({{2, 3}});
  // Area 2 was known with 3 and goes at 0; area 3 is new and is kept with its 0.
  push({{2, 0}, {3, 0}});
  EXPECT_THAT(world_.getSpecialInfo().spec_monster, ElementsAre(is(3, 0)));
}

}  // namespace
