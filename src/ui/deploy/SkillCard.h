#pragma once

namespace engine {
class Widget;
}

/// Shows a skill on a card of any layout: "imgIcon" in the ring "imgQuality", "labLevel", and "labName" in the
/// colour of its quality.
void showSkill(engine::Widget& card, int skill);
