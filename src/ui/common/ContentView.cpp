/*
 * Shows a web page as a modal screen that stays hidden until it has had time to load. The screen
 * enters at z-order -1 with the page shrunk to nothing; half a second later one step raises the
 * screen to the UI layer and gives the page the size of its panel. LoginCom opens it, and finds
 * and closes it by the name "ContentView".
 */
#include "GameClass.h"
#include "data/ChannelInfo.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "engine/Engine.h"
#include "engine/system/WebView.h"
#include "engine/widgets/Panel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

namespace {

constexpr int kBelowTheLogin = -1;

/// The notice board, a web page. It lies below the login screen until the page had time to come.
class ContentView : public UIer {
 public:
  ContentView() : UIer("ContentView", Game->loginCom) {
    loadCsb("ui/common/content.csb");
    std::shared_ptr<engine::Panel> place;
    bindWidgetList(*root_, {
                               {"pan/btnClose", {this, [this] { destroy(); }}},
                               {"pan/panelContent", place},
                           });
    setViewType(ViewType::modal);
    // `webContent` wins over `normal`, and the last argument tells openUrl which of the two it
    // gets.
    const std::string& text = notice_url_tab.webContent;
    engine::WebView* const page =
        common_util::openUrl(*place, text.empty() ? notice_url_tab.normal : text, !text.empty());
    if (page) page->setContentSize({0, 0});
    // The page is held weakly, as it can be gone before the half second is over.
    const auto rise = [this, place, page = engine::Weak(page)] {
      setZOrder(UIZorder::UILayer);
      if (page) page->setContentSize(place->getContentSize());
    };
    doSthDelay({this, rise}, 0.5);
  }
};

}  // namespace

static const ScreenEntry contentViewEntry("ui.common.ContentView", "ContentView", [] {
  std::make_shared<ContentView>()->addToScene(kBelowTheLogin);
});

void LoginCom::openNoticeView() {
  // Set before the check below, so the login button's turn comes even when no board opens.
  engine::realTimeScheduler().after(0.1, {this, [this] { showBtnLogin(); }});
  if (Game->loginDB->isVerifying()) return;
  std::make_shared<ContentView>()->addToScene(kBelowTheLogin);
}

void LoginCom::closeNoticeView() { closeView("ContentView"); }

UIer* LoginCom::getNoticeView() const { return getView("ContentView"); }
