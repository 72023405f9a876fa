/*
 * Turns a friend's data into the widgets of a row that several lists share. `showFriend` fills the
 * parts that each row must have, then goes on to presence, badge and message preview only if the
 * row has a presence text.
 */
#include "ui/chat/FriendRow.h"

#include <string>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "ui/chat/FriendDB.h"
#include "util/RichTextUtil.h"

using engine::find;
using engine::get;
using engine::Widget;

namespace {

/// The newest message in one line, over as much of it as there is room.
void showPreview(Widget& preview, const FriendData& player) {
  // Cleared before the early return, so a preview from an earlier fill disappears once its
  // messages are read.
  preview.removeAllChildren();
  if (!player.msg || Game->friendDB->getUnreadMsgNum(player.player_id) <= 0) return;
  Game->richTextUtil->createByParams(
      preview,
      richMessageOf(*player.msg, E_CONTENT_TYPE::CONTENT_FOR_CHAT, {E_CONTENT_TYPE::CONTENT_FOR_CHAT}),
      {.is_one_line = true, .bIsC2 = true});
}

}  // namespace

PlayerBrief briefOf(const FriendData& player) {
  return {.id = player.player_id,
          .name = player.name,
          .dh = player.dh,
          .avatar = player.avatar,
          .pendant = player.pendant,
          .title = player.title,
          .vip = player.vip};
}

void showFriend(Widget& row, const FriendData& player) {
  showPlayerWithCard(get<Widget>(row, "line"), briefOf(player));
  write(row, {{"line/panHeart/txt", std::to_string(player.intimate)}});
  // The row needs one `panState_` widget for each value from `FRIEND` to `OTHER`; only the one
  // whose number equals the friend's state stays visible.
  for (int state = E_FRIEND_STATE::FRIEND; state <= E_FRIEND_STATE::OTHER; ++state) {
    get<Widget>(row, "line/panState_" + std::to_string(state)).setVisible(state == player.state);
  }
  auto* const presence = find<engine::Text>(row, "line/txtOnline");
  // Rows without this text end here. One that has it must also have `badge` and `panMsg`.
  if (!presence) return;
  const std::int64_t unread = Game->friendDB->getUnreadMsgNum(player.player_id);
  presence->setString(FriendDB::getOnlineStateStr(player.is_online));
  changeColor(*presence, FriendDB::getOnlineStateColor(player.is_online));
  // Presence gives way to unread messages: with three unread it is hidden, the badge gets 3 and
  // the preview is built.
  presence->setVisible(unread <= 0);
  showBadge(get<Widget>(row, "line/badge"), unread);
  showPreview(get<Widget>(row, "line/panMsg"), player);
}
