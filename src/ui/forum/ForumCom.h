#pragma once

#include <string>

#include "data/BaseCom.h"
#include "ui/forum/ForumDB.h"

/// The boards on which players comment things of the game: each thing has its own.
class ForumCom : public BaseCom {
 public:
  ForumCom();
  void clear() override { _DB = {}; }

  const ForumDB& getDB() const { return _DB; }

  enum Board { DUNGEON = 0, HARD_DUNGEON = 1, COMPANION = 2, DAILY_DUNGEON = 4, TALISMAN = 5 };

  // --- requests; the callbacks also hear of a refusal ---
  /// The reply has `content`, the comments, and `ids`, those that the player likes.
  void c2sGetCommentLst(Board board, int id, Done done = {}) { request(12100, {board, id}, std::move(done)); }
  void c2sLiked(Board board, int id, std::int64_t comment, bool likes, Done done = {}) {
    request(12101, {board, id, comment, likes ? 0 : 1}, std::move(done));
  }
  /// The new comment comes as 12103, of which open screens are notified.
  void c2sAddComment(Board board, int id, const std::string& text, Done done = {}) {
    request(12102, {board, id, text}, std::move(done));
  }

  /// The comments on one thing of a kind, such as "fabao" for talismans.
  void openForumView(const std::string& kind, int id);

 private:
  ForumDB _DB;
};
