/*
 * Tests comment boards on screen and by direct requests. The fixture opens the board of one
 * talisman, and helpers read its rows, write comments and find the first like button. All screens
 * share the store behind forumCom, so the last test checks that it belongs to the screen in front
 * and returns to the one below.
 */
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "lib/protocol/Commands.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/forum/ForumCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Value;
using engine::Widget;

constexpr int kLike = 12101;
constexpr int kAdd = 12102;
constexpr BoardKey kTalisman{ForumCom::TALISMAN, 3001};

class ForumViewTest : public PlayTest, public OnScreen {
 protected:
  ForumViewTest() {
    game_.enterScene();
    Game->forumCom->openForumView(kTalisman);
    play(0.3);
  }

  // Returns one entry per row. The separating line has no txtName and appears as "---", so it
  // counts in the size as well.
  static std::vector<std::string> texts(const char* screen = "ForumView",
                                        const char* list = "panMain/panBoard/scv") {
    std::vector<std::string> names;
    for (Widget* row : CellWindow::of(find<engine::ScrollView>(screen, list))->getItems()) {
      const auto* name = engine::find<engine::Text>(*row, "txtName");
      names.push_back(name ? name->getString() : "---");
    }
    return names;
  }
  // Looked up on every call, so a list rebuilt after an answer does not leave a test with an old
  // row.
  static Widget& likesOfFirst() {
    const auto list = CellWindow::of(find<engine::ScrollView>("ForumView", "panMain/panBoard/scv"));
    return get<Widget>(*list->getItems().front(), "panUp");
  }
  static int countOfFirst() { return std::stoi(get<engine::Text>(likesOfFirst(), "txtNum").getString()); }

  void write(const char* screen, const std::string& board, const char* text) {
    find<engine::TextField>(screen, (board + "/panInput/tf").c_str()).setString(text);
    tap(screen, (board + "/panInput/btnSend").c_str());
    play(0.3);
  }
};

TEST_F(ForumViewTest, WhoLikesACommentDoesSoOnceAndForGood) {
  const int before = countOfFirst();
  // A refused like must leave the count alone and the button usable for another try.
  server_->behaviours = {{kLike, {.error = 1}}};
  tap(likesOfFirst());
  play(0.3);
  EXPECT_EQ(countOfFirst(), before);
  EXPECT_TRUE(likesOfFirst().isTouchEnabled());

  // The delay keeps the answer away until both taps are done, so the second one meets a like still
  // under way.
  server_->behaviours = {{kLike, {.delay = 0.1}}};
  tap(likesOfFirst());
  tap(likesOfFirst());
  play(0.5);
  EXPECT_EQ(countOfFirst(), before + 1);
  EXPECT_FALSE(likesOfFirst().isTouchEnabled());
  // One request from the refused try and one from the two quick taps.
  EXPECT_EQ(server_.requests(kLike).size(), 2);
}

TEST_F(ForumViewTest, TheBestThreeStandAboveALine) {
  ASSERT_EQ(texts().size(), 2);
  // The third comment fills the top three and brings the line, so 2 rows become 4 with the line
  // last. The fourth lands below it, leaving the line at index 3.
  write("ForumView", "panMain/panBoard", "第三句");
  EXPECT_EQ(texts().size(), 4);
  EXPECT_EQ(texts().back(), "---");
  write("ForumView", "panMain/panBoard", "第四句");
  EXPECT_EQ(texts().size(), 5);
  EXPECT_EQ(texts()[3], "---");
  // Empty text is not sent, so the requests stay at 2.
  write("ForumView", "panMain/panBoard", "");
  EXPECT_EQ(server_.requests(kAdd).size(), 2);
}

TEST_F(ForumViewTest, OnlyWhatExistsHasABoard) {
  // A dungeon with id 0, a companion with a talisman's id, and an unknown kind: the server must
  // refuse both reading and writing for each.
  constexpr BoardKey kNothing[] = {{ForumCom::DUNGEON, 0}, {ForumCom::COMPANION, 3001}, {99, 3001}};
  for (const auto& [kind, id] : kNothing) {
    const Value request = Value::record({{"kind", kind}, {"object_id", id}, {"content", "有人吗"}});
    for (const int command : {Cmd::comment_add, Cmd::comment_list})
      EXPECT_NE(server_->perform(server_.player(), command, request)["code"], 0) << kind << " " << id;
  }
}

TEST_F(ForumViewTest, ScreensShowAndChangeOnlyTheirOwnBoard) {
  Game->uiManager->closeView("ForumView");
  Game->attendantCom->openAttendantComment(2101);
  play(0.3);
  const auto countBelow = [] {
    return find<engine::ListView>("AttendantComment", "panMain/lv").getItems().size();
  };
  const std::size_t below = countBelow();
  Game->forumCom->openForumView(kTalisman);
  play(0.3);
  const std::size_t above = texts().size();
  write("ForumView", "panMain/panBoard", "法宝不错");
  // Not compared with exactly one more, because the separating line may arrive together with the
  // comment.
  EXPECT_GT(texts().size(), above);
  EXPECT_EQ(countBelow(), below);

  // With the upper screen closed, the shared store must hold the companion's board again, or this
  // comment would go to the talisman.
  Game->uiManager->closeView("ForumView");
  write("AttendantComment", "panMain", "侍从也不错");
  EXPECT_EQ(countBelow(), below + 1);
  EXPECT_TRUE(Game->forumCom->getDB().isOf({ForumCom::COMPANION, 2101}));
  const auto& comments = Game->forumCom->getDB().getCommentLst();
  EXPECT_EQ(std::ranges::count(comments, "侍从也不错", &Comment::content), 1);
  EXPECT_EQ(std::ranges::count(comments, "法宝不错", &Comment::content), 0);

  // Resetting the game's data must also empty the board, so nothing is carried over.
  Game->resetData();
  EXPECT_TRUE(Game->forumCom->getDB().getCommentLst().empty());
}

}  // namespace
