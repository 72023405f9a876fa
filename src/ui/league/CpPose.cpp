/*
 * Switches a league member's figure between standing and sitting by hiding one picture and showing
 * the other; sit() and stand() both go through show().
 */
#include "ui/league/CpPose.h"

#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/PlayerComp.h"
#include "ui/common/Walk.h"

using engine::get;
using engine::Widget;

void CpPose::sit(int sex) { show(true, sex); }

void CpPose::stand() { show(false, 0); }

void CpPose::show(bool isSeated, int sex) {
  constexpr float kScale = 0.245F;  // of all figures there
  Widget& seat = get<Widget>(figure_, "panSeated");
  // Both seat effects are set on every call, so one left from another sex goes off: sit(1) turns
  // "180" on and "170" off.
  showEffect(seat, "180", isSeated && sex == 1, {.scale = kScale});
  showEffect(seat, "170", isSeated && sex != 1, {.scale = kScale});
  seat.setVisible(isSeated);
  showEffect(get<Widget>(figure_, "panLight"), "cp_state_effect1", isSeated);
  showEffect(get<Widget>(figure_, "panPetals"), "cp_state_effect2", isSeated);
  figure_.getPart<PlayerComp>()->getSpine()->setVisible(!isSeated);
}

void CpPose::turn(bool left) {
  turnFigure(*figure_.getPart<PlayerComp>()->getSpine(), left);
  turnFigure(get<Widget>(figure_, "panSeated"), left);
}
