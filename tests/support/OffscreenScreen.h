#pragma once

#include <memory>

#include "engine/core/Geometry.h"

namespace engine {
class Screen;
}

/// A real screen without a window, for tests that look at what is drawn.
std::unique_ptr<engine::Screen> makeOffscreenScreen(engine::Size pixels);
