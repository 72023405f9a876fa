#pragma once

#include <string>

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}

/// Fills a panel with all emojis, for screens on which the player writes. The function gets the code of the
/// one that he taps on, as it stands in texts: "[012]".
void fillEmojis(engine::Widget& panel, const engine::Handler<void(const std::string& code)>& choose);
