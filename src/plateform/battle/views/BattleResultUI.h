#pragma once

#include "ui/common/UIer.h"

/// How a battle has ended: what was won and learnt, or how to get stronger.
class BattleResultUI : public UIer {
 public:
  BattleResultUI();
};
