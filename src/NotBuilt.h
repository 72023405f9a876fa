#pragma once

#include "engine/core/Handler.h"

/// Logs the operation's name once, and calls `done` on the next frame. What would have led the player
/// somewhere tells him that it isn't open yet.
void notBuilt(const char* operation, const engine::Callback& done = {});

/// The whole body of an operation whose feature comes later: gives the value that does no harm, `{}` for the
/// empty one and nothing for void. `NOT_BUILT({}, done);` also ends what waits for it.
#define NOT_BUILT(value, ...)                               \
  notBuilt(__PRETTY_FUNCTION__ __VA_OPT__(, ) __VA_ARGS__); \
  return value
