/*
 * Checks which view ends up in front when the player taps the mail button and then something else
 * before the mailbox has come. The fake server delays or refuses its answers case by case, and the
 * taps go through the HUD as a player's would.
 */
#include "lib/protocol/Commands.h"
#include "support/TapTest.h"

namespace {

constexpr const char* kMail = "panBottom/pan8/btn8";
constexpr const char* kTasks = "panBottom/panSides/pan5/btn5";
constexpr const char* kBag = "panBottom/pan6/btn6";
constexpr const char* kChat = "panChat";
constexpr const char* kWorldMap = "panBottom/pan11/btn11";

/// On a slow line, but before the loading wait covers everything.
class WhereaboutsTest : public TapTest {
 protected:
  WhereaboutsTest() { settleIn(); }
};

TEST_F(WhereaboutsTest, TheLastTapDecidesWhatOpens) {
  // With 7 and 1.5 seconds, the bag tapped at 0.3 opens at about 1.8 and the mail due at 7 stays
  // away. If the bag is refused, the mailbox still opens.
  const struct {
    const char* what;
    double mail;       // seconds until the mailbox comes, which he has tapped first
    const char* next;  // what he has tapped then
    double bag;
    int refusal;
    const char* front;  // in the end
    bool opensMail;
  } cases[] = {
      {"the other one opens at once", 3, kTasks, 0, 0, "TaskView", false},
      {"the other one comes late, but first", 7, kBag, 1.5, 0, "toolUI", false},
      {"both come late", 7, kBag, 7, 0, "toolUI", true},
      {"the other one doesn't open", 7, kBag, 1.5, 1, "MailBox", true},
      {"he talks to others", 7, kChat, 0, 0, "ChatUI", false},
      {"he goes down to the world map", 7, kWorldMap, 0, 0, "CCslgMapUI", false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    server_->behaviours[Cmd::mail_list].delay = each.mail;
    server_->behaviours[Cmd::tool_list] = {.error = each.refusal, .delay = each.bag};
    tap("HudView", kMail);
    play(0.3);
    tap("HudView", each.next);
    // Long enough for the slowest answer, the bag at about 7.3 seconds.
    play(10);
    EXPECT_TRUE(Game->uiManager->isShow(each.front));
    EXPECT_EQ(isOpen("MailBox"), each.opensMail);
    // The cases share one game, so each must leave the screen empty for the next.
    Game->uiManager->closeView("ChatUI");
    Game->uiManager->closeAllView();
    play(1);
  }
}

}  // namespace
