#include "plateform/battle/views/BattleMenu.h"

void BattleMenu::showPanelMenu() {}
void BattleMenu::setPanelMenuVisible(bool /*visible*/) {}
void BattleMenu::initSpeed() {}
void BattleMenu::setSpeed(double /*speed*/) {}
void BattleMenu::update(double /*dt*/) {}
void BattleMenu::playSkipBattleGuide() {}
void BattleMenu::onBarrage(bool /*open*/) {}
