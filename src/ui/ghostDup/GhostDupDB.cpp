#include "ui/ghostDup/GhostDupDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/GhostDupConfig.h"
#include "ui/role/PlayerDB.h"

static const GameModule gameModule("ui.ghostDup.GhostDupDB", &GameClass::ghostDupDB);

namespace {

std::optional<int> findFloor(std::int64_t GhostDupConfigRow::*column, int value) {
  const auto& floors = GhostDupConfig.getRows();
  const auto found = std::ranges::find(floors, value, column);
  return found == floors.end() ? std::nullopt : std::optional(static_cast<int>(found->id));
}

}  // namespace

int GhostDupDB::getDeployAttendantOpenId(int position) {
  return findFloor(&GhostDupConfigRow::bat_att_num, position).value_or(1);
}

int GhostDupDB::getDeployTalismanOpenId(int slot) {
  return findFloor(&GhostDupConfigRow::bat_tal_num, slot).value_or(0);
}

std::optional<int> GhostDupDB::getDeployHaloOpenId() {
  return findFloor(&GhostDupConfigRow::open_restrain, 1);
}

std::string GhostDupDB::getRoleSpinePath() {
  const char* const figure = Game->playerDB->getGender() == 2 ? "130" : "140";
  return std::string("battle/model/") + figure + "/skeleton";
}
