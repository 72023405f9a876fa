#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"

/// The chat's controller.
class ChatCom : public Module {
 public:
  void reqAllChatData() { NOT_BUILT(); }

  void openChatUI(int /*page*/) { NOT_BUILT(); }
  /// A player's card.
  void openChatInfoUI(std::int64_t /*uid*/) { NOT_BUILT(); }
};
