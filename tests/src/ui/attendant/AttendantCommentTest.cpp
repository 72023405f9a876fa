/*
 * Opens the comments on one companion, writes and likes through taps as a player would, and checks
 * the list, the input field and the requests that reached the local server. The server can be told
 * to refuse, which shows that the screen changes after an accepted reply and not at the tap.
 */
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "ui/attendant/AttendantCom.h"

namespace {

using engine::get;
using engine::Text;
using engine::Widget;

/// The comments on a companion of whom four neighbours have spoken.
class AttendantCommentTest : public PlayTest, public OnScreen {
 protected:
  static constexpr const char* kScreen = "AttendantComment";

  AttendantCommentTest() {
    game_.enterScene();
    Game->attendantCom->openAttendantComment(2103);
    // The comments have to arrive first, since the tests call `front()` on the list.
    play(0.3);
  }

  static const std::vector<std::shared_ptr<Widget>>& items() {
    return find<engine::ListView>(kScreen, "panMain/lv").getItems();
  }
  static engine::TextField& field() { return find<engine::TextField>(kScreen, "panMain/panInput/tf"); }
  void send(const std::string& text) {
    field().setString(text);
    tap(kScreen, "panMain/panInput/btnSend");
    play(0.3);
  }
};

TEST_F(AttendantCommentTest, ANewCommentComesLast) {
  // Taken before the empty text is sent, so that an entry added by it would be noticed too.
  const std::size_t before = items().size();
  send("");
  EXPECT_EQ(server_.requests(12102).size(), 0);
  send("吃得多，干得也多。[003]");
  ASSERT_EQ(items().size(), before + 1);
  EXPECT_EQ(get<Text>(*items().back(), "txtName").getString(), server_.player().name);
  EXPECT_EQ(field().getString(), "");
}

TEST_F(AttendantCommentTest, OnlyWhatTheServerAcceptsCounts) {
  const auto likes = [] { return get<Text>(*items().front(), "panUp/txtNum").getString(); };
  const auto like = [this] {
    tap(get<Widget>(*items().front(), "panUp"));
    // The second tap falls before any reply and must send nothing: two calls of `like` make four
    // taps but two requests.
    tap(get<Widget>(*items().front(), "panUp"));
    play(0.3);
  };
  const std::string before = likes();
  server_->behaviours = {{12101, {.error = 1}}, {12102, {.error = 1}}};
  like();
  EXPECT_EQ(likes(), before);
  send("留着这句话");
  EXPECT_EQ(field().getString(), "留着这句话");

  server_->behaviours.clear();
  like();
  // The refused like must not block this one, nor count later: the number rises by exactly 1.
  EXPECT_EQ(likes(), std::to_string(std::stoi(before) + 1));
  EXPECT_EQ(server_.requests(12101).size(), 2);
}

}  // namespace
