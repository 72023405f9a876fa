#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Chat messages.
class ChatDB : public Module {
 public:
  /// Forgets what the league wrote.
  void clearLeagueMsg() { NOT_BUILT(); }
};
