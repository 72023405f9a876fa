#include "ui/mainhall/HallCom.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/mainhall/CCHomeView.h"

static const GameModule entry("ui.mainhall.HallCom", &GameClass::hallCom);
static const ScreenEntry homeView("ui.mainhall.CCHomeView", "HomeView",
                                  [] { Game->hallCom->openHomeView(); });

void HallCom::preload() {
  preloadView("ui.mainhall.CCHomeView", [] { return std::make_shared<HomeView>(); });
}

void HallCom::openHomeView(bool withTransition) {
  const auto open = [this] {
    closeView();
    std::make_shared<HomeView>()->addToScene();
  };
  if (withTransition) {
    Game->tinyCom->transition({this, open});
  } else {
    open();
  }
}
