#include "ui/chat/ChatMsgData.h"

ChatMsgData parseOneMsg(const engine::Value& message) {
  const auto number = [&message](const char* field) { return message[field].toInt<int>(); };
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
