#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"

namespace engine {

class Engine;
class Node;

/// The window, its input and its drawing surface. The silent form draws nothing and never gets input.
class Screen {
 public:
  virtual ~Screen() = default;
  virtual Size getPixelSize() const = 0;
  /// Hands touches, keys and the window's comings and goings to the engine.
  virtual void pollInput(Engine&) {}
  /// Between the two, typed text arrives as events. Phones show their keyboard, and input methods their
  /// choices beside the field, whose place is given in the scene's coordinates.
  virtual void startTextInput(const Rect& /*field*/) {}
  virtual void stopTextInput() {}
  /// Into the clipboard.
  virtual void copyText(const std::string&) {}
  /// Draws the running scene if something has changed, and shows it.
  virtual void draw(Engine&) {}
  /// Writes what was drawn last as a PNG file.
  virtual bool saveScreenshot(const std::string&) { return false; }
  /// Draws a node and its children, as large as its content size, into a texture of its own.
  virtual TexturePtr capture(Node&) { return std::make_shared<Texture>(1, 1); }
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
