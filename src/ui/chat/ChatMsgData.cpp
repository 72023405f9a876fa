/*
 * Turns a server message into a ChatMsgData, and that into the RichMessage from which rich texts
 * are built.
 */
#include "ui/chat/ChatMsgData.h"

ChatMsgData parseOneMsg(const engine::Value& message) {
  const auto number = [&message](const char* field) { return message[field].toInt<int>(); };
  // Designated initializers must stand in the order of the struct's fields, so a new field needs
  // the same place here as there.
  return {.msg_id = message["id"].toInt(),
          .object_id = message["object_id"].toInt(),
          .msg_type = number("msg_type"),
          .channel = number("channel"),
          .uid = message["uid"].toInt(),
          .nick = message["nick"].toText(),
          .vip_lv = number("vip_lv"),
          .dh = number("dh"),
          .avatar = number("avatar"),
          .pendant = number("pendant"),
          .title = number("title"),
          .param = richParamsOf(message["param"]),
          .time = message["time"].toReal(),
          .content = message["content"].toText()};
}

// Ids, avatar, pendant and title don't go along; a chat row takes the sender's head from the
// ChatMsgData itself.
RichMessage richMessageOf(const ChatMsgData& message, int style, std::vector<int> parts) {
  return {.content = message.content,
          .richtext_type = style,
          .param = message.param,
          .content_seq = std::move(parts),
          .channel = message.channel,
          .msg_type = message.msg_type,
          .nick = message.nick,
          .dh = message.dh,
          .vip_lv = message.vip_lv,
          .time = message.time};
}
