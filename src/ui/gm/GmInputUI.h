#pragma once

#include "ui/common/UIer.h"

/// The developer console.
class GmInputUI : public UIer {
 public:
  GmInputUI() : UIer("GmInputUI") {}
};
