#include "engine/widgets/TextField.h"

#include <algorithm>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Screen.h"

namespace engine {
namespace {

constexpr float kPadding = 16;
constexpr float kCursorWidth = 2;
constexpr const char* kDot = "•";

}  // namespace

TextField::TextField()
    : label_(std::make_shared<Label>()),
      placeHolder_(std::make_shared<Label>()),
      cursor_(std::make_shared<Panel>()) {
  setAnchorPoint({0.5F, 0.5F});
  setClipping(true);
  setTouchEnabled(true);
  for (const auto& label : {label_, placeHolder_}) {
    label->setAnchorPoint({0, 0.5F});
    addChild(label);
  }
  cursor_->setAnchorPoint({0, 0.5F});
  cursor_->setBackground({43, 35, 32});
  cursor_->setVisible(false);
  addChild(cursor_);
  events().listen(EngineEvent::kTextTyped, {this, [this](const Value& typed) {
                                              if (attached_) insert(typed.toText());
                                            }});
  events().listen(EngineEvent::kKeyPressed, {this, [this](const Value& key) {
                                               if (!attached_) return;
                                               if (key == Value("Backspace")) deleteBackward();
                                               if (key == Value("Return")) detachWithIME();
                                             }});
}

void TextField::setString(const std::string& text) {
  text_ = text;
  refresh();
}

void TextField::setPlaceHolder(const std::string& text) { placeHolder_->setString(text); }

void TextField::setPlaceHolderColor(Color color) { placeHolder_->setTextColor(color); }

void TextField::setTextStyle(const TextStyle& style, Color color) {
  label_->setStyle(style);
  placeHolder_->setStyle(style);
  label_->setTextColor(color);
  refresh();
}

void TextField::setPasswordEnabled(bool enabled) {
  password_ = enabled;
  refresh();
}

void TextField::attachWithIME() {
  if (attached_) return;
  static Weak<TextField> last;
  if (TextField* other = last.get()) other->detachWithIME();
  last = this;
  attached_ = true;
  screen().startTextInput();
  cursor_->runAction(action::repeatForever(
      action::sequence({action::show(), action::delay(0.5), action::hide(), action::delay(0.5)})));
  edited_(*this, Event::Attached);
}

void TextField::detachWithIME() {
  if (!attached_) return;
  attached_ = false;
  screen().stopTextInput();
  cursor_->stopAllActions();
  cursor_->setVisible(false);
  edited_(*this, Event::Detached);
}

void TextField::onTouch(TouchPhase phase, const Touch&) {
  if (phase == TouchPhase::Ended) attachWithIME();
}

void TextField::insert(const std::string& typed) {
  std::size_t length = utf8len(text_);
  for (const std::string_view character : Characters(typed)) {
    if (maxLength_ != 0 && length >= maxLength_) break;
    text_ += character;
    ++length;
  }
  refresh();
  edited_(*this, Event::Inserted);
}

void TextField::deleteBackward() {
  if (text_.empty()) return;
  std::size_t last = 0;
  for (const std::string_view character : Characters(text_)) last = character.size();
  text_.resize(text_.size() - last);
  refresh();
  edited_(*this, Event::Deleted);
}

void TextField::refresh() {
  std::string shown = text_;
  if (password_) {
    shown.clear();
    for (std::size_t i = utf8len(text_); i > 0; --i) shown += kDot;
  }
  label_->setString(shown);
  placeHolder_->setVisible(text_.empty());
  // A text that is too long shows its end, where the typing goes on.
  const float room = getContentWidth() - 2 * kPadding;
  const float x = kPadding + std::min(0.0F, room - label_->getContentWidth());
  const float middle = getContentHeight() / 2;
  label_->setPosition({x, middle});
  placeHolder_->setPosition({kPadding, middle});
  cursor_->setContentSize({kCursorWidth, label_->getFontSize() * 1.2F});
  cursor_->setPosition({x + (text_.empty() ? 0 : label_->getContentWidth()), middle});
}

}  // namespace engine
