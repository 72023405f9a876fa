/*
 * Each walk brings a mark of the dungeons or arenas to light and taps through the screens until it
 * goes out. The walks are constants that register themselves under a system type when the program
 * starts; the parameterised test runs each one, closes the views and expects that nothing waits
 * any more. What they have in common is the MarkTest they are handed, which plays time, taps and
 * sets amounts, and the global Game, whose stores and requests they use where tapping would take
 * long. The arena walks first lose a defence, so that there is something to mark.
 */
#include <algorithm>

#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/Arenas.h"
#include "server/GameServer.h"
#include "server/Lineups.h"
#include "support/MarkWalk.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/HallCom.h"
#include "ui/tool/ToolCom.h"
#include "util/component/CellWindow.h"

// Marks of the dungeons and the arenas.
namespace {

using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

// Goes to setPower() before a fight that he has to win; loseAtHome() sets 1 for the opposite.
constexpr double kStrong = 1e8;

// Looks the widget up anew on each call, so no caller holds a reference across a screen that is
// closed and opened again.
bool isShown(const char* screen, const char* path) {
  return MarkTest::find<Widget>(screen, path).isVisible();
}

// --- the main dungeon ---

constexpr const char* kRoad = "CCDupView";

/// A stage that he has beaten meanwhile opens something behind the tab that he doesn't look at.
void followTab(MarkTest& he, int stage, const char* mark) {
  // The new stage stands on the server first, and the request then brings it to the client. The
  // mark has to be seen before the tap, or its absence afterwards would prove nothing. The dungeon
  // walk calls this for the second tab and then for the first, so the marked tab is the other one
  // each time.
  he.standAfter(stage);
  Game->dungeonCom->reqGetDungeonData();
  he.play(0.5);
  EXPECT_TRUE(isShown(kRoad, mark));
  he.clickOn(kRoad, mark);
  EXPECT_FALSE(isShown(kRoad, mark));
}

/// The first one in the list, if it can be taken.
bool takeStageAward(MarkTest& he) {
  // Finds the list afresh on each call and looks at its first row only. The caller's loop ends
  // when that row has no visible button, so it relies on a taken award making way for the next
  // one.
  const auto& list = MarkTest::find<engine::ScrollView>("CCDupAwardView", "panMain/panContent/scv");
  const auto& take = engine::get<Widget>(*CellWindow::of(list)->getItems().at(0), "btnGet");
  if (!take.isVisible()) return false;
  he.tap(take);
  he.play(0.5);
  he.closeNews();
  return true;
}

const MarkWalk dungeon(E_SYSTEM_TYPE::DUP, [](MarkTest& he) {
  he.enter();
  followTab(he, 300, "panel/panCb/cb2/point");
  followTab(he, 310, "panel/panCb/cb1/point");
  he.clickOn(kRoad, "panel/panTopBtn/panBtn1/btnYongchuang");
  while (takeStageAward(he)) continue;

  he.enter();
  // The mark itself is the condition: each pass claims one award, and the loop can't end before
  // the mark is gone.
  while (isShown(kRoad, "panel/panTopBtn/panBtn5/btnOpenFunc/panRed")) {
    he.clickOn(kRoad, "panel/panTopBtn/panBtn5/btnOpenFunc");
    he.clickOn("SystemPreview", "panMain/btnGet");
    he.closeNews();
  }

  he.enter();
  // Fights on for as long as the mark on the button asks for it, one battle a pass.
  while (isShown(kRoad, "panel/panDetail/btnEnter/point")) {
    he.clickOn(kRoad, "panel/panDetail/btnEnter");
    he.clickOn("FightTips", "panMain/btnFight");
    he.closeNews();
  }

  // Whoever hasn't topped up yet can't put on the protagonist's new coat there, but finds it in his bag.
  he.enter();
  Game->toolCom->reqToUseItemByTid(DungeonCom::kSkinItem, 1);
  he.play(0.5);
  he.closeNews();
  // Leaves all screens, so that the way to the coat starts from outside and leads past the button
  // that should carry the mark.
  Game->uiManager->closeAllView();
  he.play(0.5);
  he.enter();
  he.clickOn(kRoad, "panel/panTopBtn/panBtn2/btnSkin");
  he.clickOn("PomeliSkin", "panMain/panSkins/cb4002/imgRed");
});

// --- the devil town and the daily dungeons ---

const MarkWalk halls(E_SYSTEM_TYPE::DEVIL_TOWN, [](MarkTest& he) {
  he.enter();
  // A fight that he gives up has to count as well, since waiting() must fall for the loop to end.
  // Both the challenge and the surrender ask for a confirmation.
  while (he.waiting() > 0) {
    he.clickOn("DvtView", "panFoot/panBtn/btnChallenge");
    he.confirm();
    he.clickOn("DevilDetail", "panel/btnGiveUp");
    he.confirm();
    Game->uiManager->closeView("DupJieSuan");
    he.play(0.1);
  }
});

/// He fights the first battle himself. Each dungeon keeps its mark as long as he can go there.
void fightDaily(MarkTest& he) {
  // With this strength the first battle is won on screen. The remaining ones only need to be used
  // up, so they are requested directly and left at once.
  he.setPower(kStrong);
  he.enter();
  he.clickOn("Liudao", "panFoot/btnChallenge");
  he.fightOut("panMain/panDaliyDupBtn/btnDailyBattle");
  he.play(1);
  for (Widget* tab : engine::family<Widget>(MarkTest::find<Widget>("Liudao", "panTabs/align"), "item")) {
    const int id = tab->getTag();
    const auto& mark = engine::get<Widget>(*tab, "panRed");
    // The number is read once for each tab, after the battle above, and counted down here. With 2
    // left, the mark has to show before both challenges and be gone after the second; with 0 the
    // loop is skipped and the mark must be hidden already.
    for (int left = Game->ddCom->getDB().getDup(id).left_time; left > 0; --left) {
      EXPECT_TRUE(mark.isVisible());
      Game->ddCom->c2sChallenge(id, 1, false);
      he.play(0.1);
      Game->battleCom->exitBat();
      he.play(0.1);
    }
    EXPECT_FALSE(mark.isVisible());
  }
}
const MarkWalk races(E_SYSTEM_TYPE::LIUDAO, fightDaily);
const MarkWalk traits(E_SYSTEM_TYPE::SANJIE, fightDaily);

// --- the arenas ---

/// Somebody has beaten those who defend him, of whom there could be more.
void loseAtHome(MarkTest& he, int lineup, bool (*attack)(server::GameServer&, server::Player&),
                bool (*isTold)()) {
  // One attack may not be enough to have him told, so up to nine follow each other, with half a
  // second for each: 4.5 seconds at most. Running out of them raises no error here; the walk
  // notices it later, when the records aren't marked.
  constexpr int kPatience = 9;
  // Changed on the server only; the request in the next line lets the client see the free places,
  // which fillDefence() fills later.
  he.player().of<server::Lineups>().own[lineup].companions.resize(1);
  Game->deployCom->reqDeployTroopsData(lineup);
  he.setPower(1);
  for (int i = 0; i < kPatience && !isTold(); ++i) {
    attack(he.server(), he.player());
    he.play(0.5);
  }
  // He needs his strength back for the battle that he fights himself at the end of the walk.
  he.setPower(kStrong);
}

/// The arenas have their place in the home city.
void enterArena(MarkTest& he, const char* card, const char* screen) {
  he.enter();
  he.tap(Game->hallCom->getHomeView()->getBuilding(E_BUILDING::DOUFATAI)->getContener());
  he.untilOpen("BowListUI");
  he.clickOn("BowListUI", card);
  he.untilOpen(screen);
}

// Both arenas use the same deploy screen. The callers look at the arena's mark right after saving,
// without closing anything.
void fillDefence(MarkTest& he, const char* screen, const char* button) {
  he.clickOn(screen, button);
  he.untilOpen("NewDeployUI");
  he.clickOn("NewDeployUI", "panMain/panBowDefense/btnMax");
  he.clickOn("NewDeployUI", "panMain/panBowDefense/btnSave");
}

const MarkWalk ladder(E_SYSTEM_TYPE::BOW, [](MarkTest& he) {
  constexpr const char* kLadder = "BowUI";
  loseAtHome(he, E_DEPLOY_TYPE::BOW, server::attackOnLadder, [] { return Game->bowDB->bowDefLoseRed(); });
  // A single attempt, so that the one battle at the end uses it up.
  he.setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOW_TIMES, 1);
  enterArena(he, "panMain/card2", kLadder);
  he.untilOpen("BowRecordUI");  // he is told at once
  he.clickOn("BowRecordUI", "panMain/btnClose");
  EXPECT_FALSE(isShown(kLadder, "panMain/panCombat/btnRecords/panRed"));

  EXPECT_TRUE(isShown(kLadder, "panMain/panTabs/tabLineups/badge"));
  fillDefence(he, kLadder, "panMain/panCombat/btnDefence");
  EXPECT_FALSE(isShown(kLadder, "panMain/panTabs/tabLineups/badge"));

  EXPECT_TRUE(isShown(kLadder, "panMain/panTabs/tabAward/badge"));
  he.clickOn(kLadder, "panMain/panTabs/tabAward");
  he.clickOn(kLadder, "panMain/panAward/btnTake");
  he.confirm();
  he.closeNews();
  EXPECT_FALSE(isShown(kLadder, "panMain/panTabs/tabAward/badge"));

  he.clickOn(kLadder, "panMain/panTabs/tabCombat");
  he.clickOn(kLadder, "panMain/panCombat/btnFight");
  he.fightOut("panMain/panBowAtk/btnBowBattle");
  // Comes last, when the records, the places, the award and the only attempt are dealt with.
  EXPECT_FALSE(isShown("BowListUI", "panMain/card2/panRed"));
});

// Unlike on the ladder, the records don't open by themselves here, so their mark is seen first and
// goes when he has looked at them.
const MarkWalk ranks(E_SYSTEM_TYPE::BOW_SS, [](MarkTest& he) {
  constexpr const char* kStairs = "BowSsUI";
  loseAtHome(he, E_DEPLOY_TYPE::BOW_SS_DEF, server::attackInRankArena,
             [] { return Game->bowDB->getBowSsRecordRed(); });
  he.setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES, 1);
  enterArena(he, "panMain/card1", kStairs);
  EXPECT_TRUE(isShown(kStairs, "panFoot/btnRecords/panRed"));
  he.clickOn(kStairs, "panFoot/btnRecords");
  he.clickOn("BowRecordUI", "panMain/btnClose");
  EXPECT_FALSE(isShown(kStairs, "panFoot/btnRecords/panRed"));

  // A look at the shop is enough; he buys nothing.
  EXPECT_TRUE(isShown(kStairs, "panFoot/btnShop/panRed"));
  he.clickOn(kStairs, "panFoot/btnShop");
  he.untilOpen("ShopUI");
  Game->uiManager->closeView("ShopUI");
  he.play(0.5);
  EXPECT_FALSE(isShown(kStairs, "panFoot/btnShop/panRed"));

  EXPECT_TRUE(isShown(kStairs, "panFoot/btnDefence/panRed"));
  fillDefence(he, kStairs, "panFoot/btnDefence");
  EXPECT_FALSE(isShown(kStairs, "panFoot/btnDefence/panRed"));

  // Whoever stands right above him.
  const auto& places = Game->bowDB->getBowSsList();
  // The row is found by his rank, and the one before it is the opponent: from index 5 he
  // challenges index 4. He has to be in the list and not at its head, as there is no index before
  // 0.
  const auto own = std::ranges::find(places, Game->bowDB->getBowSsMyRank(), &BowSsData::rank);
  const auto next = static_cast<std::size_t>(own - places.begin()) - 1;
  auto& stairs = MarkTest::find<engine::ListView>(kStairs, "lv");
  stairs.scrollToItem(next, 0);
  he.play(0.5);
  he.tap(engine::get<Widget>(*stairs.getItems().at(next), "btn"));
  he.fightOut();
  EXPECT_FALSE(isShown("BowListUI", "panMain/card1/panRed"));
});

}  // namespace
