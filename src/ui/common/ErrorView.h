#pragma once

#include "ui/common/UIer.h"

/// An uncaught error with its trace, for developers.
class ErrorView : public UIer {
 public:
  explicit ErrorView(const std::string& text);
};
