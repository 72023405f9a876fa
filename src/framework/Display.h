#pragma once

#include "engine/core/Geometry.h"

/// Every layout is drawn for this size.
constexpr engine::Size kDesignSize{640, 1136};

/// How the design space lies on the screen: the whole design size fits, and what the screen has to spare
/// makes the visible part larger.
struct Display {
  engine::Size sizeInPixels = kDesignSize;
  float fitScale = 1;               // pixels a design unit
  engine::Size size = kDesignSize;  // the visible part, in design units

  float cx() const { return size.width / 2; }
  float cy() const { return size.height / 2; }
  engine::Vec2 center() const { return {cx(), cy()}; }
};

Display fitDisplay(engine::Size pixels);

/// Fits the design space to the screen, once at the start.
void setUpDisplay();
void setUpDisplay(engine::Size pixels);
const Display& display();
