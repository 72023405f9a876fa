/*
 * Opens a screen around one `CommentBoard`. The list is requested first and the screen is made on
 * the answer; from then on it redraws when one of the three comment commands comes in.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/protocol/Commands.h"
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
    // No voice is given, so the board shows just what the players wrote.
    auto& comments = engine::get<engine::Widget>(*root_, "panMain/panBoard").attach<CommentBoard>(board);
    redrawOn({{{Cmd::comment_list, Cmd::comment_like, Cmd::comment_news}, [&comments] { comments.show(); }}});
  }
};

}  // namespace

static const ScreenEntry forumViewEntry("ui.forum.ForumView", "ForumView", [] {
  Game->forumCom->openForumView({ForumCom::TALISMAN, 3001});
});

void ForumCom::openForumView(BoardKey board) {
  c2sGetCommentLst(board, opening([board] { std::make_shared<ForumView>(board)->addToScene(); }));
}
