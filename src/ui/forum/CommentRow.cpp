/*
 * Writes a comment into a row, fits the row to the text and sets up its like button. The text has
 * to be laid out before the row's height can be taken from it.
 */
#include "ui/forum/CommentRow.h"

#include "GameClass.h"
#include "engine/text/Markup.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/ContentType.h"
#include "ui/common/Clicks.h"
#include "ui/forum/ForumDB.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

void showComment(Widget& row, const Comment& comment, bool isLiked, const engine::Callback& like) {
  constexpr float kLine = 36;
  constexpr float kAround = 62;
  // A nick may contain characters of the markup itself; escaped, they leave the underline tags
  // intact.
  get<engine::Text>(row, "txtName").setRichText("<u>" + engine::escapeMarkup(comment.nick) + "</u>");
  auto& words = get<Widget>(row, "panContent");
  words.setContentHeight(kLine);
  Game->richTextUtil->createByParams(words, {.content = comment.content,
                                             .richtext_type = E_CONTENT_TYPE::FORUM,
                                             .content_seq = {E_CONTENT_TYPE::FORUM}});
  // Words 72 high give a row of 72 + 62 = 134.
  row.setContentHeight(words.getContentHeight() + kAround);
  row.refreshLayout();

  auto& likes = get<Widget>(row, "panUp");
  // A comment without a count shows no button, so the 0 below is never seen.
  likes.setVisible(comment.liked.has_value());
  write(likes, {{"txtNum", std::to_string(comment.liked.value_or(0))}});
  get<engine::ImageView>(likes, "cb")
      .loadTexture(isLiked ? "gameres/attendant/like-on.png" : "gameres/attendant/like-off.png");
  bindClickFunc(likes, like);
  likes.setTouchEnabled(!isLiked);
}
