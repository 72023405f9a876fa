#pragma once

#include <string>

namespace engine {
class Object;
}

/// Opens the screen that is registered under this module path once the main scene stands. Throws when there
/// is none. It goes with the owner.
void openOnceInside(const std::string& path, const engine::Object& owner);
/// Shows nothing but this layout.
void showLayout(const std::string& path);
