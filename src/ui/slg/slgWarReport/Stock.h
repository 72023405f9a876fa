#pragma once

#include <array>
#include <vector>

#include "types/Triple.h"

namespace engine {
class Widget;
}

/// The city's resources in a `ui/slg/slgWarReport/stock.xml`, in this order. Gives how much it is together.
/// What has been lost has a minus.
double showStockOf(engine::Widget& item, const std::vector<Triple>& stock, const std::array<int, 4>& order,
                   bool isLost = false);
