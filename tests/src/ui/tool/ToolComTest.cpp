/*
 * Uses, composes, exchanges and buys items through the bag's windows and ToolCom, then compares
 * the counts in ToolDB and the purse before and after. A test usually opens a window, taps, and
 * lets time pass with play so that the server's answer reaches the client; counts are read after
 * that. Most start from what the player's bag already holds, so amounts are checked as
 * differences.
 */
#include <algorithm>

#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/common/GuideTarget.h"
#include "ui/role/CurrencyDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Widget;

constexpr int kSilver = 10002;  // 10,000 in each
constexpr int kChips = 14103;   // 50 make a card
constexpr int kCard = 12103;

/// A player whose bag holds what he has gathered.
class ToolComTest : public PlayTest, public OnScreen {
 protected:
  ToolComTest() { game_.enterScene(); }

  static std::int64_t silver() { return Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER); }
  static std::int64_t count(int tid) { return Game->toolDB->getToolNum(tid); }
  /// Taps on a stack of the open page.
  void choose(int tid) {
    // The place of the item in the page's data is taken as the place of its cell, which holds as
    // long as the bag shows the page in that order. The item must be on page 1: if it isn't, the
    // index lies past the last stack.
    const auto tools = Game->toolDB->getToolListByPage(1);
    const auto tool = std::ranges::find(tools, tid, &ToolData::tool_tid);
    const auto& cells = CellWindow::of(find<engine::ScrollView>("toolUI", "panMain/scvTools"))->getItems();
    tap(engine::get<Widget>(*cells[static_cast<std::size_t>(tool - tools.begin())], "panShow/imgIcon"));
    play();
  }
};

TEST_F(ToolComTest, TheBagBeginsWithItsFirstPage) {
  constexpr int kBag = 5;
  Game->gameSystemCom->jump({kBag});
  play();
  // The tabs are tagged with their page, and 1 is the first.
  const auto* const tab = getWidgetByTag(*Game->uiManager->getLayer("toolUI"), 1);
  EXPECT_TRUE(dynamic_cast<const engine::CheckBox&>(*tab).isSelected());
}

TEST_F(ToolComTest, SomeOfAStackAreUsed) {
  Game->toolCom->openToolUI();
  play();
  const std::int64_t before = silver();
  // Taken before the use, since the expected silver depends on how many bags there were.
  const std::int64_t bags = count(kSilver);
  choose(kSilver);
  tap("ToolDetailUI", "panMain/panBtn/btnUse");
  play();
  EXPECT_FALSE(isOpen("ToolDetailUI"));
  // One step down from all leaves a single bag: of 5 bags 4 are used, for 40000 silver.
  tap("useToolUI", "panMain/panCount/slider/pan/btnMinus");  // begins with all
  tap("useToolUI", "panMain/panCount/btnConfirm");
  play();
  EXPECT_FALSE(isOpen("useToolUI"));
  EXPECT_EQ(count(kSilver), 1);
  EXPECT_EQ(silver(), before + (bags - 1) * 10000);
}

TEST_F(ToolComTest, ChipsAreComposedUntilTheyAreShort) {
  Game->toolCom->openToolUI();
  play();
  const std::int64_t chips = count(kChips);
  // From 130 chips the first card leaves 80 and the second 30.
  for (const int composed : {1, 2}) {
    choose(kChips);
    tap("ToolDetailUI", "panMain/panBtn/btnCompose");
    play();
    // The window that asks for the number may be passed over, so the test accepts both ways.
    if (isOpen("useToolUI")) tap("useToolUI", "panMain/panCount/btnConfirm");  // begins with one
    play(1);
    EXPECT_EQ(count(kCard), composed);
    EXPECT_EQ(count(kChips), chips - 50 * composed);
    ASSERT_TRUE(isOpen("GetGoodsView"));
    tap("GetGoodsView", "panel/panTop/btnClose");  // it lies over the bag
    play();
    EXPECT_FALSE(isOpen("GetGoodsView"));
  }
  // The 30 chips left are fewer than the 50 a card needs, so the same button now leads to the ways
  // of getting more.
  choose(kChips);
  tap("ToolDetailUI", "panMain/panBtn/btnCompose");
  play();
  EXPECT_EQ(count(kCard), 2);
  ASSERT_TRUE(isOpen("GainWayUI"));
  const auto& ways = CellWindow::of(find<engine::ScrollView>("GainWayUI", "panMain/scvWays"))->getItems();
  // Not all ways have a button to go there, and some have it switched off. find gives null where
  // there is none, so it is checked before use.
  const auto place = std::ranges::find_if(ways, [](const auto& way) {
    const auto* go = engine::find<Widget>(*way, "btnGo");
    return go && go->isTouchEnabled();
  });
  ASSERT_NE(place, ways.end());
  tap(engine::get<Widget>(**place, "btnGo"));
  play();
  EXPECT_FALSE(isOpen("GainWayUI")) << "it leads there";
}

TEST_F(ToolComTest, PiecesAreBoughtAsFarAsThePurseGoes) {
  int bought = 0;
  int closed = 0;
  // 130 chips at 40 each pay for three pieces, with 10 left over.
  const Triple price{E_ROLE_ATTR_TYPE::TOOL, kChips, 40};  // of 130
  const auto open = [&] {
    // exec_func is told the number when the player confirms, and callBack runs whenever the window
    // closes, bought or not.
    Game->toolCom->openComExchangeUI({.data = {E_ROLE_ATTR_TYPE::TOOL, kSilver},
                                      .cost_data = price,
                                      .exec_func = {this, [&bought](int count) { bought = count; }},
                                      .callBack = {this, [&closed] { ++closed; }}});
    play();
  };
  open();
  tap("ComExchangeUI", "panMain/panCount/btnConfirm");
  // The window begins with the most he can pay for, so confirming at once asks for three.
  EXPECT_EQ(bought, 3);
  EXPECT_EQ(closed, 1);

  open();
  // Three steps down from three give zero, and confirming that neither buys nor closes.
  for (int i = 0; i < 3; ++i) tap("ComExchangeUI", "panMain/panCount/slider/pan/btnMinus");
  tap("ComExchangeUI", "panMain/panCount/btnConfirm");
  EXPECT_TRUE(isOpen("ComExchangeUI")) << "none can't be bought";
  tap("ComExchangeUI", "panMain/btnClose");
  // Still the number from the first time, while the second closing has been counted.
  EXPECT_EQ(bought, 3);
  EXPECT_EQ(closed, 2);
}

TEST_F(ToolComTest, WhereNothingIsMissingAllOfAStackCanBecomeTheThing) {
  constexpr int kKnot = 10096;
  constexpr int kTicket = 10032;
  skipTales();  // until the bag is open
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, kKnot, 4}});
  play(0.5);
  // An amount of 0 says that nothing is missing, so no number can be suggested from the need.
  Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, kTicket, 0});
  play();
  const auto ways = CellWindow::of(find<engine::ScrollView>("GainWayUI", "panMain/scvWays"))->getItems();
  tap(engine::get<Widget>(*ways.front(), "btnUse"));
  play();
  // The selected number equals the whole stack, as in "5/5" for five knots.
  EXPECT_EQ(find<engine::Text>("useToolUI", "panMain/panCount/labSelectedNum").getString(),
            engine::formatText("%d/%d", count(kKnot), count(kKnot)));
}

TEST_F(ToolComTest, AnItemBecomesTheChosenThing) {
  constexpr int kKnot = 10096;  // becomes two of 10029 or one of three others
  Game->toolCom->openToolUI();
  play();
  choose(kKnot);
  tap("ToolDetailUI", "panMain/panBtn/btnUse");
  play();
  const auto& choices =
      CellWindow::of(find<engine::ScrollView>("ToolExchangeUI", "panMain/scvChoices"))->getItems();
  // Index 1 is the second choice, so the test would notice if the preselected or first thing were
  // given instead.
  tap(engine::get<Widget>(*choices[1], "cell/imgIcon"));
  tap("ToolExchangeUI", "panMain/panCount/btnConfirm");
  play();
  EXPECT_EQ(count(kKnot), 0);
  EXPECT_EQ(count(10032), 3);
  EXPECT_FALSE(isOpen("ToolExchangeUI"));
}

/// Whoever asks for two of them, too: the second would be another look.
TEST_F(ToolComTest, ClothesAreUsedOneByOne) {
  constexpr int kClothes = 15402;
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, kClothes, 3}});
  play();
  const std::int64_t before = count(kClothes);
  // Uses one through the normal way; the request below asks for two and still takes just one,
  // which makes two fewer in all.
  Game->toolCom->useTool(Game->toolDB->getToolDataByTid(kClothes));
  play();
  EXPECT_EQ(count(kClothes), before - 1);
  Game->toolCom->reqToUseItemByTid(kClothes, 2);
  play();
  EXPECT_EQ(count(kClothes), before - 2);
}

TEST_F(ToolComTest, ARefusedUseChangesNothing) {
  const std::int64_t before = silver();
  // Refuses the command that a use sends.
  server_->behaviours[13002].error = 1;
  int code = 0;
  // The callback runs for a refusal too. The code begins as 0, so a 1 shows that the answer got
  // there.
  Game->toolCom->reqToUseItemByTid(
      kSilver, 1, {this, [&code](const engine::Value& reply) { code = reply["code"].toInt<int>(); }});
  play();
  EXPECT_EQ(code, 1);
  EXPECT_EQ(silver(), before);
}

TEST_F(ToolComTest, WhatAShopSellsIsBoughtWhereItIsMissed) {
  constexpr int kWanted = 10018;
  // Enough silver for the purchase, so the purse can't be what stops it.
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 80000}});
  play();
  Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, kWanted});
  play();
  const std::int64_t before = count(kWanted);
  const auto ways = CellWindow::of(find<engine::ScrollView>("GainWayUI", "panMain/scvWays"))->getItems();
  // Ways that sell the thing have a tag above 0; the others only lead somewhere.
  const auto goods = std::ranges::find_if(ways, [](const Widget* way) { return way->getTag() > 0; });
  ASSERT_NE(goods, ways.end());
  tap(engine::get<Widget>(**goods, "btnBuy"));
  play();
  // The purchase goes out only after this question has been confirmed.
  tap("ModalDialog", "panel/btn2");
  play(1);
  EXPECT_EQ(count(kWanted), before + 1);
}

TEST_F(ToolComTest, OneScreenAtATimeTellsWhereToGetThings) {
  EXPECT_TRUE(Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, kChips}));
  // Refused because the first is still open; the result tells whether the window was opened.
  EXPECT_FALSE(Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::TOOL, kSilver}));
  // Clears the way, so that the next refusal is due to what is asked for and not to an open
  // window.
  Game->uiManager->closeAllView();
  // A building has no such window; a tip appears in its place.
  EXPECT_FALSE(Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::BUILDING, 3, 5}));
  EXPECT_FALSE(isOpen("GainWayUI"));
  EXPECT_TRUE(isOpen("ComTipUI"));
}

}  // namespace
