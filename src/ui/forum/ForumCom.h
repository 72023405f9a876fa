#pragma once

#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/forum/ForumDB.h"

/// The boards on which players comment things of the game: each thing has its own.
class ForumCom : public BaseCom {
 public:
  ForumCom();
  void clear() override { db_ = {}; }

  const ForumDB& getDB() const { return db_; }

  enum Board { DUNGEON = 0, HARD_DUNGEON = 1, COMPANION = 2, TV = 3, DAILY_DUNGEON = 4, TALISMAN = 5 };

  // --- requests; the callbacks also hear of a refusal ---
  /// The reply has `content`, the comments, and `ids`, those that the player likes.
  void c2sGetCommentLst(BoardKey board, Done done = {}) {
    request(Cmd::comment_list, {board.kind, board.id}, std::move(done));
  }
  void c2sLiked(BoardKey board, std::int64_t comment, bool likes, Done done = {}) {
    request(Cmd::comment_like, {board.kind, board.id, comment, likes ? 0 : 1}, std::move(done));
  }
  /// The new comment comes as `Cmd::comment_news`, of which open screens are notified.
  void c2sAddComment(BoardKey board, const std::string& text, Done done = {});

  void openForumView(BoardKey board);

 private:
  ForumDB db_;
};
