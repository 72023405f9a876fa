#include "plateform/battle/views/Buff.h"

void Buff::play(const std::vector<BuffStep>& /*steps*/) {}
bool Buff::checkIsSideState(SideEnum::Type /*side*/, BuffState /*state*/) const { return false; }
void Buff::onDie(SideEnum::Type /*side*/) {}
