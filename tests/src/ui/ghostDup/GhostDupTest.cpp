/*
 * Plays the ghost tower both through its windows and by commands performed straight on the test
 * server. The fixture brings the player to the entry window; from there setOut, fight and drawCard
 * carry him over the floors, each of which goes from the battle to the cards and on to the next
 * floor. Client and server keep their own picture of the run, so some tests refuse, delay or
 * silence an answer and then look whether the client has caught up. Others leave the windows aside
 * and walk many floors on the server alone.
 */
#include <array>
#include <string>

#include "config/BaseTalismanConfig.h"
#include "config/GhostDupConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/EventRecords.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GhostDupType.h"
#include "ui/ghostDup/GhostDupCom.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/role/PlayerDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;
using namespace E_GHOST_DUP_STATE;

constexpr const char* kEntry = "GhostDupUI";
constexpr const char* kFloor = "GhostDupDetailUI";
constexpr const char* kCards = "GhostDrawUI";
constexpr const char* kRoster = "GhostGetAttendantUI";
constexpr const char* kEnd = "GhostSettleAccounts";

/// A member of a league before the ghost tower.
class GhostDupTest : public TapTest {
 protected:
  // The entry window is open when a test body begins, so it can tap there without waiting.
  GhostDupTest() {
    setAmount(PLAYER, E_BASE_ATTR::DH_ID, 9100);
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 10000);
    settleIn();
    Game->ghostDupCom->openGhostDup();
    untilOpen(kEntry);
  }

  // Leaves him on the floor window with the roster closed, ready for fight.
  void setOut() {
    clickOn(kEntry, "panFoot/btnGo");
    confirm();
    untilOpen(kRoster);
    leave(kRoster, "panMain");
  }
  /// What he is worth himself decides, whoever comes along.
  void fight(bool wins) {
    // Has to be written before the button starts the battle.
    setAmount(FIGHT, E_FIGHT_ATTR::ATK, wins ? 1e8 : -1e8);
    clickOn(kFloor, "panFoot/panBattle/btnBattle");
    fightOut();
  }
  // Expects a won floor and ends on the floor window again, with the second card taken.
  void drawCard() {
    untilOpen(kCards);
    play(1);
    tap(kCards, "panMain/p2/back");
    // A card hides either a companion or a talisman, and each kind has its own window, so the wait
    // accepts both.
    until([] { return isOpen("recruitSucceedUI") || isOpen("GetNewTalismanUI"); }, "who has been drawn");
    play(3);
    isOpen("recruitSucceedUI") ? clickOn("recruitSucceedUI", "panMain")
                               : clickOn("GetNewTalismanUI", "panMain");
    play(2);
    leave(kCards, "panBack");
    play(3);
  }
  static bool isShown(const char* path) { return find<Widget>(kFloor, path).isVisible(); }

  // Both are bound before the constructor's body runs, so Game must already hold them when the
  // base class is ready.
  GhostDupCom& com_ = *Game->ghostDupCom;
  const GhostDupDB& db_ = *Game->ghostDupDB;
};

TEST_F(GhostDupTest, ARunGoesFromCardToCard) {
  ask(
      Cmd::ghost_begin,
      [this] {
        // With this check the action can run again after an earlier click has closed the entry
        // window.
        if (isOpen(kEntry)) clickOn(kEntry, "panFoot/btnGo");
        confirm();
      },
      [] { return isOpen(kFloor); });
  untilOpen(kRoster);
  EXPECT_EQ(db_.getAttendantList().size(), 3);
  leave(kRoster, "panMain");
  EXPECT_FALSE(isOpen(kEntry));

  for (int floor = 1; floor <= 3; ++floor) {
    // A drawn card moves him up one floor and brings the battle button back; fight needs that
    // button.
    ASSERT_EQ(db_.getCurGhostDupID(), floor);
    ASSERT_TRUE(isShown("panFoot/panBattle"));
    fight(true);
    drawCard();
  }
  EXPECT_EQ(db_.getMaxPassDupID(), 3);
  com_.reqToGhostDupList({});
  play();
  // Three companions at the start and one card from each of three floors make 3 + 3 = 6. How the
  // cards divide between the two lists is open, so only the sum is checked.
  EXPECT_EQ(db_.getAttendantList().size() + db_.getTalismanList().size(), 6);

  clickOn(kFloor, "panWays/btnAttendant");
  untilOpen("GhostAttendantUI");
  const auto cells =
      CellWindow::of(find<engine::ScrollView>("GhostAttendantUI", "panMain/lvCompanions"))->getItems();
  EXPECT_NE(engine::get<engine::Text>(*cells.at(0), "card/panShow/labName").getString(), "");
  leave("GhostAttendantUI", "panMain/btnClose");

  // Beaten, revived for nothing, and at last for gold.
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 100);
  // Without diamonds nothing can be paid from there, so the gold left tells the whole price.
  setAmount(ASSETS, E_CURRENCY_ATTR::DIAMOND, 0);
  for (int revival = 1; revival <= 4; ++revival) {
    fight(false);
    play(1);
    ASSERT_TRUE(isShown("panFoot/panRevive"));
    // Revivals 1 to 3 are marked as free, the fourth is not.
    EXPECT_EQ(isShown("panFoot/panRevive/txtFree"), revival <= 3);
    clickOn(kFloor, "panFoot/panRevive/btnRevive");
    confirm();
    play(1);
    ASSERT_TRUE(isShown("panFoot/panBattle"));
  }
  // Only the fourth revival costs something: 100 - 20 = 80.
  EXPECT_EQ(Game->getNum(ASSETS, E_CURRENCY_ATTR::GOLD), 80);

  // He leaves it for now, comes back, and then gives up.
  leave(kFloor, "panFoot/btnPause");
  // A paused run still goes on, so this leads to its floor and not to the entry window.
  com_.openGhostDup();
  untilOpen(kFloor);
  ask(
      Cmd::ghost_end,
      [this] {
        if (!isOpen(kEnd)) clickOn(kFloor, "panFoot/btnReset");
        confirm();
      },
      [] { return isOpen(kEnd); });
  // The floors he has passed count, not the fourth, on which he was beaten.
  EXPECT_EQ(find<engine::Text>(kEnd, "panMain/txtFloor").getString(), "3");
  clickOn(kEnd, "panMain/btnClose");
  play(1);
  EXPECT_FALSE(isOpen(kEnd));
  EXPECT_FALSE(isOpen(kFloor));
  EXPECT_TRUE(isOpen(kEntry));
}

TEST_F(GhostDupTest, WhoseEndGotLostStandsBeforeTheTower) {
  setOut();
  server_->behaviours[Cmd::ghost_end].silent = true;
  clickOn(kFloor, "panFoot/btnReset");
  confirm();
  // The client's own request stays without an answer. This ends the run on the server, and the
  // client must find out by itself.
  server_->perform(server_.player(), Cmd::ghost_end, {});
  play(8);
  EXPECT_FALSE(isOpen(kFloor));
  EXPECT_TRUE(isOpen(kEntry));
}

/// Whatever is refused, lost or cut off after a victory, the run finds its way.
TEST_F(GhostDupTest, EachStepIsDoneOnce) {
  setOut();
  // The battle is won but the box is refused, so the floor window has to offer a button to go on
  // instead of the cards.
  server_->behaviours[Cmd::ghost_box] = {.error = 1};
  fight(true);
  play(6);
  EXPECT_TRUE(isShown("panFoot/btnGoOn"));
  server_->behaviours[Cmd::ghost_box] = {.delay = 1.5};
  clickOn(kFloor, "panFoot/btnGoOn");
  untilOpen(kCards);
  server_->behaviours.clear();

  // He looks at the cards first.
  ask(
      Cmd::ghost_offer,
      [this] {
        clickOn(kCards, "panMain/panButtons/btnView");
        confirm();
      },
      [] { return find<Widget>(kCards, "panMain/p1/item").isVisible(); });
  clickOn(kCards, "panMain/panButtons/btnChange");
  confirm();
  play(1);
  // Changing the cards turns them face down again, so what he saw before is no longer shown.
  EXPECT_FALSE(find<Widget>(kCards, "panMain/p1/item").isVisible());
  clickOn(kCards, "panBack");
  EXPECT_TRUE(isOpen(kCards)) << "he hasn't chosen yet";

  // The card is turned, but its answer gets lost with the connection.
  server_->behaviours[Cmd::ghost_draw].silent = true;
  clickOn(kCards, "panMain/p1/back");
  // Taken before the session closes, because the draw below still needs the player.
  server::Player& player = server_.player();
  server_.session().close();
  // The same card that he tapped, now drawn on the server while the client is cut off.
  server_->perform(player, Cmd::ghost_draw, Value::record({{"card", 1}}));
  server_->behaviours.clear();
  play(25);
  EXPECT_FALSE(isOpen(kCards));
  // The lost draw counts once: he stands on floor 2, neither still on 1 nor already on 3.
  EXPECT_EQ(db_.getCurGhostDupID(), 2);
  EXPECT_TRUE(isShown("panFoot/panBattle"));
}

TEST_F(GhostDupTest, TheLastOpenFloorEndsTheRun) {
  setAmount(PLAYER, E_BASE_ATTR::DH_ID, 2000);  // ten floors
  setOut();
  EXPECT_EQ(db_.calculateNowOpenedMaxDupId(), 10);
  server::Player& player = server_.player();
  setAmount(FIGHT, E_FIGHT_ATTR::ATK, 1e8);
  const Value companions = Value::list({db_.getCurDeployAttendantQueue()[0]});
  for (int floor = 1; floor <= 10; ++floor) {
    server_->perform(player, 22112,
                     Value::record({{"plays", 1}, {"companions", companions}, {"floor", floor}}));
    server_->perform(player, 17003, {});
    // The tenth floor is the last one open to him, so its battle is followed by neither box nor
    // card.
    if (floor == 10) break;
    server_->perform(player, Cmd::ghost_box, {});
    server_->perform(player, Cmd::ghost_draw, Value::record({{"card", 1}}));
  }
  // The client hasn't asked for these battles itself, yet it has to show one and go on from its
  // result.
  until([] { return isOpen("BattleView"); }, "the battle");
  watchBattle();
  clickOn(kResult, "Panel_ui/btn_close");
  untilOpen(kEnd);
  EXPECT_EQ(find<engine::Text>(kEnd, "panMain/txtFloor").getString(), "10");
  EXPECT_NE(find<engine::Text>(kEnd, "panMain/txtNext").getString(), "");
  // Nobody has tapped the reset button; the client asks for the end by itself, and no more than
  // once.
  EXPECT_EQ(server_.requests(Cmd::ghost_end).size(), 1);
}

TEST_F(GhostDupTest, WhoLosesHisLeagueMeanwhileIsLedOut) {
  setOut();
  // The steps of a fight are taken singly here, so that the league can be lost while the battle is
  // on the screen.
  clickOn(kFloor, "panFoot/panBattle/btnBattle");
  untilOpen(kLineup);
  startBattle();
  untilOpen("BattleView");
  Game->playerDB->setLeagueID(0);
  watchBattle();
  clickOn(kResult, "Panel_ui/btn_close");
  play(1);
  EXPECT_FALSE(isOpen(kFloor));
  EXPECT_TRUE(isOpen(kQuestion)) << "he is told why";
  EXPECT_EQ(db_.getRedNum(), 0) << "nothing waits for him there";
}

/// Even who has met everybody finds cards to choose from.
TEST_F(GhostDupTest, AllFloorsCanBeWalked) {
  server::Player& player = server_.player();
  server_->perform(player, Cmd::ghost_begin, {});
  setAmount(FIGHT, E_FIGHT_ATTR::ATK, 1e10);
  const Value companions = Value::list({server_->perform(player, 22110, {})["bat_queue"][0]["tid"]});
  // Taken from the table, so the walk grows with it.
  const int last = static_cast<int>(GhostDupConfig.getRows().size());
  for (int floor = 1; floor <= last; ++floor) {
    server_->perform(player, 22112,
                     Value::record({{"plays", 1}, {"companions", companions}, {"floor", floor}}));
    server_->perform(player, 17003, {});
    server_->perform(player, Cmd::ghost_box, {});
    const Value drawn = server_->perform(player, Cmd::ghost_draw, Value::record({{"card", 4}}));
    // A draw must succeed on each floor but the last, where the run is over and there is no next
    // floor to draw for.
    ASSERT_EQ(isRefused(drawn), floor == last) << floor;
  }
  EXPECT_EQ(server_->perform(player, 22110, {})["state"], int{FINISHED});
}

/// Or cards and revivals would mean nothing.
TEST_F(GhostDupTest, WhoDrawsWithoutThinkingIsBeatenOnTheWay) {
  constexpr int kRank = 5100;  // sixty floors are open to him
  setAmount(PLAYER, E_BASE_ATTR::DH_ID, kRank);
  server::Player& player = server_.player();
  // Hides the fixture's ask: these requests go to the server without any window.
  const auto ask = [&](int command, const Value::Record& request = {}) {
    return server_->perform(player, command, request);
  };
  for (int run = 0; run < 5; ++run) {
    // Each of the five runs uses up an attempt, so one is given back before it begins.
    setAmount(RECOVER, E_ROLE_RECOVER_ATTR::GHOST_DUP_TIMES, 1);
    ASSERT_EQ(ask(Cmd::ghost_begin)["code"], 0);
    std::int64_t floor = 1;
    for (;; ++floor) {
      const Value roster = ask(Cmd::ghost_roster);
      Value::List companions;
      for (const Value& each : roster["own_atts"].items()) {
        // Takes the first ones in the roster's order until the floor's limit is reached, without
        // comparing them.
        if (std::ssize(companions) < GhostDupConfig.bat_att_num(floor)) companions.push_back(each["id"]);
      }
      std::array<std::int64_t, 3> talismans{};
      for (const Value& each : roster["own_tals"].items()) {
        const std::int64_t place = BaseTalismanConfig.pos(each["tid"].toInt());
        // Places count from 1, so place 2 goes to index 1. Of several talismans for one place the
        // last wins, and a place beyond the floor's limit keeps its 0.
        if (place <= GhostDupConfig.bat_tal_num(floor))
          talismans.at(static_cast<std::size_t>(place - 1)) = each["tid"].toInt();
      }
      ask(Cmd::ghost_battle, {{"plays", 1},
                              {"companions", companions},
                              {"main_talisman", Value::list({talismans[0]})},
                              {"talismans", Value::list({talismans[1], talismans[2]})},
                              {"floor", floor}});
      ask(Cmd::leave_battle);
      // A lost battle shows only here, by the refused box; the draw is then not even tried. This
      // is the loop's only way out, and floor keeps the number at which he failed.
      if (isRefused(ask(Cmd::ghost_box)) || isRefused(ask(Cmd::ghost_draw, {{"card", 1}}))) break;
    }
    // Sixty floors are open, so stopping below 50 means that he was beaten and hasn't just run out
    // of floors.
    EXPECT_LT(floor, 50);
    ask(Cmd::ghost_end);
  }
}

TEST_F(GhostDupTest, FirstAwardsAreTakenOnce) {
  constexpr const char* kAwards = "GhostFirstPassAwardUI";
  EXPECT_EQ(db_.getRedNum(), 3) << "attempts";
  // Written straight into the server's record, before the window opens and shows it.
  server_.player().of<server::EventRecords>().ghostFloor = 12;
  clickOn(kEntry, "panWays/btnAward");
  untilOpen(kAwards);
  // Two awards can be taken, but together they add only one to the three attempts: 3 + 1 = 4.
  EXPECT_EQ(db_.getRedNum(), 4);
  const auto rows = CellWindow::of(find<engine::ScrollView>(kAwards, "panMain/lv"))->getItems();
  const auto isShown = [&rows](std::size_t row, const char* path) {
    return engine::get<Widget>(*rows.at(row), path).isVisible();
  };
  // With floor 12 reached the first two rows are within reach and the third is not.
  EXPECT_TRUE(isShown(2, "txtFar"));
  ask(
      22117, [&] { tap(engine::get<Widget>(*rows.at(0), "btnGet")); },
      [this] { return db_.checkFirstPassAwardGot(5); });
  play(1);
  EXPECT_TRUE(isShown(0, "imgGot"));
  EXPECT_TRUE(isShown(1, "btnGet"));
}

}  // namespace
