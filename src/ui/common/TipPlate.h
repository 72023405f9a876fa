#pragma once

#include <string>

#include "ui/common/UIer.h"

/// A few words in the middle of the screen, on a plate that is as large as they need.
class TipPlate : public UIer {
 protected:
  TipPlate(std::string className, const std::string& words);

  engine::Widget& panContent_;
};
