#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}
struct ChatMsgData;

/// What differs between the chats.
struct ChatRowLook {
  bool showsTitle = false;      // above the sender's head
  bool opensOwnLooks = false;   // by the player's own head; otherwise his card
  engine::Callback speak = {};  // a tap on a voice message
};

/// Shows a message in `ui/chat/other.xml`, or `ui/chat/self.xml` for the player's own: the sender, his name
/// over it, and the words in a bubble of their size. The row becomes as high as it needs.
void showChatMessage(engine::Widget& row, const ChatMsgData& message, const ChatRowLook& look);
