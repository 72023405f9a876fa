/*
 * Plays one long session through the real screens by taps: a first lineup, battles, failed
 * challenges, a chapter gate, idle rewards, gear, talismans and at last a defeat. The steps build
 * on each other, since each starts on the screen where the one before has ended and the count of
 * beaten stages runs on from 18 to 22. Success is mostly read from the client's own data, so an
 * answer has to arrive and be taken in.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "server/Lineups.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/talisman/TalismanDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

// Command numbers of requests. The server's request log and behaviours are looked up by them, and
// ask() takes one too.
constexpr int kSaveLineup = 18003;
constexpr int kChallenge = 22003;
constexpr int kTakeIdle = 22006;
constexpr int kWear = 13061;
constexpr int kRefine = 13063;
constexpr int kStrengthen = 30001;
constexpr const char* kHud = "HudView";
constexpr const char* kRoad = "CCDupView";

/// A player who goes round: fights, takes what has gathered, gets stronger, and fights again.
class GameLoopTest : public TapTest {
 protected:
  GameLoopTest() {
    standAfter(18);
    setPower(1e6);
    // Empties the lineup on the server before the client runs, so that the first visit finds
    // nobody in it.
    server_.player().of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT] = {};
    play(5);  // until it is known what is open
  }

  void openLineup() {
    tap(kRoad, "panel/panDetail/btn");
    tap(kRoad, "panel/panDetail/btn");
    play(0.5);
    // The question doesn't always come, so it is answered only if it is there.
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");  // he is too weak
    untilOpen(kLineup);
  }
  // Expects the road to be open and ends there again, so that calls can follow one another.
  void fight() {
    openLineup();
    startBattle();
    watchBattle();
    leave(kResult, "Panel_ui/btn_close");
    untilOpen(kRoad);
    play(3);  // the figure walks on
  }

  static int beaten() { return Game->dungeonCom->getMaxPassDupId(); }
};

TEST_F(GameLoopTest, ThePlayerGoesRoundByTapsAlone) {
  clickOn(kHud, "panBottom/pan1/btn1");
  untilOpen(kRoad);

  // A lineup that has nobody yet.
  openLineup();
  clickOn(kLineup, "panMain/panNormal/btnBattle");
  EXPECT_EQ(server_.requests(kSaveLineup).size(), 0) << "nobody would fight";
  for (std::size_t i = 0; i < 5; ++i) {
    // The cells are fetched anew for each card, because the game runs between the taps and may
    // change the list.
    const auto cards = CellWindow::of(find<engine::ScrollView>(kLineup, "panMain/lv_attendant"))->getItems();
    tap(get<Widget>(*cards.at(i), "panCard/panTouch"));
    play();
  }
  ask(
      kSaveLineup,
      [this] {
        // startBattle() needs the lineup, so the action does nothing once that has closed.
        if (isOpen(kLineup)) startBattle();
      },
      [] { return isOpen("BattleView"); });
  watchBattle();
  leave(kResult, "Panel_ui/btn_close");
  untilOpen(kRoad);
  EXPECT_EQ(beaten(), 19);

  // The challenge itself goes wrong: the player stands on the road again and can go on.
  for (const auto& failure : {server::GameServer::Behaviour{.error = 1}, {.silent = true}}) {
    // First the server answers with an error, then not at all. Either way both battle and lineup
    // must be gone after 20 s.
    server_->behaviours[kChallenge] = failure;
    openLineup();
    startBattle();
    play(20);
    EXPECT_FALSE(isOpen("BattleView"));
    EXPECT_FALSE(isOpen(kLineup));
  }
  // Otherwise the next challenge would stay unanswered as well.
  server_->behaviours.clear();
  fight();
  // The two failed challenges count for nothing: 19 + 1 = 20.
  EXPECT_EQ(beaten(), 20);

  // The gate of the next chapter.
  const auto& gate = find<Widget>(kRoad, "panel/panDetail/btn/panNextChap");
  ASSERT_TRUE(gate.isVisible());
  tap(kRoad, "panel/panDetail/btn");
  clickOn(kRoad, "panel/panDetail/btn");
  // The connection breaks just after the click, yet the gate has to be gone 5 s later and the next
  // two fights have to count, 20 + 2 = 22.
  server_.session().close();  // while the clouds pass
  play(5);
  EXPECT_FALSE(gate.isVisible());
  fight();
  fight();
  EXPECT_EQ(beaten(), 22);

  const auto essence = [] { return Game->getNum(ASSETS, E_CURRENCY_ATTR::SEYEN); };
  const std::int64_t before = essence();
  const auto openBox = [this] {
    tap(kRoad, "panel/panBg/panAllSpine/panGetAward");
    play(1.5);
  };
  ask(kTakeIdle, openBox, [&] { return essence() > before; });
  if (isOpen("GetGoodsView")) leave("GetGoodsView", "");
  leave(kRoad, "panel/btnClose");

  // Gear.
  clickOn(kHud, "panBottom/pan3/btn3");
  untilOpen("attendantDetailUI");
  clickOn("attendantDetailUI", "panMain/panTabs/cbEquip");
  untilOpen("CCEquipDeployUI");
  // Asks the client afresh on each call, so the condition below sees the new gear, while the power
  // to beat is kept as a plain number.
  const auto worn = [] { return Game->equipDB->getDeployEquipListByIdx(1); };
  const std::int64_t power = worn().at(1).power;
  ask(
      kWear, [] { tap("CCEquipDeployUI", "panMain/panBtn/btnOneKeyEquip"); },
      [&] { return worn().at(1).power > power; });
  clickOn("CCEquipDeployUI", "panMain/panBtn/btnOneKeyRefine");
  untilOpen("EquipRefineAllUI");
  const int refined = Game->equipDB->getAllEquitedEquipTotalLv().lv;
  ask(
      kRefine, [] { tap("EquipRefineAllUI", "panMain/one/btn1"); },
      [&] { return Game->equipDB->getAllEquitedEquipTotalLv().lv > refined; });
  leave("EquipRefineAllUI", "panMain/btnClose");
  leave("attendantDetailUI", "panMain/btnClose");

  // Talismans.
  clickOn(kHud, "panBottom/pan4/btn4");
  untilOpen("TalismanInfoUI");
  // Adds up all levels, so it doesn't matter which talisman the button strengthens.
  const auto levels = [] {
    int sum = 0;
    for (const TalismanData& one : Game->talismanDB->getTailsmanList()) sum += one.level;
    return sum;
  };
  const int level = levels();
  ask(
      kStrengthen, [] { tap("TalismanInfoUI", "panMain/btnUpgrade"); }, [&] { return levels() > level; });
  leave("TalismanDetailUI", "panMain/btnClose");

  // A defeat, and where its tip leads.
  setPower(1000);
  play();
  clickOn(kHud, "panBottom/pan1/btn1");
  untilOpen(kRoad);
  openLineup();
  startBattle();
  watchBattle();
  const auto& tips = find<engine::ListView>(kResult, "Panel_ui/Panel_failed/Panel_tips/listTips").getItems();
  // Has to stop the test on a mismatch, since back() on an empty list would be undefined.
  ASSERT_EQ(tips.size(), 3);  // a first top-up is among them
  tap(get<Widget>(*tips.back(), "sender"));
  untilOpen("StrategyView");
  // The defeat leaves the count as it was.
  EXPECT_EQ(beaten(), 22);
  leave("StrategyView", "panMain/btnClose");
  leave(kRoad, "panel/btnClose");
  EXPECT_TRUE(Game->uiManager->isShow(kHud));
}

}  // namespace
