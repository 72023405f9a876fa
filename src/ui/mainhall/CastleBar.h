#pragma once

namespace engine {
class Widget;
}

/// How much of the castle's prosperity is left, and when all of it will be back. The button "btnBuy" shows
/// while something can be bought back.
void showCastleBar(engine::Widget& panel);
