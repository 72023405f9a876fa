#pragma once

#include <cstdint>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// The newest chat message in one line. A tap opens the chat on its channel.
class ChatTicker : public engine::Object {
 public:
  explicit ChatTicker(engine::Widget& panel);
  void initChat();

 private:
  void open();

  engine::Widget& panel_;
  std::int64_t shown_ = 0;
};
