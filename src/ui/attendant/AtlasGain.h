#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// The companion's entry in the atlas has been activated: its card trembles, and then shines over the screen
/// until the player taps.
void playAtlasGain(engine::Widget& card, const AttendantData& companion);
