#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}

/// What a touch does besides clicking.
struct TouchOptions {
  engine::Callback touchBegan = {};
  engine::Callback touchCancel = {};
  /// The click repeats while the finger stays.
  bool longPress = false;
};

/// Gives a widget the usual click: the sound, the guide's attention and at last the function. It replaces the
/// one before. Controls with events of their own (check boxes, sliders, text fields, scroll views) call the
/// function at those events instead.
void bindClickFunc(engine::Widget& widget, const engine::Callback& onClick, const TouchOptions& options = {});

/// There is nothing more to gain from a widget that the player may still hold: it neither repeats its click
/// nor clicks when he lets go.
void endPress(const engine::Widget& widget);
