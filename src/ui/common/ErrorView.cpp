/*
 * Shows the text of an error in a screen of its own at the `TipsHeight` order. While one is open,
 * further errors are dropped and not kept for later. The screen entry opens it with a sample text.
 */
#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// An uncaught error with its trace, for developers.
class ErrorView : public UIer {
 public:
  explicit ErrorView(const std::string& text) : UIer("ErrorView") {
    write(loadFullCsb("ui/common/errorView.csb"), {{"txt", text}});
  }
};

}  // namespace

static const ScreenEntry errorViewEntry("ui.common.ErrorView", "ErrorView",
                                        [] { Game->tinyCom->openErrorView("an error\nwhere it happened"); });

void GameCom::openErrorView(const std::string& text) {
  if (Game->uiManager->isOpen("ErrorView")) return;  // the first one tells most
  std::make_shared<ErrorView>(text)->addToScene(UIZorder::TipsHeight);
}
