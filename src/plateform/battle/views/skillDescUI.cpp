#include "plateform/battle/views/skillDescUI.h"

#include "GameClass.h"

void skillDescUI::open(BattleDescType kind, int id, SideEnum::Type side) {
  Game->addLayer(std::make_shared<skillDescUI>(kind, id, side));
}

skillDescUI::skillDescUI(BattleDescType /*kind*/, int /*id*/, SideEnum::Type /*side*/) : UIer("skillDescUI") {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/battle/skillDescUI.csb");
}
