#pragma once

#include "ui/common/UIer.h"

/// A shade that takes all touches, until whoever opened it closes it.
class ComShadeUI : public UIer {
 public:
  ComShadeUI();
};
