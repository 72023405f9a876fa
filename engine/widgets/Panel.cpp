#include "engine/widgets/Panel.h"

#include "engine/draw/Renderer.h"

namespace engine {

Panel::Panel() { setAnchorPoint({0, 0}); }

void Panel::setBackground(Color color, int opacity) {
  ground_ = {color, static_cast<float>(opacity) / 255};
  changed();
}

void Panel::setBackground(Picture picture, const Insets& insets) {
  picture_ = std::move(picture);
  insets_ = insets;
  changed();
}

void Panel::removeBackground() {
  ground_.reset();
  picture_ = {};
  changed();
}

void Panel::setClipping(bool clips) {
  clips_ = clips;
  changed();
}

void Panel::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor, float parentOpacity) {
  if (clips_) {
    const Affine transform = parentTransform * getTransform();
    renderer.pushScissor(transform.bounds({0, 0, getContentWidth(), getContentHeight()}));
  }
  Widget::visit(renderer, parentTransform, parentColor, parentOpacity);
  if (clips_) renderer.popScissor();
}

void Panel::draw(Renderer& renderer) {
  if (ground_) {
    renderer.quad(drawTransform(), {0, 0, getContentWidth(), getContentHeight()}, nullptr, {},
                  ground_->color * drawColor(), ground_->opacity * drawOpacity());
  }
  drawStretched(renderer, drawTransform(), getContentSize(), picture_, insets_, drawColor(), drawOpacity());
}

}  // namespace engine
