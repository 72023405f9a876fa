/*
 * Animates the HP bars in two stages. playHPBackEffc sets start, goal and step for one side, and
 * onUpdate, scheduled on the root of the view, advances them with each call and reports the front
 * bar's percent as an event. The step and the waiting time of the back bars are shared by both
 * sides.
 */
#include "plateform/battle/views/BattleEffc.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "engine/widgets/LoadingBar.h"
#include "plateform/battle/models/BattleRules.h"
#include "plateform/battle/views/BattleBars.h"
#include "plateform/battle/views/BattleView.h"

using engine::Value;

BattleEffc::BattleEffc(BattleView& view) : view_(view), speed_(BattleRules::getCurrentSpeed()) {
  view.getRoot().scheduleUpdate({this, [this](double dt) { onUpdate(dt); }});
}

void BattleEffc::Move::advance(double step) {
  const double left = end - now;
  // The last step lands exactly on the end, which isOver needs because it compares with ==. From
  // 52 to 50 with a step of 5 gives 50, not 47.
  now = std::abs(left) > step ? now + std::copysign(step, left) : end;
}

void BattleEffc::playHPBackEffc(SideEnum::Type side, double from, double to) {
  constexpr double kFrontFrames = 12;
  constexpr double kBackFrames = 19.5;
  constexpr double kBackWaits = 0.5;
  Bars& bars = barsOf(side);
  engine::LoadingBar& back = view_.getSide(side).getBars().getHPBack();
  backDelay_ = kBackWaits;
  bars.front = {.now = from, .end = to};
  // Percent per update: a fall from 100 to 40 at speed 2 gives 60 * 2 / 12 = 10, so six updates.
  bars.frontStep = std::abs(to - from) * speed_ / kFrontFrames;
  if (from <= to) {
    bars.back = {.now = to, .end = to};
  } else {
    // A back bar still hanging from an earlier loss goes on from there: at 90, with a new loss
    // from 70 to 50, it starts at 90.
    bars.back = {.now = std::max<double>(from, back.getPercent()), .end = to};
    backStep_ = (bars.back.now - to) * speed_ / kBackFrames;
  }
  back.setPercent(static_cast<float>(bars.back.now));
  view_.getSide(side).getBars().getHP().setPercent(static_cast<float>(from));
}

void BattleEffc::onUpdate(double dt) {
  for (const SideEnum::Type side : AllSidesTab) {
    Bars& bars = barsOf(side);
    if (bars.front.isOver()) continue;
    bars.front.advance(bars.frontStep);
    view_.getSide(side).getBars().getHP().setPercent(static_cast<float>(bars.front.now));
    Game->dispatchCustomEvent(BattleEvent::BATTLE_HP_BAR_PERCENT_CHANGE_EVENT,
                              Value::record({{"side", side}, {"percent", bars.front.now}}));
  }
  if (backDelay_ > 0) {
    backDelay_ -= dt;
    return;
  }
  for (const SideEnum::Type side : AllSidesTab) {
    Move& back = barsOf(side).back;
    if (back.isOver()) continue;
    back.advance(backStep_);
    view_.getSide(side).getBars().getHPBack().setPercent(static_cast<float>(back.now));
  }
}
