#include "engine/widgets/TextField.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/core/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Screen.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Attributes.h"
#include "engine/widgets/Text.h"

namespace engine {
namespace {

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
  addChild(label_);
  addChild(placeHolder_);
  addChild(cursor_);
  label_->setAnchorPoint({0, 1});
  placeHolder_->setAnchorPoint({0, 1});
  cursor_->setAnchorPoint({0, 0.5F});
  cursor_->setVisible(false);
  events().listen(EngineEvent::kTextTyped, {this, [this](const Value& typed) {
                                              if (attached_) insert(typed.toText());
                                            }});
  events().listen(EngineEvent::kKeyPressed, {this, [this](const Value& key) {
                                               if (!attached_) return;
                                               if (key == Value("Backspace")) deleteBackward();
                                               if (key == Value("Return")) onReturn();
                                             }});
}

void TextField::setUp(Attributes& a) {
  Panel::setUp(a);
  padding_ = a.number("padding", padding_);
  wraps_ = a.flag("wrap", wraps_);
  setUpLabel(*label_, a);
  placeHolder_->setStyle(label_->getStyle());
  placeHolder_->setTextColor(a.color("hintColor", label_->getTextColor()));
  placeHolder_->setString(a.caption("hint", "hintKey"));
  password_ = a.flag("password", password_);
  maxLength_ = a.whole("maxLength", maxLength_);
  setString(a.caption("text", "key"));
}

void TextField::setString(const std::string& text) {
  text_ = text;
  refresh();
}

void TextField::setPlaceHolderColor(Color color) { placeHolder_->setTextColor(color); }

void TextField::setTextColor(Color color) {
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
  screen().startTextInput(getWorldTransform().bounds({0, 0, getContentWidth(), getContentHeight()}));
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
  auto length = static_cast<int>(utf8len(text_));
  for (const std::string_view character : Characters(typed)) {
    if (maxLength_ > 0 && length++ >= maxLength_) break;
    text_ += character;
  }
  refresh();
  edited_(*this, Event::Inserted);
}

void TextField::onReturn() {
  if (wraps_) {
    insert("\n");
  } else {
    detachWithIME();
  }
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
  const TextStyle& style = label_->getStyle();
  const float room = getContentWidth() - 2 * padding_;
  TextLayout layout;
  layout.set(shown, fonts().get(style.font, style.bold), style, wraps_ ? room : 0);
  const float line = TextLayout::getLineHeight(style);
  const float height = std::max(layout.getSize().height, line);
  const bool isAtStart =
      layout.getLines().empty() || layout.getLines().back().begin == layout.getLetters().size();
  const float typedTo = isAtStart ? 0 : layout.getLetters().back().right;

  // A text that is too long shows its end, where the typing goes on.
  const float left = padding_ + (wraps_ ? 0 : std::min(0.0F, room - typedTo));
  const float top =
      wraps_ ? std::max(getContentHeight() - padding_, padding_ + height) : (getContentHeight() + height) / 2;
  label_->setTextArea({wraps_ ? room : 0, 0});
  label_->setString(shown);
  label_->setPosition({left, top});
  placeHolder_->setPosition({padding_, top});
  placeHolder_->setVisible(text_.empty());
  cursor_->setBackground(label_->getTextColor());
  cursor_->setContentSize({kCursorWidth, style.size * 1.2F});
  cursor_->setPosition({left + typedTo, top - height + line / 2});
}

}  // namespace engine
