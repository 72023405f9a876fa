#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}
struct TavernPool;

// A pool in the list of the recruitment hall: "panItem" of `ui/wards/tavernUI.xml`.

/// Asks for so many draws; the button is the one that has been tapped.
using AskForDraw = engine::Handler<void(int pool, int count, engine::Widget& button)>;

void showPoolEntry(engine::Widget& entry, const TavernPool& pool, const AskForDraw& ask);
/// What counts down in it.
void showPoolTimes(engine::Widget& entry, int pool);
