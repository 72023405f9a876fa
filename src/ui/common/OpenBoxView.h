#pragma once

#include "data/GameCom.h"
#include "ui/common/UIer.h"

/// What a box holds, and a button that takes it.
class OpenBoxView : public UIer {
 public:
  OpenBoxView(BaseCom* owner, const BoxParams& box);
};
