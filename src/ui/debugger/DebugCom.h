#pragma once

#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

/// What developers do to the running client and its server.
class DebugCom : public BaseCom {
 public:
  /// Opens another panel each time.
  void openDebugView();
  /// A test command of the server's own. Its answer doesn't matter here.
  void netSendGm(const std::string& text) { request(Cmd::test_command, {text}); }
};
