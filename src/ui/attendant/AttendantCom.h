#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The companions' controller.
class AttendantCom : public Module {
 public:
  void reqAttendantsList() { NOT_BUILT(); }

  void openAttendantUI(int /*page*/) { NOT_BUILT(); }
  /// The first companion of the player's list.
  void openAttendantDetailOnMain(int /*page*/) { NOT_BUILT(); }
  void openSkillDescUI(int /*skill*/) { NOT_BUILT(); }
};
