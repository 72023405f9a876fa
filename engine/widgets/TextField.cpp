/*
 * Edits a UTF-8 string at a caret and shows it in a label with a blinking cursor. Each field
 * listens for typed text and keys, but acts on them only while attached, and attaching one
 * detaches the one before. An edit changes text_, passes through moveCaret() to refresh(), which
 * lays out and places everything again, and then reports to the edit function. Places are byte
 * offsets between whole characters; measureTo() turns them into distances from the label's upper
 * left corner.
 */
#include "engine/widgets/TextField.h"

#include <algorithm>
#include <cmath>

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
  // Both labels hang from their upper left corner, so refresh() can place them by the top of the
  // text; the cursor is placed by the middle of its line.
  label_->setAnchorPoint({0, 1});
  placeHolder_->setAnchorPoint({0, 1});
  cursor_->setAnchorPoint({0, 0.5F});
  cursor_->setVisible(false);
  events().listen(EngineEvent::kTextTyped, {this, [this](const Value& typed) {
                                              if (attached_) insert(typed.toText());
                                            }});
  events().listen(EngineEvent::kKeyPressed, {this, [this](const Value& key) {
                                               if (attached_) onKey(key.toText());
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
  // Comes last, because it lays the text out with the padding, style and password setting read
  // above.
  setString(a.caption("text", "key"));
}

void TextField::setString(const std::string& text) {
  text_ = text;
  // The caret goes to the end. maxLength_ limits what is typed, not a text set here, and the edit
  // function isn't called.
  moveCaret(text_.size());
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
  // The other field stops the text input before this one starts it. If last is this same field,
  // the call returns at once, since attached_ is still false.
  if (TextField* other = last.get()) other->detachWithIME();
  last = this;
  attached_ = true;
  placeInput();
  cursor_->runAction(action::repeatForever(
      action::sequence({action::show(), action::delay(0.5), action::hide(), action::delay(0.5)})));
  edited_(*this, Event::Attached);
}

void TextField::detachWithIME() {
  if (!attached_) return;
  // Cleared before the edit function runs, so a call back into this method does nothing.
  attached_ = false;
  screen().stopTextInput();
  cursor_->stopAllActions();
  cursor_->setVisible(false);
  edited_(*this, Event::Detached);
}

void TextField::onTouch(TouchPhase phase, const Touch&) {
  // Widget::follow() turns an end outside the field into Canceled, so only a finger lifted on the
  // field starts the typing.
  if (phase == TouchPhase::Ended) attachWithIME();
}

void TextField::onKey(const std::string& key) {
  if (key == "Backspace") deleteBackward();
  if (key == "Return" || key == "Keypad Enter") onReturn();
  if (key == "Left") moveCaret(getPlaceBefore());
  if (key == "Right") moveCaret(getPlaceAfter());
  if (wraps_ && key == "Up") changeLine(-1);
  if (wraps_ && key == "Down") changeLine(1);
}

void TextField::insert(const std::string& typed) {
  auto length = static_cast<int>(utf8len(text_));
  std::string taken;
  for (const std::string_view character : Characters(typed)) {
    const bool isControl = static_cast<unsigned char>(character.front()) < ' ';  // as in copied texts
    // Skipped characters don't count towards the limit. A line break is kept only where the field
    // wraps.
    if (isControl && (character != "\n" || !wraps_)) continue;
    // Counts characters, not bytes: with a limit of 5 and 3 present, typing "abc" adds "ab".
    if (maxLength_ > 0 && length++ >= maxLength_) break;
    taken += character;
  }
  text_.insert(caret_, taken);
  moveCaret(caret_ + taken.size());
  edited_(*this, Event::Inserted);
}

void TextField::onReturn() {
  if (wraps_) {
    // Through insert(), so that a new line counts towards maxLength_ too.
    insert("\n");
  } else if (returned_) {
    returned_();
  } else {
    detachWithIME();
  }
}

void TextField::deleteBackward() {
  if (caret_ == 0) return;
  // One character can be several bytes, and all of them have to go together.
  const std::size_t before = getPlaceBefore();
  text_.erase(before, caret_ - before);
  moveCaret(before);
  edited_(*this, Event::Deleted);
}

// --- where the typing goes on ---

void TextField::moveCaret(std::size_t place) {
  caret_ = place;
  refresh();
}

std::size_t TextField::getPlaceBefore() const {
  // Walks from the start and keeps the size of the last character before the caret. In "aé" with
  // the caret at 3 that is 2, so the place before is 1. At the start it stays 0.
  std::size_t last = 0;
  for (const std::string_view character : Characters(std::string_view(text_).substr(0, caret_))) {
    last = character.size();
  }
  return caret_ - last;
}

std::size_t TextField::getPlaceAfter() const {
  const Characters rest(std::string_view(text_).substr(caret_));
  return rest.begin() == rest.end() ? caret_ : caret_ + (*rest.begin()).size();
}

void TextField::changeLine(int step) {
  const float line = TextLayout::getLineHeight(label_->getStyle());
  // Measured heights grow downwards, so a step of 1 is the line below.
  const Vec2 wanted = measureTo(caret_) + Vec2{0, static_cast<float>(step) * line};
  std::size_t nearest = caret_;
  float distance = getContentWidth();
  std::size_t place = 0;
  const auto look = [&] {
    const Vec2 end = measureTo(place);
    // A place must lie within half a line of the wanted height and be nearer sideways than the
    // best so far. Above the first line or below the last none fits, and the caret stays.
    if (std::abs(end.y - wanted.y) > line / 2 || std::abs(end.x - wanted.x) >= distance) return;
    distance = std::abs(end.x - wanted.x);
    nearest = place;
  };
  // The loop looks only behind each character, so the very start needs its own look.
  look();
  for (const std::string_view character : Characters(text_)) {
    place += character.size();
    look();
  }
  moveCaret(nearest);
}

// --- what shows ---

std::string TextField::shownTo(std::size_t place) const {
  if (!password_) return text_.substr(0, place);
  std::string dots;
  for (std::size_t i = utf8len(std::string_view(text_).substr(0, place)); i > 0; --i) dots += kDot;
  return dots;
}

/// A word that wraps takes the caret along, so the rest of its line is laid out as well.
Vec2 TextField::measureTo(std::size_t place) const {
  const TextStyle& style = label_->getStyle();
  const Font& font = fonts().get(style.font, style.bold);
  const std::string before = shownTo(place);
  // The text from the place to the next line break. It is cut by the shown length, since a dot
  // takes other bytes than the letter it hides.
  const std::string after = shownTo(std::min(text_.find('\n', place), text_.size())).substr(before.size());
  // Split in two so that the end of the first part marks the place in the finished layout.
  const TextLayout::Part parts[] = {{before, font, style}, {after, font, style}};
  TextLayout layout;
  layout.set(parts, wraps_ ? getContentWidth() - 2 * padding_ : 0);
  if (layout.getLines().empty()) return {0, TextLayout::getLineHeight(style)};
  const std::size_t letter = layout.getPartEnds().front();  // that comes next
  const auto* line = &layout.getLines().back();
  while (line->begin > letter) --line;
  // At the start of a line there is no letter to the left on it, so the distance is 0; elsewhere
  // it is the right edge of the letter before.
  return {letter == line->begin ? 0 : layout.getLetters()[letter - 1].right, line->top + line->height};
}

void TextField::refresh() {
  const TextStyle& style = label_->getStyle();
  const float room = getContentWidth() - 2 * padding_;
  const float line = TextLayout::getLineHeight(style);
  const std::string shown = shownTo(text_.size());
  const float height = measureTo(text_.size()).y;
  const Vec2 caret = measureTo(caret_);

  // A text that is too long shows the part where the typing goes on.
  const float left = padding_ + (wraps_ ? 0 : std::min(0.0F, room - caret.x));
  // Wrapped text hangs from the upper padding until the caret's line would sink below the lower
  // one. With height 100, padding 10 and the caret 120 down, top is 130 and that line ends at 10.
  // A single line is centred.
  const float top = wraps_ ? std::max(getContentHeight() - padding_, padding_ + caret.y)
                           : (getContentHeight() + height) / 2;
  label_->setTextArea({wraps_ ? room : 0, 0});
  label_->setString(shown);
  label_->setPosition({left, top});
  placeHolder_->setPosition({padding_, top});
  placeHolder_->setVisible(text_.empty());
  cursor_->setBackground(label_->getTextColor());
  cursor_->setContentSize({kCursorWidth, style.size * 1.2F});
  // caret.y reaches the lower end of the line, so half a line up is its middle.
  cursor_->setPosition({left + caret.x, top - caret.y + line / 2});
  if (attached_) placeInput();
}

/// An input method shows its words where the typing goes on.
void TextField::placeInput() {
  const Size size = cursor_->getContentSize();
  screen().startTextInput(cursor_->getWorldTransform().bounds({0, 0, size.width, size.height}));
}

}  // namespace engine
