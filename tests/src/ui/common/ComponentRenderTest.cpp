/*
 * Renders number pickers and progress bars into real layouts and checks what the player would see.
 * The picker is worked by touches on its buttons and slider, and last holds the number it reported
 * most recently. The bar is simply rendered again for each case and read back.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "support/TestGame.h"
#include "ui/common/ComponentRender.h"

namespace {

using engine::get;
using engine::Widget;

class ComponentRenderTest : public testing::Test, public engine::Object {
 protected:
  std::shared_ptr<Widget> show(const std::string& layout) {
    const auto scene = std::make_shared<engine::Scene>();
    const auto panel = engine::layouts().load(layout);
    scene->addChild(panel);
    engine::director().replaceScene(scene);
    return panel;
  }
  /// Holds a finger on a button.
  void press(const Widget& button, double seconds) {
    engine::touches().began(1, button.getWorldPosition());
    game_.engine.play(seconds);
    engine::touches().ended(1, button.getWorldPosition());
  }

  TestGame game_;
  ComponentRender render_;
};

TEST_F(ComponentRenderTest, ANumberStaysWithinItsLimits) {
  const auto panel = show("ui/common/countPicker.csb");
  auto& slider = get<engine::Slider>(*panel, "pan/slider");
  auto& add = get<Widget>(*panel, "pan/btnAdd");
  auto& minus = get<Widget>(*panel, "pan/btnMinus");
  int last = 0;
  // Starting at the maximum, the picker reports its number at once, before any touch, and disables
  // the button that would lead beyond the limit.
  auto& picker = render_.renderSlider(*panel, {.nNum = 5, .minNum = 2, .maxNum = 5},
                                      {this, [&](int number) { last = number; }});
  EXPECT_EQ(last, 5);
  EXPECT_FALSE(add.isEnabled());
  EXPECT_TRUE(minus.isEnabled());

  press(minus, 0.1);
  EXPECT_EQ(last, 4) << "a tap is one step";
  // The wanted 0 lies below the minimum, so it is raised to 1 and reported as such. The same
  // picker takes on new limits without being rendered again.
  picker.initWithNum({.nNum = 0, .minNum = 1, .maxNum = 200});
  EXPECT_EQ(last, 1);
  // From 1 to about 32 within 1.5 s: the run begins after the first second, so nearly all of these
  // steps fall in the last half second.
  press(add, 1.5);
  EXPECT_NEAR(last, 32, 2) << "it runs once the button has been held for a second";
  // The extra second shows that the run stops with the lift and that the last report matches the
  // picker's own number.
  game_.engine.play(1);
  EXPECT_EQ(last, picker.getNum());
  EXPECT_NEAR(last, 32, 2);

  // Half a width left of the middle is the slider's left end, which stands for the minimum, here
  // 1.
  const engine::Vec2 start = slider.getWorldPosition() - engine::Vec2{slider.getContentWidth() / 2, 0};
  engine::touches().began(1, start);
  engine::touches().ended(1, start);
  EXPECT_EQ(last, 1);
  EXPECT_EQ(slider.getValue(), 1);
}

TEST_F(ComponentRenderTest, ProgressShowsWholePercents) {
  const auto panel = show("ui/common/progressBar.csb");
  const auto& bar = get<engine::LoadingBar>(*panel, "pan/loadingBar");
  const auto& words = get<engine::Text>(*panel, "pan/labDes");
  struct Case {
    Progress progress;
    float percent;
    const char* words;
  };
  // In double arithmetic 0.29 * 100 comes out just under 29, and cutting that off would show 28. A
  // maximum of 0 must give an empty bar instead of a division by zero.
  for (const auto& [progress, percent, text] :
       std::vector<Case>{{{29, 100}, 29, "29/100"}, {{3, 0}, 0, "3/0"}, {{3, 10, ""}, 30, ""}}) {
    render_.renderLoadingBar(*panel, progress);
    EXPECT_EQ(bar.getPercent(), percent) << text;
    EXPECT_EQ(words.getString(), text);
  }
}

}  // namespace
