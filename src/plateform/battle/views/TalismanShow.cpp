#include "plateform/battle/views/TalismanShow.h"

#include "plateform/battle/views/BattleActor.h"

void TalismanShow::initPlayerTalisman() {}
void TalismanShow::initBatTalItemForShow() {}
std::shared_ptr<BattleActor> TalismanShow::createTalSpine(const BattleTalisman& /*talisman*/,
                                                          engine::Node& /*parent*/) {
  return nullptr;
}
