#include "ui/forum/ForumCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.forum.ForumCom", &GameClass::forumCom);

ForumCom::ForumCom() {
  const auto boardOf = [](const Reply& reply) {
    return BoardKey{reply.sent[0].toInt<int>(), reply.sent[1].toInt<int>()};
  };
  const auto applyBoard = [this, boardOf](const Reply& reply) { db_.setBoard(boardOf(reply), reply.data); };
  const auto applyLike = [this, boardOf](const Reply& reply) {
    if (db_.isOf(boardOf(reply))) db_.handleLikedComment(reply.sent[2].toInt(), reply.sent[3].toInt() == 0);
  };
  commands({
      {12100, {applyBoard, callback()}},
      {12101, {applyLike, callback()}},
  });
  pushes({{12103, {[this](const Reply& push) { db_.update(push.data); }, notify()}}});
}

/// The news of a comment don't say where it stands: it is on the board that was asked for last.
void ForumCom::c2sAddComment(BoardKey board, const std::string& text, Done done) {
  if (!db_.isOf(board)) c2sGetCommentLst(board);
  request(12102, {board.kind, board.id, text}, std::move(done));
}
