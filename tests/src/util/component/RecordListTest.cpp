/*
 * Checks a scrolling list that keeps cells only for the rows near the view and fills them again as
 * it moves. A test picks a view, hands over numbers, and the fill callback writes each number into
 * its cell's tag. What the player would see is then read back from the cells' places in the world,
 * and filled_ tells which records were filled on the way. Showing records again in the same view
 * goes on with the same list, so offsets and references carry over from one call to the next.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "support/TestEngine.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::ScrollView;
using engine::Widget;
using testing::ElementsAre;
using testing::IsEmpty;

std::vector<int> upTo(int last) {
  std::vector<int> numbers;
  for (int i = 1; i <= last; ++i) numbers.push_back(i);
  return numbers;
}

/// Lists of numbers. Every cell carries the number that it shows as its tag, and 0 when it was emptied.
class RecordListTest : public testing::Test, public engine::Object {
 protected:
  RecordListTest() {
    engine_.putFile("ui/Lists.xml", R"(<panel width="640" height="1136">
      <scroll name="down" width="500" height="550"/>
      <scroll name="across" width="250" height="100" direction="horizontal"/>
      <panel name="cell" width="100" height="100"/>
      <panel name="title" width="100" height="40"/>
      <panel name="wide" height="50" left="20" right="20"/>
    </panel>)");
    // The layout was put there as .xml and is asked for as .csb; the loader finds it under either
    // name.
    root_ = engine::layouts().load("ui/Lists.csb");
    engine::director().replaceScene(std::make_shared<engine::Scene>());
    engine::director().getRunningScene()->addChild(root_);
  }

  RecordList<int>& show(std::vector<int> numbers, const ListShape& shape = {}) {
    // After show() filled_ holds only what this call has filled.
    filled_.clear();
    return showList(*view_, get<Widget>(*root_, "cell"), std::move(numbers), {this, fill_}, shape);
  }
  /// A grid of five columns whose cells can be empty.
  ListShape grid() {
    return {.perRow = 5, .empty = {this, [](Widget& cell) { cell.setTag(0); }}};
  }
  /// The numbers in view, from the upper left.
  std::vector<int> seen() const {
    // World heights grow upwards, so the negated height sorts the rows from the top, and then x
    // sorts each row from the left.
    std::map<std::pair<float, float>, int> places;
    for (const auto& cell : view_->getContainer().getChildren()) {
      const engine::Vec2 corner = cell->getWorldPosition();
      // A cell that is cut off by the edge counts as seen. The limit of -100 is the size of a
      // cell: below it nothing of the cell reaches into the view.
      const bool isInside = corner.y > -100 && corner.y < view_->getContentHeight() && corner.x > -100 &&
                            corner.x < view_->getContentWidth();
      if (isInside && cell->isVisible()) places[{-corner.y, corner.x}] = cell->getTag();
    }
    std::vector<int> numbers;
    for (const auto& [place, number] : places) numbers.push_back(number);
    return numbers;
  }

  TestEngine engine_;
  std::shared_ptr<Widget> root_;
  ScrollView* view_ = nullptr;
  std::vector<int> filled_;
  std::function<void(Widget&, int)> fill_ = [this](Widget& cell, int number) {
    cell.setTag(number);
    filled_.push_back(number);
  };
};

TEST_F(RecordListTest, OnlyAsManyRowsExistAsShow) {
  view_ = &get<ScrollView>(*root_, "down");
  auto& list = show(upTo(100));
  EXPECT_EQ(view_->getInnerSize().height, 10000);
  // The view is 550 high and a row 100, so parts of 6 rows show, and one more row is kept ready.
  EXPECT_EQ(list.getItems().size(), 7);
  EXPECT_THAT(seen(), ElementsAre(1, 2, 3, 4, 5, 6));

  filled_.clear();
  // The view now covers 210 to 760, which is rows 3 to 8. The cells of rows 1 and 2 are free and
  // become 8 and 9.
  view_->jumpTo({0, 210});
  EXPECT_THAT(filled_, ElementsAre(8, 9)) << "what still shows is left alone";
  EXPECT_THAT(seen(), ElementsAre(3, 4, 5, 6, 7, 8));
  // The offset stops at 10000 - 550 = 9450, within row 95.
  view_->jumpTo({0, 9999});
  EXPECT_THAT(seen(), ElementsAre(95, 96, 97, 98, 99, 100));

  show(upTo(3));
  EXPECT_EQ(view_->getInnerSize().height, 550);
  EXPECT_THAT(seen(), ElementsAre(1, 2, 3));
  // Few records stay at the top: three rows end 300 below the upper edge, which is 250 above the
  // lower one.
  EXPECT_EQ(list.getItems()[2]->getPositionY(), 250);
  show({});
  EXPECT_THAT(list.getItems(), IsEmpty());
}

TEST_F(RecordListTest, AViewThatGrowsShowsMoreRows) {
  view_ = &get<ScrollView>(*root_, "down");
  show(upTo(100));
  // No scrolling and no new show() is needed for the added rows to be filled.
  view_->setContentHeight(900);
  EXPECT_THAT(seen(), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9));
}

TEST_F(RecordListTest, JumpsToARecord) {
  struct Case {
    const char* view;
    std::size_t index;
    float share;
    float offset;
  };
  // The share says where in the free space the record goes, 0 at the start and 1 at the end. Index
  // 50 with 0.5 gives 5000 - 0.5 * (550 - 100) = 4775. Results are kept within the list: 99 with 0
  // would be 9900 but stops at 9450, and across at 10000 - 250 = 9750.
  for (const auto& [name, index, share, offset] : std::vector<Case>{{"down", 0, 0, 0},
                                                                    {"down", 99, 1, 9450},
                                                                    {"down", 50, 0.5F, 4775},
                                                                    {"down", 99, 0, 9450},
                                                                    {"across", 0, 0.5F, 0},
                                                                    {"across", 10, 0, 1000},
                                                                    {"across", 99, 0, 9750}}) {
    view_ = &get<ScrollView>(*root_, name);
    show(upTo(100)).jumpToItem(index, share);
    // A list scrolls in one direction only, so the sum is the offset in that direction.
    EXPECT_EQ(view_->getOffset().x + view_->getOffset().y, offset) << name << " " << index << " " << share;
  }
  EXPECT_THAT(seen(), ElementsAre(98, 99, 100));
}

TEST_F(RecordListTest, AGuideFindsARecordThatHasNoCell) {
  view_ = &get<ScrollView>(*root_, "down");
  auto& list = show(upTo(100));
  EXPECT_FALSE(list.jumpToGuide(50)) << "nobody has said how guides know them";
  list.setGuide([](int number) { return number * 10; });
  EXPECT_FALSE(list.jumpToGuide(55));
  EXPECT_TRUE(list.jumpToGuide(500));
  // The record lands in the middle of the view: 4900 - 225 = 4675, so rows 47 to 53 show.
  EXPECT_THAT(seen(), ElementsAre(47, 48, 49, 50, 51, 52, 53));
}

TEST_F(RecordListTest, AGridFillsWholeRows) {
  view_ = &get<ScrollView>(*root_, "down");
  view_->setContentHeight(250);
  const auto& list = show(upTo(23), grid());
  // Three rows of five show in a height of 250, and a fourth is kept ready.
  EXPECT_EQ(list.getItems().size(), 20);
  view_->jumpToPercent({0, 100});
  // 23 records make five rows, and the last one is filled up with two empty cells.
  EXPECT_THAT(seen(), ElementsAre(11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 0, 0));

  show(upTo(4), grid());
  EXPECT_THAT(seen(), ElementsAre(1, 2, 3, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0)) << "as many as fill the view";
}

TEST_F(RecordListTest, WithoutAnEmptyLookCellsWithoutRecordHide) {
  view_ = &get<ScrollView>(*root_, "down");
  // The second row has three cells without a record; seen() leaves them out because they are
  // hidden.
  show(upTo(7), {.perRow = 5});
  EXPECT_THAT(seen(), ElementsAre(1, 2, 3, 4, 5, 6, 7));
}

TEST_F(RecordListTest, WhatIsReadStaysInPlaceWhenRecordsComeBeforeIt) {
  view_ = &get<ScrollView>(*root_, "down");
  show({5, 6, 7, 8, 9, 10, 11, 12});
  show({4, 5, 6, 7, 8, 9, 10, 11, 12});
  EXPECT_THAT(seen(), ElementsAre(4, 5, 6, 7, 8, 9)) << "at the start new records show";

  // Away from the start the list holds on to the records in view. Two new ones above add two rows,
  // so the offset goes from 130 to 330; when they are gone again it returns to 130, though the
  // number of records is the same.
  view_->jumpTo({0, 130});
  show({2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13});
  EXPECT_EQ(view_->getOffset().y, 330);
  EXPECT_THAT(seen(), ElementsAre(5, 6, 7, 8, 9, 10));
  show({4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});  // as many as before
  EXPECT_EQ(view_->getOffset().y, 130);
  show({5, 4, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});  // one has changed its place
  EXPECT_EQ(view_->getOffset().y, 130);
}

TEST_F(RecordListTest, EachRecordChoosesItsModel) {
  view_ = &get<ScrollView>(*root_, "down");
  const auto model = [this](const char* name) {
    // The list takes its models as shared pointers, so they are got from the widgets themselves.
    return std::static_pointer_cast<Widget>(get<Widget>(*root_, name).shared_from_this());
  };
  const auto choose = [title = model("title"), cell = model("cell")](int number) {
    return number % 10 == 0 ? title : cell;
  };
  const auto& list = showList(*view_, {this, choose}, upTo(100), {this, fill_});
  EXPECT_EQ(view_->getInnerSize().height, 90 * 100 + 10 * 40);
  // Low rows let more cells into the view than high ones, so the number is only bounded.
  EXPECT_LE(list.getItems().size(), 8);
  view_->jumpTo({0, 850});
  EXPECT_THAT(seen(), ElementsAre(9, 10, 11, 12, 13, 14, 15));
  for (const Widget* cell : list.getItems()) {
    // A cell that is used again must come from the model of its new record, or its height would
    // belong to the former one.
    EXPECT_EQ(cell->getContentHeight(), cell->getTag() % 10 == 0 ? 40 : 100);
  }
}

TEST_F(RecordListTest, RowsAreAsHighAsTheyAreFilled) {
  view_ = &get<ScrollView>(*root_, "down");
  // The callback changes the height of the cell itself, so a row's true height is known only once
  // it has been filled.
  fill_ = [](Widget& cell, int number) {
    cell.setTag(number);
    cell.setContentHeight(number % 2 == 0 ? 70 : 160);
  };
  auto& list = show(upTo(50));
  const auto expectNoGaps = [&list] {
    const auto cells = list.getItems();
    for (std::size_t i = 1; i < cells.size(); ++i) {
      // The foot of each row has to meet the top of the next one, in the order of getItems().
      const float foot = cells[i - 1]->convertToWorld({0, 0}).y;
      EXPECT_NEAR(cells[i]->convertToWorld({0, cells[i]->getContentHeight()}).y, foot, 0.01) << i;
    }
  };
  expectNoGaps();
  list.jumpToItem(49, 1);
  EXPECT_EQ(seen().back(), 50);
  // The inner size is read after the jump, because filling the last rows changes it.
  EXPECT_EQ(view_->getOffset().y, view_->getInnerSize().height - 550);
  expectNoGaps();

  // Rows that come in above don't push away what the player reads.
  const auto placeOf = [&](int number) {
    for (const Widget* cell : list.getItems()) {
      if (cell->getTag() == number) return cell->convertToWorld({0, 0}).y;
    }
    return 0.0F;
  };
  for (int i = 0; i < 20; ++i) {
    // The third cell in view is followed, which still has a cell after a small step.
    const int read = seen()[2];
    const float before = placeOf(read);
    // Each step back brings rows from above whose heights differ from the model's. The followed
    // row must still move down by just these 30.
    view_->jumpTo(view_->getOffset() - engine::Vec2{0, 30});
    EXPECT_NEAR(placeOf(read), before - 30, 0.01);
  }
  expectNoGaps();
}

TEST_F(RecordListTest, AListThatGoesOnShowsAPartOfTheNextRow) {
  view_ = &get<ScrollView>(*root_, "down");
  view_->setContentHeight(500);
  EXPECT_THAT(show(upTo(5)).getItems()[4]->getPositionY(), 0) << "all fit";
  const auto& list = show(upTo(9));
  // Five rows of 100 would fill the 500 exactly and hide that more follow. The fifth is therefore
  // pushed over the lower edge, so that it is cut off.
  EXPECT_LT(list.getItems()[4]->getWorldPosition().y, -20);
}

TEST_F(RecordListTest, RecordsChangeOneByOne) {
  view_ = &get<ScrollView>(*root_, "down");
  auto& list = show({1, 2, 3});
  list.addItem(4);
  // A new item goes in before the last one.
  EXPECT_THAT(seen(), ElementsAre(1, 2, 4, 3));
  list.removeItem(2);
  // There is nothing to remove for 9, and the list stays as it is.
  list.removeItem(9);
  list.updateItemData(8, 0);
  EXPECT_THAT(seen(), ElementsAre(8, 4, 3));
  // Three records are left, so the indices are 0 to 2, and 3 is only logged.
  list.updateItemData(8, 3);
  EXPECT_TRUE(engine_.hasLogged("index longer than data_lst!!!"));
}

TEST_F(RecordListTest, OtherRecordsReplaceTheCellsOfTheFirst) {
  view_ = &get<ScrollView>(*root_, "down");
  auto& hint = get<Widget>(*root_, "across");
  // The hint is for a list without records, so it hides as soon as there are some.
  show(upTo(9), {.hint = &hint});
  EXPECT_FALSE(hint.isVisible());

  const std::vector<std::string> words{"one", "two"};
  // The view held numbers and now gets words, so the old cells can't be used again. This callback
  // also takes the index of the record, which becomes the tag.
  showList(*view_, get<Widget>(*root_, "wide"), words,
           {this, [](Widget& row, const std::string& word, std::size_t index) {
              row.setName(word);
              row.setTag(static_cast<int>(index));
            }});
  EXPECT_THAT(seen(), ElementsAre(0, 1));
  const Widget& row = get<Widget>(*view_, "two");
  // The second row of 50 starts at 550 - 2 * 50 = 450. Its margins of 20 leave 500 - 40 = 460 for
  // the width.
  EXPECT_EQ(row.getPosition(), engine::Vec2(20, 450)) << "across the list the row's own rules hold";
  EXPECT_EQ(row.getContentWidth(), 460);
}

}  // namespace
