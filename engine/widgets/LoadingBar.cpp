#include "engine/widgets/LoadingBar.h"

#include <algorithm>

#include "engine/Engine.h"

namespace engine {

void LoadingBar::loadTexture(const std::string& path) {
  fill_ = pictures().load(path);
  if (getContentSize() == Size{}) setContentSize(fill_.getSize());
  changed();
}

void LoadingBar::setInsets(const Insets& insets) {
  insets_ = insets;
  changed();
}

void LoadingBar::setPercent(float percent) {
  percent = std::clamp(percent, 0.0F, 100.0F);
  if (percent_ == percent) return;
  percent_ = percent;
  changed();
}

void LoadingBar::draw(Renderer& renderer) {
  const Size size{getContentWidth() * percent_ / 100, getContentHeight()};
  if (size.width > 0) {
    drawStretched(renderer, drawTransform(), size, fill_, insets_, drawColor(), drawOpacity());
  }
}

}  // namespace engine
