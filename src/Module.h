#pragma once

#include "engine/core/Object.h"

/// A long-lived part of the client that `Game` holds under a member name. `Game` calls these hooks on all
/// modules, in the order in which they were made.
class Module : public engine::Object {
 public:
  /// Logout: back to the starting values, so that nothing of one account is seen by the next.
  virtual void clear() {}
  /// Every store has been filled after the login.
  virtual void onDataReady() {}
  /// The server clock has passed from 23 h to 0 h.
  virtual void onBeforeDawn() {}
  /// The connection to the game server has ended.
  virtual void onDisconnected() {}
};
