#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The friends' controller.
class FriendCom : public Module {
 public:
  void reqFriendList() { NOT_BUILT(); }
  void reqToInteractRocord() { NOT_BUILT(); }
  void reqToGetMyChipData() { NOT_BUILT(); }

  void openFriendUI(int /*page*/) { NOT_BUILT(); }
  void addToFriendlist(const engine::Value& /*uid*/) { NOT_BUILT(); }
  void reqToDeleteFriend(const engine::Value& /*uid*/) { NOT_BUILT(); }
  /// Gives a friend a chip that he wishes for.
  void reqToSendChip(int /*chip*/, const engine::Value& /*uid*/) { NOT_BUILT(); }
};
