#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The chat's controller.
class ChatCom : public Module {
 public:
  void openChatUI(int /*page*/) { NOT_BUILT(); }
};
