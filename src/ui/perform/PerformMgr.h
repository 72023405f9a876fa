#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// Toasts and performance views.
class PerformMgr : public Module {
 public:
  /// Queues a toast; while toasts are locked only `force` gets through.
  void pushMsg(const std::string& /*text*/, engine::Callback /*done*/, bool /*force*/, double /*hold*/) {
    NOT_BUILT();
  }
};
