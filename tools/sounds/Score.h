#pragma once

#include "Instruments.h"
#include "engine/core/Value.h"

/// Plays what art/sounds.json says of one sound: single notes, or a tune.
Samples playScore(const engine::Value& score);
