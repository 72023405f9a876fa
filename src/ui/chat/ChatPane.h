#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ui/chat/ChatMsgData.h"
#include "ui/chat/DelegateChatUI.h"
#include "ui/chat/VoiceClip.h"

namespace engine {
class Node;
class ScrollView;
class Widget;
enum class TouchPhase;
}  // namespace engine
class EmojiInput;

/// Where a message goes: a channel, and there a league or the other player.
struct ChatPlace {
  int channel = E_CHAT_CHANNEL::CN_WORLD;
  std::int64_t object = 0;
};

/// Messages by time, and below them the line in which the player writes or speaks: what brings the panel
/// `ui/chat/chatPane.xml` of a chat screen to life.
class ChatPane : public engine::Object {
 public:
  struct Habits {
    bool showsTitles = false;    // above the senders' heads
    bool opensOwnLooks = false;  // by the player's own head; otherwise his card
    /// Whether he can write here at all, and where his words go once they keep the rules. Each tells him why
    /// not.
    engine::Handler<bool()> mayWrite;
    engine::Handler<std::optional<ChatPlace>()> whereTo;
    /// The same for his voice, which goes out in any case.
    engine::Handler<ChatPlace()> whereToSpeak;
    /// He has scrolled to the newest message.
    engine::Callback read;
  };
  ChatPane(engine::Node& panel, Habits habits);
  ~ChatPane() override;

  /// Who reads the newest message goes on doing so; everybody else keeps his place.
  void show(std::vector<ChatMsgData> messages);
  void jumpToEnd();
  /// Leaves so much room over the messages.
  void setRoomAbove(float room);
  /// Whether the newest message is in sight, or nearly.
  bool isAtEnd() const;

 private:
  void send(const std::string& text);
  // --- voice ---
  void toggleVoice();
  void onHold(engine::TouchPhase phase);
  void showLevel(int step);
  void sendVoice(const engine::Value& clip);

  engine::Node& panel_;
  engine::ScrollView& list_;
  Habits habits_;
  DelegateChatUI rules_;
  EmojiInput* input_ = nullptr;
  std::size_t count_ = 0;
  float wholeHeight_ = 0;  // of the list
  VoicePlayer player_;
  engine::Timer levels_;
  std::map<int, ChatPlace> spokenTo_;  // where the recordings go that are on their way to the storage
};
