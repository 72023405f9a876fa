/*
 * Looks up widgets on a screen by guide tag or by name, and scrolls a list to a chosen row. The
 * screen is built so that lookups are ambiguous: two widgets share tag 7 and the ten rows share
 * one name. The results therefore show which match is preferred.
 */
#include "engine/widgets/ListView.h"
#include "support/UiTest.h"
#include "ui/common/GuideTarget.h"

namespace {

/// Ten rows in a list that shows four and a half of them; a plain panel carries the list's tag as well.
class GuideTargetTest : public UiTest {
 protected:
  GuideTargetTest() : screen_(std::make_shared<UIer>("BagUI")) {
    const auto panel = std::make_shared<engine::Panel>();
    panel->setExData(guideKey, 7);
    list_->setExData(guideKey, 7);
    list_->setContentSize({200, 450});
    for (int i = 0; i < 10; ++i) {
      const auto row = std::make_shared<engine::Panel>();
      row->setContentSize({200, 100});
      row->setName("row");
      // Rows are tagged 100 to 109, so tag 104 belongs to item 4.
      row->setExData(guideKey, 100 + i);
      list_->pushBackCustomItem(row);
    }
    screen_->addChild(panel);
    screen_->addChild(list_);
    screen_->addToScene();
  }

  std::shared_ptr<UIer> screen_;
  std::shared_ptr<engine::ListView> list_ = std::make_shared<engine::ListView>();
};

TEST_F(GuideTargetTest, FindsRowsInsideTheirList) {
  // The tag alone finds something other than the list. Given a row's tag and name as well, the
  // search has to go on to the list that holds such a row.
  EXPECT_NE(getWidgetByTag(*screen_, 7), list_.get());
  EXPECT_EQ(getWidgetByTag(*screen_, 7, 104, "row"), list_->getItem(4));
  EXPECT_EQ(getWidgetByTag(*screen_, 7, 104, "head"), nullptr);
  // Tags can change and rows can go, so a lookup must follow the present state: the old tag finds
  // nothing now, and after the removal neither does the new one.
  list_->getItem(4)->setExData(guideKey, 110);
  EXPECT_EQ(getWidgetByTag(*screen_, 7, 104, "row"), nullptr);
  EXPECT_EQ(getWidgetByTag(*screen_, 7, 110, "row"), list_->getItem(4));
  list_->removeItem(4);
  game_.engine.frame();
  EXPECT_EQ(getWidgetByTag(*screen_, 7, 110, "row"), nullptr);
}

TEST_F(GuideTargetTest, FindsByNameWhatShowsBeforeItsHiddenModel) {
  list_->getItem(0)->setVisible(false);
  EXPECT_EQ(getWidgetByTag(*screen_, "row"), list_->getItem(1));
  list_->getItem(1)->setVisible(false);
  EXPECT_EQ(getWidgetByTag(*screen_, "row"), list_->getItem(2));
  list_->setVisible(false);
  // With the whole list hidden there is no visible match left, and a hidden one is better than
  // none.
  EXPECT_NE(getWidgetByTag(*screen_, "row"), nullptr);
}

TEST_F(GuideTargetTest, ScrollsARowToTheMiddle) {
  // Rows are 100 high and the list 450, so centering row 5 means 550 - 225 = 325. Row 1 would need
  // -75 and stays at 0; row 9 would need 725 and stops at 1000 - 450 = 550.
  for (const auto& [row, offset] : {std::pair{0, 0.F}, {1, 0.F}, {5, 325.F}, {9, 550.F}}) {
    moveToWidget(*list_->getItem(row));
    EXPECT_EQ(list_->getOffset().y, offset) << row;
  }
}

}  // namespace
