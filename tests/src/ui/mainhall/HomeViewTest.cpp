#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/HallCom.h"

namespace {

constexpr const char* kCastle = "farFuncPanel/landscape/dongFuPanel/panTap";

class HomeViewTest : public PlayTest, public OnScreen {
 protected:
  HomeViewTest() {
    game_.enterScene();
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->hallCom->openHomeView();
    play();
  }
};

TEST_F(HomeViewTest, ATapOpensABuildingAndADragMovesTheLandscape) {
  const auto& castle = find<engine::Widget>("HomeView", kCastle);
  const engine::Vec2 before = castle.getWorldPosition();
  const engine::Vec2 finger = castle.convertToWorld({90, 80});
  engine::touches().began(0, finger);
  engine::touches().moved({{0, {finger.x + 40, finger.y}}});
  engine::touches().ended(0, {finger.x + 40, finger.y});
  play();
  EXPECT_FALSE(isOpen("CCBuildingLevelUpView"));
  EXPECT_GT(castle.getWorldPosition().x, before.x);

  tap(castle);
  play();
  EXPECT_TRUE(isOpen("CCBuildingLevelUpView"));
}

TEST_F(HomeViewTest, AJumpLeadsPastAllScreens) {
  Game->ccBuildingCom->openMakeSoldierPanel();
  play();
  Game->ccBuildingCom->jumpToBuilding(E_BUILDING::BOOK, 10100);
  play();
  EXPECT_FALSE(isOpen("CCBuildingMakeSoldier"));
  EXPECT_TRUE(isOpen("CCBuildingTechTree"));
}

}  // namespace
