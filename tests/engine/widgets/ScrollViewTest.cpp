/*
 * Plays touches, wheel steps and time against a list and checks where it scrolls and what its
 * buttons hear. Events go in through touches(), while engine.frame() and engine.play() let time
 * pass. Results are read from the offset, from phases, which the buttons fill, and from ends,
 * which the list fills. The offset counts from the upper end: 0 shows the first item, and 650 is
 * the lower end, as ten items of 100 stand in a view of 350.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

/// A list of 200 × 350 at the origin that holds ten buttons, each 100 high.
class ScrollViewTest : public testing::Test {
 protected:
  ScrollViewTest() {
    director().replaceScene(scene);
    list->setContentSize({200, 350});
    scene->addChild(list);
    for (int i = 0; i < 10; ++i) list->pushBackCustomItem(makeItem());
    list->setScrollFunction({list.get(), [this](ScrollView&, ScrollEvent event) {
                               if (event != ScrollEvent::Moved) ends.push_back(event);
                             }});
  }

  std::shared_ptr<Button> makeItem() {
    auto item = std::make_shared<Button>();
    item->setContentSize({200, 100});
    item->setTouchFunction({item.get(), [this](Widget&, TouchPhase phase) { phases.push_back(phase); }});
    return item;
  }

  /// Moves a finger evenly, one step a frame, and leaves it on the screen.
  void drag(Vec2 from, Vec2 to, int steps = 6) {
    touches().began(1, from);
    for (int i = 1; i <= steps; ++i) {
      // Time has to pass between the steps, or the finger would have no speed to throw the list
      // with.
      engine.frame();
      touches().moved({{1, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps))}});
    }
  }

  // Declared before the scene and the list, so it outlives the callbacks that write to it.
  std::vector<TouchPhase> phases;
  std::vector<ScrollEvent> ends;
  TestEngine engine;
  ScenePtr scene = std::make_shared<Scene>();
  std::shared_ptr<ListView> list = std::make_shared<ListView>();
};

TEST_F(ScrollViewTest, ADragTakesTheTouchFromTheButtonBelow) {
  // 5 is short of the 12 that start a drag, so the touch stays with the button to its end.
  drag({100, 150}, {100, 155}, 1);
  touches().ended(1, {100, 155});
  EXPECT_THAT(phases, ElementsAre(TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended));
  EXPECT_EQ(list->getOffset(), Vec2());

  phases.clear();
  // Six steps of 10: the second passes 12, and the first isn't made up for, so the list moves 60 -
  // 10 = 50.
  drag({100, 100}, {100, 160});
  EXPECT_THAT(phases, Contains(TouchPhase::Canceled));
  EXPECT_EQ(list->getOffset(), Vec2(0, 50));  // it starts when the finger has gone 12
  engine.play(0.2);
  touches().ended(1, {100, 160});  // the finger had rested
  engine.play(1);
  EXPECT_EQ(list->getOffset(), Vec2(0, 50));
  EXPECT_THAT(phases, Not(Contains(TouchPhase::Ended)));
  EXPECT_THAT(ends, ElementsAre(ScrollEvent::Ended));
}

TEST_F(ScrollViewTest, AThrowGoesOnAndATouchStopsIt) {
  // Lifted without a rest, unlike the drag in the test before, so the list keeps its speed.
  drag({100, 100}, {100, 190});
  touches().ended(1, {100, 190});
  const float released = list->getOffset().y;
  engine.play(0.1);
  const float passed = list->getOffset().y;
  EXPECT_GT(passed, released + 50);
  phases.clear();
  touches().began(1, {100, 150});
  touches().ended(1, {100, 150});
  // The touch that stops a moving list isn't passed on to the button under it.
  EXPECT_THAT(phases, ElementsAre());
  engine.play(1);
  EXPECT_EQ(list->getOffset().y, passed);
}

TEST_F(ScrollViewTest, ComesBackFromBeyondItsEnds) {
  // At the upper end a finger going down pulls the content past 0, until it is let go.
  drag({100, 200}, {100, 100});
  EXPECT_LT(list->getOffset().y, 0);
  touches().ended(1, {100, 100});
  engine.play(0.5);
  EXPECT_EQ(list->getOffset(), Vec2());
  EXPECT_THAT(ends, ElementsAre(ScrollEvent::ToTop, ScrollEvent::Ended));

  list->setBounceEnabled(false);
  // 100 percent is 1000 - 350 = 650, and without bouncing no drag leads past it.
  list->jumpToPercent({0, 100});
  drag({100, 100}, {100, 200});
  EXPECT_EQ(list->getOffset(), Vec2(0, 650));
}

TEST_F(ScrollViewTest, TheWheelRollsWhatLiesUnderTheMouse) {
  touches().turnWheel({100, 150}, {0, -1});
  touches().turnWheel({100, 150}, {0, -1});
  engine.play(0.3);
  EXPECT_EQ(list->getOffset(), Vec2(0, 160));
  EXPECT_THAT(phases, ElementsAre()) << "it presses nothing";

  const auto window = std::make_shared<Panel>();
  window->setContentSize({640, 1136});
  window->setTouchEnabled(true);
  scene->addChild(window);
  // The window has nothing to scroll, but it covers the list and takes touches, so the wheel must
  // not reach through it.
  touches().turnWheel({100, 150}, {0, -1});
  engine.play(0.3);
  EXPECT_EQ(list->getOffset(), Vec2(0, 160));
}

TEST_F(ScrollViewTest, AnyNodeCanTakeTheWheel) {
  struct Map : Panel {
    bool onWheel(Vec2 position, Vec2 steps) override {
      turned = {position, steps};
      return true;
    }
    std::pair<Vec2, Vec2> turned;
  };
  const auto map = std::make_shared<Map>();
  scene->addChild(map);
  list->removeSelf();
  map->addChild(list);
  touches().turnWheel({100, 150}, {0, -1});
  EXPECT_EQ(map->turned, (std::pair<Vec2, Vec2>())) << "the list goes first";
  touches().turnWheel({100, 150}, {0, 1});  // it stands at its upper end
  touches().turnWheel({100, 150}, {0, 1});
  EXPECT_EQ(map->turned, std::pair(Vec2(100, 150), Vec2(0, 1)));
}

TEST_F(ScrollViewTest, OutlivesTheItemUnderTheFinger) {
  drag({100, 100}, {100, 160});
  list->removeAllItems();
  for (int i = 0; i < 10; ++i) list->pushBackCustomItem(makeItem());
  engine.frame();
  // The button that got the touch is gone, yet the drag goes on: 40 more make 50 + 40 = 90.
  touches().moved({{1, {100, 200}}});
  EXPECT_EQ(list->getOffset(), Vec2(0, 90));
  touches().ended(1, {100, 200});
}

TEST_F(ScrollViewTest, KeepsItsPlaceWhenItsContentChanges) {
  list->scrollToItem(4);
  engine.play(0.5);
  EXPECT_EQ(list->getOffset(), Vec2(0, 400));
  list->pushBackCustomItem(makeItem());
  EXPECT_EQ(list->getOffset(), Vec2(0, 400));
  // Item 4 begins at the top of the view, so its centre is at 350 - 50 = 300.
  EXPECT_EQ(list->getItem(4)->getWorldPosition(), Vec2(100, 300));
  while (list->getItems().size() > 5) list->removeItem(0);
  // Five items are 500 high, so the farthest offset is now 500 - 350 = 150.
  EXPECT_EQ(list->getOffset(), Vec2(0, 150));

  list->scrollToPercent({0, 0}, 1);
  engine.play(0.2);
  // The scroll still has time to run when its items go, and must end at 0 all the same.
  list->removeAllItems();
  engine.play(1);
  EXPECT_EQ(list->getOffset(), Vec2());
}

TEST_F(ScrollViewTest, ItemsLieOneAfterAnother) {
  list->setItemsMargin(10);
  list->getItem(0)->setContentWidth(50);
  list->getItem(0)->setLayoutRules({.right = 0});
  list->getItem(1)->setVisible(false);
  list->getItem(3)->removeSelf();
  list->refreshLayout();
  EXPECT_EQ(list->getItems().size(), 9);
  // Nine items are left, and the hidden one takes neither height nor margin. So item 2 follows
  // item 0 directly.
  EXPECT_EQ(list->getInnerSize(), Size(200, 8 * 100 + 7 * 10));
  EXPECT_EQ(list->getItem(0)->getWorldPosition(), Vec2(175, 350 - 50));
  EXPECT_EQ(list->getItem(2)->getWorldPosition(), Vec2(100, 350 - 100 - 10 - 50));
}

TEST_F(ScrollViewTest, ItemsMoveApartWhereNoneWouldShowInPart) {
  list->setContentHeight(300);
  const Widget& third = *list->getItem(2);
  // Three items would fill 300 exactly and hide that more follow, so gaps push the third over the
  // lower edge. Once only three are left, it ends at 0.
  EXPECT_LT(third.convertToWorld({0, 0}).y, -20);
  while (list->getItems().size() > 3) list->removeItem(3);
  EXPECT_EQ(third.convertToWorld({0, 0}).y, 0);
  const std::vector<float> low(6, 28);
  // With a gap of 6 the fourth begins at 3 * 34 = 102 and shows 14 of its 28 within 116.
  EXPECT_EQ(getGapToShowMore(low, 116), 6);  // the fourth shows its half
}

TEST_F(ScrollViewTest, ASliderKeepsTheFinger) {
  const auto slider = std::make_shared<Slider>();
  slider->setContentSize({100, 100});
  list->getItem(0)->addChild(slider);
  slider->alignCenter();
  // The slider reaches from x 50 to 150, so 120 means 70. The 40 upwards would be enough for the
  // list to start a drag.
  drag({100, 250}, {120, 290});
  EXPECT_EQ(list->getOffset(), Vec2());
  EXPECT_EQ(slider->getValue(), 70);
}

TEST_F(ScrollViewTest, AViewAroundTakesTheDragsThatGoItsWay) {
  const auto pages = std::make_shared<PageView>();
  pages->setContentSize({200, 300});
  scene->addChild(pages);
  pages->addPage(list);
  pages->addPage(std::make_shared<Panel>());
  std::vector<std::size_t> turned;
  pages->setTurnFunction({pages.get(), [&](PageView&, std::size_t page) { turned.push_back(page); }});

  drag({100, 100}, {100, 160});
  touches().cancelled(1);
  EXPECT_GT(list->getOffset().y, 0);
  EXPECT_EQ(pages->getOffset(), Vec2());

  const Vec2 before = list->getOffset();
  engine.play(2);
  // 40 across against 5 up goes to the pages. It is only a fifth of a page, but the speed turns
  // it.
  drag({150, 100}, {110, 105});  // a flick
  touches().ended(1, {110, 105});
  engine.play(1);
  EXPECT_EQ(pages->getOffset(), Vec2(200, 0));
  EXPECT_EQ(pages->getCurrentPage(), 1);

  drag({100, 100}, {150, 100});
  engine.play(0.2);  // rests before it leaves, so the nearest page comes back
  touches().ended(1, {150, 100});
  engine.play(1);
  EXPECT_EQ(pages->getOffset(), Vec2(200, 0));
  // Coming back to page 1 is no turn, so the function hears of that page once.
  EXPECT_THAT(turned, ElementsAre(1));
  EXPECT_GE(list->getOffset().y, before.y);

  pages->setTouchEnabled(false);
  drag({50, 100}, {190, 100});
  EXPECT_EQ(pages->getOffset(), Vec2(200, 0));
}

}  // namespace
}  // namespace engine
