/*
 * Plays a sign that rises, bursts and gives way to lights, and then calls onEnd. The steps form a
 * chain from rise through burst and open to close, each started when an animation or a wait ends.
 * Two of them can be reached in two ways: burst by a tap or after a wait, close by the end of the
 * lights or a time limit. Both are guarded so that the later call does nothing.
 */
#include <utility>

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/perform/PerformMgr.h"
#include "ui/roleCreator/RcCom.h"
#include "util/common_util/Sound.h"

using engine::Widget;
namespace action = engine::action;

namespace {

/// A sign rises out of the dark and bursts: the way into the mountains opens.
class SymbolView : public UIer {
 public:
  explicit SymbolView(engine::Callback onEnd);

 private:
  std::shared_ptr<Actor> addEffect(const char* place, const char* effect);
  void rise();
  void burst();
  void open();
  void close();

  // Held for as long as the view lives, and let go when the view is destroyed.
  Hold messages_ = Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
  engine::Callback onEnd_;
  std::shared_ptr<Actor> halo_;
  std::shared_ptr<Actor> sign_;
  std::vector<std::shared_ptr<Actor>> lights_;  // of the burst; the first one ends it
  bool isReady_ = false;                        // a tap lets the sign burst
};

SymbolView::SymbolView(engine::Callback onEnd) : UIer("SymbolView", Game->rcCom), onEnd_(std::move(onEnd)) {
  loadFullCsb("ui/guide/AnimView.csb");
  bindWidgetList(*root_, {{"panel", {this, [this] { burst(); }}}});
  halo_ = addEffect("anim1", "guide12_halo");
  sign_ = addEffect("anim2", "guide12_sign");
  lights_ = {addEffect("anim3", "guide12_burst"), addEffect("anim3", "guide12_rays"),
             addEffect("anim3bg", "guide12_bg")};
  for (const auto& light : lights_) light->setVisible(false);
  rise();
}

std::shared_ptr<Actor> SymbolView::addEffect(const char* place, const char* effect) {
  auto actor = Actor::create(effect, {.ani = "animation"});
  auto& anchor = engine::get<Widget>(*root_, std::string("panel/") + place);
  actor->setPosition({anchor.getContentWidth() / 2, 0});
  anchor.addChild(actor);
  return actor;
}

void SymbolView::rise() {
  constexpr float kDepth = 1000;
  constexpr double kRise = 2;
  constexpr double kPatience = 3;
  // The final place is read before the sign is sunk by 1000, or the rise would end where it
  // starts.
  const engine::Vec2 place = sign_->getPosition();
  sign_->setPosition(place - engine::Vec2{0, kDepth});
  // Taps count once the rise of 2 seconds is over. At 5 seconds the sign bursts by itself, unless
  // a tap came first and isReady_ is false again.
  sign_->runAction(action::sequence({action::moveTo(kRise, place, action::sineOut),
                                     action::call({this, [this] { isReady_ = true; }}),
                                     action::delay(kPatience), action::call({this, [this] { burst(); }})}));
}

void SymbolView::burst() {
  constexpr double kLongest = 8;
  // Lets one burst through: a tap during the rise finds false, and so does whichever of tap and
  // timer comes second.
  if (!std::exchange(isReady_, false)) return;
  common_util::playSoundByConfig("chuanyue2");
  sign_->playSeq({"animation1", "animation2"}, {this, [this] { open(); }});
  doSthDelay({this, [this] { close(); }}, kLongest);  // should a picture be missing
}

void SymbolView::open() {
  sign_->unregisterEvent();
  sign_->setVisible(false);
  for (const auto& light : lights_) {
    light->setVisible(true);
    light->changeAnimation("animation", false, {}, true);
  }
  // Only the first light reports its end, so its length decides how long the others stay.
  lights_.front()->playSeq({"animation"}, {this, [this] { close(); }});
}

void SymbolView::close() {
  if (isDirty()) return;
  // The callback is emptied before it runs, so it can't be called twice, and it runs before the
  // view is destroyed.
  std::exchange(onEnd_, {})();
  destroy();
}

}  // namespace

static const ScreenEntry symbolViewEntry("ui.roleCreator.SymbolView", "SymbolView",
                                         [] { Game->rcCom->openSymbolView(); });

void RcCom::openSymbolView(engine::Callback onEnd) {
  std::make_shared<SymbolView>(std::move(onEnd))->addToScene();
}
