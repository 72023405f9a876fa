#include "ui/common/EmojiInput.h"

#include <algorithm>
#include <memory>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "types/ContentType.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "util/RichMessage.h"

using engine::get;
using engine::Widget;

EmojiInput::EmojiInput(engine::Node& panel, std::string emptyTip, Send send)
    : field_(get<engine::TextField>(panel, "panInput/tf")),
      emojis_(get<Widget>(panel, "panEmoji")),
      emptyTip_(std::move(emptyTip)),
      send_(std::move(send)) {
  TextInput::of(field_);
  const auto toggle = [this] { emojis_.setVisible(!emojis_.isVisible()); };
  bindClickFunc(get<Widget>(panel, "panInput/btnEmoji"), {this, toggle});
  bindClickFunc(get<Widget>(panel, "panInput/btnSend"), {this, [this] { this->send(); }});
  emojis_.setVisible(false);
  fillEmojis();
}

void EmojiInput::fillEmojis() {
  constexpr int kEmojis = 20;
  constexpr float kCell = G_EMOJI_WIDTH + 20;
  constexpr float kRow = 60;
  const engine::Size size = emojis_.getContentSize();
  const int columns = std::max(1, static_cast<int>(size.width / kCell));
  const float left = (size.width - static_cast<float>(columns) * kCell) / 2 + 8;
  for (int i = 0; i < kEmojis; ++i) {
    const std::string file = engine::formatText("uieffect/emoji/%03d/skeleton", i + 1);
    const auto emoji = std::make_shared<Actor>(file, Actor::Params{.ani = "animation"});
    const auto cell = std::make_shared<engine::Panel>();
    cell->setContentSize({G_EMOJI_WIDTH, G_EMOJI_WIDTH});
    cell->setPosition({left + static_cast<float>(i % columns) * kCell,
                       size.height - kRow * static_cast<float>(i / columns + 1) - 15});
    emoji->setPosition({G_EMOJI_WIDTH / 2, G_EMOJI_WIDTH / 2});
    cell->addChild(emoji);
    emojis_.addChild(cell, 999);
    bindClickFunc(*cell, {this, [this, i] { add(i + 1); }});
  }
}

void EmojiInput::add(int emoji) {
  constexpr double kMost = 40;
  if (getContentCharNum(field_.getString()) >= kMost) return;
  field_.setString(field_.getString() + engine::formatText("[%03d]", emoji));
  emojis_.setVisible(false);
}

void EmojiInput::send() {
  const std::string text = field_.getString();
  if (text.empty()) return Game->tipMsg(stringCfgCom.content(emptyTip_));
  field_.setString("");
  send_(text);
}

void EmojiInput::giveBack(const std::string& text) {
  if (field_.getString().empty()) field_.setString(text);
}
