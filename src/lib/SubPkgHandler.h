#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"

namespace engine {
class Node;
}

/// Sub-package downloads.
class SubPkgHandler : public Module {
 public:
  /// Told of every finished transfer that nobody else waits for.
  void onFinishUrl(const std::string& /*url*/) { NOT_BUILT(); }
  /// Runs so many download steps at once.
  void JustDoRepeatCreateOrDown(int /*count*/) { NOT_BUILT(); }
  /// Runs so many download steps on the node, with pauses.
  void repeatCreateOrDown(engine::Node& /*node*/, int /*count*/, double /*interval*/) { NOT_BUILT(); }
};
