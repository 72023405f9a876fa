#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Geometry.h"

namespace engine {
class Widget;
}

/// Loads a layout and fits it to the screen; with `noAdapt` its root takes the size instead, by default the
/// screen's.
std::shared_ptr<engine::Widget> createCsbNode(const std::string& path, bool noAdapt = false,
                                              std::optional<engine::Size> size = {});
