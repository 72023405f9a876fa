#include "ui/talisman/TalismanCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.talisman.TalismanCom", &GameClass::talismanCom);

std::string TalismanCom::getStarTexturePath(int stars) {
  if (stars <= 5) return "gameres/common/star1.png";
  return stars <= 9 ? "gameres/common/star2.png" : "gameres/common/star3.png";
}
