/*
 * Shows the comment board of one companion and lets the player like comments or write new ones.
 * The opener at the end asks the server for the board first and builds the screen from the answer,
 * so the constructor can fill the list at once. Each comment becomes a row cloned from one
 * template. A like redraws its own row when the reply comes, while a new comment is added by
 * `notify`.
 */
#include <algorithm>
#include <set>

#include "GameClass.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/EmojiInput.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/forum/CommentRow.h"
#include "ui/forum/ForumCom.h"
#include "ui/role/DhRank.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What players say about a companion.
class AttendantComment : public UIer {
 public:
  AttendantComment(int tid, const Value& board);
  void notify(const Value& command, const Value& data) override;

 private:
  void add(const Comment& comment);
  void show(Widget& item, const Comment& comment, bool isLiked);
  void askToLike(Widget& item, Comment comment);
  void send(const std::string& text);

  BoardKey board_;
  std::set<std::int64_t> liked_;  // by the player
  EmojiInput* input_ = nullptr;
  std::shared_ptr<engine::ListView> lv_;
  std::shared_ptr<Widget> panTips_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<Widget> itemMore_;
};

AttendantComment::AttendantComment(int tid, const Value& board)
    : UIer("AttendantComment", Game->attendantCom), board_{ForumCom::COMPANION, tid} {
  constexpr std::size_t kBest = 3;
  loadFullCsb("ui/attendant/attendantComment.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/panTips", panTips_},
                             {"panMain/panItem", panItem_},
                             {"panMain/ItemMore", itemMore_},
                         });
  const auto sendText = [this](const std::string& text) { send(text); };
  input_ =
      &get<Widget>(*root_, "panMain").attach<EmojiInput>("comment_tips", EmojiInput::Send{this, sendText});

  // The ids are gathered first because `add` looks each comment up in them to draw its like.
  for (const Value& id : board["ids"].items()) liked_.insert(id.toInt());
  Value::List comments = board["content"].items();
  // Most likes first; a stable sort leaves comments with equal likes in the server's order, so
  // likes of 2, 7, 2 become 7, the first 2, the second 2.
  std::ranges::stable_sort(comments, std::greater(),
                           [](const Value& comment) { return comment["liked"].toInt(); });
  for (std::size_t i = 0; i < comments.size(); ++i) {
    // The divider goes in before the fourth comment, so a board of three or fewer has none.
    if (i == kBest) {
      const auto divider = cloneAndBind(*itemMore_);
      divider->setVisible(true);
      lv_->pushBackCustomItem(divider);
    }
    add(commentOf(comments[i]));
  }
  panTips_->setVisible(comments.empty());
}

void AttendantComment::add(const Comment& comment) {
  const auto item = cloneAndBind(*panItem_);
  item->setVisible(true);
  show(*item, comment, liked_.contains(comment.id));
  lv_->pushBackCustomItem(item);
}

void AttendantComment::show(Widget& item, const Comment& comment, bool isLiked) {
  // The handler outlives this call, so it holds the comment by value; a reference would dangle.
  const auto like = [this, &item, comment] { askToLike(item, comment); };
  showComment(item, comment, isLiked, {this, like});
  setTextColor(get<engine::Text>(item, "txtName"), DhRank::getDHNameColor(comment.dh, true));
}

void AttendantComment::askToLike(Widget& item, Comment comment) {
  // `comment` is a copy with the raised count, 1 when there was none. The row is redrawn from it
  // after the server agrees, so a refusal leaves the old count standing.
  comment.liked = comment.liked.value_or(0) + 1;
  const auto onReply = [this, &item, comment](const Value& reply) {
    if (!isRefused(reply)) show(item, comment, true);
  };
  Game->forumCom->c2sLiked(board_, comment.id, true, {&item, onReply});
}

/// The server tells of the new comment. Until then its words stay where they are.
void AttendantComment::send(const std::string& text) {
  const auto onReply = [this, text](const Value& reply) {
    if (!isRefused(reply)) input_->clear(text);
  };
  Game->forumCom->c2sAddComment(board_, text, {this, onReply});
}

void AttendantComment::notify(const Value& command, const Value& data) {
  if (command == Value(Cmd::comment_news) && data.has("content") && Game->forumCom->getDB().isOf(board_)) {
    // Added at the end whatever its likes, as sorting happens just once, in the constructor.
    add(commentOf(data["content"]));
    panTips_->setVisible(false);
    // The row has just been added, so the list isn't empty and the index can't wrap below zero.
    lv_->scrollToItem(lv_->getItems().size() - 1);
  }
  UIer::notify(command, data);
}

}  // namespace

static const ScreenEntry attendantCommentEntry("ui.attendant.AttendantComment", "AttendantComment",
                                               [] { Game->attendantCom->openAttendantComment(2101); });

void AttendantCom::openAttendantComment(int tid) {
  const auto open = [tid](const Value& board) {
    std::make_shared<AttendantComment>(tid, board)->addToScene();
  };
  Game->forumCom->c2sGetCommentLst({ForumCom::COMPANION, tid}, opening(open));
}
