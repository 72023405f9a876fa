#include "plateform/battle/views/HeadCards.h"

void HeadCards::putHeadCenter() {}
double HeadCards::playHeadCenterAction(double /*delay*/) { return 0; }
void HeadCards::allBackHead(const engine::Callback& done) { done(); }
void HeadCards::cardFlyOut(const BattleAttack& /*attack*/, const engine::Callback& arrived) { arrived(); }
void HeadCards::cardBack() {}
void HeadCards::cardBackTopNode() {}
void HeadCards::onAtk(int /*id*/) {}
void HeadCards::onAtkFinsh() {}
void HeadCards::lightFirst() {}
