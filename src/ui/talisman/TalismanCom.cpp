#include "ui/talisman/TalismanCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.talisman.TalismanCom", &GameClass::talismanCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::TALISMAN, {.open = [](int) { Game->talismanCom->openTalismanUI(); }}},
    {E_SYSTEM_TYPE::TALISMAN_DETAIL,
     {.open = [](int page) { Game->talismanCom->openTalismanDetailUI(0, page); }}},
    {E_SYSTEM_TYPE::TALISMAN_BAG, {.open = [](int page) { Game->talismanCom->openTalismanBagUI(page); }}},
};

std::string TalismanCom::getStarTexturePath(int stars) {
  if (stars <= 5) return "gameres/common/star1.png";
  return stars <= 9 ? "gameres/common/star2.png" : "gameres/common/star3.png";
}
