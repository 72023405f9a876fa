/*
 * Plays the page of a player's rank: he rises, is refused, prays and worships, and the windows
 * that this opens are used and closed. The fixture opens the page with plenty of experience, so a
 * tap on the upgrade button is enough to rise. From that tap on, the performance manager holds
 * back messages, and the tests check that the lock is gone whichever way the rise ends: window
 * closed, request refused, no answer, or a jump to another system.
 */
#include "engine/widgets/ScrollView.h"
#include "server/GameServer.h"
#include "server/Player.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr int kRise = 11006;

/// A player who has all that the next ranks ask for, on the page of his rank.
class RoleInfoTest : public PlayTest, public OnScreen {
 protected:
  // The experience is granted before the page opens, so that the page already finds the conditions
  // met.
  RoleInfoTest() {
    game_.enterScene();
    server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, 10000}});
    Game->playerCom->openRoleInfoUI(PlayerCom::Rank);
    play();
  }
  static int rank() { return Game->playerDB->getCurDHId(); }
  static void tapRise() { tap("roleInfoUI", "panMain/panDH/btnUpgrade"); }
};

TEST_F(RoleInfoTest, APlayerRisesRankByRank) {
  for (const int next : {1200, 1300}) {
    tapRise();
    // The second tap falls into the time before the answer. It must not send another request,
    // which is why two rises make exactly 2 requests at the end.
    tapRise();  // impatient
    EXPECT_TRUE(Game->pfmMgr->isLockMsg());
    play(2);
    EXPECT_EQ(rank(), next);
    ASSERT_TRUE(isOpen("ComAwardContent"));
    tap("ComAwardContent", "panMain/pan_bg/panBgTop/BtnClose");
    play();
    EXPECT_FALSE(isOpen("ComAwardContent"));
    EXPECT_FALSE(Game->pfmMgr->isLockMsg());
  }
  EXPECT_EQ(server_.requests(kRise).size(), 2);
}

TEST_F(RoleInfoTest, ARefusedOrUnansweredRiseLeavesEverythingUsable) {
  // Runs one failing rise and checks that the rank stayed and that messages flow again. A lock
  // left behind would keep everything later from being shown.
  const auto tryInVain = [this](server::GameServer::Behaviour behaviour, double seconds) {
    server_->behaviours[kRise] = behaviour;
    tapRise();
    play(seconds);
    EXPECT_EQ(rank(), 1100);
    EXPECT_FALSE(Game->pfmMgr->isLockMsg());
  };
  tryInVain({.error = 1}, 1.2);
  EXPECT_TRUE(isOpen("TipsView"));  // he is told why
  // With no answer at all nothing but time can free the lock, so 20 seconds are played instead of
  // 1.2.
  tryInVain({.silent = true}, 20);

  // After both failures the same button has to work again without the page being reopened.
  server_->behaviours.clear();
  tapRise();
  play(2);
  EXPECT_EQ(rank(), 1200);
  EXPECT_TRUE(isOpen("ComAwardContent"));
}

TEST_F(RoleInfoTest, TheShowOfANewRankLeadsToWhatItOpens) {
  tapRise();
  play(2);
  // A new rank can be worshipped, so the red mark appears on that button.
  EXPECT_TRUE(find<Widget>("roleInfoUI", "panMain/panDH/btnWorship/imgRed").isVisible());
  // The window builds its content as a child of this panel, hence the step through the first child
  // before the list is looked up.
  const auto& place = find<Widget>("ComAwardContent", "panMain/pan_bg/panMainContent");
  const auto& systems = engine::get<engine::ScrollView>(*place.getChildren().front(), "lvShow");
  tap(engine::get<Widget>(*CellWindow::of(systems)->getItems().front(), "btnGo"));
  play();
  EXPECT_FALSE(isOpen("ComAwardContent"));
  EXPECT_FALSE(Game->pfmMgr->isLockMsg()) << "what is told there must show";
}

TEST_F(RoleInfoTest, APrayerGivesCultivationOnceADay) {
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 100000}});
  const auto before = Game->playerDB->getDHExp();
  tap("roleInfoUI", "panMain/panDH/btnBless");
  play();
  // Looked up at each call, because the prayer closes prayUI and the second look needs the cell of
  // the newly opened one.
  const auto first = [] {
    return CellWindow::of(find<engine::ScrollView>("prayUI", "panMain/lv"))->getItems()[0];
  };
  tap(engine::get<Widget>(*first(), "row/btnGet"));
  play();
  // The button of the row only asks; btn2 of the dialog carries the prayer out.
  tap("ModalDialog", "panel/btn2");
  play();
  EXPECT_EQ(Game->playerDB->getDHExp(), before + 60);
  EXPECT_FALSE(isOpen("prayUI"));

  Game->playerCom->openPrayUI();  // the window of rewards lies over the page
  play();
  EXPECT_FALSE(engine::get<Widget>(*first(), "row/btnGet").isVisible());
}

TEST_F(RoleInfoTest, ARankIsWorshippedOnce) {
  // Read before the worship, so the check is on the gain of 80000 and not on a total.
  const auto silver = Game->currencyDB->getCurrencyValueByType(E_CURRENCY_ATTR::SILVER);
  tap("roleInfoUI", "panMain/panDH/btnWorship");
  play();
  tap("WorshipUI", "panMain/btnGet");
  play();
  EXPECT_EQ(Game->currencyDB->getCurrencyValueByType(E_CURRENCY_ATTR::SILVER), silver + 80000);
  EXPECT_FALSE(find<Widget>("WorshipUI", "panMain/btnGet").isVisible());
  EXPECT_TRUE(find<Widget>("WorshipUI", "panMain/imgGot").isVisible());
}

}  // namespace
