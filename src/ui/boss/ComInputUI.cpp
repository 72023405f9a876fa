/*
 * Registers and opens a modal line for typing text and emojis. The send callback passes the text
 * to the boss controller and then closes the screen.
 */
#include "GameClass.h"
#include "ui/boss/BossCom.h"
#include "ui/common/EmojiInput.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

namespace {

/// A line for a comment on the world boss, with emojis.
class ComInputUI : public UIer {
 public:
  ComInputUI() : UIer("ComInputUI") {
    loadFullCsb("ui/common/comInputUI.csb");
    bindWidgetList(*root_, {{"panMain/panHead/btnClose", {this, [this] { onClose(); }}}});
    setViewType(ViewType::modal);
    // Closes right after the call, without waiting for an answer, so the typed text is not kept
    // here for another try.
    const auto send = [this](const std::string& text) {
      Game->bossCom->reqToSendBossComment(text);
      onClose();
    };
    engine::get<engine::Widget>(*root_, "panMain")
        .attach<EmojiInput>("input_empty", EmojiInput::Send{this, send});
  }
};

}  // namespace

static const ScreenEntry comInputUIEntry("ui.boss.ComInputUI", "ComInputUI",
                                         [] { common_util::openComInputUI(); });

void common_util::openComInputUI() { std::make_shared<ComInputUI>()->addToScene(); }
