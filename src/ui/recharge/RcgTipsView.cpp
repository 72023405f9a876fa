/*
 * Tells the player why a top-up is needed and leads on to the top-up screen. The caller may pass
 * either of two texts, and the one button closes this screen and opens the other through
 * RechargeCom.
 */
#include <string>

#include "GameClass.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"

namespace {

/// What the player lacks, and the way to the top-up.
class RcgTipsView : public UIer {
 public:
  RcgTipsView(const std::string& text, const std::string& hint) : UIer("RcgTipsView", Game->rcgCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/recharge/goldTips.csb");
    bindWidgetList(*root_, {{"panel/btnConfirm", {this, [this] { topUp(); }}}});
    // An empty text leaves in place what the layout has there, so showRcgTips can be called
    // without arguments.
    if (!text.empty()) write(*root_, {{"panel/txt1", text}});
    if (!hint.empty()) write(*root_, {{"panel/txt2", hint}});
  }

 private:
  void topUp() {
    // Closed first, so that the tips don't stay behind the screen that opens.
    destroy();
    Game->rcgCom->openRcgView();
  }
};

}  // namespace

static const ScreenEntry rcgTipsViewEntry("ui.recharge.RcgTipsView", "RcgTipsView",
                                          [] { Game->rcgCom->showRcgTips(); });

void RechargeCom::showRcgTips(const std::string& content, const std::string& desc) {
  std::make_shared<RcgTipsView>(content, desc)->addToScene();
}
