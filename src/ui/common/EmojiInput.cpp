/*
 * Joins a text field, an emoji panel and a send button into one line for writing. The button and
 * the return key both lead to `send`, which hands the text on but leaves it in the field until the
 * owner calls `clear`. Emojis are refused from `kMost` letters on; typing is limited too once
 * `limitTyping` has been called.
 */
#include "ui/common/EmojiInput.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/core/Utf8.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "ui/common/Clicks.h"
#include "ui/common/EmojiPanel.h"
#include "util/RichMessage.h"

using engine::get;
using engine::Widget;

namespace {

constexpr double kMost = 40;  // letters; an emoji counts as one

}  // namespace

EmojiInput::EmojiInput(engine::Node& panel, std::string emptyTip, Send send)
    : field_(get<engine::TextField>(panel, "panInput/tf")),
      emojis_(get<Widget>(panel, "panEmoji")),
      emptyTip_(std::move(emptyTip)),
      send_(std::move(send)) {
  TextInput::of(field_);
  const auto toggle = [this] { emojis_.setVisible(!emojis_.isVisible()); };
  bindClickFunc(get<Widget>(panel, "panInput/btnEmoji"), {this, toggle});
  Widget& button = get<Widget>(panel, "panInput/btnSend");
  // The constructor's parameter `send` hides the method of that name, hence `this->`.
  bindClickFunc(button, {this, [this] { this->send(); }});
  field_.setReturnFunction({this, [this, &button] { onReturn(button); }});
  emojis_.setVisible(false);
  fillEmojis(emojis_, {this, [this](const std::string& emoji) { add(emoji); }});
}

void EmojiInput::limitTyping() {
  const auto limit = [this](engine::TextField& field, engine::TextField::Event event) {
    if (event == engine::TextField::Event::Attached) emojis_.setVisible(false);
    const std::string& text = field.getString();
    // The field counts the letters of an emoji's code, the limit counts the emoji as one. With 39
    // letters and "[012]" the limit of 40 is reached, and the field is held at its present 44.
    field.setMaxLength(getContentCharNum(text) >= kMost ? static_cast<int>(engine::utf8len(text)) : 0);
  };
  TextInput::of(field_).onEvent({this, limit});
}

void EmojiInput::rest() {
  field_.detachWithIME();
  emojis_.setVisible(false);
}

void EmojiInput::add(const std::string& emoji) {
  if (getContentCharNum(field_.getString()) >= kMost) return;
  field_.setString(field_.getString() + emoji);
  emojis_.setVisible(false);
}

void EmojiInput::send() {
  const std::string text = field_.getString();
  if (text.empty() && !emptyTip_.empty()) return Game->tipMsg(stringCfgCom.content(emptyTip_));
  send_(text);
}

void EmojiInput::onReturn(Widget& button) {
  if (field_.getString().empty()) return field_.detachWithIME();
  TapRequest::click(button, {this, [this] { send(); }});
}

void EmojiInput::clear(const std::string& text) {
  const std::string written = field_.getString();
  // What was sent is cut from the front: "hi" sent and "hi there" in the field leaves " there". If
  // the field no longer begins with it, nothing is removed.
  if (written.starts_with(text)) field_.setString(written.substr(text.size()));
}
