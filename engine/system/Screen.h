#pragma once

#include <string>

#include "engine/core/Geometry.h"

namespace engine {

class Engine;

/// The window, its input and its drawing surface. The silent form draws nothing and never gets input.
class Screen {
 public:
  virtual ~Screen() = default;
  virtual Size getPixelSize() const = 0;
  /// Hands touches, keys and the window's comings and goings to the engine.
  virtual void pollInput(Engine&) {}
  /// Draws the running scene if something has changed, and shows it.
  virtual void draw(Engine&) {}
  /// Writes what was drawn last as a PNG file.
  virtual bool saveScreenshot(const std::string&) { return false; }
};

/// A screen that only has a size.
class SilentScreen : public Screen {
 public:
  explicit SilentScreen(Size pixels = {640, 1136}) : pixels_(pixels) {}
  Size getPixelSize() const override { return pixels_; }

 private:
  Size pixels_;
};

}  // namespace engine
