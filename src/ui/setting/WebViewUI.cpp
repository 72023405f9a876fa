/*
 * Shows one web page in a modal dialog. The constructor loads the layout and binds `page_`, which
 * `initWebView` then points at an address. `addToScene` lets the dialog in on phones alone; the
 * entry below calls the base version instead and so skips that check.
 */
#include "ui/setting/WebViewUI.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "util/PhoneCall.h"
#include "util/common_util/Links.h"

static const ScreenEntry webViewUIEntry("ui.setting.WebViewUI", "WebViewUI", [] {
  std::make_shared<WebViewUI>()->UIer::addToScene(UIZorder::Dialog);  // also where it would stay away
});

WebViewUI::WebViewUI() : UIer("WebViewUI") {
  loadCsb("ui/common/webView.csb");
  const engine::Callback close{this, [this] { destroy(); }};
  // Both the button and `panContent` close the dialog.
  bindWidgetList(*root_, {
                             {"panel/btnClose", close},
                             {"panel/panContent", close},
                             {"panel/panContent/page", page_},
                         });
  setViewType(ViewType::modal);
}

void WebViewUI::addToScene(int z) {
  if (isPhone()) {
    UIer::addToScene(z);
  } else {
    Game->tipMsg(stringCfgCom.content("zhichi_pingtai"));
  }
}

void WebViewUI::initWebView(const std::string& address) { common_util::openUrl(*page_, address); }
