#pragma once

#include "types/AttendantData.h"

namespace engine {
class Node;
}
class Actor;

/// How large figures stand on screens about companions.
namespace FigureScale {
inline constexpr float detail = 0.5F;
inline constexpr float reveal = 0.6F;
}  // namespace FigureScale

/// Lets a companion stand on its shadow at the foot of a panel, in the skin that it wears. Called again, only
/// another skin brings another figure. Its feet are the middle of the figure.
Actor& showCompanionFigure(engine::Node& place, const AttendantData& companion,
                           float scale = FigureScale::detail);
/// The same in a skin to try on.
Actor& showCompanionFigure(engine::Node& place, int tid, int skin, float scale = FigureScale::detail);
