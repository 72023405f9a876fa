#pragma once

#include "ui/common/UIer.h"

/// Rules and help: one paragraph a line, with the marks for colours (`changeString`). A tap anywhere closes
/// it.
class ComContentUI : public UIer {
 public:
  explicit ComContentUI(const std::string& desc);
};
