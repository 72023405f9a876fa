/*
 * Plays the stories from start to end as a player would and checks their step, the progress kept
 * on the device and what the server hears. Time moves only with play(); goOn() answers whichever
 * screen is open, and tests repeat it until a step or screen is reached. The server's behaviour
 * for a command can be set to fail, stay silent or answer late, which is how the broken cases are
 * produced. Stories run over the home scene, or over the role creation scene for a new player.
 */
#include <gtest/gtest.h>

#include "config/StoryConfig.h"
#include "data/LocalDB.h"
#include "plateform/battle/models/BattleCom.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ComTipUI.h"
#include "ui/guide/GuideMgr.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/zone/ZoneCom.h"

namespace {

using engine::Value;

// Sent when a story is over. How many arrive tells whether an end was reported, repeated or
// rightly withheld.
constexpr int kFinish = 11050;
// A push by which the server names a story that is due.
constexpr int kDue = 11052;
constexpr int kFight = 17004;
constexpr int kFirst = 1002;
// The step of story 1002 at which the fight is requested.
constexpr int kFightRow = 19;

class StoryTest : public PlayTest, public OnScreen {
 protected:
  static StoryExecutor& stories() { return *Game->storyCom; }
  // Row ids end in a two-digit step: 100110 is step 10. The result is 0 when no story is running.
  static int step() {
    const StoryConfigRow* const row = stories().getCurStepData();
    return row ? static_cast<int>(row->id % 100) : 0;
  }
  // Has the form story_step, such as "1002_5", and is "0" once a story has been finished.
  std::string progress() { return Game->localDB->getStringForKey(key_); }
  void keepProgress(const char* text) { Game->localDB->setStringForKey(key_, text); }

  /// The player does what the open screen suggests.
  void goOn() {
    // One screen is answered per call. StoryView comes last because the others can be open along
    // with it, and a tap meant for the story would miss them. While a movie plays nothing is
    // tapped and only time passes.
    if (isOpen("SelectNickView")) {
      tap("SelectNickView", "panMain/btn2");
    } else if (isOpen("BattleView")) {
      // The battle is declared finished and given two seconds before it is left, so the story sees
      // a fight that was fought.
      Game->battleCom->onGameFinish(0);
      play(2);
      Game->battleCom->exitBat();
    } else if (isOpen("RoleShow")) {
      tap("RoleShow", "panel");
    } else if (isOpen("StoryView") && !isOpen("MovieView")) {
      tap("StoryView", "panel");
    }
    play(0.6);
  }
  void goOnUntil(const std::function<bool()>& isThere) {
    for (int i = 0; i < 300 && !isThere(); ++i) goOn();
    // A failed ASSERT inside a helper leaves the helper but not the test that called it, so
    // further failures may follow this one.
    ASSERT_TRUE(isThere()) << "at step " << step();
  }
  void goOnUntilStep(int wanted) {
    goOnUntil([wanted] { return step() == wanted; });
  }

  void enterHome() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play();
  }
  /// Begins the one that the server has for him once he has come farther.
  int beginNext() {
    constexpr double kStages = 100;
    // Raises the stage progress first, since the server picks the next story by it. The row is
    // dereferenced below without a check, so a story has to have started by then.
    server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS, kStages}});
    stories().c2sStartStory();
    play(0.5);
    return static_cast<int>(stories().getCurStepData()->story_id);
  }
  // Forced by default, so that a test begins at once. The test about waiting for the HUD calls
  // run() itself for that reason.
  void begin(int story, bool force = true) {
    stories().run(story, {}, force);
    play(0.3);
  }

  static bool showsWait() {
    bool isShown = false;
    const auto look = [&isShown](engine::Node& node) { isShown |= node.getName() == "pan_ani"; };
    // Visits shown nodes only, so a waiting sign that is present but hidden does not count.
    visitShown(*Game->uiManager->getLayer("StoryView"), look);
    return isShown;
  }

  // Must match the key under which the executor keeps progress. It is built once from the player's
  // id, which works because the base class with server_ is constructed earlier.
  const std::string key_ = std::to_string(server_.player().id) + "story_pgs";
};

TEST_F(StoryTest, ANewPlayerIsLedFromTheOpeningToHisHome) {
  becomeNewcomer();
  for (int i = 0; i < 100 && !isOpen("StoryView"); ++i) play();
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::CREATEROLE);
  EXPECT_TRUE(isOpen("MovieView"));
  goOnUntil([] { return isOpen("SymbolView"); });
  // SymbolView appears before the opening is over, so no end may have been reported yet.
  EXPECT_EQ(server_.requests(kFinish).size(), 0) << "the sign belongs to the opening";
  EXPECT_TRUE(Game->pfmMgr->isLockMsg()) << "no toast crosses it";
  goOnUntil([] { return isOpen("SelectSexual"); });
  EXPECT_FALSE(isOpen("SymbolView"));
  EXPECT_TRUE(stories().isCompleted(StoryExecutor::kOpening));

  Game->playerCom->c2sCreateRole(2, "青衣");
  play();
  enterHome();
  play();
  ASSERT_TRUE(isOpen("StoryView"));
  EXPECT_TRUE(Game->guideMgr->isStorying());
  EXPECT_FALSE(Game->uiManager->isShow("HudView"));
  // Several screens lie on the way, among them the one for the nickname and a battle; goOn() deals
  // with them in whatever order they come.
  goOnUntil([] { return stories().isCompleted(kFirst); });
  EXPECT_FALSE(Game->guideMgr->isStorying());
  EXPECT_TRUE(Game->uiManager->getLayer("HudView")->isVisible());
  EXPECT_EQ(server_.requests(kFight).size(), 1);
  // The second argument of c2sCreateRole was 青衣, yet #N0 gives 榴仔: the stories address the player
  // by a name of their own.
  EXPECT_EQ(Game->zoneCom->decorateStr("#N1，#N0"), "小姐姐，榴仔");
}

TEST_F(StoryTest, TheTalesGoOnThoughTheServerNeverHeardOfTheOpening) {
  becomeNewcomer();
  for (int i = 0; i < 100 && !isOpen("MovieView"); ++i) play();
  // The server refuses to record that the opening is over. The first story at home has to begin
  // regardless, or the player would be stuck.
  server_->behaviours[kFinish].error = 1;
  tap("MovieView", "btnSkip");
  goOnUntil([] { return isOpen("SelectSexual"); });
  server_->behaviours.clear();
  Game->playerCom->c2sCreateRole(1, "白衣");
  play();
  enterHome();
  play();
  EXPECT_TRUE(isOpen("StoryView"));
}

TEST_F(StoryTest, AStoryGoesOnWhereThePlayerLeftIt) {
  enterHome();
  // Progress of story 10040 must not be applied to 1002, which therefore begins at step 1 and not
  // at 3.
  keepProgress("10040_3");  // another one's
  begin(kFirst);
  EXPECT_EQ(step(), 1);
  goOnUntilStep(5);
  EXPECT_EQ(progress(), "1002_5");

  Game->logOut();
  EXPECT_EQ(step(), 0);
  EXPECT_EQ(progress(), "1002_5");
}

TEST_F(StoryTest, ALogoutDuringAnIntroductionKeepsTheStep) {
  enterHome();
  keepProgress("1002_17");
  begin(kFirst);
  ASSERT_TRUE(isOpen("RoleShow"));
  // Resetting closes the introduction from outside. That must not be taken for the player having
  // seen it, which would advance the step.
  Game->resetData();
  play();
  EXPECT_FALSE(isOpen("RoleShow"));
  EXPECT_EQ(progress(), "1002_17");
  EXPECT_EQ(server_.requests(kFinish).size(), 0);
}

TEST_F(StoryTest, StoriesWaitForTheHudAndPlayOnce) {
  enterHome();
  // The same story is announced by the server and requested locally, and still has to play once.
  // The one without steps in between must not block it.
  server_.player().push(kDue, Value::record({{"id", 18000}}));
  stories().run(99999999);  // has no steps
  stories().run(18000);
  // Covers the HUD before any time has passed, so the story finds it covered from the start.
  Game->playerCom->openRoleInfoUI(PlayerCom::About);
  play();
  EXPECT_FALSE(isOpen("StoryView"));
  Game->uiManager->closeAllView();
  play(0.3);
  ASSERT_TRUE(isOpen("StoryView"));
  stories().skipStory();
  play(1);
  EXPECT_FALSE(isOpen("StoryView"));
  EXPECT_EQ(server_.requests(kFinish).size(), 1);
}

TEST_F(StoryTest, AFightThatDoesntComeCanBeAskedForAgainOrLeft) {
  enterHome();
  keepProgress("1002_19");
  // The fight fails in two ways in turn: first with an error, then without any answer. Both have
  // to end in the same question, the second after a timeout that the loop below waits for.
  server_->behaviours[kFight] = {.error = 1};
  begin(kFirst);
  ASSERT_TRUE(isOpen("ComTipUI"));
  server_->behaviours[kFight] = {.silent = true};
  tap("ComTipUI", "panContent/btn1");
  play();
  for (int i = 0; i < 300 && !isOpen("ComTipUI"); ++i) play();
  ASSERT_TRUE(isOpen("ComTipUI"));
  server_->behaviours.clear();
  EXPECT_EQ(server_.requests(kFight).size(), 2);
  // Leaving gives the HUD back but keeps the progress at step 19, so the next begin() requests the
  // fight again.
  tap("ComTipUI", "panContent/btn2");
  play();
  EXPECT_FALSE(isOpen("StoryView"));
  EXPECT_TRUE(Game->uiManager->isShow("HudView"));
  EXPECT_EQ(progress(), "1002_19");

  begin(kFirst);
  goOnUntilStep(kFightRow + 1);
}

TEST_F(StoryTest, AFightThatComesLateIsFoughtOnce) {
  enterHome();
  keepProgress("1002_19");
  // The answer takes 12 seconds. After 11 the player must still be waiting without a question,
  // because asking again would bring a second fight.
  server_->behaviours[kFight] = {.delay = 12};
  begin(kFirst);
  play(11);
  EXPECT_FALSE(isOpen("ComTipUI")) << "he could ask for a second one";
  EXPECT_TRUE(showsWait()) << "there is nothing else to be seen";
  goOnUntilStep(kFightRow + 1);
  play(10);
  EXPECT_FALSE(isOpen("ComTipUI"));
  EXPECT_EQ(server_.requests(kFight).size(), 1);
}

TEST_F(StoryTest, AStoryThatEndsWhileTheLineIsCutIsKnown) {
  enterHome();
  // The end is reported but not answered, and then the session closes. After reconnecting the
  // client has to send it again, which makes two requests.
  server_->behaviours[kFinish].silent = true;
  const int story = beginNext();
  stories().skipStory();
  play(0.3);
  server_.session().close();
  server_->behaviours.clear();
  play(3);
  EXPECT_TRUE(stories().isCompleted(story));
  EXPECT_EQ(server_.requests(kFinish).size(), 2) << "the server learns of it";
}

TEST_F(StoryTest, AStoryWhoseEndIsRefusedStaysUntold) {
  enterHome();
  // The story counts as completed as soon as it ends locally. The refusal, two seconds later,
  // takes that back.
  server_->behaviours[kFinish] = {.error = 1, .delay = 2};
  const int story = beginNext();
  stories().skipStory();
  play();
  EXPECT_TRUE(stories().isCompleted(story)) << "as far as he knows";
  play(3);
  EXPECT_FALSE(stories().isCompleted(story));
}

TEST_F(StoryTest, SkippingStopsAtAFight) {
  enterHome();
  begin(kFirst);
  // Skipping from step 1 lands on the fight at 19 and not at the end. After the fight the skip
  // button ends the story.
  stories().skipStory();
  play(0.2);
  EXPECT_EQ(step(), kFightRow);
  goOnUntilStep(kFightRow + 1);
  play(1);
  tap("StoryView", "panel/btnSkip");
  play();
  EXPECT_FALSE(isOpen("StoryView"));
  EXPECT_EQ(progress(), "0");
}

TEST_F(StoryTest, AToldPageShowsWholeAtTheFirstTap) {
  enterHome();
  // Takes a row id and not a story: 100110 opens step 10 of story 1001.
  stories().preview(100110);
  play(0.2);
  tap("StoryView", "panel");
  play(0.1);
  // The first tap only completes the text that is still appearing, so the step does not change.
  // The second one goes on.
  EXPECT_EQ(step(), 10);
  tap("StoryView", "panel");
  play(0.1);
  EXPECT_FALSE(isOpen("StoryView"));
}

}  // namespace
