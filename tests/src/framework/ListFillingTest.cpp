/*
 * Checks that a list grows and shrinks with its items, and that filling and emptying it is spread
 * over several frames. The fixture loads a list from a small layout that already holds one panel.
 * The tests fill it through updateItems and then move time on in frames of 0.01 seconds, counting
 * how many items have come or gone. Starting a new fill ends the one still running.
 */
#include <numeric>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/ListView.h"
#include "framework/ListActions.h"
#include "framework/ListFilling.h"
#include "support/TestEngine.h"

using engine::Size;
using engine::Widget;

namespace {

class ListFillingTest : public testing::Test {
 protected:
  ListFillingTest() {
    // Stored as xml and asked for under the csb name, which the layout loader has to match up.
    engine_.putFile("ui/list.xml",
                    R"(<list width="400" height="600" gap="10"><panel width="300" height="100"/></list>)");
    list_ = std::dynamic_pointer_cast<engine::ListView>(engine::layouts().load("ui/list.csb"));
    scene_->addChild(list_);
    engine::director().replaceScene(scene_);
  }
  static std::shared_ptr<Widget> makeItem(float width = 300) {
    auto item = std::make_shared<Widget>();
    item->setContentSize({width, 100});
    return item;
  }
  /// Shows so many entries, and notes which have been filled.
  void fill(std::size_t count) {
    std::vector<std::size_t> data(count);
    // Entries are 0, 1, 2 and so on, so the callback can tell that it got the entry belonging to
    // its index.
    std::iota(data.begin(), data.end(), 0);
    filled_ = 0;
    updateItems(*list_, data, {&owner_, [this](Widget&, std::size_t entry, std::size_t index) {
                                 EXPECT_EQ(entry, index);
                                 ++filled_;
                               }});
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::ListView> list_;
  engine::Object owner_;
  std::size_t filled_ = 0;
};

TEST_F(ListFillingTest, AListIsAsLongAsItsItemsUpToItsOwnSize) {
  for (int i = 0; i < 3; ++i) appendItemAndResize(*list_, makeItem());
  // The layout's own panel counts: 4 items of 100 and 3 gaps of 10 make 430. Seven items would
  // need 760 and stop at the list's 600.
  EXPECT_EQ(list_->getContentSize(), (Size{400, 430}));
  for (int i = 0; i < 3; ++i) appendItemAndResize(*list_, makeItem(350));
  EXPECT_EQ(list_->getContentSize(), (Size{400, 600}));
  ListFilling::of(*list_).setAdaptItem(true);
  removeItemAndResize(*list_, 0);
  // With adapting on, the width follows the widest item left, 350, instead of the list's 400.
  EXPECT_EQ(list_->getContentSize(), (Size{350, 600}));
  // The new size sets the height limit to 200; the width still comes from the items.
  handleResize(*list_, Size{400, 200});
  EXPECT_EQ(list_->getContentSize(), (Size{350, 200}));
  removeAllItemsAndResize(*list_);
  EXPECT_EQ(list_->getContentSize().height, 0);
}

TEST_F(ListFillingTest, ItemsComeAFewAFrame) {
  fill(12);
  EXPECT_EQ(filled_, 0);
  engine_.frame(0.01);
  // Five entries come at a time, so 12 arrive as 5, 5 and 2, with pauses between them.
  EXPECT_EQ(filled_, 5);
  engine_.play(0.04, 0.01);
  EXPECT_EQ(filled_, 10);
  engine_.play(0.1, 0.01);
  EXPECT_EQ(filled_, 12);
  // There are 12 items and not 13, as the panel from the layout doesn't stay as an extra one.
  EXPECT_EQ(list_->getItems().size(), 12);

  fill(8);
  // A fill that went on would push the count beyond 2, since filled_ starts again at 0 here.
  fill(2);  // ends the one before
  engine_.play(0.2, 0.01);
  EXPECT_EQ(filled_, 2);
  EXPECT_EQ(list_->getItems().size(), 2);
}

TEST_F(ListFillingTest, ItemsGoAFewAFrame) {
  int done = 0;
  const engine::Callback note{&owner_, [&done] { ++done; }};
  fill(7);
  engine_.play(0.2, 0.01);
  removeAllItemsByFrame(*list_, 3, note);
  // Three go at a time, 7 to 4 to 1, so one is left and the callback still waits.
  engine_.play(0.05, 0.01);
  EXPECT_EQ(list_->getItems().size(), 1);
  EXPECT_EQ(done, 0);
  engine_.play(0.1, 0.01);
  EXPECT_EQ(done, 1);
  // The list is empty now, so the callback runs at once, without a frame.
  removeAllItemsByFrame(*list_, 3, note);
  EXPECT_EQ(done, 2);
}

TEST_F(ListFillingTest, TouchesComeBackAfterTheItems) {
  // The plus signs turn both lambdas into plain function pointers; as closures they would have
  // different types and could not share a list.
  for (const auto show :
       {+[](engine::ListView& list) { onAction(list); }, +[](engine::ListView& list) { onAction2(list); }}) {
    show(*list_);
    EXPECT_FALSE(list_->isTouchEnabled());
    engine_.play(1);
    EXPECT_TRUE(list_->isTouchEnabled());
    EXPECT_EQ(list_->getItem(0)->getOpacity(), 255);
  }
}

}  // namespace
