#pragma once

#include <string>

namespace engine {
class Widget;
}

/// Lets a figure, by the effect of its walk, stroll from one end of a path to the other and back.
void letWalk(engine::Widget& path, const std::string& effect);
/// Lets a cloud float over the whole screen and back.
void letDrift(engine::Widget& cloud);
