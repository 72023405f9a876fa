#include "GameClass.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// The developer console.
class GmInputUI : public UIer {
 public:
  GmInputUI() : UIer("GmInputUI") {}
};

}  // namespace

static const ScreenEntry screenEntry("ui.gm.GmInputUI", "GmInputUI", [] { Game->openGMView(); });

void GameClass::openGMView() {
  if (!uiManager->isOpen("GmInputUI")) std::make_shared<GmInputUI>()->addToScene(UIZorder::TipsHeight);
}
