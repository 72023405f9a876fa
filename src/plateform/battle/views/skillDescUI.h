#pragma once

#include "plateform/battle/models/BattleUtil.h"
#include "ui/common/UIer.h"

/// Describes a skill, a buff or a talisman, beside the side on which the player has tapped it.
class skillDescUI : public UIer {
 public:
  static void open(BattleDescType kind, int id, SideEnum::Type side);
  skillDescUI(BattleDescType kind, int id, SideEnum::Type side);
};
