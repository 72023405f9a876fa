/*
 * Checks that elements placed on a map template block its tiles, and that the book of templates
 * survives saving and reading. The fixture loads the shipped tables and writes a small template
 * file, and each test then builds a TemplateBook that reads it. The tests change templates through
 * the free functions and compare what a save leaves behind.
 */
#include <gmock/gmock.h>

#include "engine/system/Files.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/SlgType.h"
#include "ui/slgMapEdite/TemplateBook.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

constexpr int kPeaks = 1310;  // covers the tiles behind its own as well

class TemplateBookTest : public testing::Test {
 protected:
  TemplateBookTest() {
    loadShippedTables();
    engine_.putFile(SlgMapTemplte::kFile, writeMapTempltes({{3, {.id = 3, .block = {{5005, 1}}}}}));
  }
  // Turns tile coordinates into a map position. Fractions are welcome, as a finger seldom lands on
  // a corner.
  static engine::Vec2 at(double x, double y) {
    return {static_cast<float>(x * SlgMapGridLen), static_cast<float>(y * SlgMapGridLen)};
  }

  TestEngine engine_;
};

TEST_F(TemplateBookTest, WhatIsPutDownBlocksItsTilesAndIsThereAgainAfterSaving) {
  TemplateBook book;
  SlgMapTemplte& map = *book.find(3);
  SlgMapTemplte::Element* const peaks = addElement(map, kPeaks, at(3.4, 6.2));
  ASSERT_TRUE(peaks);
  EXPECT_THAT(map.block, ElementsAre(Pair(5005, 1))) << "until it has been moved";
  // The drop at 0.3 ends on column 1: posX is one grid length, and 1006 and 1007 join the
  // template's own 5005.
  dropElement(map, *peaks, at(0.3, 6.6));
  EXPECT_THAT(map.block, ElementsAre(Pair(1006, 1), Pair(1007, 1), Pair(5005, 1)));
  EXPECT_EQ(peaks->posX, SlgMapGridLen);
  EXPECT_FALSE(addElement(map, kPeaks, at(11, 3)));

  // Copied while the peaks still stand, so the copy must keep its element after the original has
  // lost its own.
  const int copy = book.copy(3);
  removeElement(map, peaks->guid);
  EXPECT_THAT(map.element, IsEmpty());
  EXPECT_THAT(map.block, ElementsAre(Pair(5005, 1)));
  ASSERT_TRUE(book.save());
  const TemplateBook again;
  EXPECT_EQ(again.getTemplates(), book.getTemplates());
  EXPECT_EQ(again.getTemplates().at(copy).element.size(), 1);
}

TEST_F(TemplateBookTest, WhatCantBeWrittenLeavesTheOldFile) {
  TemplateBook book;
  const std::string path = engine::files().getFullPath(SlgMapTemplte::kFile);
  const auto before = engine::files().read(path);
  // A directory that isn't empty takes the name path + ".new", which makes save() fail; the old
  // file must then read the same as before.
  engine::files().createDirectory(path + ".new/in the way");
  book.add();
  EXPECT_FALSE(book.save());
  EXPECT_EQ(engine::files().read(path), before);
}

}  // namespace
