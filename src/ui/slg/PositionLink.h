#pragma once

namespace engine {
class Text;
}

/// Underlined coordinates. A tap leaves all screens for that place on the world map, once the player has
/// agreed.
void showPositionLink(engine::Text& label, int pos);
