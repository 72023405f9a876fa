#include "GameClass.h"
#include "plateform/battle/models/BattleCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"

namespace {

/// Describes a skill, a buff or a talisman, beside the side on which the player has tapped it.
class skillDescUI : public UIer {
 public:
  skillDescUI(BattleDescType kind, int id, SideEnum::Type side);
};

skillDescUI::skillDescUI(BattleDescType /*kind*/, int /*id*/, SideEnum::Type /*side*/) : UIer("skillDescUI") {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/battle/skillDescUI.csb");
}

}  // namespace

static const ScreenEntry screenEntry("plateform.battle.views.skillDescUI", "skillDescUI",
                                     [] { Game->battleCom->openDescUI({}, 0, SideEnum::ENEMY); });

void BattleCom::openDescUI(BattleDescType kind, int id, SideEnum::Type side) {
  std::make_shared<skillDescUI>(kind, id, side)->addToScene();
}
