/*
 * Works the team page with a finger and checks the result in the client's deploy data and in the
 * requests the server received. The fixture writes two teams of two on the server, has the client
 * request everything the page draws on, and calls onDataReady once the answers are in. Tests open
 * the page themselves, find rows by index, where row 0 is team 1, and use drag to carry a
 * companion from one place to another.
 */
#include <algorithm>
#include <vector>

#include "data/GameSystemCom.h"
#include "engine/widgets/ScrollView.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/Lineups.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/DeployType.h"
#include "types/SlgType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Vec2;
using engine::Widget;
using ::testing::ElementsAre;
using ::testing::SizeIs;
using Members = std::array<int, 5>;

constexpr const char* kPage = "CCSlgTeamEditUI";
constexpr const char* kPicker = "CCSlgTeamSelectUI";

/// A player with two companions in each of two teams.
class TeamScreensTest : public PlayTest, public OnScreen {
 protected:
  TeamScreensTest() {
    game_.enterScene();
    server::Player& player = server_.player();
    for (const AttendantData* companion : server::strongestCompanions(player, 4)) {
      companions_.push_back(companion->tid);
    }
    auto& troops = player.of<server::Lineups>().troops;
    // The troops must be written before the requests below, as the client learns of them from the
    // answers.
    troops[1].companions = {companions_[0], companions_[1]};
    troops[2].companions = {companions_[2], companions_[3]};
    Game->gameSystemCom->reqSystemOpen();
    Game->attendantCom->reqAttendantsList();
    Game->talismanCom->reqToGetTalismanList();
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->slgCom->reqMyMapInfo();
    for (int team = 1; team <= 5; ++team) Game->deployCom->reqSLGDeployTroopsData(team);
    play(2);
    Game->slgCom->onDataReady();
  }

  static Widget& row(std::size_t index, const std::string& path) {
    const auto& list = find<engine::ScrollView>(kPage, "scvTeams");
    return engine::get<Widget>(*CellWindow::of(list)->getItems()[index], "panRow/" + path);
  }
  static Vec2 middleOf(const Widget& widget) {
    const engine::Size size = widget.getContentSize();
    return widget.convertToWorld({size.width / 2, size.height / 2});
  }
  void drag(const Widget& from, const Widget& to) {
    // Both points are worked out before the touch begins, because the rows are drawn anew during
    // the drag and the widgets passed in may be gone by then. The drag itself is already under way
    // at that moment and has to outlive its row.
    const Vec2 start = middleOf(from);
    const Vec2 end = middleOf(to);
    engine::touches().began(0, start);
    play(0.2);
    engine::touches().moved({{0, start + Vec2{0, 20}}});
    Game->slgCom->reqMyMapInfo();  // rows are drawn anew meanwhile
    play(0.2);
    engine::touches().moved({{0, end}});
    play();
    engine::touches().ended(0, end);
    play(0.5);
  }
  static const Members& team(int id) { return Game->deployDB->getDeploySLGList(id).pos; }

  std::vector<int> companions_;
};

TEST_F(TeamScreensTest, CompanionsGoFromTeamToTeamByAFinger) {
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  // Place 5 is aimed at, but team 2 has two members, so the companion lands on place 3. An empty
  // place is 0, and the gap he leaves in team 1 is closed.
  drag(row(0, "position1"), row(1, "position5"));
  EXPECT_THAT(team(1), ElementsAre(companions_[1], 0, 0, 0, 0)) << "the others move up";
  EXPECT_THAT(team(2), ElementsAre(companions_[2], companions_[3], companions_[0], 0, 0));
  drag(row(1, "position1"), row(1, "position2"));
  EXPECT_THAT(team(2), ElementsAre(companions_[3], companions_[2], companions_[0], 0, 0));
}

/// A finger beside the list may lie on a row that has scrolled out of it.
TEST_F(TeamScreensTest, WhoIsDroppedBesideTheListStaysInHisTeam) {
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  auto& list = find<engine::ScrollView>(kPage, "scvTeams");
  // Moves the list by 0.8 of a row, so that place 5 of row 0 still has a position but lies outside
  // the visible list. The ASSERT makes sure of this before anything is dropped there.
  list.jumpTo(list.getOffset() + Vec2{0, row(0, "").getContentHeight() * 0.8F});
  play();
  ASSERT_FALSE(list.contains(middleOf(row(0, "position5"))));
  drag(row(1, "position1"), row(0, "position5"));
  EXPECT_THAT(server_.requests(18021), SizeIs(0));
}

/// The server only hears of places: a second move would take whoever has moved up.
TEST_F(TeamScreensTest, ASecondMoveWaitsForTheFirst) {
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  server_->behaviours[18021] = {.delay = 1.5};
  // The second drag ends about 0.9 seconds after the first (0.5 + 0.2 + 0.2), well within the
  // delay of 1.5, so the first move is still unanswered. Sent now, the same places would later
  // mean companions_[1].
  drag(row(0, "position1"), row(1, "position5"));
  drag(row(0, "position1"), row(1, "position5"));
  play(2);
  EXPECT_THAT(server_.requests(18021), SizeIs(1));
  EXPECT_THAT(team(1), ElementsAre(companions_[1], 0, 0, 0, 0));
}

TEST_F(TeamScreensTest, SoldiersComeFromTheCity) {
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  const std::int64_t held = Game->ccBuildingCom->getSoldierNum();
  const std::int64_t before = Game->slgCom->getTeamInfo(1).soldier_num;
  tap(row(0, "panButtons/btnAddSoldiers"));
  play(0.5);
  const SlgTeam& team = Game->slgCom->getTeamInfo(1);
  EXPECT_GT(team.soldier_num, before);
  // Soldiers are moved, not made: what the team gains must be what the city loses.
  EXPECT_EQ(held - Game->ccBuildingCom->getSoldierNum(), team.soldier_num - before);
}

TEST_F(TeamScreensTest, NobodySetsOutTired) {
  int chosen = 0;
  const auto choose = [&](int target) {
    // Reset on each call, so that a team chosen earlier cannot pass for the present answer.
    chosen = 0;
    const auto confirm = [&chosen](int team) {
      chosen = team;
      return true;
    };
    Game->slgCom->openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Atk, {this, confirm}, target);
    play(0.5);
    tap(row(1, "panButtons/btnBattle"));
    play(0.5);
  };
  choose(0);
  EXPECT_EQ(chosen, 2);
  EXPECT_FALSE(isOpen(kPicker));

  server::Player& player = server_.player();
  // One tired member is enough to hold back team 2. Recovery counts from now, so no spirit has
  // come back by the time the team is chosen, and updateCompanion tells the client.
  AttendantData& tired = *server::findCompanion(player, companions_[3]);
  tired.spirit = 0;
  tired.spirit_last_recover = server_->now();
  server::updateCompanion(player, tired);
  play();
  choose(0);
  EXPECT_EQ(chosen, 0) << "he is asked to feed the companion first";
  ASSERT_TRUE(isOpen("ModalDialog"));
  tap("ModalDialog", "panel/btn1");
  Game->uiManager->closeAllView();
  play(0.5);
  choose(SLG_UNIT_TYPE::Cave);
  EXPECT_EQ(chosen, 2) << "caves cost no stamina";
}

TEST_F(TeamScreensTest, NewcomersSeeWhatComesNext) {
  becomeNewcomer();
  skipTales();
  play(2);
  // The player's state has changed since the constructor ran, so the client has to work out its
  // teams again before the page is opened.
  Game->slgCom->onDataReady();
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  const auto& list = find<engine::ScrollView>(kPage, "scvTeams");
  EXPECT_THAT(CellWindow::of(list)->getItems(), SizeIs(3)) << "his own, the next one and the defence";
  tap(row(1, "btnGo"));
  play(0.5);
  EXPECT_TRUE(isOpen("CCBuildingTechTree")) << "a technology unlocks it";
}

}  // namespace
