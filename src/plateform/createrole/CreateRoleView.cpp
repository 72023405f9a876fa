#include "plateform/createrole/CreateRoleView.h"

#include "BuildSettings.h"
#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Audio.h"
#include "engine/system/Phone.h"
#include "engine/system/Video.h"
#include "lib/SubPkgHandler.h"
#include "types/CommType.h"
#include "ui/guide/StoryExecutor.h"
#include "ui/hud/HudCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/roleCreator/RcCom.h"

static const ScenePackage entry(SCENCE_ID::CREATEROLE, [] { return std::make_shared<CreateRoleView>(); });

namespace {

constexpr int kIntroStory = 1001;

}  // namespace

CreateRoleView::CreateRoleView() = default;
CreateRoleView::~CreateRoleView() = default;

void CreateRoleView::onCreate() {
  engine::audio().pauseAll();
  const bool isPhone = engine::phone().getPlatform() != "windows";
  if (isPhone && !Game->storyCom->isCompleted(kIntroStory)) {
    playVideo();
  } else {
    doSthDelay({this, [this] { onComplete(); }}, 1);
  }
  engine::events().listen(engine::EngineEvent::kBackground,
                          {this, [this](const engine::Value&) { onBackground(); }}, *this);
}

void CreateRoleView::playVideo() {
  const engine::Size screen = engine::director().getVisibleSize();
  video_ = engine::videoPlayer().play("bgm/chuangjue.mp4", {0, 0, screen.width, screen.height},
                                      {this, [this] { onComplete(); }});
  doSthDelay({this, [this] { Game->subPkgHandler->repeatCreateOrDown(*this, 15, 0.5); }}, 0.1);
}

void CreateRoleView::removeVideo() {
  video_.reset();
  engine::audio().resumeAll();
}

void CreateRoleView::onComplete() {
  if (started_) return;
  started_ = true;
  Game->hudCom->showHudView();
  Game->hudCom->hideHud();
  if (Game->playerDB->getGender() == 0) {
    if (Game->storyCom->isCompleted(kIntroStory)) {
      Game->playerCom->openSelectSexual();
    } else {
      Game->rcCom->play();
    }
  }
  doSthDelay({this, [this] { removeVideo(); }}, 0.8);
}

void CreateRoleView::onBackground() {
  if (Game->getScenceIdx() != SCENCE_ID::CREATEROLE) return;
  removeVideo();
  if (started_) return;
  started_ = true;
  if (Build.create_role_story) {
    Game->hudCom->showHudView();
    Game->rcCom->play();
  } else {
    Game->playerCom->openSelectSexual();
  }
}
