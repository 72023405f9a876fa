/*
 * Plays the pellet page of one companion against the test server: filling holes in a chain,
 * washing a pellet once or on and on, and looking at another player's pellets. open() writes level
 * and pellets to the server's record, lets the update arrive and then opens the page inside a bare
 * host widget, so both sides agree before the first tap. Tests count the requests 18010 for
 * filling and 18012 for washing, and check that the message lock is released however a chain ends.
 */
#include "CompanionTest.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "server/Companions.h"
#include "support/OnScreen.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/perform/PerformMgr.h"

namespace {

using engine::CheckBox;
using engine::get;
using engine::Text;
using engine::Widget;

constexpr const char* kPage = "ComponentPellet";
constexpr const char* kActivate = "panPelletButton/panPelletActivate/btnActivate";
constexpr const char* kWash = "panPelletButton/panPelleWash/btnWash";
constexpr const char* kStop = "panPelletButton/btnStopWash";
constexpr const char* kOneKey =
    "panPelletButton/panPelleWash/panOptions/panOnKeyWash/panCheckOneKeyWash/cbOneKeyWash";
constexpr int kWashItem = 32012;

/// The pellets of a companion of the player's own.
class ComponentPelletTest : public CompanionTest, public OnScreen {
 protected:
  static constexpr int kCompanion = 2107;

  ComponentPelletTest() {
    host_->setContentSize({576, 756});
    game_.enterScene().addChild(host_);
  }

  /// With pellets of these qualities, from the first hole on.
  void open(int level, const std::vector<int>& qualities = {}) {
    AttendantData& theirs = *server::findCompanion(server_.player(), kCompanion);
    theirs.level = level;
    // The record outlives the page, so pellets from an earlier open() in the same test have to go
    // first.
    theirs.pellet.clear();
    for (const int quality : qualities) {
      // Holes count from 1, so the next one is the number of pellets so far plus one. A pellet of
      // quality 3 gets 30 percent.
      const int hole = static_cast<int>(theirs.pellet.size()) + 1;
      theirs.pellet[hole] = {hole, quality, 10 * quality};
    }
    server::updateCompanion(server_.player(), theirs);
    play();
    Game->attendantCom->openComponentPelletUI({.tid = kCompanion}, *host_);
    play();
  }
  static std::size_t pellets() { return companion(kCompanion)->pellet.size(); }
  static bool shows(const std::string& path) { return find<Widget>(kPage, path.c_str()).isShow(); }
  // The place on the page that is shown, from 1 to 5, and not the hole's number: hole 8 gives 3.
  // It is 0 if none is selected.
  static int chosen() {
    for (int i = 1; i <= 5; ++i) {
      if (shows(hole(i) + "/panSelected")) return i;
    }
    return 0;
  }
  static std::string hole(int index) { return "panPellet/pellet_" + std::to_string(index); }

  std::shared_ptr<Widget> host_ = std::make_shared<Widget>();
};

TEST_F(ComponentPelletTest, OneTapFillsAllOpenHoles) {
  open(10);
  tap(kPage, kActivate);
  // The second tap falls into the running chain and must not start another: five requests are
  // expected in all, one for each hole.
  tap(kPage, kActivate);
  play();
  EXPECT_TRUE(Game->pfmMgr->isLockMsg());
  EXPECT_FALSE(shows(kActivate));
  play(3);
  EXPECT_EQ(server_.requests(18010).size(), 5);
  EXPECT_EQ(pellets(), 5);
  EXPECT_FALSE(Game->pfmMgr->isLockMsg());
  EXPECT_EQ(chosen(), 5);  // the next page isn't open yet
  EXPECT_TRUE(shows(kWash));
}

TEST_F(ComponentPelletTest, ALostOrRefusedAnswerEndsTheChain) {
  open(10);
  const server::GameServer::Behaviour failures[] = {{.error = 1}, {.silent = true}};
  for (const auto& failure : failures) {
    const std::size_t before = pellets();
    tap(kPage, kActivate);
    play(0.15);  // the first one is filled
    // Answers fail from here on, so the chain has filled exactly one more hole when it breaks.
    server_->behaviours[18010] = failure;
    // Long enough to outlast the wait for an answer that never comes.
    play(16);
    EXPECT_EQ(pellets(), before + 1);
    EXPECT_FALSE(Game->pfmMgr->isLockMsg());
    EXPECT_TRUE(shows(kActivate));
    server_->behaviours.clear();
  }
  // The two rounds above filled one hole each. This chain has to fill the other three, which shows
  // that a broken one doesn't block the next.
  tap(kPage, kActivate);
  play(3);
  EXPECT_EQ(pellets(), 5);
}

TEST_F(ComponentPelletTest, WhoLeavesGetsHisMessagesBack) {
  open(10);
  tap(kPage, kActivate);
  play();
  // The page goes away in the middle of its chain, while it still holds the message lock.
  Game->uiManager->getLayer(kPage)->destroy();
  play();
  EXPECT_FALSE(Game->pfmMgr->isLockMsg());
}

TEST_F(ComponentPelletTest, HolesThatCantBeFilledSayWhy) {
  open(4);
  tap(kPage, (hole(4)).c_str());
  play();
  tap(kPage, kActivate);  // takes level 8
  // Hole 2 is open at this level, but hole 1 is still empty.
  tap(kPage, (hole(2)).c_str());
  play();
  tap(kPage, kActivate);  // comes after the first
  play();
  EXPECT_TRUE(server_.requests(18010).empty());
  EXPECT_FALSE(Game->pfmMgr->isLockMsg());
}

TEST_F(ComponentPelletTest, ARebirthClosesHolesWithTheirPellets) {
  // Level 4 opens two holes, so the third pellet lies in a hole that is closed again. It can
  // neither be washed nor filled anew.
  open(4, {3, 3, 3});
  EXPECT_TRUE(shows(kWash));
  tap(kPage, hole(3).c_str());
  play();
  EXPECT_FALSE(shows(kWash));
  tap(kPage, kActivate);  // takes level 6
  play();
  EXPECT_TRUE(server_.requests(18010).empty());
}

TEST_F(ComponentPelletTest, TheFirstChoiceIsWhatCanBeDone) {
  grant(E_ROLE_ATTR_TYPE::TOOL, kWashItem, 1);
  const struct {
    int level;
    std::vector<int> qualities;
    // Level 21 opens ten holes. Seven pellets leave hole 8 as the next, which is place 3 of its
    // page. With ten pellets the poor one in hole 4 is chosen, and if none is poor the last hole
    // is, at place 5.
    int index;
  } cases[] = {{21, {3, 3, 3, 3, 3, 3, 3}, 3},
               {21, {3, 3, 3, 2, 3, 3, 3, 3, 3, 3}, 4},
               {21, std::vector<int>(10, 3), 5}};
  for (const auto& [level, qualities, index] : cases) {
    open(level, qualities);
    EXPECT_EQ(chosen(), index) << qualities.size();
    Game->uiManager->getLayer(kPage)->destroy();
    play();
  }
}

TEST_F(ComponentPelletTest, AWashAsksOnceForEachTap) {
  grant(E_ROLE_ATTR_TYPE::TOOL, kWashItem, 5);
  open(2, {1});
  tap(kPage, kWash);
  // This tap comes while the first wash is under way and sends nothing.
  tap(kPage, kWash);
  play(2);
  EXPECT_EQ(server_.requests(18012).size(), 1);
  server_->behaviours[18012] = {.silent = true};
  tap(kPage, kWash);
  play(16);
  server_->behaviours.clear();
  tap(kPage, kWash);
  play(2);
  // One from the double tap, one that was never answered and one after it: a lost answer must not
  // keep the button blocked.
  EXPECT_EQ(server_.requests(18012).size(), 3);
  const Pellet& pellet = companion(kCompanion)->pellet.at(1);
  // The largest value is 50 and the division cuts off the rest, so 33 percent is shown as 16.
  EXPECT_TRUE(get<Text>(find<Widget>(kPage, hole(1).c_str()), "panShowTxt/labValue")
                  .getString()
                  .starts_with(std::to_string(50 * pellet.percent / 100) + "/"));
}

TEST_F(ComponentPelletTest, AOneKeyWashGoesOnUntilItIsStopped) {
  constexpr int kItems = 3;
  grant(E_ROLE_ATTR_TYPE::TOOL, kWashItem, kItems);
  open(2, {1});
  // The replaced command doesn't touch the player, so his three items don't run out while the
  // washing goes on.
  server_->commands[18012] = [](server::Player&, const engine::Value&) {  // never gets better
    return engine::Value::record({{"code", 0}, {"qlv", 1}, {"percent", 20}});
  };
  find<CheckBox>(kPage, kOneKey).setSelected(true);
  tap(kPage, kWash);
  play(1);
  EXPECT_GT(server_.requests(18012).size(), 2);
  EXPECT_FALSE(shows(kWash));
  tap(kPage, kStop);
  // A wash that was already sent may still be answered, so the count is taken after a short while.
  play(0.3);
  const std::size_t washes = server_.requests(18012).size();
  play(2);
  EXPECT_EQ(server_.requests(18012).size(), washes);
  EXPECT_TRUE(shows(kWash));

  // This run is ended by a refusal instead of the stop button, and the page has to offer the wash
  // again.
  tap(kPage, kWash);
  play(0.1);
  server_->behaviours[18012] = {.error = 1};
  play(2);
  EXPECT_TRUE(shows(kWash));
  EXPECT_FALSE(shows(kStop));
}

TEST_F(ComponentPelletTest, AnotherPlayersPelletsAreThereToBeLookedAt) {
  const AttendantPtr theirs = getAttendantInitDataByTid(kCompanion, 21);
  Game->attendantCom->openComponentPelletUI({.tid = kCompanion, .companions = {theirs}, .isOther = true},
                                            *host_);
  play();
  EXPECT_EQ(chosen(), 5);
  EXPECT_FALSE(shows("panPelletButton"));
}

}  // namespace
