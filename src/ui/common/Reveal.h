#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

// Something new shows itself, or something known in a new state. `ui/common/reveal.xml` is the look of such
// screens; the panel has a place "panBgSpine" behind the figure, and "panFrontSpine" before it.

/// A card comes in the dark. Half a second later the lights below shine, and `onLit` runs, for what only
/// moves then. The panel is seen as soon as the card has turned. Toasts and the banner of the player's power
/// wait for its end.
void playReveal(engine::Widget& panel, const engine::Callback& onLit = {});
/// Light behind the figure and gold before it, for as long as the panel shows.
void addRevealLights(engine::Widget& panel);
/// A gentle way up and down, without end.
void floatInPlace(engine::Node& figure);
