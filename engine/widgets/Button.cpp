/*
 * Shows one of three faces under a centred title. Changes of size or look come in through
 * callbacks, which place the title anew and swap its colour; drawing picks the face from the state
 * at that moment.
 */
#include "engine/widgets/Button.h"

#include "engine/Engine.h"
#include "engine/widgets/Attributes.h"
#include "engine/widgets/Text.h"

namespace engine {

Button::Button() : title_(std::make_shared<Label>()) {
  title_->setAnchorPoint({0.5F, 0.5F});
  addChild(title_);
  setTouchEnabled(true);
}

void Button::setUp(Attributes& a) {
  Widget::setUp(a);
  // The insets come before the pictures because loadTextures hands them to takeSize.
  setInsets(a.insets("cut", "room"));
  loadTextures(a.picture("src"), a.picture("pressed"), a.picture("disabled"));
  setPressedZoom(a.number("pressedZoom", 0));
  setPressedDepth(a.number("pressedDepth", 0));
  setUpLabel(*title_, a);
  if (a.has("disabledTextColor")) setDisabledTitleColor(a.color("disabledTextColor", {}));
  setTitleString(a.caption("text", "key"));
}

void Button::loadTextures(const std::string& normal, const std::string& pressed,
                          const std::string& disabled) {
  normal_ = pictures().load(normal);
  pressed_ = pictures().load(pressed);
  disabled_ = pictures().load(disabled);
  takeSize(normal_, insets_);
  changed();
}

void Button::setInsets(const Insets& insets) {
  insets_ = insets;
  changed();
}

void Button::setTitleString(const std::string& title) {
  title_->setString(title);
  placeTitle();
}

void Button::setDisabledTitleColor(Color color) {
  otherTitleColor_ = color;
  if (!titleIsEnabled_) switchTitleColor();
}

// The label's colour and the stored one change places, so the same call serves for disabling and
// for enabling.
void Button::switchTitleColor() {
  if (!otherTitleColor_) return;
  const Color before = title_->getTextColor();
  title_->setTextColor(std::exchange(*otherTitleColor_, before));
}

void Button::onLookChanged() {
  // Swaps only when the enabled state has really changed; a swap on every call would put the
  // colours out of step.
  if (std::exchange(titleIsEnabled_, isEnabled()) != isEnabled()) switchTitleColor();
  placeTitle();
  changed();
}

void Button::placeTitle() {
  // With a width of 200, left and right insets of 20 and a room of 5, the title gets 200 - (40 -
  // 10) = 170.
  title_->fitInto(getContentWidth() - (insets_.left + insets_.right - 2 * insets_.room));
  const float depth = isPressed() ? pressedDepth_ : 0;
  title_->setPosition({getContentWidth() / 2, getContentHeight() / 2 - depth});
}

void Button::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
                   float parentOpacity) {
  Affine zoomed = parentTransform;
  if (isPressed() && pressedZoom_ != 0) {
    const float scale = 1 + pressedZoom_;
    const Vec2 middle = getTransform().apply({getContentWidth() / 2, getContentHeight() / 2});
    // Scales about the button's middle: at a scale of 1.1 a middle at 100 goes to 110 - 10 = 100.
    zoomed = zoomed * Affine{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)};
  }
  Widget::visit(renderer, zoomed, parentColor, parentOpacity);
}

void Button::draw(Renderer& renderer) {
  const Picture& special = isEnabled() ? pressed_ : disabled_;
  const bool showsSpecial = special && (isPressed() || !isEnabled());
  drawStretched(renderer, drawTransform(), getContentSize(), showsSpecial ? special : normal_, insets_,
                drawColor(), drawOpacity());
}

}  // namespace engine
