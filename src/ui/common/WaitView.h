#pragma once

#include "ui/common/UIer.h"

/// Shows that the client is busy, until whoever opened it closes it.
class WaitView : public UIer {
 public:
  WaitView(std::string className, const std::string& layout, BaseCom* owner);
};
