#pragma once

#include <cstdint>

namespace engine {
class Widget;
}

/// Shows a red mark with its number, or hides it when nothing waits. `ui/common/badge.xml` is its look.
void showBadge(engine::Widget& badge, std::int64_t count);
/// The same mark as a small dot, where there is nothing to count.
void showDot(engine::Widget& badge, bool isShown);
