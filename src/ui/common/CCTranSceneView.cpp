/*
 * Covers the change of large screens with clouds and lets several requests share one cover.
 * transSceneWithCloud joins the view that is already there or creates one. Each change moves from
 * `waiting_` to `changed_` when the clouds are closed and its `onClosed` runs; once all are ready
 * or the wait is too long, the clouds open, the view goes and each `onDone` is called.
 */
#include <algorithm>
#include <deque>
#include <vector>

#include "GameClass.h"
#include "data/GameCom.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

/// Clouds that close over the screen while large screens change, and open again once the new one is ready.
/// Whoever wants to change more meanwhile joins in.
class CCTranSceneView : public UIer {
 public:
  struct Change {
    engine::Callback onClosed;           // the clouds have closed
    engine::Handler<bool()> checkReady;  // whether they may open; at once without it
    engine::Callback onDone;             // the view has gone
  };
  CCTranSceneView();

  void join(Change change);

 private:
  enum class State { Closing, Closed, Opening };

  void onTouchEnded(const engine::Touch&) override {}
  void close();
  void onCloudClose();
  void waitToOpen(double dt);
  void doCloudeOpen();
  void leave();

  State state_ = State::Closing;
  std::deque<Change> waiting_;   // for closed clouds
  std::vector<Change> changed_;  // for open ones
  std::shared_ptr<Actor> cloud_;
  double waited_ = 0;
  engine::Timer wait_;
};

// Counted in seconds from the last closing or late joining; after that the clouds open even if a
// change still isn't ready.
constexpr double kLongestWait = 5;
constexpr double kMoment = 0.01;

CCTranSceneView::CCTranSceneView() : UIer("CCTranSceneView") {
  loadFullCsb("ui/common/CCTranSceneView.csb");
  setViewType(ViewType::partScr);
  setDark(false);

  auto& panMain = engine::get<engine::Widget>(*root_, "panMain");
  cloud_ = Actor::create("dungeon_cloud");
  panMain.addChild(cloud_);
  cloud_->alignCenter();
  cloud_->hideFirstFrame();
  // Closing starts before any change has joined; those that join meanwhile wait in the queue for
  // onCloudClose.
  close();
}

void CCTranSceneView::join(Change change) {
  waiting_.push_back(std::move(change));
  // While the clouds are still closing, queueing is enough. Closed ones take the change at once,
  // and opening ones have to close again first.
  if (state_ == State::Closed) onCloudClose();
  if (state_ == State::Opening) close();
}

void CCTranSceneView::close() {
  state_ = State::Closing;
  const auto closed = [this] { doSthDelay({this, [this] { onCloudClose(); }}, kMoment); };
  cloud_->playSeq({"close"}, {this, closed});
}

void CCTranSceneView::onCloudClose() {
  state_ = State::Closed;
  while (!waiting_.empty()) {
    // Moved out of the queue before its callback runs, so that a callback which joins another
    // change doesn't meet its own entry again.
    changed_.push_back(std::move(waiting_.front()));
    waiting_.pop_front();
    // A copy, because a join from within the callback can grow `changed_` and move its elements
    // while the callback still runs.
    const engine::Callback change = changed_.back().onClosed;
    change();
    Game->uiManager->closeAllView();
  }
  // Every pass starts the wait afresh, so a change that joins after 4 seconds has the full time
  // again.
  waited_ = 0;
  wait_.stop();
  wait_ = engine::Node::scheduleUpdate({this, [this](double dt) { waitToOpen(dt); }});
}

void CCTranSceneView::waitToOpen(double dt) {
  waited_ += dt;
  const auto isReady = [](const Change& change) { return !change.checkReady || change.checkReady(); };
  // Changes from an earlier pass are still in the list if the clouds had to close again, so they
  // are asked once more and finish together with the later ones.
  if (waited_ <= kLongestWait && !std::ranges::all_of(changed_, isReady)) return;
  wait_.stop();
  doCloudeOpen();
}

void CCTranSceneView::doCloudeOpen() {
  state_ = State::Opening;
  const auto opened = [this] { doSthDelay({this, [this] { leave(); }}, 0); };
  cloud_->playSeq({"open"}, {this, opened});
}

void CCTranSceneView::leave() {
  if (state_ != State::Opening) return;  // they close once more
  // The list moves into the callback, which then needs nothing from the view that is being
  // destroyed.
  const auto tellAll = [changed = std::move(changed_)] {
    for (const Change& change : changed) change.onDone();
  };
  destroy({Game->tinyCom, tellAll});
}

}  // namespace

static const ScreenEntry ccTranSceneViewEntry("ui.common.CCTranSceneView", "CCTranSceneView",
                                              [] { Game->tinyCom->transSceneWithCloud({}); });

void GameCom::transSceneWithCloud(const engine::Callback& onClosed, const engine::Handler<bool()>& checkReady,
                                  const engine::Callback& onDone) {
  const CCTranSceneView::Change change{onClosed, checkReady, onDone};
  if (auto* const clouds = Game->uiManager->getLayer<CCTranSceneView>("CCTranSceneView")) {
    return clouds->join(change);
  }
  const auto clouds = std::make_shared<CCTranSceneView>();
  // Joined before the view enters the scene; the state is still Closing, so this only queues the
  // change.
  clouds->join(change);
  clouds->addToScene();
}
