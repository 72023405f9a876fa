/*
 * Puts a sprite of one colour on a tiny offscreen screen, and tells its colour after drawing by
 * taking a screenshot and reading its first pixel.
 */
#include "support/DrawnColor.h"

#include "engine/draw/Png.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "support/OffscreenScreen.h"

namespace {

constexpr engine::Size kSize{4, 4};

}  // namespace

DrawnColor::DrawnColor(engine::Color color) : engine_(makeOffscreenScreen(kSize)) {
  // One pixel is stretched over the whole screen, so every pixel of the picture shows it and the
  // first will do.
  const auto texture = std::make_shared<engine::Texture>(1, 1);
  texture->update(0, 0, 1, 1, {color.r, color.g, color.b, 255});
  sprite_ = std::make_shared<engine::Sprite>(engine::Picture{texture, {0, 0, 1, 1}});
  sprite_->setAnchorPoint({0, 0});
  sprite_->setContentSize(kSize);
  engine::director().setVisibleSize(kSize);
  const auto scene = std::make_shared<engine::Scene>();
  scene->addChild(sprite_);
  engine::director().replaceScene(scene);
}

engine::Color DrawnColor::seen() {
  engine_.frame();
  const std::string path = engine::files().getWritablePath() + "shot.png";
  // If the shot can't be saved or read, a default colour comes back and the comparison has to
  // tell.
  if (!engine::screen().saveScreenshot(path)) return {};
  const auto image = engine::readPng(engine::files().read(path).value_or(""));
  return image ? engine::Color{image->pixels[0], image->pixels[1], image->pixels[2]} : engine::Color();
}
