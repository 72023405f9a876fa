#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The daily dungeons.
class DailyDungeonCom : public Module {
 public:
  void c2sGetDailyDungeonData() { NOT_BUILT(); }

  void openLiudao() { NOT_BUILT(); }
  void openSanjie() { NOT_BUILT(); }
};
