#include "plateform/battle/views/BattleBars.h"

void BattleBars::refreshHP(bool /*atOnce*/) {}
void BattleBars::onHPBarPercentChange(double /*percent*/) {}
void BattleBars::runHPBarZeroToFull(const engine::Callback& filled) { filled(); }
void BattleBars::refreshFury() {}
void BattleBars::setAtkSpeed(std::int64_t /*value*/) {}
