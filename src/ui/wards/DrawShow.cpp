/*
 * Plays the scene that bridges the wait for a draw's result: play stores the callback and waits
 * briefly, begin shows the panel and starts the effect, and the effect's callback leads to open.
 * The stored callback is the shared state: open and skip each take it out and leave it empty. The
 * panel stays visible after open until hide is called.
 */
#include "ui/wards/DrawShow.h"

#include <utility>

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

DrawShow::DrawShow(Widget& panel) : panel_(panel), array_(Spine::create("tavern_1", {.ani = ""})) {
  if (array_) {
    get<Widget>(panel, "panSpineBg").addChild(array_);
    array_->fixParentCenterPos();
  }
  bindClickFunc(panel, {this, [this] { skip(); }});
}

void DrawShow::playSound() { sound_ = common_util::playSoundByConfig("tavern_chouka"); }

void DrawShow::play(const engine::Callback& showResult) {
  constexpr double kUntilNight = 0.1;
  showResult_ = showResult;
  panel_.doSthDelay({this, [this] { begin(); }}, kUntilNight);
}

void DrawShow::begin() {
  if (!showResult_) return;  // a tap was faster
  panel_.setVisible(true);
  if (array_) array_->changeAnimation("changjing1", true);
  playEffect(get<Widget>(panel_, "panFish"), "tavern_2", {.ani = "jiejie"}, {this, [this] { open(); }});
}

void DrawShow::open() {
  if (array_) array_->changeAnimation("changjing3", true);
  std::exchange(showResult_, {})();
}

void DrawShow::skip() {
  // Taken out before anything else, so an open that still arrives finds it empty and doesn't show
  // the result twice.
  const auto showResult = std::exchange(showResult_, {});
  hide();
  showResult();
}

/// What still happens in the array must not open the result of a later draw.
void DrawShow::hide() {
  panel_.setVisible(false);
  get<Widget>(panel_, "panFish").removeAllChildren();
  common_util::stopEffect(std::exchange(sound_, 0));
}
