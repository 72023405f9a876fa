/*
 * Sends touches through the engine's dispatcher by hand and checks which phases reach the touch
 * functions of two nested panels, and how a text, a check box and a slider react. The fixture
 * hangs a small panel on one that fills the screen, and both add the phases they hear to lists of
 * their own, so a test can tell who got a touch. Where time matters, a test moves the engine's
 * clock itself. Lists go on growing until a test clears them, so an expectation covers everything
 * since the last clear.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto kBegan = TouchPhase::Began;
constexpr auto kMoved = TouchPhase::Moved;
constexpr auto kEnded = TouchPhase::Ended;
constexpr auto kCanceled = TouchPhase::Canceled;

/// A panel of 100 × 100 at (100, 100) on another that fills the screen.
class WidgetTest : public testing::Test {
 protected:
  // The scene is put in place before the panels are hung on it. As the ground starts at (0, 0),
  // the panel's position on it is also its position on the screen.
  WidgetTest() {
    director().replaceScene(scene);
    ground = add(*scene, {0, 0, 640, 1136}, groundPhases);
    panel = add(*ground, {100, 100, 100, 100}, phases);
  }

  // The function holds a reference to the list, so the list has to live as long as the widget can
  // still be touched.
  static std::shared_ptr<Panel> add(Node& parent, const Rect& place, std::vector<TouchPhase>& phases) {
    auto widget = std::make_shared<Panel>();
    widget->setPosition({place.x, place.y});
    widget->setContentSize({place.width, place.height});
    widget->setTouchEnabled(true);
    widget->setTouchFunction(
        {widget.get(), [&phases](Widget&, TouchPhase phase) { phases.push_back(phase); }});
    parent.addChild(widget);
    return widget;
  }

  static void tap(Vec2 position) {
    touches().began(1, position);
    touches().ended(1, position);
  }

  // Both lists are declared before the engine, the scene and the panels, so they are destroyed
  // after them and no widget of the fixture is left writing to a dead list.
  std::vector<TouchPhase> phases;
  std::vector<TouchPhase> groundPhases;
  TestEngine engine;
  ScenePtr scene = std::make_shared<Scene>();
  std::shared_ptr<Panel> ground;
  std::shared_ptr<Panel> panel;
};

TEST_F(WidgetTest, ReportsWhereAPressEnds) {
  tap({150, 150});
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));

  phases.clear();
  touches().began(1, {150, 150});
  // x = 250 is 50 beyond the panel's right edge at 200. The press stays with the panel and it
  // still hears the move, but an end out there counts as canceled.
  touches().moved({{1, {250, 150}}});
  EXPECT_TRUE(panel->isPressed());
  touches().ended(1, {250, 150});
  EXPECT_FALSE(panel->isPressed());
  EXPECT_THAT(phases, ElementsAre(kBegan, kMoved, kCanceled));

  phases.clear();
  touches().began(1, {150, 150});
  touches().cancelled(1);
  EXPECT_THAT(phases, ElementsAre(kBegan, kCanceled));
  EXPECT_THAT(groundPhases, IsEmpty());
}

TEST_F(WidgetTest, WhatCantBeTouchedLetsTouchesThrough) {
  // Each of these alone has to take (150, 150) away from the panel. The hole is given in the
  // panel's own coordinates: 40 to 60 there is 140 to 160 on the screen.
  const std::vector<std::function<void()>> changes{
      [&] { panel->setVisible(false); },      [&] { panel->setEnabled(false); },
      [&] { panel->setTouchEnabled(false); }, [&] { panel->setTouchHole(Rect{40, 40, 20, 20}); },
      [&] { panel->setPositionX(300); },
  };
  for (const auto& change : changes) {
    // Undoes whatever the last round changed, so that one change at a time is at work.
    panel->setVisible(true);
    panel->setEnabled(true);
    panel->setTouchEnabled(true);
    panel->setTouchHole(std::nullopt);
    panel->setPositionX(100);
    change();
    phases.clear();
    groundPhases.clear();
    tap({150, 150});
    EXPECT_THAT(phases, IsEmpty());
    EXPECT_THAT(groundPhases, ElementsAre(kBegan, kEnded));
  }
}

TEST_F(WidgetTest, AParentCanKeepTouchesFromItsChildren) {
  std::vector<TouchPhase> childPhases;
  // The child covers 150 to 250 on the screen, so (220, 220) lies on it but outside its parent,
  // which ends at 200. Without clipping that is enough to touch it.
  const auto child = add(*panel, {50, 50, 100, 100}, childPhases);
  tap({220, 220});
  EXPECT_THAT(childPhases, ElementsAre(kBegan, kEnded));

  panel->setClipping(true);
  tap({220, 220});
  // (180, 180) is inside the parent too, so it isn't clipping that keeps this tap away but the
  // disabled parent.
  panel->setEnabled(false);
  tap({180, 180});
  EXPECT_THAT(childPhases, ElementsAre(kBegan, kEnded));
}

TEST_F(WidgetTest, AMarginMakesSmallThingsEasierToTouch) {
  // Widens the panel to 90 to 210 across and leaves its height alone: x = 205 hits, y = 205
  // misses. Hence one tap is heard, not two.
  panel->setTouchMargin({10, 0});
  tap({205, 150});
  tap({150, 205});
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));
}

TEST_F(WidgetTest, WithoutSwallowingBothAreTouched) {
  panel->setSwallowTouches(false);
  tap({150, 150});
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));
  EXPECT_THAT(groundPhases, ElementsAre(kBegan, kEnded));
}

TEST_F(WidgetTest, ASecondFingerChangesNothing) {
  touches().began(1, {150, 150});
  tap({0, 0});  // the same finger again: the system lost its end
  touches().began(1, {150, 150});
  phases.clear();
  groundPhases.clear();
  // The second finger lands on the pressed panel. It must neither end the first one's press nor
  // fall through to the ground.
  touches().began(2, {160, 160});
  touches().ended(2, {160, 160});
  EXPECT_TRUE(panel->isPressed());
  touches().ended(1, {150, 150});
  EXPECT_THAT(phases, ElementsAre(kEnded));
  EXPECT_THAT(groundPhases, IsEmpty());
}

TEST_F(WidgetTest, APressIsLostWhenTheWidgetGoes) {
  // Removing the ground has to come last, as the loop below makes it visible again but doesn't put
  // it back.
  const std::vector<std::function<void()>> changes{
      [&] { ground->setVisible(false); },
      [&] { panel->setTouchEnabled(false); },
      [&] { ground->removeSelf(); },
  };
  for (const auto& change : changes) {
    ground->setVisible(true);
    panel->setTouchEnabled(true);
    phases.clear();
    touches().began(1, {150, 150});
    change();
    // The end arrives when the press is already lost, and must not add a second phase to the
    // canceled one.
    touches().ended(1, {150, 150});
    EXPECT_THAT(phases, ElementsAre(kBegan, kCanceled));
    EXPECT_FALSE(panel->isPressed());
  }
}

TEST_F(WidgetTest, WhoGoesOnTappingHasntSeenTheWindowThatOpened) {
  // Hangs the panel on the scene itself, above the ground, and announces it. Phases are cleared
  // last, so a cancel caused by the removal doesn't count.
  const auto open = [&] {
    panel->removeSelf();
    scene->addChild(panel);
    touches().onChange(*panel);
    phases.clear();
  };
  panel->removeSelf();
  tap({150, 150});
  engine.clock().advance(1);  // the answer was late
  open();
  // These taps come 0.2 s apart and 5 beside the one before the window. Even the last, 0.8 s after
  // the opening, is still taken for part of the old tapping; a pause of 0.6 s ends that.
  for (int i = 0; i < 4; ++i) {
    engine.clock().advance(0.2);
    tap({155, 150});
  }
  EXPECT_THAT(phases, IsEmpty());
  engine.clock().advance(0.6);
  tap({155, 150});
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));

  open();
  for (int i = 0; i < 2; ++i) {  // whoever takes his time between taps has seen it after the first
    engine.clock().advance(0.45);
    tap({155, 150});
  }
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));

  groundPhases.clear();
  // A window that closes counts as a change as well: 0.4 s later a tap at the old place must not
  // reach what lay beneath it.
  touches().onChange(*panel);  // it closes at once
  panel->removeSelf();
  engine.clock().advance(0.4);
  tap({155, 150});
  EXPECT_THAT(groundPhases, IsEmpty());

  open();
  // 40 beside the last tap at x = 155 is far enough to be meant for the window, so no time has to
  // pass.
  tap({195, 150});  // whoever knows the window taps where he wants to
  EXPECT_THAT(phases, ElementsAre(kBegan, kEnded));

  panel->removeSelf();
  engine.clock().advance(1);
  groundPhases.clear();
  // This press begins on the ground while the panel is away. When the window opens over the
  // finger, the ground gets a cancel in place of the end.
  touches().began(1, {195, 150});
  open();
  touches().ended(1, {195, 150});
  EXPECT_THAT(groundPhases, ElementsAre(kBegan, kCanceled));

  engine.clock().advance(1);
  groundPhases.clear();
  tap({300, 300});
  touches().onChange(*panel);  // beside the finger
  tap({300, 300});
  EXPECT_THAT(groundPhases, ElementsAre(kBegan, kEnded, kBegan, kEnded));
}

TEST_F(WidgetTest, AWidgetMayGoInsideItsOwnFunction) {
  // Gives up the scene's and the fixture's hold on the widget and runs a frame, all while the
  // dispatcher is still calling its function.
  panel->setTouchFunction({panel.get(), [this](Widget& widget, TouchPhase) {
                             widget.removeSelf();
                             panel.reset();
                             engine.frame();
                           }});
  tap({150, 150});
  tap({150, 150});
  // Only the second tap is here. The end of the first one belongs to the panel that went and isn't
  // handed on to the ground.
  EXPECT_THAT(groundPhases, ElementsAre(kBegan, kEnded));
}

TEST_F(WidgetTest, ATextThatIsTooWideIsShownSmaller) {
  Text text;
  text.setString("12");
  const Size own = text.getContentSize();
  text.setMaxWidth(2 * own.width);
  EXPECT_EQ(text.getContentSize(), own);
  // Five digits are 2.5 times as wide as two. To fit into twice the width they shrink by 2 / 2.5 =
  // 4/5, and the height with them.
  text.setString("12121");
  EXPECT_FLOAT_EQ(text.getContentWidth(), 2 * own.width);
  EXPECT_FLOAT_EQ(text.getContentHeight(), own.height * 4 / 5);
  text.setString("12121212");  // would be too small to read
  EXPECT_LE(text.getContentWidth(), 2 * own.width);
  EXPECT_FLOAT_EQ(text.getContentHeight(), own.height * 3 / 4);
  // A short text gets its full size back, so the scale is worked out from the new string and not
  // from the last one.
  text.setString("12");
  EXPECT_EQ(text.getContentSize(), own);
}

TEST_F(WidgetTest, ACheckBoxChangesWithATapInside) {
  const auto box = std::make_shared<CheckBox>();
  box->setContentSize({40, 40});
  box->setPosition({300, 300});
  scene->addChild(box);
  std::vector<bool> told;
  box->setSelectFunction({box.get(), [&](CheckBox&, bool selected) { told.push_back(selected); }});
  tap({300, 300});
  // Pressed on the box but released 100 beside it, which changes nothing and tells nothing. Nor is
  // the function told of setSelected below, so two calls remain.
  touches().began(1, {300, 300});
  touches().ended(1, {400, 300});
  EXPECT_TRUE(box->isSelected());
  tap({300, 300});
  box->setSelected(true);
  EXPECT_THAT(told, ElementsAre(true, false));
}

TEST_F(WidgetTest, ASliderStandsOnWholeValues) {
  const auto slider = std::make_shared<Slider>();
  slider->setContentSize({200, 10});
  slider->setPosition({320, 500});
  scene->addChild(slider);
  slider->setMaxValue(4);
  slider->setValue(9);
  EXPECT_EQ(slider->getValue(), 4);

  std::vector<int> values;
  slider->setSlideFunction({slider.get(), [&](Slider& slid) { values.push_back(slid.getValue()); }});
  // The slider lies around its position, from 220 to 420. 275 is 55 / 200 of the way, times 4 is
  // 1.1, so it stands on 1. 280 gives 1.2, the same value, and isn't told again. Beyond the end it
  // stops at 4, and the height of the finger no longer matters once it is pressed.
  touches().began(1, {275, 500});
  touches().moved({{1, {280, 700}}});
  touches().moved({{1, {900, 700}}});
  touches().ended(1, {900, 700});
  EXPECT_THAT(values, ElementsAre(1, 4));
  // A lower maximum pulls the value down with it.
  slider->setMaxValue(0);
  EXPECT_EQ(slider->getValue(), 0);
}

}  // namespace
}  // namespace engine
