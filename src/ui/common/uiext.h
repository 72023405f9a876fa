#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"

namespace engine {
class Widget;
}

/// Loads a layout that was drawn for the design size and fits it to the screen.
std::shared_ptr<engine::Widget> createCsbNode(const std::string& path);
/// Loads a layout and gives it this size, which its own rules of place then follow.
std::shared_ptr<engine::Widget> createCsbNode(const std::string& path, engine::Size size);
