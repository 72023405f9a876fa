/*
 * Draws a panel and over it a second picture whose width follows a percentage; the setters store
 * their value and call `changed`, and `draw` works the width out anew.
 */
#include "engine/widgets/LoadingBar.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/widgets/Attributes.h"

namespace engine {

LoadingBar::LoadingBar() { setAnchorPoint({0.5F, 0.5F}); }

void LoadingBar::setUp(Attributes& a) {
  Panel::setUp(a);
  setFillInsets(a.insets("fillCut", "fillRoom"));
  setPadding(a.number("padding", 0));
  loadTexture(a.picture("fill"));
  setPercent(a.number("percent", getPercent()));
}

void LoadingBar::loadTexture(const std::string& path) {
  fill_ = pictures().load(path);
  changed();
}

void LoadingBar::setFillInsets(const Insets& insets) {
  fillInsets_ = insets;
  changed();
}

void LoadingBar::setPadding(float padding) {
  padding_ = padding;
  changed();
}

void LoadingBar::setPercent(float percent) {
  percent = std::clamp(percent, 0.0F, 100.0F);
  if (percent_ == percent) return;
  percent_ = percent;
  changed();
}

void LoadingBar::draw(Renderer& renderer) {
  Panel::draw(renderer);
  // The padding is taken off both ends before the share: 220 wide with padding 10 leaves 200, of
  // which 25 percent are 50.
  const Size fill{(getContentWidth() - 2 * padding_) * percent_ / 100, getContentHeight() - 2 * padding_};
  // Also covers a bar too narrow for its padding.
  if (fill.width <= 0) return;
  drawStretched(renderer, drawTransform() * Affine{1, 0, 0, 1, padding_, padding_}, fill, fill_, fillInsets_,
                drawColor(), drawOpacity());
}

}  // namespace engine
