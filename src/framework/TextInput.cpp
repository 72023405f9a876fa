/*
 * Moves the running scene up while a text field is being edited, so that the keyboard doesn't
 * cover the field. The field's attach event starts a timer and lays a listening node over the
 * scene; the detach event stops both and slides the scene back. In between, follow first raises
 * the scene as the keyboard grows and later watches for its closing. The edit function set from
 * outside is called after the part's own work.
 */
#include "framework/TextInput.h"

#include <algorithm>
#include <limits>

#include "engine/Engine.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/Display.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/common_util/Text.h"

using engine::TextField;

TextInput& TextInput::of(TextField& field) {
  auto* input = field.getPart<TextInput>();
  return input ? *input : field.attach<TextInput>();
}

TextInput::TextInput(engine::Node& field) : field_(dynamic_cast<TextField&>(field)) {
  field_.setEditFunction({this, [this](TextField&, TextField::Event event) { onEdit(event); }});
}

void TextInput::onEdit(TextField::Event event) {
  if (event == TextField::Event::Attached) attach();
  if (event == TextField::Event::Detached) detach();
  edited_(field_, event);
}

void TextInput::attach() {
  const auto scene = engine::director().getRunningScene();
  if (!scene) return;
  scene_ = scene.get();
  // Both start anew for each round of typing; an old height would keep riseAbove from moving the
  // scene.
  keyboard_ = 0;
  typedFor_ = 0;
  follow_.stop();
  follow_ = engine::scheduler().every(0, {this, [this](double dt) { follow(dt); }});

  const auto mask = std::make_shared<engine::Node>();
  const auto endTyping = [this](const engine::Touch& touch) {
    if (!field_.contains(touch.position)) field_.detachWithIME();
    // Neither claimed nor swallowed, so the tap that ends the typing also reaches what lies under
    // the mask.
    return false;
  };
  mask->setTouchListener({.began = {this, endTyping}, .swallows = false});
  scene->addChild(mask, std::numeric_limits<int>::max());
  mask_ = mask.get();
}

void TextInput::detach() {
  follow_.stop();
  if (mask_) mask_->removeSelf();
  mask_ = nullptr;
  // A slide may have been started without having moved the scene yet, so a position of 0 alone
  // doesn't mean that it rests.
  if (scene_ && (slide_ || scene_->getPositionY() != 0)) slide(0, 0.2);
}

void TextInput::follow(double dt) {
  constexpr double kOpening = 0.8;  // seconds in which a keyboard may still grow
  constexpr int kClosed = 200;      // pixels below which there is none
  const bool isOpening = typedFor_ <= kOpening;
  typedFor_ += dt;
  if (isOpening) {
    // Only a keyboard that was seen open can count as closed. Where no height was ever reported,
    // keyboard_ stays 0 and the typing goes on.
    riseAbove(static_cast<float>(platform_util::getInputHeight()));
  } else if (keyboard_ > 0 && platform_util::getInputHeightCur() < kClosed) {
    field_.detachWithIME();
  }
}

void TextInput::riseAbove(float keyboard) {
  constexpr float kSpeed = 3600;  // units a second
  // Only a greater height moves the scene, so repeated calls with the same one don't restart the
  // slide.
  if (!scene_ || keyboard <= keyboard_) return;
  keyboard_ = keyboard;
  constexpr float kFromTop = 20;
  // The height comes in pixels and is divided into scene units. With 600 pixels, a scale of 2 and
  // a field 40 high, 320 are needed; a field at 100 lacks 220.
  const float needed = keyboard / display().fitScale + field_.getContentHeight() / 2;
  const float missing = needed - field_.getWorldPosition().y;
  // Of a field that is too high for the room above the keyboard, the beginning shows.
  const float top = field_.convertToWorld({0, field_.getContentHeight()}).y;
  const float way = std::min(missing, display().size.height - kFromTop - top);
  // The field's world position already contains the scene's present shift, so the missing way is
  // added to that shift, even in the middle of a slide.
  if (way > 0) slide(scene_->getPositionY() + way, way / kSpeed);
}

void TextInput::slide(float y, double seconds) {
  // The slide before must end first, or two moves would pull the scene to different heights.
  if (slide_) slide_->stop();
  slide_ = engine::action::moveTo(seconds, {0, y});
  scene_->runAction(slide_);
}

void adjustTf(TextField& field, engine::Size size) {
  constexpr float kMargin = 10;
  // A text 230 wide needs 240 with the margin, so a given width of 200 gives way to it.
  const float needed = common_util::getStringPXSize(field.getString(), 26).width + kMargin;
  field.setContentWidth(std::max(size.width, needed));
}
