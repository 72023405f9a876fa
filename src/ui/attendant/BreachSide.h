#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// The companion as it is after so many breakthroughs, all else being the same.
AttendantData foretellBreach(const AttendantData& companion, int breach);
/// Shows it in a column of before and after, `ui/attendant/breachSide.xml`.
void showBreachSide(engine::Widget& side, const AttendantData& companion);
