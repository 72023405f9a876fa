#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The daily dungeons.
class DailyDungeonCom : public Module {
 public:
  void openLiudao() { NOT_BUILT(); }
  void openSanjie() { NOT_BUILT(); }
};
