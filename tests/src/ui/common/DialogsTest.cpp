/*
 * Opens tips, dialogs, errors and the loading wait through the game's own calls and answers them
 * with taps on their buttons. steps_ records which actions ran and in what order. Tips that must
 * be answered form a queue, and getTip reads the one in front, so the tests can follow the queue
 * from outside. Waits and delays are driven by play.
 */
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "support/UiTest.h"
#include "ui/common/ComTipUI.h"

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class DialogsTest : public UiTest {
 protected:
  engine::Callback note(const std::string& step) {
    return {this, [this, step] { steps_.push_back(step); }};
  }
  // Gives an empty text when no tip is open, so one comparison covers both what shows and whether
  // anything does.
  static std::string getTip() {
    return isOpen("ComTipUI") ? find<engine::Text>("ComTipUI", "panContent/panColumn/labTip").getString()
                              : "";
  }

  std::vector<std::string> steps_;
};

TEST_F(DialogsTest, ATipThatMustBeAnsweredStaysAndLetsOthersWait) {
  showConfirmTip({.sTip = "lost", .fCallBack1 = note("again"), .mustAnswer = true});
  // Neither way of clearing the screen may take away a tip that must be answered.
  Game->uiManager->closeAllView();
  Game->uiManager->popShowUILayer2();
  // A text that already shows or waits isn't queued again: "lost" is dropped and "kicked" waits
  // once, so the taps below lead from "lost" to "kicked" to "quit?" and then to nothing.
  for (const char* other : {"lost", "kicked", "kicked", "quit?"})
    showConfirmTip({.sTip = other, .mustAnswer = true});
  EXPECT_EQ(getTip(), "lost");
  tap("ComTipUI", "panContent/btn1");
  EXPECT_THAT(steps_, ElementsAre("again"));
  EXPECT_EQ(getTip(), "kicked");
  tap("ComTipUI", "panContent/btn1");
  EXPECT_EQ(getTip(), "quit?");
  tap("ComTipUI", "panContent/btn1");
  EXPECT_EQ(getTip(), "");
}

TEST_F(DialogsTest, AQuestionThatHasAnsweredItselfGoes) {
  for (const char* question : {"lost", "kicked", "lost?"})
    showConfirmTip({.sTip = question, .fCallBack1 = note(question), .mustAnswer = true});
  // Takes a question out of the waiting line first and then the one that shows. "kicked" moves up,
  // since "lost?" is already gone, and no question's action runs.
  takeBackTip("lost?");
  takeBackTip("lost");
  EXPECT_EQ(getTip(), "kicked");
  takeBackTip("kicked");
  EXPECT_EQ(getTip(), "");
  EXPECT_THAT(steps_, IsEmpty());
}

TEST_F(DialogsTest, OnlyTheFirstErrorShows) {
  for (const char* error : {"first", "second"}) Game->tinyCom->openErrorView(error);
  EXPECT_EQ(find<engine::Text>("ErrorView", "txt").getString(), "first");
}

TEST_F(DialogsTest, AnActionMayAskTheSameAgain) {
  int left = 2;
  // The lambda refers to ask itself by reference, so the copies held by the tips depend on this
  // local variable outliving them.
  std::function<void()> ask = [&] {
    if (left-- > 0) showConfirmTip({.sTip = "retry?", .fCallBack1 = {this, ask}, .mustAnswer = true});
  };
  ask();
  // The action runs when its tip no longer counts as showing; otherwise the same text would be
  // dropped as a duplicate. With left at 2, the question is asked twice, and the third call of ask
  // does nothing.
  tap("ComTipUI", "panContent/btn1");
  EXPECT_EQ(getTip(), "retry?");
  tap("ComTipUI", "panContent/btn1");
  EXPECT_EQ(getTip(), "");
}

TEST_F(DialogsTest, OtherTipsAreReplacedAndCloseByThemselves) {
  showConfirmTip({.sTip = "old"});
  EXPECT_FALSE(find<engine::Button>("ComTipUI", "panContent/btn2").isVisible());
  // Without mustAnswer a tip doesn't wait its turn but takes the place of the one that shows. It
  // closes by itself once its delay of 2 s has passed.
  showComTip({.sTip = "new", .delay = 2, .blankClose = true});
  EXPECT_EQ(getTip(), "new");
  play(2.1);
  EXPECT_EQ(getTip(), "");
}

TEST_F(DialogsTest, ToastsShowAboveTheDialogThatCausedThem) {
  showConfirmTip({.sTip = "name?"});
  Game->tipMsg("too long");
  // The last child of the scene lies on top, so the toast's layer has to be there even though the
  // dialog was opened before it.
  EXPECT_EQ(Game->getNowScenceObj()->getChildren().back().get(), Game->uiManager->getLayer("TipsView"));
}

TEST_F(DialogsTest, AButtonOfADialogActsOnceTheDialogHasClosed) {
  // Looks at the dialog at the moment the action runs, so the recorded word itself tells whether
  // the dialog had closed by then.
  const engine::Callback confirm(
      this, [this] { steps_.emplace_back(isOpen("ModalDialog") ? "confirmed too early" : "confirmed"); });
  Game->tinyCom->showModalDialog({.content = "?", .callback2 = confirm, .destroycallBack = note("closed")});
  EXPECT_FALSE(find<engine::Button>("ModalDialog", "panel/btn1").isVisible());
  // The dialog survives this call; the tap that follows still finds its button.
  Game->uiManager->closeAllView();
  tap("ModalDialog", "panel/btn2");
  EXPECT_THAT(steps_, ElementsAre("closed", "confirmed"));

  steps_.clear();
  Game->tinyCom->showModalDialog({.content = "no button", .destroycallBack = note("closed")});
  // With no button to press, a tap on the panel itself closes the dialog, and its closing callback
  // still runs.
  tap("ModalDialog", "panel");
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_THAT(steps_, ElementsAre("closed"));
}

TEST_F(DialogsTest, TheBoxCountsWhenThePlayerConfirms) {
  // Ticks the box, presses the given button and tells whether the choice was stored. The key is
  // cleared first, so a result left by an earlier call can't count.
  const auto press = [this](const char* button, bool countsForAll) {
    Game->localDB->setStringForKey("silent", "");
    Game->tinyCom->showModalDialog(
        {.callback1 = note("no"), .callback2 = note("yes"), .bRecordall = countsForAll}, true, "silent");
    tap("ModalDialog", "panel/panColumn/panNoTips/cb");
    tap("ModalDialog", button);
    return Game->localDB->getStringForKey("silent") == "true";
  };
  EXPECT_TRUE(press("panel/btn2", false));
  EXPECT_FALSE(press("panel/btn1", false));
  // The first button stores the tick just when bRecordall is set, while the second one stores it
  // without that.
  EXPECT_TRUE(press("panel/btn1", true));
}

TEST_F(DialogsTest, TheLoadingWaitGoesWithTheLastOneWhoWaits) {
  GameCom& com = *Game->tinyCom;
  const auto showsAfter = [this](double seconds) {
    play(seconds);
    return isOpen("LoadingWait");
  };
  // Calls are counted: after two openings and one closing somebody still waits, so the view shows
  // until the second closing.
  com.openLoadingView();
  com.openLoadingView();
  com.closeLoadingView();
  EXPECT_TRUE(showsAfter(4.5));
  com.closeLoadingView();
  EXPECT_FALSE(showsAfter(0.1));

  com.openLoadingView();
  EXPECT_TRUE(showsAfter(4.5));
  // Opening again renews the time limit: the view still shows 9 s after the first opening, then
  // goes between 4.5 s and 5.5 s after the second, though nobody has closed it.
  com.openLoadingView();
  EXPECT_TRUE(showsAfter(4.5));
  EXPECT_FALSE(showsAfter(1));

  com.openLoadingView();
  // This hides a view that is already due as well as refusing new ones, which openLoadingView
  // reports by returning false.
  com.setCanShowLoading(false);
  EXPECT_FALSE(com.openLoadingView());
  EXPECT_FALSE(showsAfter(0.1));
  com.clear();
  Game->setScenceIdx(SCENCE_ID::BATTLE);
  EXPECT_FALSE(com.openLoadingView());
}

}  // namespace
