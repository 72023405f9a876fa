#include "ui/common/ErrorView.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "ui/common/ScreenEntry.h"

static const ScreenEntry entry("ui.common.ErrorView", "ErrorView",
                               [] { Game->tinyCom->openErrorView("an error\nwhere it happened"); });

ErrorView::ErrorView(const std::string& text) : UIer("ErrorView") {
  engine::get<engine::Text>(loadFullCsb("ui/common/errorView.csb"), "txt").setString(text);
}
