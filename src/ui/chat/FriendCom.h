#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The friends' controller.
class FriendCom : public Module {
 public:
  void openFriendUI(int /*page*/) { NOT_BUILT(); }
};
