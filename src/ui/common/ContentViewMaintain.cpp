/*
 * Shows a modal screen with a configured maintenance text and, in a panel beside it, the page that
 * the login data names for the current server. The screen entry and the login code both open it
 * through `openMaintainNoticeView`.
 */
#include "GameClass.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Panel.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

namespace {

/// Why the chosen server is closed: a web page of its own.
class ContentViewMaintain : public UIer {
 public:
  ContentViewMaintain() : UIer("ContentViewMaintain", Game->loginCom) {
    loadCsb("ui/common/content.csb");
    // The layout is the notice board's too, so the paths of its widgets have to suit both screens.
    bindWidgetList(*root_, {{"pan/btnClose", {this, [this] { destroy(); }}}});
    setViewType(ViewType::modal);
    write(*root_, {{"pan/lvContent/txtContent", stringCfgCom.content("svr_state_maintain")}});
    common_util::openUrl(engine::get<engine::Panel>(*root_, "pan/panelContent"),
                         Game->loginCom->getCurSvrMsgUrl());
  }
};

}  // namespace

static const ScreenEntry contentViewMaintainEntry("ui.common.ContentViewMaintain", "ContentViewMaintain",
                                                  [] { Game->loginCom->openMaintainNoticeView(); });

void LoginCom::openMaintainNoticeView() { std::make_shared<ContentViewMaintain>()->addToScene(); }
