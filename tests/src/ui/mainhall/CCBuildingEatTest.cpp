/*
 * Tests the screen where candies are eaten against fatigue: a number chosen there has to survive a
 * change in the bag, and eating has to take effect while the screen stays open. The constructor
 * prepares bag and fatigue on the server, then opens the screen.
 */
#include "config/SystemParamConfig.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/mainhall/CCBuildingCom.h"

namespace {

using engine::Widget;

constexpr const char* kScreen = "CCBuildingPingZhang";

/// A tired player with more candies than he needs.
class CCBuildingEatTest : public PlayTest, public OnScreen {
 protected:
  CCBuildingEatTest() {
    game_.enterScene();
    const int candy = SystemParamConfig.value(113)[0].toInt<int>();
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, candy, 20}});
    // Spending FATIGUE raises what the client counts: 45 spent here becomes a getFatigue() of 45.
    server_.player().spend({{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::FATIGUE, 45}});
    play();
    Game->ccBuildingCom->openEatPanel();
    play();
  }
  static std::string fatigue() { return find<engine::Text>(kScreen, "panMain/txtFatigue").getString(); }
  static void tapLess() { tap(kScreen, "panMain/slider/pan/btnMinus"); }
};

TEST_F(CCBuildingEatTest, TheChosenNumberStaysUntilLessHelps) {
  ASSERT_EQ(Game->ccBuildingCom->getFatigue(), 45);
  tapLess();  // three of the four that would help
  const std::string chosen = fatigue();
  // Another tool enters the bag. The screen must not take this as a reason to choose its number
  // anew.
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, 10001, 1}});
  play();
  EXPECT_EQ(fatigue(), chosen);

  tap(kScreen, "panMain/btnMake");
  play(0.3);
  // Three candies take 45 down to 15, so each is worth 10. A fourth would leave 5, and a fifth
  // would be partly wasted.
  EXPECT_EQ(Game->ccBuildingCom->getFatigue(), 15);
  EXPECT_TRUE(isOpen(kScreen));
  EXPECT_TRUE(find<Widget>(kScreen, "panMain/panScene/animPanel").isVisible()) << "she eats in sight";
}

}  // namespace
