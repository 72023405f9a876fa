#include "plateform/main/MainView.h"

#include "GameClass.h"
#include "types/CommType.h"
#include "ui/hud/HudCom.h"
#include "ui/mainhall/HallCom.h"
#include "util/SdkUtil.h"

static const ScenePackage mainViewPackage(SCENCE_ID::PLATEFORM, [] { return std::make_shared<MainView>(); });

void MainView::onCreate() {
  Game->hallCom->openHomeView();
  Game->hudCom->showHudView();
  setIsInHallui(true);
  // Payments that were under way when the client ended last.
  sdk_util::common(engine::Value::record({{"handleType", "PayCheck"}, {"productId", ""}}));
}
