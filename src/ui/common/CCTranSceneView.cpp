#include <functional>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// Clouds that close over the screen while large screens change, and open again once the new one is ready.
class CCTranSceneView : public UIer {
 public:
  struct Steps {
    engine::Callback onClosed;           // the clouds have closed
    engine::Handler<bool()> checkReady;  // whether they may open; at once without it
    engine::Callback onDone;             // the view has gone
  };
  explicit CCTranSceneView(Steps steps);

 private:
  void onTouchEnded(const engine::Touch&) override {}
  void onCloudClose();
  void waitToOpen(double dt);
  void doCloudeOpen();

  Steps steps_;
  std::shared_ptr<Actor> cloud_;
  double waited_ = 0;
  engine::Timer wait_;
};

constexpr double kLongestWait = 5;
constexpr double kMoment = 0.01;

CCTranSceneView::CCTranSceneView(Steps steps) : UIer("CCTranSceneView"), steps_(std::move(steps)) {
  loadFullCsb("ui/common/CCTranSceneView.csb");
  setViewType(ViewType::partScr);
  setDark(false);

  auto& panMain = engine::get<engine::Widget>(*_root, "panMain");
  cloud_ = Actor::create("dungeon_cloud");
  panMain.addChild(cloud_);
  cloud_->alignCenter();
  cloud_->hideFirstFrame();
  const auto close = [this] { doSthDelay({this, [this] { onCloudClose(); }}, kMoment); };
  cloud_->playSeq({"close"}, {this, close});
}

void CCTranSceneView::onCloudClose() {
  steps_.onClosed();
  Game->uiManager->closeAllView();
  if (steps_.checkReady) {
    wait_ = engine::Node::scheduleUpdate({this, [this](double dt) { waitToOpen(dt); }});
  } else {
    doSthDelay({this, [this] { doCloudeOpen(); }}, kMoment);
  }
}

void CCTranSceneView::waitToOpen(double dt) {
  waited_ += dt;
  if (!steps_.checkReady() && waited_ <= kLongestWait) return;
  wait_.stop();
  doCloudeOpen();
}

void CCTranSceneView::doCloudeOpen() {
  const auto leave = [this] { doSthDelay({this, [this] { destroy(steps_.onDone); }}, 0); };
  cloud_->playSeq({"open"}, {this, leave});
}

}  // namespace

static const ScreenEntry screenEntry("ui.common.CCTranSceneView", "CCTranSceneView",
                                     [] { Game->tinyCom->transSceneWithCloud({}); });

void GameCom::transSceneWithCloud(const engine::Callback& onClosed, const engine::Handler<bool()>& checkReady,
                                  const engine::Callback& onDone) {
  std::make_shared<CCTranSceneView>(CCTranSceneView::Steps{onClosed, checkReady, onDone})->addToScene();
}
