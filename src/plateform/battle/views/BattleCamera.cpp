#include "plateform/battle/views/BattleCamera.h"

void BattleCamera::appear() {}
void BattleCamera::zoomIn(double /*seconds*/, float /*scale*/) {}
void BattleCamera::zoomOut(double /*seconds*/, float /*scale*/) {}
void BattleCamera::bigShake(const TimelineAct::Shake& /*shake*/) {}
void BattleCamera::shake() {}
