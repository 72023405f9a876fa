#include "ui/common/ContentViewMaintain.h"

#include "GameClass.h"
#include "data/LoginCom.h"
#include "engine/widgets/Panel.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

static const ScreenEntry entry("ui.common.ContentViewMaintain", "ContentViewMaintain",
                               [] { Game->loginCom->openMaintainNoticeView(); });

ContentViewMaintain::ContentViewMaintain() : UIer("ContentViewMaintain", Game->loginCom) {
  loadCsb("ui/common/content.csb");
  bindWidgetList(*_root, {{"pan/btnClose", {this, [this] { destroy(); }}}});
  setViewType(ViewType::modal);
  common_util::openUrl(engine::get<engine::Panel>(*_root, "pan/panelContent"),
                       Game->loginCom->getCurSvrMsgUrl());
}
