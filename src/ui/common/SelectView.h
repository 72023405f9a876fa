#pragma once

#include "ui/common/UIer.h"

/// A short way to the furnace and to the tasks.
class SelectView : public UIer {
 public:
  SelectView();
};
