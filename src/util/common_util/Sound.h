#pragma once

#include <string>

#include "NotBuilt.h"

namespace common_util {

/// Plays the row of `SoundConfig`, as music or as an effect.
inline void playSoundByConfig(const std::string& /*sound*/) { NOT_BUILT(); }

}  // namespace common_util
