#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/ChatType.h"
#include "util/RichMessage.h"

namespace engine {
struct TextRun;
}

/// The chat's controller. Channels are those of `E_CHAT_CHANNEL`.
class ChatCom : public BaseCom {
 public:
  ChatCom();

  /// The message comes back with those of the others. The object is a league, or the other player of a
  /// private chat.
  void sendMsg(int channel = E_CHAT_CHANNEL::CN_WORLD, const std::string& text = {}, std::int64_t object = 0,
               int kind = E_MSG_TYPE::PERSONAL, const std::vector<RichParam>& params = {}, Done done = {});

  // --- what has been said ---
  void reqChatData(int channel, std::int64_t object = 0, Done done = {}) {
    request(Cmd::chat_list, {object, channel, 0, 50}, std::move(done));
  }
  void reqPrivateChatData(std::int64_t uid, Done done = {}) {
    request(Cmd::chat_list, {uid, E_CHAT_CHANNEL::CN_FRIEND, 0, 30}, std::move(done));
  }
  /// Of all channels, after the login.
  void reqAllChatData();
  /// What was said while the client lay in the background.
  void reqToUodateChatData(int channel, Done done = {});

  /// Shows a battle to the others on a channel, at most every 20 s.
  void reqToShareRecord(int kind, int channel, std::int64_t battle, Done done = {});

  // --- screens ---
  /// Without a channel it opens on the usual one.
  void openChatUI(std::optional<int> channel = {});
  /// A player's card; nothing for 0.
  void openChatInfoUI(std::int64_t uid);
  void openPrivateChatUI(std::int64_t uid);
  /// Only mutual friends talk in private; whoever isn't one learns so. Answers whether the talk opens.
  bool talkTo(std::int64_t uid);

  /// Every rich text of the game is made of these.
  static engine::TextRun parseElement(const RichElement& element, bool isC2 = false);
};
