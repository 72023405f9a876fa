#pragma once

#include <vector>

#include "types/Triple.h"

namespace engine {
class Node;
}

/// The rewards of a row in a list, in the cells "item1", "item2" and so on that its layout has.
void showRewardStrip(engine::Node& strip, const std::vector<Triple>& rewards);
