/*
 * Moves the player's castle by tapping a free tile, choosing to move in the menu that appears and
 * agreeing to the question. The constructor opens the map, hands out gold and picks the free tile,
 * which tapTile() then brings to the middle of the screen. The tests compare the position the
 * client shows with that tile, before and after the server's answer.
 */
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

constexpr int kMove = 31112;

class MoveCastleMenuTest : public TapTest {
 protected:
  static constexpr const char* kMap = "CCslgMapUI";

  MoveCastleMenuTest() {
    skipTales();
    play(3);
    Game->slgMapCom->openSlgMap();
    until([] { return Game->slgMapCom->isInSlgMap() && !isOpen("CCTranSceneView"); }, kMap);
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    // The server picks the tile, since it knows what stands where. It is kept as a key and turned
    // into a grid position where needed.
    free_ = server_->world.ground.findFree(convertKeyToGrid(Game->slgCom->getSelfPos()), 8);
  }
  /// On the middle of the screen, where a jump has brought the tile.
  void tapTile() {
    const SlgGrid tile = convertKeyToGrid(free_);
    Game->slgMapCom->jumpToSlgMapPos(tile.x, tile.y);
    play();
    // 320 and 568 are half of 640 and 1136. Beginning and ending at the same point makes the touch
    // a tap and not a drag of the map.
    const engine::Vec2 middle{320, 568 + static_cast<float>(TANS_SLG_GRID_HEI)};
    engine::touches().began(0, middle);
    engine::touches().ended(0, middle);
    play(0.5);
  }
  // The menu has to be open, so tapTile() or another tap on a free tile comes first.
  void agree() {
    clickOn(kMap, "panMapObject/panContent/panGirdMenu/panMenu/btnMove");
    clickOn("ModalDialog", "panel/btn2");
  }

  int free_ = 0;
};

TEST_F(MoveCastleMenuTest, TheCastleGoesToTheTappedTileOnceTheServerAgrees) {
  const int before = Game->slgCom->getSelfPos();
  const auto gold = [this] { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD); };
  tapTile();
  server_->behaviours[kMove] = {.error = 1};
  agree();
  EXPECT_EQ(Game->slgCom->getSelfPos(), before);
  // The answer now comes after 1.5 seconds, which the play(2) below outlasts. The tile is tapped
  // again because the first attempt is over.
  server_->behaviours[kMove] = {.delay = 1.5};
  tapTile();
  agree();
  play(2);
  EXPECT_EQ(Game->slgCom->getSelfPos(), free_);
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), convertKeyToGrid(free_));
  EXPECT_FALSE(find<engine::Widget>(kMap, "panMapObject/panContent/panClick").isVisible()) << "no finger";
  // One move costs 200. Had the refused attempt been paid as well, 600 would be left.
  EXPECT_EQ(gold(), 800);
}

/// Below the HUD's buttons he couldn't tap it.
TEST_F(MoveCastleMenuTest, TheOfferStaysClearOfTheHud) {
  const auto& teams = find<engine::Widget>("HudView", "panSlgTeam/team1/imgbg2");
  // The right edge of the team button in world coordinates; the menu's button has to start beyond
  // it.
  const float edge = teams.convertToWorld({teams.getContentWidth(), 0}).x;
  const auto isBare = [this](engine::Vec2 point) {
    const auto standsAt = [this](engine::Vec2 where) {
      return !server_->world.ground.isFree(Game->slgMapCom->findGrid(where));
    };
    // The tile under the point and the one 45 lower must both be free, or the tap could meet
    // something standing there and open another menu.
    return !standsAt(point) && !standsAt(point - engine::Vec2{0, 45});
  };
  // Starts 30 to the left of the edge, where a menu placed right at the tap would lie under the
  // HUD, and climbs until the ground is bare.
  engine::Vec2 point{edge - 30, 400};
  while (!isBare(point)) ++point.y;
  engine::touches().began(0, point);
  engine::touches().ended(0, point);
  play(0.5);
  const auto& button = find<engine::Widget>(kMap, "panMapObject/panContent/panGirdMenu/panMenu/btnMove");
  EXPECT_GT(button.convertToWorld({0, 0}).x, edge);
  // Being clear of the HUD by position isn't enough; the tap has to get through and raise the
  // question.
  tap(button);
  play(0.5);
  EXPECT_TRUE(isOpen("ModalDialog"));
}

TEST_F(MoveCastleMenuTest, WhoCantPayLearnsWhereToGetGold) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 0);
  // The diamonds go too, so that he has nothing else to pay with.
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, 0);
  play();
  tapTile();
  agree();
  play();
  // He can still agree to the question, but the client must notice the lack itself and send no
  // request to move.
  EXPECT_TRUE(server_.requests(kMove).empty());
}

}  // namespace
