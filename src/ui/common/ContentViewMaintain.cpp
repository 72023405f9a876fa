#include "ui/common/ContentViewMaintain.h"

#include "GameClass.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"

static const ScreenEntry entry("ui.common.ContentViewMaintain", "ContentViewMaintain",
                               [] { Game->loginCom->openMaintainNoticeView(); });

ContentViewMaintain::ContentViewMaintain() : UIer("ContentViewMaintain", Game->loginCom) {
  loadCsb("ui/common/content.csb");
  bindWidgetList(*_root, {{"pan/btnClose", {this, [this] { destroy(); }}}});
  setViewType(ViewType::modal);
  engine::get<engine::Text>(*_root, "pan/lvContent/txtContent")
      .setString(stringCfgCom.content("svr_state_maintain"));
  common_util::openUrl(engine::get<engine::Panel>(*_root, "pan/panelContent"),
                       Game->loginCom->getCurSvrMsgUrl());
}
