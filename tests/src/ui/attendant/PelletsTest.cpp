/*
 * Checks the pellet rules as plain functions on companion data: where a hole lies on its pages,
 * which one comes next, where the arrows point, how good a page is and which pellet should be
 * washed. with() and withMany() build a companion whose pellets fill the holes from the first on
 * without a gap. The player's bag plays a part in the wash check, for which the test grants an
 * item.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "ui/attendant/Pellets.h"

namespace {

using ::testing::ElementsAre;
using ::testing::Pair;

class PelletsTest : public CompanionTest {
 protected:
  /// Its pellets have these qualities, from the first hole on.
  static AttendantData with(int level, const std::vector<int>& qualities) {
    AttendantData companion;
    companion.level = level;
    companion.pellet_type = 1;
    for (const int quality : qualities) {
      const int hole = static_cast<int>(companion.pellet.size()) + 1;
      companion.pellet[hole] = {hole, quality, 50};
    }
    return companion;
  }
  static AttendantData withMany(int level, std::size_t count) {
    return with(level, std::vector<int>(count, 3));
  }
};

TEST_F(PelletsTest, FiveHolesMakeAPage) {
  // Pages and places both count from 1, so hole 5 ends the first page and hole 6 is place 1 of the
  // second. The way back must give the same hole.
  const std::pair<int, PelletPlace> cases[] = {{1, {1, 1}}, {5, {1, 5}}, {6, {2, 1}}, {10, {2, 5}}};
  for (const auto& [hole, place] : cases) {
    EXPECT_EQ(pelletIdToPageAndIdx(hole), place) << hole;
    EXPECT_EQ(getPelletHoleId(place.page, place.index), hole);
  }
  EXPECT_EQ(getPelletMaxPage(), 20);
}

TEST_F(PelletsTest, HolesAreFilledInTheirOrder) {
  const struct {
    int level;
    std::size_t count;
    int next;
    int last;
    int waiting;
  } cases[] = {{1, 0, 1, 1, 0}, {2, 0, 1, 1, 1}, {21, 7, 8, 10, 1}, {21, 10, 10, 10, 0}};
  for (const auto& [level, count, next, last, waiting] : cases) {
    const AttendantData companion = withMany(level, count);
    EXPECT_EQ(getNextSelectedPelletId(companion), next) << level;
    EXPECT_EQ(getActivateMaxPelletId(companion), last) << level;
    EXPECT_EQ(getPelletRedNum(companion), waiting) << level;
  }
  EXPECT_TRUE(checkThisPelletCanActivate(withMany(21, 7), 8));
  EXPECT_FALSE(checkThisPelletCanActivate(withMany(21, 7), 9));
}

TEST_F(PelletsTest, ArrowsLeadToTheNextHole) {
  const struct {
    std::size_t count;
    int page;
    PelletArrows arrows;
  } cases[] = {{6, 3, {.earlier = true}}, {12, 2, {.later = true}}, {12, 3, {}}, {15, 1, {}}, {15, 3, {}}};
  for (const auto& [count, page, arrows] : cases) {
    EXPECT_EQ(checkThisPagePelletCanActivate(withMany(30, count), page), arrows)
        << count << " on page " << page;
  }
}

TEST_F(PelletsTest, APageIsAsGoodAsItsWorstPellet) {
  const std::pair<std::vector<int>, int> cases[] = {
      {{6, 6, 6, 6, 2}, 2}, {{3, 4, 5, 3, 6}, 3}, {{6, 6, 6, 6}, 0}, {{}, 0}};
  for (const auto& [qualities, quality] : cases)
    EXPECT_EQ(getActivateQualityByPage(with(10, qualities), 1), quality);
  EXPECT_THAT(getThisPageQualityNumList(with(10, {4, 2}), 1),
              ElementsAre(Pair(1, 2), Pair(2, 2), Pair(3, 1), Pair(4, 1), Pair(5, 0), Pair(6, 0)));
}

TEST_F(PelletsTest, TheFirstPoorPelletIsWashed) {
  constexpr int kWash = 32012;
  const AttendantData companion = with(10, {4, 2, 1});
  // Nothing is found as long as there is no item to wash with. After that, the first pellet whose
  // quality is at most the given one is found: hole 2 for 2, hole 3 for 1.
  EXPECT_EQ(checkAttActivePelletQualityWash(companion, 2), 0);
  grant(E_ROLE_ATTR_TYPE::TOOL, kWash, 1);
  EXPECT_EQ(checkAttActivePelletQualityWash(companion, 2), 2);
  EXPECT_EQ(checkAttActivePelletQualityWash(companion, 1), 3);
  EXPECT_EQ(getPelletValue(companion, 1), 25);  // half of 50
  EXPECT_EQ(getPelletValue(companion, 4), 0);
}

}  // namespace
