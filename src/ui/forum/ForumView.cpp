#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/forum/CommentBoard.h"

namespace {

/// What players say about one thing of the game.
class ForumView : public UIer {
 public:
  ForumView(ForumCom::Board board, int id) : UIer("ForumView", Game->forumCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/common/forumView.csb");
    auto& comments = engine::get<engine::Widget>(*_root, "panMain/panBoard").attach<CommentBoard>(board, id);
    redrawOn({{{12100, 12101, 12103}, [&comments] { comments.show(); }}});
  }
};

ForumCom::Board boardOf(const std::string& kind) {
  if (kind == "eliDup") return ForumCom::HARD_DUNGEON;
  if (kind == "att") return ForumCom::COMPANION;
  if (kind == "dailyDungeon") return ForumCom::DAILY_DUNGEON;
  if (kind == "fabao") return ForumCom::TALISMAN;
  return ForumCom::DUNGEON;
}

}  // namespace

static const ScreenEntry screenEntry("ui.forum.ForumView", "ForumView",
                                     [] { Game->forumCom->openForumView("fabao", 1001); });

void ForumCom::openForumView(const std::string& kind, int id) {
  const Board board = boardOf(kind);
  const auto open = [board, id] { std::make_shared<ForumView>(board, id)->addToScene(); };
  c2sGetCommentLst(board, id, opening(open));
}
