#include "plateform/battle/views/BattleEffc.h"

void BattleEffc::setBatSpeed(double /*speed*/) {}
void BattleEffc::playHPBackEffc(SideEnum::Type /*side*/, double /*from*/, double /*to*/) {}
