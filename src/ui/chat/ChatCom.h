#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The chat's controller.
class ChatCom : public Module {
 public:
  void reqAllChatData() { NOT_BUILT(); }

  void openChatUI(int /*page*/) { NOT_BUILT(); }
  /// A player's card.
  void openChatInfoUI(const engine::Value& /*uid*/) { NOT_BUILT(); }
};
