/*
 * Runs the digging out of a treasure: updateInfo sets up the waiting figure,
 * beginDigTreasureAction starts a clock of two seconds, and then the server is asked. The reply
 * and the event of what turned up each count awaited_ down in hear; at zero, or after ten seconds,
 * endDig reports through over_. The HUD is locked from the first stroke until the reply, or the
 * end of the dig if that comes sooner.
 */
#include "ui/slg/slgActor/WorldTreasure.h"

#include "GameClass.h"
#include "config/TreasureMapEventConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetEffects.h"
#include "ui/slg/SlgBaseCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr double kDig = 2;  // seconds

/// The HUD takes no touches, and tells why.
Hold lockHud() {
  static constexpr int kDigging = 1;  // of the texts "hudview_lock_tips…"
  const auto tell = [](bool isLocked) {
    Game->dispatchCustomEvent(GlobalEvent::ON_HUDVIEW_LOCK_CHANGE,
                              Value::record({{"bLock", isLocked}, {"nLockTips", kDigging}}));
  };
  tell(true);
  return Hold{{Game->slgCom, [tell] { tell(false); }}};
}

}  // namespace

WorldTreasure::WorldTreasure(const Widget& model, SlgMapObjPool& pool) : BaseActor(model, pool) {
  bindClickFunc(get<Widget>(top(), "panTips/btnTips"), getClick());
}

engine::Callback WorldTreasure::getClick() const {
  return {this, [] { Game->notify(GlobalEvent::BEGIN_DIG_SLGTREASURE); }};
}

void WorldTreasure::updateInfo() {
  constexpr float kHeight = 44;
  setActorSpine("slghoe", kHeight);
  changeActorSpineAnimation("idle");
  get<Widget>(top(), "panName").setVisible(false);
  auto& tips = get<Widget>(top(), "panTips");
  tips.setVisible(true);
  // Otherwise a repeated update would add a second swing to the first.
  tips.stopAllActions();
  swing(tips);
}

void WorldTreasure::beginDigTreasureAction() {
  // The figure is cleared when the digging stops, so updateInfo has to come before the next dig.
  if (!getActorSpine()) return;
  isDiging_ = true;
  digTime_ = 0;
  get<Widget>(top(), "panName").setVisible(true);
  get<Widget>(top(), "panTips").setVisible(false);
  changeActorSpineAnimation("attack");
  clock_.stop();
  clock_ = schedule({this, [this](double dt) { dig(dt); }}, 0);
  if (!lock_) lock_ = lockHud();
  // Shows the bar at 0 and the first dot without waiting for the clock's first tick.
  dig(0);
}

void WorldTreasure::dig(double dt) {
  constexpr double kDot = 0.5;
  digTime_ += dt;
  setProgress(static_cast<float>(digTime_ / kDig * 100));
  // One dot more each half second, then one again: 0.7 seconds give two, 1.2 three, 1.5 one.
  const auto dots = static_cast<std::size_t>(digTime_ / kDot) % 3 + 1;
  setName(stringCfgCom.content("slg_treasure_tips17") + std::string(dots, '.'));
  if (digTime_ >= kDig) onDigTreasureEnd();
}

void WorldTreasure::onDigTreasureEnd() {
  constexpr double kPatience = 10;
  clock_.stop();
  awaited_ = 2;  // the answer, and what has turned up
  get<Widget>(top(), "panName").setVisible(false);
  clearActorSpine();
  Game->slgCom->reqTreasureMapOp(E_TREASURE_OPT::DIG, {this, [this](const Value& reply) {
                                                         // A refused dig awaits no event, so this reply alone
                                                         // brings the count to zero.
                                                         if (isRefused(reply)) awaited_ = 1;
                                                         lock_.release();
                                                         hear();
                                                       }});
  ending_ = engine::scheduler().after(kPatience, {this, [this] { endDig(); }}, this);
}

void WorldTreasure::onEventTrigger(int event) {
  constexpr double kPrison = 1;
  if (!isDiging_) return;
  // This kind is counted one second later than the others, while the prison is shown.
  if (TreasureMapEventConfig.type(event) != TREASURE_EVENT_TYPE::STEAL_MON) return hear();
  if (const auto prison = Spine::create("slgprison", {.ani = "", .x = item().getContentWidth() / 2})) {
    item().addChild(prison, 30);
    prison->playAnimationOnce("attack", true);
  }
  prison_ = engine::scheduler().after(kPrison, {this, [this] { hear(); }}, this);
}

void WorldTreasure::hear() {
  if (--awaited_ <= 0) endDig();
}

void WorldTreasure::endDig() {
  ending_.stop();
  lock_.release();
  // Reply, event and patience may each lead here; the exchange lets over_ run once per dig, and a
  // straggler finds the flag down.
  if (!std::exchange(isDiging_, false)) return;
  over_();
}

void WorldTreasure::onReturn() {
  // An actor given back in the middle of a dig doesn't call over_, as its timers are stopped and
  // the flag is down.
  for (engine::Timer* timer : {&clock_, &ending_, &prison_}) timer->stop();
  lock_.release();
  isDiging_ = false;
  BaseActor::onReturn();
}
