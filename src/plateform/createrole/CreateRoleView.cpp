/*
 * Plays the intro and then starts the story or the choice of a gender. onCreate pauses all sound
 * and takes one of two ways to onComplete: through the video, or after a short delay. Going to the
 * background is another way on, and `started_` lets only the first of them open the next view.
 * Sound comes back in removeVideo, which may run more than once.
 */
#include <memory>

#include "BuildSettings.h"
#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Audio.h"
#include "engine/system/Phone.h"
#include "engine/system/Video.h"
#include "lib/SubPkgHandler.h"
#include "plateform/SceneView.h"
#include "types/CommType.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/hud/HudCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/roleCreator/RcCom.h"

namespace {

/// The intro, which leads a new player to the choice of a gender.
class CreateRoleView : public SceneView {
 public:
  CreateRoleView();
  ~CreateRoleView() override;

 protected:
  void onCreate() override;
  void onExit() override { removeVideo(); }

 private:
  void playVideo();
  void removeVideo();
  void onComplete();
  void onBackground();

  std::unique_ptr<engine::Video> video_;
  bool started_ = false;  // the flow after the intro has begun
};

constexpr int kIntroStory = 1001;

CreateRoleView::CreateRoleView() = default;
CreateRoleView::~CreateRoleView() = default;

void CreateRoleView::onCreate() {
  engine::audio().pauseAll();
  const bool isPhone = engine::phone().getPlatform() != "windows";
  // The video is left out on Windows and for those who have completed the story.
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
  // Resetting an empty pointer does nothing, so onExit can call this after the video has gone.
  video_.reset();
  engine::audio().resumeAll();
}

void CreateRoleView::onComplete() {
  if (started_) return;
  started_ = true;
  Game->hudCom->showHudView();
  Game->hudCom->hideHud();
  // A player whose gender isn't 0 is asked nothing here.
  if (Game->playerDB->getGender() == 0) {
    if (Game->storyCom->isCompleted(kIntroStory)) {
      Game->playerCom->openSelectSexual();
    } else {
      Game->rcCom->play();
    }
  }
  // The video outlasts the opening of the next view by 0.8 seconds, and sound stays paused until
  // then.
  doSthDelay({this, [this] { removeVideo(); }}, 0.8);
}

void CreateRoleView::onBackground() {
  // The event can come while another scene is current, which this view must not disturb.
  if (Game->getScenceIdx() != SCENCE_ID::CREATEROLE) return;
  // Comes before the check of `started_`, so a video still waiting for its delayed removal goes at
  // once.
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

}  // namespace

static const ScenePackage createRoleViewPackage(SCENCE_ID::CREATEROLE,
                                                [] { return std::make_shared<CreateRoleView>(); });
