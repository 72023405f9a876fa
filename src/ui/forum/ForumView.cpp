#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/forum/CommentBoard.h"
#include "ui/forum/ForumCom.h"

namespace {

/// What players say about one thing of the game.
class ForumView : public UIer {
 public:
  explicit ForumView(BoardKey board) : UIer("ForumView", Game->forumCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/common/forumView.csb");
    auto& comments = engine::get<engine::Widget>(*root_, "panMain/panBoard").attach<CommentBoard>(board);
    redrawOn({{{12100, 12101, 12103}, [&comments] { comments.show(); }}});
  }
};

}  // namespace

static const ScreenEntry screenEntry("ui.forum.ForumView", "ForumView", [] {
  Game->forumCom->openForumView({ForumCom::TALISMAN, 3001});
});

void ForumCom::openForumView(BoardKey board) {
  c2sGetCommentLst(board, opening([board] { std::make_shared<ForumView>(board)->addToScene(); }));
}
