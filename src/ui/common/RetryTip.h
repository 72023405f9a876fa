#pragma once

#include "engine/core/Handler.h"

/// Something on the way into the game has failed: the player tries again or quits.
void askRetry(const engine::Callback& retry);
