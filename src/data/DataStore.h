#pragma once

#include "Module.h"
#include "engine/core/Value.h"

/// What the client knows of one feature. Only the server's frames change it.
class DataStore : public Module {
 public:
  /// Applies a reply or a push.
  virtual void onProtocol(int command, const engine::Value& data) = 0;
};
