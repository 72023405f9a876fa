#include "ui/deploy/DeployDB.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"

static const GameModule gameModule("ui.deploy.DeployDB", &GameClass::deployDB);

bool DeployDB::checkThisPosOpen(int position) const {
  constexpr int kSecond = 43;  // the systems of positions 2 to 5
  return position <= 1 || Game->gameSystemCom->checkSystemOpenBySysId(kSecond + position - 2);
}

std::string DeployDB::getSlgPosOpenCondStr(int position) {
  return position <= 1 ? "" : stringCfgCom.content("slg_att_open_cond");
}
