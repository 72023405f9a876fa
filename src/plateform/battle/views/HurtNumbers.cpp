#include "plateform/battle/views/HurtNumbers.h"

void HurtNumbers::hpEffect(const BattleDamage& /*damage*/, std::optional<engine::Vec2> /*place*/) {}
void HurtNumbers::showAbsorbed(std::int64_t /*amount*/, int /*kind*/) {}
engine::Vec2 HurtNumbers::getRandomPos() { return {}; }
engine::Vec2 HurtNumbers::getRandomPosInRect() const { return {}; }
