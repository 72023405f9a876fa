#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// Sub-package downloads.
class SubPkgHandler : public Module {
 public:
  /// Told of every finished transfer that nobody else waits for.
  void onFinishUrl(const std::string& /*url*/) { NOT_BUILT(); }
};
