#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "types/ChatType.h"
#include "util/RichMessage.h"

/// A chat message.
struct ChatMsgData {
  std::int64_t msg_id = 0;
  std::int64_t object_id = 0;  // on the private channel the other player, whoever of the two has written
  int msg_type = E_MSG_TYPE::PERSONAL;
  int channel = E_CHAT_CHANNEL::CN_WORLD;
  // The sender.
  std::int64_t uid = 0;
  std::string nick;
  int vip_lv = 0;
  int dh = 0;  // his rank
  int avatar = 0;
  int pendant = 0;
  int title = 0;
  std::vector<RichParam> param;  // of a voice message its length in seconds and its address
  double time = 0;
  std::string content;

  bool operator==(const ChatMsgData&) const = default;
};

/// As rich texts take it, in the style of a place and with the parts that show there.
RichMessage richMessageOf(const ChatMsgData& message, int style, std::vector<int> parts);

/// From a message as the server sends it, with the `channel` and the `object_id` of its batch. `notify` hands
/// new messages to the screens in this form.
ChatMsgData parseOneMsg(const engine::Value& message);
