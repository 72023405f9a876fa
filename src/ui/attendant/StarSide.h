#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// How fast a companion grows at a star, by the star alone.
FightAttrs getGrowthAtStar(const AttendantData& companion, int star);
/// Shows a companion before or after a new star, in `ui/attendant/starSide.xml`.
void showStarSide(engine::Widget& side, const AttendantData& companion, const FightAttrs& growth);
