/*
 * Checks how widgets are lined up in a row or a column within a parent, and the total length that
 * is returned. Three widgets, 40, 60 and 40 wide, are arranged again and again, and their left
 * edges are compared. Each arrangement starts from the parent's current width, which one of them
 * changes.
 */
#include "engine/widgets/Text.h"
#include "support/TestEngine.h"
#include "util/common_util/Rows.h"

namespace {

using namespace common_util;

class RowsTest : public ::testing::Test {
 protected:
  RowsTest() {
    parent_.setContentSize({300, 50});
    for (const float width : {40, 60, 40}) {
      auto widget = std::make_shared<engine::Node>();
      // Half the width at a scale of 2 shows the full width, so a layout that ignored the scale
      // would fail.
      widget->setContentSize({width / 2, 10});
      widget->setScale(2);
      widget->setAnchorPoint({0.5F, 0.5F});
      row_.push_back(widget.get());
      widgets_.push_back(std::move(widget));
    }
  }

  std::vector<float> lefts() const {
    // The unscaled width is half the visible one, which is the distance from the middle to the
    // left edge.
    std::vector<float> edges;
    for (const engine::Node* widget : row_)
      edges.push_back(widget->getPositionX() - widget->getContentWidth());
    return edges;
  }

  TestEngine engine_;
  engine::Node parent_;
  std::vector<engine::NodePtr> widgets_;
  std::vector<engine::Node*> row_;
};

TEST_F(RowsTest, StandInTheMiddleOrAtAnEdge) {
  using ::testing::ElementsAre;
  // Widths of 140 and two gaps make 160, and (300 - 160) / 2 puts the first edge at 70.
  EXPECT_EQ(compose_and_center_widgets(row_, parent_, {.gap = 10}), 160);
  EXPECT_THAT(lefts(), ElementsAre(70, 120, 190));
  // The group gap comes on top of the ordinary one, so 25 separates the second widget from the
  // third.
  EXPECT_EQ(compose_and_center_widgets(row_, parent_, {.gap = 10, .groupSize = 2, .groupGap = 15}), 175);
  EXPECT_THAT(lefts(), ElementsAre(62.5, 112.5, 197.5));
  compose_widgets_leftAlign(row_, parent_, {.gap = 10, .margin = 5});
  EXPECT_THAT(lefts(), ElementsAre(5, 55, 125));
  compose_widgets_rightAlign(row_, parent_, {.gap = 10, .groupSize = 2, .groupGap = 15, .margin = 5});
  EXPECT_THAT(lefts(), ElementsAre(120, 170, 255));
  // With extra the parent takes the row's width, 160 + 20.
  compose_widgets_rightAlign(row_, parent_, {.gap = 10, .extra = 20});
  EXPECT_EQ(parent_.getContentWidth(), 180);
  EXPECT_THAT(lefts(), ElementsAre(20, 70, 140));
  EXPECT_EQ(compose_widgets_botAlign(row_, parent_, {.gap = 2}), 64);
  // Two steps of 20 + 2 and half a height give 54.
  EXPECT_EQ(row_[2]->getPositionY(), 54);
}

TEST_F(RowsTest, TextsCountByTheirWords) {
  engine::Text text;
  text.setString("青崖");
  text.setTextArea({200, 30});
  const float width = engine::measureText(text.getString(), text.getLabel().getStyle()).width;
  // The measured words count, not the text area of 200.
  EXPECT_EQ(compose_widgets_leftAlign({&text, row_[0]}, parent_, {.gap = 5}), width + 45);
}

}  // namespace
