/*
 * Checks how buttons show their state and title, and how numbered children are filled and lined
 * up. The helpers find their targets by child names such as txt, txtEnable or child1, so a test
 * builds a small tree with add, calls a helper and looks at the texts, visibility and positions
 * that result. Nothing is tapped, so the widgets stay outside any scene.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/NumberedRow.h"
#include "support/TestEngine.h"
#include "ui/common/AlignDecorator.h"

using engine::find;
using engine::Text;

namespace {

class ButtonsTest : public testing::Test {
 protected:
  template <class T = Text>
  T& add(engine::Node& parent, const std::string& name, float width = 0) {
    // The height is always 20; rows depend on the width alone, which stays 0 where it doesn't
    // matter.
    const auto child = std::make_shared<T>();
    child->setName(name);
    child->setContentSize({width, 20});
    parent.addChild(child);
    return *child;
  }

  TestEngine engine_;
  std::shared_ptr<engine::Button> button_ = std::make_shared<engine::Button>();
};

TEST_F(ButtonsTest, ADisabledButtonGraysItsTitleOrShowsAnother) {
  Text& title = add(*button_, "txt");
  // Gives the title an outline, whose color shows below that it has been grayed.
  title.changeLabel([](engine::Label& label) { label.setOutline({1, 1, 1}, 1); });
  changeEnabled(*button_, false);
  EXPECT_FALSE(button_->isEnabled());
  EXPECT_TRUE(title.isVisible());
  EXPECT_EQ(title.getLabel().getOutlineColor(), (engine::Color{237, 237, 237}));

  // Once this child exists, the two texts take turns instead of the title turning gray.
  Text& unable = add(*button_, "txtUnable");
  for (const bool enabled : {true, false}) {
    changeEnabled(*button_, enabled);
    EXPECT_EQ(title.isVisible(), enabled);
    EXPECT_EQ(unable.isVisible(), !enabled);
  }
}

TEST_F(ButtonsTest, ATitleGoesWhereTheButtonHasIt) {
  // Without text children the button holds the title itself. Once they exist, both get the new
  // title and the button's own is emptied, or it would show twice.
  setTitleString(*button_, "整理");
  EXPECT_EQ(button_->getTitleString(), "整理");
  Text& enabled = add(*button_, "txtEnable");
  Text& title = add(*button_, "txt");
  setTitleString(*button_, "分解");
  EXPECT_EQ(button_->getTitleString(), "");
  EXPECT_EQ(title.getString(), "分解");
  EXPECT_EQ(enabled.getString(), "分解");
}

TEST_F(ButtonsTest, NumberedChildrenStandInARowWithoutGaps) {
  const auto row = std::make_shared<engine::Widget>();
  add(*row, "child1", 30);
  auto& second = add<engine::ImageView>(*row, "child2", 40);
  auto& third = add(*row, "child3", 50);
  auto& ground = add<engine::ImageView>(*row, "bg");
  switchAlign(*row, 0, 12);
  // The hidden child leaves no gap: the third follows the first at 30 plus half its own 50, the
  // row is 30 + 50 = 80 wide, and the ground adds 12.
  setChildVisible(*row, 2, false);
  EXPECT_EQ(third.getPositionX(), 30 + 25);
  EXPECT_EQ(row->getContentWidth(), 80);
  EXPECT_EQ(ground.getContentWidth(), 92);
  // Showing the child again must line up the row too: 30 + 40 = 70 now lies before the third.
  changeVisible(second, true);
  EXPECT_EQ(third.getPositionX(), 70 + 25);

  const auto amount = std::make_shared<engine::Widget>();
  add(*amount, "child1");
  add(*amount, "child2");
  // The slash belongs to the second child's text.
  handleNumerator(*amount, 3, 10);
  EXPECT_EQ(find<Text>(*amount, "child1")->getString(), "3");
  EXPECT_EQ(find<Text>(*amount, "child2")->getString(), "/10");

  const auto tabs = std::make_shared<engine::Widget>();
  // The text sits inside the numbered child, so setChildContent has to look one level deeper.
  Text& title = add(add<engine::CheckBox>(*tabs, "child1"), "txt");
  setChildContent(*tabs, 1, "行囊");
  EXPECT_EQ(title.getString(), "行囊");
}

}  // namespace
