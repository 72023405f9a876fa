/*
 * Simulated fingers press widgets on a bare scene, and the tests check which callbacks run and in
 * what order. Callbacks made by note append a word to calls_, so one expected list states both the
 * number of calls and their sequence. Touches go through the engine's own dispatcher and therefore
 * must hit a panel by position. Held presses are advanced with engine_.play, which lets repeats
 * fall due at known times.
 */
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Panel.h"
#include "framework/TouchHighlight.h"
#include "support/TestEngine.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetList.h"

using engine::Vec2;
using testing::ElementsAre;

namespace {

class ClicksTest : public testing::Test {
 protected:
  ClicksTest() { engine::director().replaceScene(scene_); }

  /// A panel of 100 × 100 whose lower left corner lies at (x, 0).
  std::shared_ptr<engine::Panel> add(const std::string& name, float x) {
    auto panel = std::make_shared<engine::Panel>();
    panel->setName(name);
    // With the anchor at the origin, a panel added at 0 covers x from 0 to 100 and one added at
    // 200 covers 200 to 300. So kInA and kInB each lie in the middle of one panel, and kOutside is
    // above both.
    panel->setAnchorPoint({});
    panel->setContentSize({100, 100});
    panel->setPosition({x, 0});
    scene_->addChild(panel);
    return panel;
  }
  engine::Callback note(const std::string& what) {
    return {&owner_, [this, what] { calls_.push_back(what); }};
  }
  // No time passes between the two touches, so a tap can't reach the first repeat of a long press.
  void tap(Vec2 place) {
    engine::touches().began(1, place);
    engine::touches().ended(1, place);
  }

  // Declared first, the engine exists before the scene is built and before the constructor hands
  // that scene to the director; it is also destroyed last.
  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  engine::Object owner_;
  std::vector<std::string> calls_;
};

constexpr Vec2 kInA{50, 50};
constexpr Vec2 kInB{250, 50};
constexpr Vec2 kOutside{50, 500};

}  // namespace

TEST_F(ClicksTest, ATapClicksOnceAndSlidingOffCancels) {
  const auto a = add("a", 0);
  bindClickFunc(*a, note("click"), {.touchBegan = note("began"), .touchCancel = note("cancel")});
  // The event carries the clicked widget's name and is sent between touchBegan and the click
  // callback, as the order of the expected list shows.
  engine::events().listen("CMD_CLICK_EVENT", {&owner_, [this](const engine::Value& clicked) {
                                                calls_.push_back("event of " + clicked["name"].toText());
                                              }});
  tap(kInA);
  EXPECT_THAT(calls_, ElementsAre("began", "event of a", "click"));
  calls_.clear();
  engine::touches().began(1, kInA);
  // Leaving the panel cancels the press at the cost of its click: the later lift adds neither an
  // event nor a "click".
  engine::touches().moved({{1, kOutside}});
  engine::touches().ended(1, kOutside);
  EXPECT_THAT(calls_, ElementsAre("began", "cancel"));
}

TEST_F(ClicksTest, AHeldWidgetRepeatsUntilTheGuideShows) {
  const auto a = add("a", 0);
  bindClickFunc(*a, note("click"), {.longPress = true});
  // Returns the clicks counted since the test began, not just those of the interval it plays. The
  // three calls below therefore read the total at 0.75 s, 0.85 s and 1.45 s.
  const auto clicksAfter = [&](double seconds) {
    engine_.play(seconds);
    return calls_.size();
  };
  engine::touches().began(1, kInA);
  EXPECT_EQ(clicksAfter(0.75), 0U);
  EXPECT_EQ(clicksAfter(0.1), 1U);  // at 0.8 s
  EXPECT_EQ(clicksAfter(0.6), 3U);  // at 1.1 s and 1.4 s
  // Without this event the next repeat would be due at 1.7 s, so two more seconds would raise the
  // count above 3.
  engine::events().dispatch(GlobalEvent::on_guide_visible, true);
  EXPECT_EQ(clicksAfter(2), 3U);
  engine::touches().ended(1, kInA);
  // The guide stops the repeats but doesn't cancel the press: lifting the finger still gives one
  // click, the fourth. Playing on for two seconds also shows that nothing repeats after the lift.
  EXPECT_EQ(clicksAfter(2), 4U);
}

TEST_F(ClicksTest, AHeldWidgetStopsOnceThereIsNothingMoreToGain) {
  const auto a = add("a", 0);
  const auto click = [this, &a] {
    calls_.push_back("click");
    // Ends the press from inside its own click. The first repeat comes at 0.8 s; at one every 0.3
    // s, three seconds of holding would otherwise give eight clicks, and the lift would add
    // another.
    endPress(*a);
  };
  bindClickFunc(*a, {&owner_, click}, {.longPress = true});
  engine::touches().began(1, kInA);
  engine_.play(3);
  engine::touches().ended(1, kInA);
  EXPECT_THAT(calls_, ElementsAre("click"));
}

TEST_F(ClicksTest, OfTwoPressedWidgetsOnlyTheLastOneClicks) {
  bindClickFunc(*add("a", 0), note("a"));
  bindClickFunc(*add("b", 200), note("b"));
  engine::touches().began(1, kInA);
  // The second finger takes the press over from the first, so lifting finger 1 does nothing
  // although it never left panel a.
  engine::touches().began(2, kInB);
  engine::touches().ended(1, kInA);
  engine::touches().ended(2, kInB);
  EXPECT_THAT(calls_, ElementsAre("b"));
}

TEST_F(ClicksTest, AWidgetDisabledWhilePressedDoesNotClick) {
  const auto a = add("a", 0);
  bindClickFunc(*a, note("click"));
  engine::touches().began(1, kInA);
  // The widget was enabled when the finger went down, so its state has to be checked again at the
  // lift.
  a->setEnabled(false);
  engine::touches().ended(1, kInA);
  EXPECT_THAT(calls_, ElementsAre());
}

TEST_F(ClicksTest, AClickMayBindOrRemoveItsOwnWidget) {
  const auto a = add("a", 0);
  // Binding replaces the callback that is running at that moment, and the line after it still
  // needs the captured this. The shared pointer a keeps the panel alive once it has left the
  // scene.
  const engine::Callback click{&owner_, [&] {
                                 bindClickFunc(*a, note("other"));
                                 a->removeSelf();
                                 calls_.push_back("click");
                               }};
  bindClickFunc(*a, click, {.longPress = true});
  engine::touches().began(1, kInA);
  // Two seconds would cover several repeats of a widget that stayed. One "click" and no "other"
  // means that neither the old press nor the new binding goes on after the removal.
  engine_.play(2);
  EXPECT_THAT(calls_, ElementsAre("click"));
}

TEST_F(ClicksTest, CheckBoxesCallWhenTheyAreTicked) {
  const auto box = std::make_shared<engine::CheckBox>();
  box->setContentSize({100, 100});
  box->setPosition(kInA);
  scene_->addChild(box);
  // The tap has to do two things here: toggle the box and run the bound callback.
  bindClickFunc(*box, note("ticked"));
  tap(kInA);
  EXPECT_TRUE(box->isSelected());
  EXPECT_THAT(calls_, ElementsAre("ticked"));
}

TEST_F(ClicksTest, AListBindsMembersAndClicksAndNamesWhatIsMissing) {
  const auto a = add("a", 0);
  // The log entry expected below names the widget by this layout name, not by its own name "a".
  a->setLayoutName("mailbox");
  const auto inner = std::make_shared<engine::Panel>();
  inner->setName("inner");
  a->addChild(inner);
  std::shared_ptr<engine::Panel> found;
  std::shared_ptr<engine::CheckBox> missing;
  // A list mixes entries that fill a pointer with entries that bind a callback. A path that leads
  // nowhere doesn't stop the entries after it.
  bindWidgetList(*a, {{"inner", found}, {"inner/box", missing}, {"", note("click")}});
  EXPECT_EQ(found, inner);
  // The pointer is filled even though a has no such child, so code using the member needn't test
  // for null; the log tells of the gap.
  ASSERT_TRUE(missing);  // a stand-in
  EXPECT_TRUE(engine_.hasLogged("mailbox has no inner/box"));
  tap(kInA);
  EXPECT_THAT(calls_, ElementsAre("click"));
}

TEST_F(ClicksTest, APressedPanelBrightensWithWhatLiesInIt) {
  const auto a = add("a", 0);
  const auto inner = std::make_shared<engine::Panel>();
  const auto gray = std::make_shared<engine::Panel>();
  a->addChild(inner);
  a->addChild(gray);
  gray->setGray(true);
  // Taken before the press, as the mark of an unchanged gray look: the highlight has to leave gray
  // widgets alone both when it comes and when it goes.
  const engine::Shader* grayLook = gray->getShader();
  keepTouchHightLight(*a);
  bindClickFunc(*a, note("click"));
  engine::touches().began(1, kInA);
  EXPECT_NE(inner->getShader(), nullptr);
  EXPECT_EQ(gray->getShader(), grayLook);
  engine::touches().ended(1, kInA);
  EXPECT_EQ(inner->getShader(), nullptr);
  EXPECT_EQ(gray->getShader(), grayLook);

  engine::touches().began(1, kInA);
  // The highlight must not simply put back the shader from before the press. That was null for
  // inner, and restoring it would undo the gray set in the meantime.
  inner->setGray(true);  // while it is held, such as at the end of a count
  engine::touches().ended(1, kInA);
  EXPECT_EQ(inner->getShader(), grayLook);
}
