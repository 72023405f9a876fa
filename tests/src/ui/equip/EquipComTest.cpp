/*
 * Drives the equipment screens by taps and checks three things against each other: the requests
 * the server received, the contents of the equipment store and the views that opened. The
 * fixture's player has four worn pieces and a bag with better ones. Tests set refusals or silence
 * in the server's behaviours and clear them again to show that the same button then works. After
 * each tap time must pass, since the stores change with the server's answer and not with the tap.
 */
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Widget;

constexpr int kWear = 13061;
constexpr int kTakeOff = 13062;
constexpr int kRefine = 13063;
constexpr const char* kPositions = "CCEquipDeployUI";
constexpr const char* kBag = "EquipToolUI";

/// A player who wears some equipment and has better pieces in his bag.
class EquipComTest : public PlayTest, public OnScreen {
 protected:
  EquipComTest() {
    game_.enterScene();
    play(3);  // until all stores are filled
  }

  static void openPositions() { ScreenEntry::all().at("ui.equip.CCEquipDeployUI").open(); }
  void openBag() {
    Game->toolCom->openToolUI(4);
    play();
  }
  // The pause after the tap covers the request and its answer. Tests that need two taps in quick
  // succession call tap directly for the first.
  void clickOn(const char* screen, const char* path) {
    tap(screen, path);
    play(0.3);
  }
  /// What the player has gained shows above everything else.
  static void closeGains() { Game->uiManager->closeView("GetGoodsView"); }
  static const EquipSet& worn(int position) { return Game->equipDB->getDeployEquipListByIdx(position); }
  static std::int64_t silver() { return Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER); }
  /// Gives or takes until the player has so much.
  void hold(int type, int id, double amount) {
    // Grants the difference, which is negative when the player has too much: with 100 held and 80
    // wanted, it grants -20.
    server_.player().grant({{type, id, amount - static_cast<double>(Game->getNum(type, id))}});
    play();
  }
};

TEST_F(EquipComTest, OneTapPutsTheBestPiecesOn) {
  openPositions();
  // Copied, because worn() hands out a reference and the values from before the tap are needed
  // later.
  const EquipSet before = worn(1);
  const int pieces = Game->equipDB->getEquipCnt();
  // No time passes between this tap and the next, so both fall before the answer; only one request
  // may go out.
  tap(kPositions, "panMain/panBtn/btnOneKeyEquip");
  clickOn(kPositions, "panMain/panBtn/btnOneKeyEquip");
  EXPECT_EQ(server_.requests(kWear).size(), 1);
  ASSERT_EQ(worn(1).size(), 4);
  for (const auto& [slot, piece] : worn(1)) {
    EXPECT_GT(piece.power, before.at(slot).power);
    EXPECT_EQ(piece.lv, before.at(slot).lv) << "refining stays with the position";
  }
  // Four pieces leave the bag and the four they replace go into it, so the count is the same.
  EXPECT_EQ(Game->equipDB->getEquipCnt(), pieces) << "the old ones are in the bag";
  clickOn(kPositions, "panMain/panBtn/btnOneKeyEquip");
  EXPECT_EQ(server_.requests(kWear).size(), 1) << "there is nothing better";
}

TEST_F(EquipComTest, PiecesAreTakenOffOnceTheServerAgrees) {
  openPositions();
  // While the server refuses, all four pieces must stay on; the client may not take them off ahead
  // of the answer.
  server_->behaviours[kTakeOff].error = 1;
  clickOn(kPositions, "panMain/panBtn/btnOnekeyOff");
  EXPECT_EQ(worn(1).size(), 4);
  server_->behaviours.clear();
  clickOn(kPositions, "panMain/panBtn/btnOnekeyOff");
  EXPECT_EQ(worn(1).size(), 0);
  // With nothing worn there is nothing to refine, so the button is hidden.
  EXPECT_FALSE(find<Widget>(kPositions, "panMain/panBtn/btnOneKeyRefine").isVisible());

  // Counted after the pieces came off, so that wearing a single one lowers the bag by exactly one.
  const int pieces = Game->equipDB->getEquipCnt();
  clickOn(kPositions, "panMain/panEquip/panItem_1/imgIcon");
  const auto& rows = CellWindow::of(find<engine::ScrollView>("CCEquipUseUI", "panMain/lv"))->getItems();
  tap(get<Widget>(*rows.front(), "row/btnUse"));
  play();
  EXPECT_FALSE(isOpen("CCEquipUseUI"));
  EXPECT_EQ(worn(1).size(), 1);
  EXPECT_EQ(Game->equipDB->getEquipCnt(), pieces - 1);
}

TEST_F(EquipComTest, WhoHasNothingForASlotLearnsWhereToGetIt) {
  openPositions();
  // The slot is filled here, so the tap shows the piece's details. The same tap on an empty slot
  // without a candidate leads to GainWayUI further down.
  clickOn(kPositions, "panMain/panEquip/panItem_1");
  EXPECT_TRUE(isOpen("EquipDetailUI"));
  Game->uiManager->closeView("EquipDetailUI");
  // Changes the player, so the scene has to be entered again and the stores given time to fill
  // before the screen is opened.
  becomeNewcomer();
  skipTales();
  game_.enterScene();
  play(3);
  openPositions();
  clickOn(kPositions, "panMain/panEquip/panItem_1");
  EXPECT_FALSE(isOpen("CCEquipUseUI"));
  EXPECT_TRUE(isOpen("GainWayUI"));
}

TEST_F(EquipComTest, WhatIsRefusedChangesNothing) {
  const int pieces = Game->equipDB->getEquipCnt();
  // Both lists are asked for again and refused; what the store already holds must remain.
  for (const int list : {13050, 13060}) server_->behaviours[list].error = 1;
  // Silence differs from an error: no answer comes at all, so only the passing of time can free
  // the button. That is why the test plays 20 seconds before tapping again.
  server_->behaviours[kWear].silent = true;
  Game->equipCom->reqEquipInfo();
  Game->equipCom->reqEquipDeployInfo();
  openPositions();
  clickOn(kPositions, "panMain/panBtn/btnOneKeyEquip");
  play(20);  // the answer is lost
  EXPECT_EQ(Game->equipDB->getEquipCnt(), pieces);
  const std::int64_t before = worn(1).at(1).power;
  server_->behaviours.clear();
  clickOn(kPositions, "panMain/panBtn/btnOneKeyEquip");
  EXPECT_GT(worn(1).at(1).power, before) << "the button works again";
}

TEST_F(EquipComTest, RefiningAllTakesTheCheapestLevelsThatCanBePaid) {
  hold(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 80000);  // level 13 for four pieces, 14 for one
  openPositions();
  clickOn(kPositions, "panMain/panBtn/btnOneKeyRefine");
  ASSERT_TRUE(isOpen("EquipRefineAllUI"));
  // Calculated before the tap, while the silver is still there. The plan has one entry for each
  // level gained, so a tid can occur twice: four pieces go from 12 to 13, then one goes on to 14,
  // which makes five.
  const EquipCom::RefinePlan plan = EquipCom::calcRefineCostByIdx(1, 5);
  EXPECT_EQ(plan.tids.size(), 5);
  clickOn("EquipRefineAllUI", "panMain/five/btn5");
  EXPECT_EQ(server_.requests(kRefine).size(), 1);
  // Five positions with four pieces each start at 12, 10, 8, 6 and 4, which is 4 * 40 = 160
  // levels; the five new ones make 165.
  EXPECT_EQ(Game->equipDB->getAllEquitedEquipTotalLv().lv, 4 * (12 + 10 + 8 + 6 + 4) + 5);
  // The silver left does not pay for another level, so no second request goes out and the player
  // is told where to get more.
  clickOn("EquipRefineAllUI", "panMain/five/btn5");
  EXPECT_EQ(server_.requests(kRefine).size(), 1);
  EXPECT_TRUE(isOpen("GainWayUI")) << "where to get silver";
}

TEST_F(EquipComTest, TheBlacksmithLimitsRefining) {
  struct Case {
    int level;
    bool canRefine;
    bool isAtTop;
    std::string tip;
  };
  const auto ask = [](int smith) { return stringCfgCom.contentfmt("equip_lv_tips", smith); };
  // The cases lie on both sides of each border. Level 65 can still rise, while 66 is held back
  // with 16 in the tip and 119 with 30. At 120 the piece is at the top, which has its own text and
  // flag.
  for (const Case& expected :
       {Case{65, true, false, ""}, Case{66, false, false, ask(16)}, Case{119, false, false, ask(30)},
        Case{120, false, true, stringCfgCom.content("equip_lv_max")}}) {
    const EquipCom::RefineLimit limit = EquipCom::checkAndGetDHLimitTips(expected.level);
    EXPECT_EQ(limit.canRefine, expected.canRefine);
    EXPECT_EQ(limit.isAtTop, expected.isAtTop);
    EXPECT_EQ(limit.tip, expected.tip);
  }
}

TEST_F(EquipComTest, AnOrdinaryPieceBecomesDivineAndRises) {
  // The two upgrades below use up all 290 between them, which leaves 0 for the third tap.
  hold(E_ROLE_ATTR_TYPE::TOOL, EquipmentConfigTable::GodEquipItemId, 290);
  Game->equipCom->openEquipGodUpgradePnl(1);
  play();
  const EquipData before = worn(1).at(1);
  clickOn("CCEquipGodUpgradeUI", "panMain/btnUpgrade");
  EXPECT_TRUE(worn(1).at(1).isGod());
  EXPECT_EQ(worn(1).at(1).step, before.step) << "the divine piece of its step";
  // Refinement does not carry over when an ordinary piece becomes divine; it is given back among
  // the gains.
  EXPECT_EQ(worn(1).at(1).lv, 0);
  closeGains();  // of the ordinary one, and of its refinement
  // Refined by a direct request, without the refine screen. One tid in the list stands for one
  // level, and the next upgrade must keep that level.
  const engine::Value refined = engine::Value::list({worn(1).at(1).tid});
  server_->perform(server_.player(), kRefine, engine::Value::record({{"pos", 1}, {"tids", refined}}));
  play(0.3);
  clickOn("CCEquipGodUpgradeUI", "panMain/btnUpgrade");
  EXPECT_EQ(worn(1).at(1).step, before.step + 1);
  EXPECT_EQ(worn(1).at(1).lv, 1);
  EXPECT_EQ(Game->toolDB->getToolNum(EquipmentConfigTable::GodEquipItemId), 0);
  clickOn("CCEquipGodUpgradeUI", "panMain/btnUpgrade");
  EXPECT_TRUE(isOpen("GainWayUI"));
}

TEST_F(EquipComTest, PiecesThatAPositionCouldUseAreKept) {
  openBag();
  const int pieces = Game->equipDB->getEquipCnt();
  clickOn(kBag, "panMain/pnlNormal/btnDecompose");
  // The first choice is selected from the start, so the run button has something to take apart
  // without further taps.
  EXPECT_TRUE(find<engine::CheckBox>(kBag, "panDecomposeSel/sel1/cb").isSelected());
  clickOn(kBag, "panMain/pnlDecompose/btnRunDecompose");
  ASSERT_TRUE(isOpen("EquipDecompose"));
  clickOn("EquipDecompose", "panMain/panFoot/btnKeep");
  const std::int64_t before = silver();
  // The second question does not have to appear, so it is answered only if it is open.
  if (isOpen("EquipDecomposeTips")) clickOn("EquipDecomposeTips", "panMain/panFoot/btnDescompose");
  // Some pieces must go and some must stay: the count ends between 0 and where it began, and
  // silver comes in.
  EXPECT_LT(Game->equipDB->getEquipCnt(), pieces);
  EXPECT_GT(Game->equipDB->getEquipCnt(), 0);
  EXPECT_GT(silver(), before);
}

TEST_F(EquipComTest, AnEmptyBagShowsItsHintAlone) {
  openBag();
  EXPECT_FALSE(find<Widget>(kBag, "panMain/panTips").isVisible());
  std::vector<std::int64_t> ids;
  // The ids are collected first and sent in one request, which empties the bag in a single answer.
  for (const EquipData& piece : Game->equipDB->getEquipLst()) ids.push_back(piece.id);
  Game->equipCom->reqDecompose(ids);
  play(0.3);
  EXPECT_TRUE(find<Widget>(kBag, "panMain/panTips").isVisible());
  EXPECT_FALSE(find<Widget>(kBag, "panMain/lv").isVisible());
}

TEST_F(EquipComTest, AnItemMakesTheBagLarger) {
  constexpr int kBuckle = 10129;
  // Exactly one item, so the first purchase succeeds and the second finds none left.
  hold(E_ROLE_ATTR_TYPE::TOOL, kBuckle, 1);
  openBag();
  const int slots = Game->equipDB->getSlotCnt();
  clickOn(kBag, "panMain/pnlNormal/pnlSlotBuy/btnSlotBuy");
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_EQ(Game->equipDB->getSlotCnt(), slots + 5);
  // The gains view lies over the bag and would be in the way of the next tap.
  closeGains();
  clickOn(kBag, "panMain/pnlNormal/pnlSlotBuy/btnSlotBuy");
  EXPECT_TRUE(isOpen("GainWayUI"));
}

}  // namespace
