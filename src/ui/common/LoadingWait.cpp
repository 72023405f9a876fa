#include "BuildSettings.h"
#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/Engine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WaitView.h"

namespace {

/// Shows that the client waits for the server, and takes all touches meanwhile. It counts who waits, and goes
/// once nobody does, or when its time is over.
class LoadingWait : public WaitView {
 public:
  explicit LoadingWait(BaseCom* owner);
  void setRemainTime(double seconds) { time_ = seconds; }
  void addCount() { setVisible(++refCount_ > 0); }
  /// It doesn't even show for the frame until it goes.
  void cutCount() { setVisible(--refCount_ > 0); }
  void setRefCount(int count) { refCount_ = count; }

 private:
  void updateFunc(double dt);

  double time_ = 5;
  int refCount_ = 0;
};

LoadingWait::LoadingWait(BaseCom* owner) : WaitView("LoadingWait", "ui/common/loadingWait.csb", owner) {
  engine::realTimeScheduler().every(0, {this, [this](double dt) { updateFunc(dt); }}, this);
}

void LoadingWait::updateFunc(double dt) {
  time_ -= dt;
  if (time_ <= 0 || refCount_ <= 0) destroy();
}

/// The newest one. When the answer is a battle, it rests in the scene below by the time that its wait ends.
engine::Weak<LoadingWait> newest;

}  // namespace

static const ScreenEntry loadingWaitEntry("ui.common.LoadingWait", "LoadingWait",
                                          [] { Game->tinyCom->openLoadingView(); });

bool GameCom::openLoadingView() {
  constexpr double kLife = 5;
  if (Game->getScenceIdx() == SCENCE_ID::BATTLE || !Build.SHOW_WAIT_NET || !canShowLoading_) return false;
  if (!isOpen("LoadingWait")) std::make_shared<LoadingWait>(this)->addToScene(UIZorder::TipsHeight);
  auto* const wait = getView<LoadingWait>("LoadingWait");
  newest = wait;
  if (!wait) return false;  // there is no scene yet
  wait->setRemainTime(kLife);
  wait->addCount();
  return true;
}

void GameCom::closeLoadingView() {
  if (newest) newest->cutCount();
}

void GameCom::setCanShowLoading(bool can) {
  canShowLoading_ = can;
  auto* const wait = getView<LoadingWait>("LoadingWait");
  if (wait && !can) wait->setRefCount(0);
}
