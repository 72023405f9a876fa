/*
 * Keeps one line of a panel in step with the newest message of the source chosen at construction.
 * initChat redraws the line when that message has another id than the one drawn last, and a tap
 * leads through open to the chat window. Both fetch the message afresh, so no pointer to it is
 * kept between calls.
 */
#include "ui/common/ChatTicker.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/common/Clicks.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::Widget;

ChatTicker::ChatTicker(Widget& panel, Source source) : panel_(panel), source_(source) {
  bindClickFunc(panel, {this, [this] { open(); }});
}

const ChatMsgData* ChatTicker::getNewest() const {
  return source_ == League ? Game->chatDB->getLastNewLeagueMsg() : Game->chatDB->getNewMsgData();
}

bool ChatTicker::initChat() {
  const ChatMsgData* newest = getNewest();
  // Without a message the line drawn before stays. An id of 0 counts as shown already, since
  // shown_ starts there.
  if (!newest || newest->msg_id == shown_) return false;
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
  return true;
}

void ChatTicker::open() {
  const ChatMsgData* newest = getNewest();
  Game->chatDB->setCurCheckMsgId(newest ? newest->msg_id : 0);
  // The league's chat opens even while there is no message; the other source then passes no
  // channel at all.
  if (source_ == League) return Game->chatCom->openChatUI(E_CHAT_CHANNEL::CN_LEAGUE);
  Game->chatCom->openChatUI(newest ? std::optional(newest->channel) : std::nullopt);
}
