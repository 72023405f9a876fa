#pragma once

#include "types/Triple.h"

namespace engine {
class Text;
class Widget;
}  // namespace engine

/// Shows something that the player can own at the head of a window: `ui/tool/thing.xml` is its look.
void showThing(engine::Widget& panel, const Triple& thing);
/// What it takes to use it, in red when the player isn't there yet.
void showUseConditions(engine::Text& label, const Triple& thing);
