/*
 * Keeps a line of the HUD on the newest chat message. `initChat` fetches that message and rebuilds
 * the line only when its id differs from the one shown. A tap calls `open`, which fetches it anew,
 * so the chat opens on the channel of the message that is newest then, even if the line still
 * shows an older one.
 */
#include "ui/hud/ChatTicker.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/common/Clicks.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

ChatTicker::ChatTicker(Widget& panel) : panel_(panel) {
  bindClickFunc(panel, {this, [this] { open(); }});
}

void ChatTicker::initChat() {
  const ChatMsgData* newest = Game->chatDB->getNewMsgData();
  // With no message at all, the line stays as it is.
  if (!newest || newest->msg_id == shown_) return;
  shown_ = newest->msg_id;
  const RichMessage message{
      .content = newest->content,
      .richtext_type = E_CONTENT_TYPE::CONTENT_FOR_HUD,
      .param = newest->param,
      .content_seq = {E_CONTENT_TYPE::CHANNEL_FOR_HUD, E_CONTENT_TYPE::NAME_FOR_HUD,
                      E_CONTENT_TYPE::CONTENT_FOR_HUD},
      .channel = newest->channel,
      .msg_type = newest->msg_type,
      .nick = newest->nick,
      .dh = newest->dh,
  };
  Widget& content = get<Widget>(panel_, "panContent");
  content.removeAllChildren();
  Game->richTextUtil->createByParams(content, message, {.is_one_line = true});
}

void ChatTicker::open() {
  const ChatMsgData* newest = Game->chatDB->getNewMsgData();
  Game->chatDB->setCurCheckMsgId(newest ? newest->msg_id : 0);
  Game->chatCom->openChatUI(newest ? std::optional(newest->channel) : std::nullopt);
}
