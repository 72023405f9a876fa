/*
 * Fills a panel with the comments of one board and passes on what the player does there. `ask`
 * requests the list, the answer goes into the store of `ForumCom`, and `show` builds the rows from
 * that store. A like or a new comment changes nothing here directly: the rows follow when `show`
 * runs again.
 */
#include "ui/forum/CommentBoard.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "ui/common/EmojiInput.h"
#include "ui/forum/CommentRow.h"
#include "ui/forum/ForumCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

CommentBoard::CommentBoard(engine::Node& panel, BoardKey board, std::optional<std::string> voice)
    : panel_(panel), board_(board), voice_(std::move(voice)) {
  const auto sendText = [this](const std::string& text) { send(text); };
  input_ = &panel.attach<EmojiInput>("zone_please_input", EmojiInput::Send{this, sendText});
}

void CommentBoard::ask() { Game->forumCom->c2sGetCommentLst(board_); }

void CommentBoard::show() {
  // The store holds one board at a time for all screens, so by now it may hold the comments of
  // another.
  if (!Game->forumCom->getDB().isOf(board_)) return;
  constexpr auto kBest = static_cast<std::ptrdiff_t>(ForumDB::kBest);
  const auto& comments = Game->forumCom->getDB().getCommentLst();
  std::vector<Line> lines(comments.begin(), comments.end());
  const auto hasBest = [&lines] { return lines.size() >= ForumDB::kBest; };
  if (voice_) {
    // With five comments the voice goes in at index 3 and the divider then in front of it: three
    // best, divider, voice, the other two. With one comment the voice comes first and there is no
    // divider.
    lines.insert(lines.begin() + (hasBest() ? kBest : 0),
                 Comment{.nick = stringCfgCom.content("forum_system"), .content = *voice_});
  }
  if (hasBest()) lines.insert(lines.begin() + kBest, Line());

  const auto modelOf = [this](const Line& line) {
    auto& model = get<Widget>(panel_, line ? "comment" : "divider");
    return std::static_pointer_cast<Widget>(model.shared_from_this());
  };
  const auto fill = [this](Widget& cell, const Line& line) {
    if (!line) return;
    // The id is copied, as the tap comes later than this call and `line` is only a reference.
    showComment(cell, *line, Game->forumCom->getDB().isLiked(line->id),
                {this, [this, id = line->id] { like(id); }});
  };
  showList<Line>(get<engine::ScrollView>(panel_, "scv"), {this, modelOf}, std::move(lines), {this, fill},
                 {.hint = &get<Widget>(panel_, "panTips")});
}

/// Others may have liked it as well meanwhile, so the board is asked for again.
void CommentBoard::like(std::int64_t comment) {
  Game->forumCom->c2sLiked(board_, comment, true, engine::Callback{this, [this] { ask(); }});
}

/// The server tells of the new comment. Until then its words stay where they are.
void CommentBoard::send(const std::string& text) {
  const auto onReply = [this, text](const Value& reply) {
    if (!isRefused(reply)) input_->clear(text);
  };
  Game->forumCom->c2sAddComment(board_, text, {this, onReply});
}
