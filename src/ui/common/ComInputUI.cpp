/*
 * Lets the player write a comment and mix in emojis, which stand in the text as codes such as
 * [005]. The constructor binds the layout and fills the emoji panel, which a button shows and
 * hides. A tap on an emoji goes to add, which appends its code, and send hands the finished text
 * to bossCom and closes the window.
 */
#include "ui/common/ComInputUI.h"

#include <regex>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/core/Utf8.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "types/ContentType.h"
#include "ui/boss/BossCom.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"

static const ScreenEntry screenEntry("ui.common.ComInputUI", "ComInputUI",
                                     [] { std::make_shared<ComInputUI>()->addToScene(); });

namespace {

/// An emoji's code is one character.
std::size_t countCharacters(const std::string& text) {
  // Exactly three digits in brackets make a code, so "hi[005]" counts 3 characters instead of 7.
  // Static, so the pattern is built only once.
  static const std::regex emoji("\\[\\d{3}\\]");
  return engine::utf8len(std::regex_replace(text, emoji, "."));
}

}  // namespace

ComInputUI::ComInputUI() : UIer("ComInputUI") {
  loadFullCsb("ui/common/comInputUI.csb");
  bindWidgetList(*_root, {
                             {"panMain/panHead/btnClose", {this, [this] { onClose(); }}},
                             {"panMain/panEmoji", panEmoji_},
                             {"panMain/panInput/tf", tf_},
                             {"panMain/panInput/btnEmoji",
                              {this, [this] { panEmoji_->setVisible(!panEmoji_->isVisible()); }}},
                             {"panMain/panInput/btnSend", {this, [this] { send(); }}},
                         });
  TextInput::of(*tf_);
  setViewType(ViewType::modal);
  fillEmojis();
}

void ComInputUI::fillEmojis() {
  constexpr int kEmojis = 20;
  constexpr float kCell = G_EMOJI_WIDTH + 20;
  constexpr float kRow = 60;
  const engine::Size size = panEmoji_->getContentSize();
  // At least one column, or a panel narrower than a cell would make the divisions below divide by
  // zero.
  const int columns = std::max(1, static_cast<int>(size.width / kCell));
  const float left = (size.width - static_cast<float>(columns) * kCell) / 2 + 8;
  for (int i = 0; i < kEmojis; ++i) {
    const std::string file = engine::formatText("uieffect/emoji/%03d/skeleton", i + 1);
    const auto emoji = std::make_shared<Actor>(file, Actor::Params{.ani = "animation"});
    const auto cell = std::make_shared<engine::Panel>();
    cell->setContentSize({G_EMOJI_WIDTH, G_EMOJI_WIDTH});
    // Cells fill row by row from the top, and y grows upwards. With 5 columns, i = 7 lands in
    // column 2 of the second row.
    cell->setPosition({left + static_cast<float>(i % columns) * kCell,
                       size.height - kRow * static_cast<float>(i / columns + 1) - 15});
    emoji->setPosition({G_EMOJI_WIDTH / 2, G_EMOJI_WIDTH / 2});
    cell->addChild(emoji);
    panEmoji_->addChild(cell, 999);
    // Files and codes count from 1, so the cell with i = 0 shows and adds emoji 001.
    bindClickFunc(*cell, {this, [this, i] { add(i + 1); }});
  }
}

void ComInputUI::add(int emoji) {
  constexpr std::size_t kMost = 40;
  // At 40 characters the tap is ignored and the panel stays open. With 39 one more emoji fits,
  // whatever the length of its code. Only emojis added here are held to this limit.
  if (countCharacters(tf_->getString()) >= kMost) return;
  tf_->setString(tf_->getString() + engine::formatText("[%03d]", emoji));
  panEmoji_->setVisible(false);
}

void ComInputUI::send() {
  const std::string text = tf_->getString();
  // An empty text gives a hint and leaves the window open. Text made of spaces alone is sent.
  if (text.empty()) {
    Game->tipMsg(stringCfgCom.content("input_empty"));
    return;
  }
  Game->bossCom->reqToSendBossComment(text);
  tf_->setString("");
  onClose();
}
