#include "lib/protocol/Commands.h"
#include "support/TapTest.h"

namespace {

/// On a slow line, but before the loading wait covers everything.
class WhereaboutsTest : public TapTest {
 protected:
  WhereaboutsTest() { settleIn(); }
  void tapMail() { tap("HudView", "panBottom/pan8/btn8"); }
  void tapTasks() { tap("HudView", "panBottom/panSides/pan5/btn5"); }
};

TEST_F(WhereaboutsTest, TheLastTapDecidesWhatOpens) {
  server_->behaviours[Cmd::mail_list].delay = 3;
  tapMail();
  play(0.3);
  tapTasks();
  play(5);
  EXPECT_TRUE(Game->uiManager->isShow("TaskView"));
  EXPECT_FALSE(isOpen("MailBox"));
}

}  // namespace
