#pragma once

#include <memory>
#include <string>

#include "engine/system/Screen.h"

struct SDL_Window;

namespace engine {

class GlRenderer;
class Programs;

/// A window, or the same without one, drawn off-screen.
class SdlScreen : public Screen {
 public:
  /// A window that the display has no room for is made smaller. Where the display gives it another shape, the
  /// picture stands in its middle. Throws an Error that tells why there can be none.
  SdlScreen(const std::string& title, Size pixels, bool visible);
  ~SdlScreen() override;

  Size getPixelSize() const override { return pixels_; }
  void pollInput(Engine& engine) override;
  void startTextInput(const Rect& field) override;
  void stopTextInput() override;
  void copyText(const std::string& text) override;
  void draw(Engine& engine) override;
  bool saveScreenshot(const std::string& path) override;
  TexturePtr capture(Node& node) override;

 private:
  // Pixels of the window count from its top left corner.
  Size getWindowSize() const;
  /// Where the picture stands.
  Rect getPlace() const;
  Vec2 toScene(Vec2 pixel) const;
  bool render();
  void show();
  /// Types what has been copied, while a field takes texts.
  static void paste();

  Size pixels_;
  bool visible_;
  bool isComposing_ = false;  // an input method puts letters together, and has the keys
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::unique_ptr<Programs> programs_;
  std::unique_ptr<GlRenderer> renderer_;
};

}  // namespace engine
