#include "ui/common/CCTranSceneView.h"

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"

static const ScreenEntry entry("ui.common.CCTranSceneView", "CCTranSceneView", [] {
  std::make_shared<CCTranSceneView>(CCTranSceneView::Steps{})->addToScene();
});

namespace {

constexpr double kLongestWait = 5;
constexpr double kMoment = 0.01;

}  // namespace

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
