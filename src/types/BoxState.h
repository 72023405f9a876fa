#pragma once

#include "engine/core/Value.h"

/// How a box of rewards stands, as the server counts.
enum class BoxState {
  Got = 0,
  CanGet = 1,
  CantGet = 2,
};

inline BoxState boxStateOf(const engine::Value& number) {
  return number.toEnum(BoxState::Got, BoxState::CantGet, BoxState::CantGet);
}
