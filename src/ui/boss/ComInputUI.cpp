#include <memory>
#include <regex>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Utf8.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "ui/boss/BossCom.h"
#include "ui/common/EmojiPanel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

namespace {

/// An emoji's code is one character.
std::size_t countCharacters(const std::string& text) {
  static const std::regex emoji("\\[\\d{3}\\]");
  return engine::utf8len(std::regex_replace(text, emoji, "."));
}

/// A line for a comment on the world boss, with emojis.
class ComInputUI : public UIer {
 public:
  ComInputUI();

 private:
  void add(const std::string& emoji);
  void send();

  std::shared_ptr<engine::Widget> panEmoji_;
  std::shared_ptr<engine::TextField> tf_;
};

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
  fillEmojis(*panEmoji_, {this, [this](const std::string& emoji) { add(emoji); }});
}

void ComInputUI::add(const std::string& emoji) {
  constexpr std::size_t kMost = 40;
  if (countCharacters(tf_->getString()) >= kMost) return;
  tf_->setString(tf_->getString() + emoji);
  panEmoji_->setVisible(false);
}

void ComInputUI::send() {
  const std::string text = tf_->getString();
  if (text.empty()) {
    Game->tipMsg(stringCfgCom.content("input_empty"));
    return;
  }
  Game->bossCom->reqToSendBossComment(text);
  tf_->setString("");
  onClose();
}

}  // namespace

static const ScreenEntry screenEntry("ui.boss.ComInputUI", "ComInputUI",
                                     [] { common_util::openComInputUI(); });

void common_util::openComInputUI() { std::make_shared<ComInputUI>()->addToScene(); }
