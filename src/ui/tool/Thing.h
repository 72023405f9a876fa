#pragma once

#include "types/Triple.h"

namespace engine {
class Widget;
}

/// Shows something that the player can own at the head of a window: `ui/tool/thing.xml` is its look.
void showThing(engine::Widget& panel, const Triple& thing);
