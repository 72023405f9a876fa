#pragma once

#include <string>

#include "data/BaseCom.h"

/// What developers do to the running client and its server.
class DebugCom : public BaseCom {
 public:
  /// Opens another panel each time.
  void openDebugView();
  /// A test command of the server's own. Its answer doesn't matter here.
  void netSendGm(const std::string& text) { request(16000, {text}); }
};
