/*
 * Checks helpers that turn plain sliders and bars into amount controls: a stepper, a progress
 * display and marks along a bar. The fixture puts a slider and a bar into the running scene,
 * because taps travel through the touch dispatcher and must find their widgets there. A test adds
 * the named children a helper works on, runs the helper, and reads back values, texts and the
 * calls it received.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "framework/RewardMarks.h"
#include "framework/Stepper.h"
#include "support/TestEngine.h"
#include "ui/common/WidgetEffects.h"

using engine::Text;
using engine::Widget;

namespace {

/// Sliders that choose amounts, and bars that show them.
class AmountsTest : public testing::Test {
 protected:
  AmountsTest() {
    engine::director().replaceScene(scene_);
    scene_->addChild(slider_);
    scene_->addChild(bar_);
    // The casts give both elements one type; a braced list of two different pointer types would
    // not compile here.
    for (Widget* node : {static_cast<Widget*>(slider_.get()), static_cast<Widget*>(bar_.get())}) {
      node->setContentSize({200, 20});
      node->setPosition({320, 500});
    }
  }
  // The returned reference outlives the local pointer because the parent shares ownership of the
  // child.
  template <class T>
  T& add(engine::Node& parent, const std::string& name) {
    const auto child = std::make_shared<T>();
    child->setName(name);
    parent.addChild(child);
    return *child;
  }
  static void tap(const Widget& widget) {
    engine::touches().began(1, widget.getWorldPosition());
    engine::touches().ended(1, widget.getWorldPosition());
  }

  // Declared first, so the engine exists before the scene and widgets are made and goes after
  // them.
  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::Slider> slider_ = std::make_shared<engine::Slider>();
  std::shared_ptr<engine::LoadingBar> bar_ = std::make_shared<engine::LoadingBar>();
  engine::Object owner_;
};

TEST_F(AmountsTest, AStepperTakesAndAddsSteps) {
  Text& text = add<Text>(*slider_, "txt");
  auto& less = add<engine::Button>(*slider_, "btnL");
  auto& more = add<engine::Button>(*slider_, "btnR");
  less.setContentSize({40, 40});
  more.setContentSize({40, 40});
  // Both buttons lie outside the slider's own width of 0 to 200, and taps must still reach them.
  less.setPosition({-50, 10});
  more.setPosition({250, 10});
  std::vector<int> told;
  Stepper* stepper = nullptr;
  stepper = &Stepper::decorate(
      *slider_,
      {.max = 10, .step = 3, .origin = 10, .callback = {&owner_, [&](engine::Slider&) {
                                                          // The first call comes from within decorate, while
                                                          // stepper is still null; -1 records it.
                                                          told.push_back(stepper ? stepper->getCurValue()
                                                                                 : -1);
                                                        }}});
  // Values are whole steps, so 10 becomes 4 * 3 = 12, even though that is above max.
  EXPECT_EQ(stepper->getCurValue(), 12);
  EXPECT_EQ(text.getString(), "12");
  EXPECT_FALSE(more.isEnabled());
  tap(less);
  tap(less);
  EXPECT_EQ(stepper->getCurValue(), 6);
  EXPECT_EQ(stepper->getPreValue(), 9);
  EXPECT_TRUE(more.isEnabled());
  tap(more);
  EXPECT_EQ(told, (std::vector<int>{-1, 9, 6, 9}));
  // At the lower end no step is left to take, so getStep(false) gives 0 instead of 3.
  stepper->setValue(0);
  EXPECT_FALSE(less.isEnabled());
  EXPECT_EQ(stepper->getStep(false), 0);
}

TEST_F(AmountsTest, ABarShowsItsAmountInTextAndRow) {
  Text& text = add<Text>(*bar_, "txt");
  auto& group = add<Widget>(*bar_, "group");
  Text& current = add<Text>(group, "child1");
  Text& total = add<Text>(group, "child2");
  // 12 of 10 fills the bar to 100 percent; the text keeps the 12, while the row is held at 10.
  setProgress(*bar_, 12, 10, false);
  EXPECT_EQ(bar_->getPercent(), 100);
  EXPECT_EQ(text.getString(), "12/10");
  EXPECT_EQ(current.getString() + total.getString(), "10/10");
  // A total of 0 must give an empty bar, not a division by zero.
  setProgress(*bar_, 3, 0);
  EXPECT_EQ(bar_->getPercent(), 0);
}

TEST_F(AmountsTest, MarksKnowWhetherTheBarHasReachedThem) {
  std::string taps;
  const auto note = [&](const char* what) {
    // Copies what, whose parameter ends when note returns, but refers to taps, which lives as long
    // as the test.
    return RewardMarks::MarkFunction{&owner_, [&taps, what](Widget&) { taps += what; }};
  };
  auto& marks = RewardMarks::decorate(*bar_, nullptr, note("reached "), note("before "));
  // With nullptr given to decorate and no widget passed here, there is nothing to place, so the
  // result is null.
  EXPECT_EQ(marks.addRewardItem(0.5F), nullptr);
  const auto mark = std::make_shared<Widget>();
  mark->setContentSize({30, 30});
  marks.addRewardItem(0.5F, mark);
  // The mark stands at 0.5, so 49 of 100 is just short of it and 50 of 100 already counts as
  // reached.
  for (const int percent : {49, 50}) {
    setProgress(*bar_, percent, 100);
    tap(*mark);
  }
  EXPECT_EQ(taps, "before reached ");
  marks.removeAllRewards();
  EXPECT_EQ(marks.getRewardItemNum(), 0);
  // The mark itself is still alive through the test's pointer; it has only left the bar.
  EXPECT_EQ(mark->getParent(), nullptr);
}

}  // namespace
