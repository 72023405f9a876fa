#pragma once

#include <string>

#include "engine/core/Handler.h"

namespace engine {
class Node;
class TextField;
class Widget;
}  // namespace engine

/// A line in which the player writes a message, with emojis to choose from. Its panel has the widgets of
/// `ui/common/inputLine.xml` in "panInput", and "panEmoji", where the emojis show.
class EmojiInput : public engine::Object {
 public:
  using Send = engine::Handler<void(const std::string& text)>;
  /// An empty line isn't sent; the text of that key says so. Without a key the screen looks at it itself.
  EmojiInput(engine::Node& panel, std::string emptyTip, Send send);

  /// The message has been accepted. It goes, and what the player has written since stays.
  void clear(const std::string& text);
  /// Nothing can be typed beyond the longest message, and the emojis give way to the keyboard.
  void limitTyping();
  /// The emojis and the keyboard go.
  void rest();

 private:
  void add(const std::string& emoji);
  void send();
  /// As a tap on the button does. In an empty line it ends the typing.
  void onReturn(engine::Widget& button);

  engine::TextField& field_;
  engine::Widget& emojis_;
  std::string emptyTip_;
  Send send_;
};
