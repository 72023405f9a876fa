#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"

/// The daily dungeons.
class DailyDungeonCom : public Module {
 public:
  void c2sGetDailyDungeonData() { NOT_BUILT(); }
  void c2sChallenge(int /*dungeon*/, int /*difficulty*/, bool /*skips*/,
                    const engine::Value::List& /*assists*/) {
    NOT_BUILT();
  }

  /// Sweeps a difficulty, counted from 1.
  void c2sWipeOut(int /*dungeon*/, int /*difficulty*/,
                  const engine::Handler<void(const engine::Value&)>& /*done*/) {
    NOT_BUILT();
  }

  void openLiudao() { NOT_BUILT(); }
  void openSanjie() { NOT_BUILT(); }
};
