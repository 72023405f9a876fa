/*
 * Sends the requests about comments and keeps the store in step with the answers. An answer is
 * matched to its board by the arguments that were sent, as the store may have moved on to another
 * board meanwhile.
 */
#include "ui/forum/ForumCom.h"

#include "GameClass.h"
#include "lib/protocol/Commands.h"

static const GameModule forumComModule("ui.forum.ForumCom", &GameClass::forumCom);

ForumCom::ForumCom() {
  const auto boardOf = [](const Reply& reply) {
    return BoardKey{reply.sent["kind"].toInt<int>(), reply.sent["object_id"].toInt<int>()};
  };
  const auto applyBoard = [this, boardOf](const Reply& reply) { db_.setBoard(boardOf(reply), reply.data); };
  // Mode 0 is a like, just as `c2sLiked` sends it. A like for a board that the store no longer
  // holds is dropped.
  const auto applyLike = [this, boardOf](const Reply& reply) {
    if (db_.isOf(boardOf(reply)))
      db_.handleLikedComment(reply.sent["id"].toInt(), reply.sent["mode"].toInt() == 0);
  };
  commands({
      {Cmd::comment_list, {applyBoard, callback()}},
      {Cmd::comment_like, {applyLike, callback()}},
  });
  pushes({{Cmd::comment_news, {[this](const Reply& push) { db_.update(push.data); }, notify()}}});
}

/// The news of a comment don't say where it stands: it is on the board that was asked for last.
void ForumCom::c2sAddComment(BoardKey board, const std::string& text, Done done) {
  if (!db_.isOf(board)) c2sGetCommentLst(board);
  request(Cmd::comment_add, {board.kind, board.id, text}, std::move(done));
}
