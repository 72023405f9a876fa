#include "ui/common/LoadingWait.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/Engine.h"
#include "ui/common/ScreenEntry.h"

static const ScreenEntry entry("ui.common.LoadingWait", "LoadingWait",
                               [] { Game->tinyCom->openLoadingView(); });

LoadingWait::LoadingWait(BaseCom* owner) : WaitView("LoadingWait", "ui/common/loadingWait.csb", owner) {
  engine::realTimeScheduler().every(0, {this, [this](double dt) { updateFunc(dt); }}, this);
}

void LoadingWait::updateFunc(double dt) {
  time_ -= dt;
  if (time_ <= 0 || refCount_ <= 0) destroy();
}
