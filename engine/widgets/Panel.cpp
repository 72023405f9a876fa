/*
 * Draws a ground, first the plain colour and over it the picture, and can cut off what reaches
 * beyond its edges. The cut is a scissor held for the whole of `Widget::visit`, and
 * `letsTouchesIn` refuses touches outside the panel to match.
 */
#include "engine/widgets/Panel.h"

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"
#include "engine/widgets/Attributes.h"

namespace engine {

Panel::Panel() { setAnchorPoint({0, 0}); }

void Panel::setUp(Attributes& a) {
  Widget::setUp(a);
  // Counts only together with "ground"; the picture doesn't use it.
  const int opacity = a.whole("groundOpacity", 255);
  if (a.has("ground")) setBackground(a.color("ground", {}), opacity);
  const Insets insets = a.insets("cut", "room");
  if (a.has("src")) setBackgroundPicture(a.picture("src"), insets);
  setClipping(a.flag("clip", clips_));
}

void Panel::setBackground(Color color, int opacity) {
  // From 0 to 255 into a share: 51 becomes 0.2.
  ground_ = {color, static_cast<float>(opacity) / 255};
  changed();
}

void Panel::setBackgroundPicture(const std::string& path, const Insets& insets) {
  picture_ = pictures().load(path);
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

bool Panel::letsTouchesIn(Vec2 world) const {
  return Widget::letsTouchesIn(world) && (!clips_ || contains(world));
}

void Panel::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor, float parentOpacity) {
  if (clips_) {
    const Affine transform = parentTransform * getTransform();
    // The scissor takes the bounds of the panel, which for a turned one cover more than the panel
    // itself.
    renderer.pushScissor(transform.bounds({0, 0, getContentWidth(), getContentHeight()}));
  }
  Widget::visit(renderer, parentTransform, parentColor, parentOpacity);
  // Relies on `clips_` being the same as before the visit, or pushes and pops no longer pair up.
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
