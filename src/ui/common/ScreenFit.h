#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Widget;
}

/// What the screen shows beyond the design size.
engine::Size getAdaptSpaceSize();
/// The screen's size as a share of the design size.
engine::Vec2 getAdaptSpaceScale();

/// Fits a layout that was drawn for the design size to the screen. Its root's direct children say by their
/// tags where they go: one below 0 is a rule for edges and sizes, with any other the child keeps to the
/// middle. After that the "CSS" entries in the widgets' user data apply.
void adapterSceen(engine::Widget& root);
