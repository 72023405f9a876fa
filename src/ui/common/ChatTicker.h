#pragma once

#include <cstdint>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}
struct ChatMsgData;

/// The newest chat message in one line, on a panel with "panContent". A tap opens the chat on its channel.
class ChatTicker : public engine::Object {
 public:
  enum Source { EveryChannel, League };
  explicit ChatTicker(engine::Widget& panel, Source source = EveryChannel);

  /// Null while there is none.
  const ChatMsgData* getNewest() const;
  /// Answers whether it is another one than before.
  bool initChat();

 private:
  void open();

  engine::Widget& panel_;
  Source source_;
  std::int64_t shown_ = 0;
};
