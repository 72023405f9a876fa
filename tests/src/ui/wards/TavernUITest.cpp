/*
 * Plays the recruitment hall by tapping its widgets and checks the order in which a draw unfolds:
 * the night scene, one view for each companion, then the rewards, with toasts held back until the
 * companions have been seen. tapDraw() sends a real request to the server, while draw() hands the
 * client a made-up reply to choose who appears. The seconds played between taps are part of the
 * checks, as views ignore taps that come too early. Widgets are found by view name and path, so a
 * changed layout breaks these tests.
 */
#include <gmock/gmock.h>

#include "config/BaseAttendantConfig.h"
#include "config/DhConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Protocol.h"
#include "server/Records.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "ui/wards/TavernUI.h"
#include "ui/wards/WardsCom.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

constexpr const char* kHall = "TavernUI";
constexpr const char* kReveal = "recruitSucceedUI";
constexpr const char* kRewards = "DivtGetRewardsUI";
constexpr const char* kRecruit = "recruitUI";

/// The recruitment hall, where both pools are open and one can be paid.
class TavernUITest : public PlayTest, public OnScreen {
 protected:
  TavernUITest() {
    play(2);  // until all stores are filled
    game_.enterScene();
    grant(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::story_id, 10040);
    grant(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1200);
    grant(E_ROLE_ATTR_TYPE::TOOL, 10206, 100);
    grant(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 10'000'000);
    // The hall is opened last, so that it finds the rank, the progress and the silver already in
    // the stores.
    Game->tavernCom->openTavernUI(TavernCom::POOLS);
    play(0.5);
  }

  void grant(int type, int id, double amount) {
    server_.player().grant({{type, id, amount}});
    play();
  }
  // Finds a pool by its tag, so its place in the list doesn't matter. The exception ends the test
  // as failed.
  static Widget& entry(int pool) {
    for (const auto& item : find<engine::ListView>(kHall, "panPage/panMain/lv").getItems()) {
      if (item->getTag() == pool) return *item;
    }
    throw engine::Error("the pool isn't shown");
  }
  void tapDraw(int pool, const char* button) {
    tap(get<Widget>(entry(pool), std::string("panShow/") + button));
    play(0.5);
  }
  // Nothing is sent: the reply is built from the companions' cards and passed to the client as if
  // the server had answered. So draws() doesn't count it, and the server's player gains nothing.
  // After the three seconds the first companion is on the screen.
  void draw(const std::vector<int>& companions) {
    std::vector<Triple> cards;
    for (const int tid : companions) cards.push_back(tools(Game->toolDB->getAttendantCardId(tid)));
    Game->notify(Cmd::draw, Value::record({{"luck_award", server::listGains(cards)}}));
    play(3);
  }
  // Counts what has reached the server since the test began, including requests it refused or left
  // unanswered.
  std::size_t draws() const { return server_.requests(20101).size(); }
  static bool isNight() { return find<Widget>(kHall, "panDivtSpine").isVisible(); }
};

TEST_F(TavernUITest, ADrawIsShownThenItsCompanionThenEverythingAndTheNextFollows) {
  // Three taps in a row may send only one request, because the hall isn't ready again until the
  // first draw is over.
  tap(get<Widget>(entry(1), "panShow/btnBuyOne"));
  tap(get<Widget>(entry(1), "panShow/btnBuyTen"));  // one after the other
  tapDraw(1, "btnBuyOne");
  EXPECT_EQ(draws(), 1);
  EXPECT_TRUE(isNight());
  EXPECT_FALSE(Game->uiManager->getLayer<TavernUI>(kHall)->isReady());
  play(3);
  ASSERT_TRUE(isOpen(kReveal));  // the first draw brings a companion
  tap(kReveal, "panMain");
  EXPECT_TRUE(isOpen(kReveal)) << "closed before anybody has seen it";
  play(2);
  tap(kReveal, "panMain");
  play(1);
  ASSERT_TRUE(isOpen(kRewards));
  // A single gain is shown in the third place, while the first stays hidden.
  EXPECT_TRUE(find<Widget>(kRewards, "panContent/panMain/panItemList/panItem_3").isVisible());
  EXPECT_FALSE(find<Widget>(kRewards, "panContent/panMain/panItemList/panItem_1").isVisible());
  // 万 stands for 10,000, so this is 100,000 silver, the price of one more draw now that the free
  // one is used.
  EXPECT_EQ(find<Text>(kRewards, "panContent/panButtons/btnBuy/panCost/labNum").getString(), "10万");

  // This button draws again straight from the rewards, without going back to the hall.
  tap(kRewards, "panContent/panButtons/btnBuy");
  play(0.5);
  EXPECT_FALSE(isOpen(kRewards));
  EXPECT_EQ(draws(), 2);
}

TEST_F(TavernUITest, WhatElseIsGainedMeanwhileIsToldAfterwards) {
  tapDraw(1, "btnBuyOne");
  // The source tells this silver apart from what the draw brings. Its toast has to wait through
  // the night and the companion's view, and appears once that view is closed.
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 100}}, E_SOURCE::MONSTER_PASS);
  play(1);
  ASSERT_TRUE(isNight());
  EXPECT_FALSE(isOpen("TipsView"));
  play(2);
  ASSERT_TRUE(isOpen(kReveal));
  EXPECT_FALSE(isOpen("TipsView"));
  play(2);
  tap(kReveal, "panMain");
  play(0.5);
  EXPECT_TRUE(isOpen("TipsView"));
}

TEST_F(TavernUITest, EachCompanionOfADrawPresentsHimself) {
  constexpr int kStranger = 2112;
  draw({2102, 2103, 2101});
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 100}}, E_SOURCE::MONSTER_PASS);
  // The draw's second companion, 2103, is left out on purpose: the stranger's view takes the place
  // of his. Closing it must still lead on to 2101, and the rewards may come only after him.
  for (const int tid : {2102, kStranger, 2101}) {
    if (tid == kStranger) Game->wardsCom->openRecruitSucceedUI(tid);  // joins meanwhile, over the second
    play(0.1);
    ASSERT_TRUE(isOpen(kReveal));
    EXPECT_EQ(find<Text>(kReveal, "panMain/panCard/panName/labName").getString(),
              BaseAttendantConfig.name(tid));
    EXPECT_FALSE(isOpen(kRewards) || isOpen("TipsView"));
    play(2);
    tap(kReveal, "panMain");
    play(0.5);
  }
  EXPECT_TRUE(isOpen(kRewards));
}

TEST_F(TavernUITest, NothingFollowsWhoHasLeftDuringADraw) {
  draw({2102, 2103});
  ASSERT_TRUE(isOpen(kReveal));
  // Closing everything from outside must also stop the rest of the draw, so neither 2103 nor the
  // rewards may open in the second that follows.
  Game->uiManager->closeAllView();
  play(1);
  EXPECT_FALSE(isOpen(kReveal) || isOpen(kRewards));
  EXPECT_TRUE(isOpen("TipsView")) << "toasts tell what he has drawn";
}

TEST_F(TavernUITest, WhoLogsOutDuringADrawIsToldWhatComesNextTime) {
  draw({2102});
  Game->resetData();
  Game->closeNetWork();
  play(2);
  EXPECT_FALSE(isOpen("TipsView"));
  // The same card as in the draw is gained again. If the abandoned draw still held toasts back,
  // this one wouldn't appear.
  server_.player().grant({tools(Game->toolDB->getAttendantCardId(2102))}, E_SOURCE::MONSTER_PASS);
  play(0.5);
  EXPECT_TRUE(isOpen("TipsView"));
}

TEST_F(TavernUITest, ATapGoesStraightToTheResultOnce) {
  tapDraw(1, "btnBuyOne");
  // A tap on the night scene skips the rest of it.
  tap(kHall, "panDivtSpine");
  play();
  EXPECT_FALSE(isNight());
  EXPECT_TRUE(isOpen(kReveal));
  Game->uiManager->closeView(kReveal);  // as by the back key
  play();
  EXPECT_TRUE(isOpen(kRewards));
  Game->uiManager->closeView(kRewards);
  // Three seconds are as long as the night lasts without a tap. If skipping it had left its timer
  // running, the companion would appear a second time now.
  play(3);
  EXPECT_FALSE(isOpen(kReveal) || isOpen(kRewards));
}

TEST_F(TavernUITest, ARefusedOrUnansweredDrawLeavesTheHallUsable) {
  // The first round is refused with an error, the second gets no answer at all. That one is given
  // 60 seconds, since the client can only give up after waiting.
  for (const bool isLost : {false, true}) {
    server_->behaviours[20101] = {.error = isLost ? 0 : 20101001, .silent = isLost};
    tapDraw(1, "btnBuyOne");
    play(isLost ? 60 : 3);
    EXPECT_FALSE(isNight() || isOpen(kReveal) || isOpen(kRewards));
  }
  server_->behaviours.clear();
  tapDraw(1, "btnBuyOne");
  // The refused draw, the lost one and this one.
  EXPECT_EQ(draws(), 3);
  EXPECT_TRUE(isNight());
}

TEST_F(TavernUITest, OnlyWhatCostsGoldIsAskedAbout) {
  grant(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 10'000);
  play(0.5);
  tapDraw(2, "btnBuyOne");  // free
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_EQ(draws(), 1);
  // The free draw has to be followed to its end, or the hall wouldn't take the next tap.
  tap(kHall, "panDivtSpine");
  play(1);
  Game->uiManager->closeView(kReveal);
  play();
  Game->uiManager->closeView(kRewards);

  // This one costs gold, so the request goes out only after the dialog's second button is tapped.
  tapDraw(2, "btnBuyOne");
  ASSERT_TRUE(isOpen("ModalDialog"));
  EXPECT_EQ(draws(), 1);
  tap("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_EQ(draws(), 2);
}

TEST_F(TavernUITest, RanksLeadToThoseWhoCanBeRecruited) {
  const int before = Game->attendantDB->getAttendantNum();
  tap(kHall, "panPage/panMain/panTabs/btnZhaoMu");
  play();
  EXPECT_FALSE(find<Widget>(kHall, "panPage/panMain/lv").isVisible());

  // Draws are random and players start with some companions, so the test takes whichever of these
  // is still missing; with several, the last one wins.
  int stranger = 0;
  for (const int tid : {2205, 2207, 2208, 2110, 2108, 2112}) {
    if (!Game->attendantDB->isHaveAttendant(tid)) stranger = tid;
  }
  ASSERT_GT(stranger, 0);
  // The last rank is beyond the player's 1200, so the button to recruit is hidden. The same
  // companion opened for rank 1200 shows it.
  Game->wardsCom->openRecruitUI(stranger, WardsCom::RECRUIT, static_cast<int>(DhConfig.getIds().back()));
  play();
  EXPECT_FALSE(find<Widget>(kRecruit, "panMain/panRecruit/btnAttendant").isVisible());
  Game->wardsCom->openRecruitUI(stranger, WardsCom::RECRUIT, 1200);
  play();
  tap(kRecruit, "panMain/panRecruit/btnAttendant");
  play(1);
  EXPECT_FALSE(isOpen(kRecruit));
  EXPECT_TRUE(isOpen(kReveal));
  EXPECT_EQ(Game->attendantDB->getAttendantNum(), before + 1);
}

TEST_F(TavernUITest, ChipsAreBoughtUpToTheNextCard) {
  constexpr int kStranger = 2112;
  // Taken before anything is bought, as the views show the counts from that time.
  const ChipCount chips = getChipCount(kStranger);
  Game->wardsCom->openRecruitUI(kStranger, WardsCom::BUY_CHIP);
  play();
  EXPECT_EQ(find<Text>(kRecruit, "panMain/panChip/panCount/labChipOwnNeed").getString(),
            "/" + std::to_string(chips.needed));
  tap(kRecruit, "panMain/panChip/btnBuy");
  ASSERT_TRUE(isOpen("useToolUI"));
  // More text may follow, so only the beginning is compared.
  EXPECT_THAT(find<Text>("useToolUI", "panMain/panItem/labDes").getString(),
              testing::StartsWith(stringCfgCom.contentfmt("tool_chips_held", chips.held, chips.needed)));
  tap("useToolUI", "panMain/panCount/btnConfirm");
  play();
  const std::vector<Frame> requests = server_.requests(Cmd::buy_chips);
  ASSERT_EQ(requests.size(), 1);
  // Decoding the request shows what the client itself asked for, whatever the server made of it.
  const engine::Value sent = protocol.decodeRequest(Cmd::buy_chips, requests.front().payload);
  EXPECT_EQ(sent["id"], kStranger);
  EXPECT_GT(sent["num"].toInt(), 0);
  EXPECT_LE(sent["num"].toInt(), chips.needed);
}

TEST_F(TavernUITest, ExchangesStartAtTheMostAndFollowTheChoice) {
  const std::int64_t held = Game->toolDB->getToolNum(10206);
  Game->wardsCom->openExchangeUI();
  play();
  const auto total = [] { return find<Text>("exchangeUI", "panMain/panAmount/panTotal/labNum").getString(); };
  // The view starts at the most that can be made, at three books for one. Holding 100, it would
  // show 33 and leave 1 after the exchange.
  EXPECT_EQ(total(), std::to_string(held / 3));
  tap("exchangeUI", "panMain/panButtons/btnConfirm");
  play(0.3);
  EXPECT_EQ(Game->toolDB->getToolNum(10206), held % 3);
  EXPECT_EQ(total(), "0");
  EXPECT_FALSE(find<Widget>("exchangeUI", "panMain/panButtons/btnConfirm").isEnabled());

  // Sends the event for a chosen book instead of going through the selection view. From 10208 on
  // it takes twenty for one.
  Game->dispatchCustomEvent("ON_LINGBAO_SELECTED", Value::record({{"tid", 10208}}));
  play();
  EXPECT_EQ(total(), std::to_string(Game->toolDB->getToolNum(10208) / 20));
  // The second tab goes the other way, and each 10209 gives ten books back.
  tap("exchangeUI", "panMain/panTabs/btn2");
  play();
  EXPECT_EQ(total(), std::to_string(Game->toolDB->getToolNum(10209) * 10));
  tap("exchangeUI", "panMain/panLeft");
  play();
  EXPECT_TRUE(isOpen("wardsSelectUI")) << "what is given can be chosen by a tap on it";
}

}  // namespace
