#pragma once

#include "ui/common/UIer.h"

/// Presents a system that has opened; a tap anywhere closes it.
class FuncOpen : public UIer {
 public:
  explicit FuncOpen(int system);
};
