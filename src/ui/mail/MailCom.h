#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The mail's controller.
class MailCom : public Module {
 public:
  void reqMailList() { NOT_BUILT(); }

  void openMailBox(int /*page*/) { NOT_BUILT(); }
};
