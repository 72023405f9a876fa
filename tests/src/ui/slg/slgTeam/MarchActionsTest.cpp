/*
 * Follows a team on a long march and tries what the player can do about it from the team status
 * screen: hurry it or call it back. The fixture sends the team off on the server and opens the
 * screen, and press then taps a button on the first card and confirms the question, if one is
 * asked.
 */
#include "engine/widgets/ScrollView.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr int kTeam = 1;

/// A player whose first team is on its way to the other end of the world.
class MarchActionsTest : public TapTest {
 protected:
  MarchActionsTest() {
    untilOpen("HomeView");
    server::World& world = server_->world;
    const SlgGrid castle = convertKeyToGrid(server::Castles::posOf(server_.player()));
    // Mirrors a coordinate to the far side: a castle beyond the middle gets 20, any other gets 20
    // short of the end. The mine nearest to that point is therefore a long way off, which leaves
    // time to act on the march.
    const auto across = [](int place) { return place > SlgMapGridCntHalf ? 20 : SlgMapGridCnt - 20; };
    const int mine = world.ground.findNearest(convetGridToKey(across(castle.x), across(castle.y)),
                                              [](const server::Mine&) { return true; });
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 100'000);
    server_->perform(server_.player(), 31101, Value::record({{"pos", mine}, {"team", kTeam}}));
    Game->slgCom->openSlgTeamMainView(SlgBaseCom::STATUS);
    play(0.5);
  }

  static int stateOf(int team) { return Game->slgCom->getTeamInfo(team).state; }
  /// Of the first card, whose question he answers with yes.
  void press(const char* button) {
    const auto& list = find<engine::ScrollView>("CCSlgTeamStatusUI", "scvStatus");
    tap(engine::get<Widget>(*CellWindow::of(list)->getItems()[0],
                            std::string("panCard/panButtons/") + button));
    play(0.3);
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
};

TEST_F(MarchActionsTest, AMarchIsHurried) {
  const auto isFar = [] { return Game->slgCom->getTeamInfo(kTeam).progress.nTime > 5; };  // a dash remains
  // Once no more than 5 remain nothing is pressed, so a repeated call cannot hurry a march that is
  // already short.
  const auto hurry = [this, isFar] {
    if (isFar()) press("btnSpeed");
  };
  ASSERT_TRUE(isFar());
  ask(31102, hurry, [isFar] { return !isFar(); });
}

TEST_F(MarchActionsTest, ATeamIsCalledBack) {
  const auto isOnWayHome = [] { return stateOf(kTeam) == SLG_TEAM_STATE::Back; };
  ask(
      31103, [this] { press("btnBack"); }, isOnWayHome);
}

/// The player thinks it over while the team comes to an end of its way.
TEST_F(MarchActionsTest, ALateAnswerCostsNothing) {
  const auto& list = find<engine::ScrollView>("CCSlgTeamStatusUI", "scvStatus");
  tap(engine::get<Widget>(*CellWindow::of(list)->getItems()[0], "panCard/panButtons/btnSpeed"));
  play(0.3);
  ASSERT_TRUE(isOpen("ModalDialog"));
  // The team is recalled on the server while the question is still open. The yes that follows
  // belongs to a march that no longer exists, so no 31102 may be sent.
  ASSERT_EQ(server_->world.marches.recall(server_.player(), kTeam), 0);
  play(0.3);
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_EQ(server_.requests(31102).size(), 0);
}

}  // namespace
