/*
 * Walks the marks of travel, bubble gum, the towers and the mountain, and then tests marks in the
 * home city with ordinary test cases. A walk sets amounts or server records so that the wanted
 * reason for a mark holds, plays so that the client learns of it, and uses the reason up on the
 * screens. CityMarkTest has no walk to count for it, so it reads the marks from the shown widgets
 * themselves: a sign's text, a card's dot, or a search for dots in a whole screen. Where a test
 * changes server data directly, the client has to request it before a mark can follow.
 */
#include "BuildSettings.h"
#include "config/ExpAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/EventRecords.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "support/MarkWalk.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/bow/BowCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/mainhall/CCBuilding.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/HallCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/travel/TravelDB.h"
#include "util/component/CellWindow.h"

// Marks of what is climbed, travelled and blown up.
namespace {

using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

// --- the travel board ---

void enterBoard(MarkTest& he) {
  // The entry may lead to the level screen first or straight to the board; either way the function
  // returns with TravelUI open and settled.
  he.enter();
  he.until([] { return MarkTest::isOpen("TravelLevelUI") || MarkTest::isOpen("TravelUI"); }, "the board");
  if (MarkTest::isOpen("TravelLevelUI")) he.clickOn("TravelLevelUI", "panMain/btnGo");
  he.untilOpen("TravelUI");
  he.play(1);
}

// Call it only after a move has been made, since it waits for the event that the move brings. The
// event lies over the board and has to be closed first.
void leaveBoard(MarkTest& he) {
  he.untilOpen("TravelEventUI");
  he.clickOn("TravelEventUI", "panMain/btnClose");
  he.play(0.5);
  he.clickOn("TravelUI", "panMain/btnClose");
}

// The halves rest on different reasons: first 20 of VIT and no dice, then only 19 but one die.
const MarkWalk travel(E_SYSTEM_TYPE::TRAVEL, [](MarkTest& he) {
  constexpr int kFew = 19;
  Build.TRAVEL_DB_CLOSED = false;
  he.setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, kFew + 1);
  he.setAmount(TOOL, TravelDB::kDice, 0);
  he.play();
  enterBoard(he);
  he.clickOn("TravelUI", "panMain/panBottom/panDice/imgDice");
  leaveBoard(he);

  he.setAmount(RECOVER, E_ROLE_RECOVER_ATTR::VIT, kFew);
  he.setAmount(TOOL, TravelDB::kDice, 1);
  he.play();
  enterBoard(he);
  // This time the move goes to a city picked on the map instead of through the dice button.
  he.clickOn("TravelUI", "panMain/scv/imgMap/panCity/Pan_01");
  he.clickOn("travelDescUI", "panMain/btnGo");
  leaveBoard(he);
});

// --- bubble gum ---

const MarkWalk bubbleGum(E_SYSTEM_TYPE::POMELI_BUBBLE, [](MarkTest& he) {
  // A condition that also acts: each time until asks, it taps once more and then tells whether the
  // settlement has opened. The number of blows therefore needn't be known.
  const auto blowUp = [&he] {
    he.tap("BubbleView", "panOp/panStart/btnBlow");
    return MarkTest::isOpen("BubbleSettle");
  };
  // The gum's row in the selection, which counts along with the loop: 21006 is expected in row 0,
  // 21007 in row 1 and 21008 in row 2.
  std::size_t kind = 0;
  for (const int gum : {21006, 21007, 21008}) {
    // A single piece, so that the round below uses up what caused the mark before the next gum is
    // given.
    he.setAmount(TOOL, gum, 1);
    he.play();
    he.enter();
    he.clickOn("BubbleView", "panOp/panStop/btnSelect");
    he.tap(he.row("BubbleSelect", "panMain/lv", kind++, "panSel/btnSel"));
    he.play(0.5);
    he.until(blowUp, "the last blow");
    he.clickOn("BubbleSettle", "panel/btn");
    he.play(1);
    he.closeNews();
  }
});

// --- towers ---

const MarkWalk ghostTower(E_SYSTEM_TYPE::GHOST_DUP, [](MarkTest& he) {
  // One attempt only, which the run below spends.
  he.setAmount(RECOVER, E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES, 1);
  he.play();
  he.enter();
  he.clickOn("GhostDupUI", "panFoot/btnGo");
  he.confirm();
  he.untilOpen("GhostGetAttendantUI");
  he.clickOn("GhostGetAttendantUI", "panMain");
  he.clickOn("GhostDupDetailUI", "panFoot/btnPause");

  // Writes the floor into the server's record instead of fighting for it. The client knows nothing
  // of this until the request in the next line is answered.
  he.player().of<server::EventRecords>().ghostFloor = 5;
  Game->ghostDupCom->reqToGetGhostDupData();
  he.play();
  he.enter();
  he.clickOn("GhostDupDetailUI", "panWays/btnAward");
  he.tap(he.row("GhostFirstPassAwardUI", "panMain/lv", 0, "btnGet"));
  he.play(0.5);
});

/// Sweeps need a floor that has been beaten.
void climbAndSweep(MarkTest& he, const char* tower, const char* sweeping) {
  // Enough power to win the one fight that the sweep depends on.
  he.setPower(1e8);
  he.setAmount(TOOL, kSweepTicket, 3);
  he.play();
  he.enter();
  he.clickOn(tower, "panMain/panDetail/panBtn/btnGo");
  he.fightOut();
  // The detail panel is hidden during the fight, so its return shows that the tower's screen can
  // be tapped again.
  he.until([&] { return he.find<Widget>(tower, "panMain/panDetail").isVisible(); }, "the next floor");
  he.clickOn(tower, "panMain/panDetail/panBtn/btnSweep");
  he.clickOn(sweeping, "panMain/panFoot/panBtn/btnMany");
  // One tap starts a series of sweeps, so the walk's own count tells when the tickets are spent.
  he.until([&] { return he.waiting() == 0; }, "the last sweep");
}

// Both towers use the same widget paths, which is why the names of their screens are all that
// climbAndSweep needs.
const MarkWalk ancientTower(E_SYSTEM_TYPE::MONSTER_DUP,
                            [](MarkTest& he) { climbAndSweep(he, "MonsterDupUI", "MonsterDupWipeOutUI"); });
const MarkWalk treasureCaves(E_SYSTEM_TYPE::MONSTER_II_DUP, [](MarkTest& he) {
  climbAndSweep(he, "MonsterIIDupUI", "MonsterIIDupWipeOutUI");
});

// --- the Lingshan ---

constexpr const char* kMountain = "CCLingShanUI";

// Goes through the building in the home view and the third card of the list behind it, and returns
// once the mountain's screen is open.
void enterMountain(MarkTest& he) {
  he.enter();
  he.tap(Game->hallCom->getHomeView()->getBuilding(E_BUILDING::DOUFATAI)->getContener());
  he.play(0.5);
  he.clickOn("BowListUI", "panMain/card3");
  he.untilOpen(kMountain);
}

const MarkWalk lingShan(E_SYSTEM_TYPE::LING_SHAN, [](MarkTest& he) {
  constexpr int kLeave = 26044;
  // Begins and leaves a battle twice on the server alone, before the client opens any screen, so
  // these two tries have no fight to wait for.
  for (int way = 0; way < 2; ++way) {
    he.server().perform(he.player(), Cmd::lingshan_battle, {});
    he.server().perform(he.player(), kLeave, {});
  }
  enterMountain(he);
  // Fought before setPower, with whatever power he has so far.
  he.clickOn(kMountain, "panFoot/btnBattle");
  he.confirm();
  he.play(4);

  // He is on his way, and wins a treasure.
  he.setPower(1e8);
  enterMountain(he);
  he.clickOn(kMountain, "panFoot/btnBattle");
  he.fightOut();
  he.play(4.5);
  enterMountain(he);
  // The same button now hands out the treasure that was won, so a goods window is awaited here and
  // no fight.
  he.clickOn(kMountain, "panFoot/btnBattle");
  he.untilOpen("GetGoodsView");
  he.clickOn("GetGoodsView", "panel/btn");
  he.play(4);
  he.clickOn(kMountain, "panFoot/btnReset");
  he.confirm();
});

// --- marks of the city and its teams, which no system counts ---

class CityMarkTest : public TapTest {
 protected:
  CityMarkTest() { settleIn(); }

  // Asked for anew on each call, so the tests never hold on to a building or a sign that a refresh
  // has replaced.
  static CCBuilding& ground() { return *Game->hallCom->getHomeView()->getBuilding(E_BUILDING::JULINGTAI); }
  static Widget& sign() { return engine::get<Widget>(ground().getContener(), "upgradePanel/btnCollect"); }
  // Visibility is checked first, because a hidden sign may still carry the text of its last call.
  static std::string says() {
    return sign().isShow() ? engine::get<engine::Text>(sign(), "panNum/labNum").getString() : "";
  }
  /// In the first row of a screen's list.
  void clickInRow(const char* screen, const char* path) {
    const auto rows = CellWindow::of(find<engine::ScrollView>(screen, "panMain/listView"))->getItems();
    tap(engine::get<Widget>(*rows.front(), path));
    play(1);
  }
  /// The first button of the page that bears a dot; null for none.
  static Widget* findMarked() {
    // The first dot wins, although the visit runs on to the end. If a dot's parent isn't a Widget,
    // the cast gives null and the next dot gets its chance.
    Widget* marked = nullptr;
    visitShown(Game->uiManager->getLayer(kTeams)->getRoot(), [&](engine::Node& node) {
      if (!marked && node.getName() == "dot") marked = dynamic_cast<Widget*>(node.getParent());
    });
    return marked;
  }
  static constexpr const char* kTeams = "CCSlgTeamEditUI";
};

TEST_F(CityMarkTest, TheTrainingGroundCallsWhileSomebodyCanLearn) {
  auto& places = server_.player().of<server::HomeCity>().training;
  // One place, number 1, with nobody in it. The reference is to the server's own data, so later
  // changes to it need a request as well.
  places = {{1, {}}};
  // Requests both the buildings and the companions, as the sign depends on the two together, then
  // follows the sign into the building and presses the given button in its first row. The call is
  // a key of the string table, not the text itself.
  const auto comeFor = [this](const char* call, const char* button) {
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->attendantCom->reqAttendantsList();
    play(1);
    EXPECT_EQ(says(), stringCfgCom.content(call));
    tap(sign());
    play(0.5);
    clickInRow("CCBuildingJuLingTai", button);
  };
  comeFor("slg_jlt_free", "panFree/btnAdd");
  clickInRow("CCJuLingTaiSelectView", "btnSelect");
  EXPECT_EQ(says(), "");

  Game->uiManager->closeAllView();
  // Moves the start of the training back by 43200 seconds, so twelve hours have gone by without
  // being played.
  places[1].since -= 12 * 3600;
  comeFor("slg_jlt_over", "panTraining/btnContinue");
  EXPECT_EQ(says(), "");

  Game->uiManager->closeAllView();
  const int limit = getCurMaxLevelLimit().level;
  // Raises everybody, not only the one in training, because a single companion with something to
  // learn would make the sign call again once the place is free.
  for (auto& [tid, companion] : server_.player().of<server::Companions>().owned) {
    companion.level = limit;
    companion.totalExp = ExpAttendantConfig.exp(limit);
  }
  comeFor("slg_jlt_full", "panTraining/btnCancel");
  EXPECT_EQ(says(), "") << "a place is free, but nobody has anything to learn";
}

/// Without any attempts left the ladder's card only bears a dot.
TEST_F(CityMarkTest, TheArenaCallsUntilItsDefenceIsComplete) {
  const auto isMarked = [] { return find<Widget>("BowListUI", "panMain/card2/dot").isVisible(); };
  // Cuts the stored defence down to one companion, which is the gap that the dot points to.
  server_.player().of<server::Lineups>().own[E_DEPLOY_TYPE::BOW].companions.resize(1);
  Game->deployCom->reqDeployTroopsData(E_DEPLOY_TYPE::BOW);
  setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOW_TIMES, 0);
  play(1);
  Game->bowCom->openBowListUI();
  play(0.5);
  EXPECT_TRUE(isMarked());
  clickOn("BowListUI", "panMain/card2");
  untilOpen("BowUI");
  clickOn("BowUI", "panMain/panCombat/btnDefence");
  untilOpen(kLineup);
  // Filling up changes only the screen's lineup; the dot goes out after it has been saved.
  clickOn(kLineup, "panMain/panBowDefense/btnMax");
  clickOn(kLineup, "panMain/panBowDefense/btnSave");
  leave("BowUI", "panMain/btnClose");
  EXPECT_FALSE(isMarked());
}

TEST_F(CityMarkTest, TeamsAreMarkedUntilEverybodyHasAPlace) {
  Game->slgCom->openSlgTeamMainView();
  play(0.5);
  EXPECT_TRUE(findMarked());
  // Limits the taps, so a dot that stays fails the last expectation instead of keeping the loop
  // running.
  constexpr int kMost = 20;
  for (int i = 0; i < kMost && findMarked(); ++i) {
    tap(*findMarked());
    play(0.5);
    // A dot can also sit on a button that merely leads on within the team screen; then the next
    // round looks for the dot that this has uncovered.
    if (!isOpen(kLineup)) continue;
    clickOn(kLineup, "panMain/panBowDefense/btnMax");
    clickOn(kLineup, "panMain/panBowDefense/btnSave");
  }
  EXPECT_FALSE(findMarked());
}

}  // namespace
