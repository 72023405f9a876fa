#include "ui/forum/ForumCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.forum.ForumCom", &GameClass::forumCom);

ForumCom::ForumCom() {
  const auto applyLike = [this](const Reply& reply) {
    _DB.handleLikedComment(reply.sent[2].toInt(), reply.sent[3].toInt() == 0);
  };
  commands({{12101, {applyLike, callback(), notify()}}});
  pushes({
      {12100, {[this](const Reply& push) { _DB.setBoard(push.data); }, notify()}},
      {12103, {[this](const Reply& push) { _DB.update(push.data); }, notify()}},
  });
}
