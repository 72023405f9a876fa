#include "ui/bow/BowDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BowSeasonConfig.h"
#include "engine/core/Value.h"

static const GameModule gameModule("ui.bow.BowDB", &GameClass::bowDB);

void BowDB::clear() {
  sloganId_ = 1;
  sloganWords_.clear();
}

void BowDB::onProtocol(int command, const engine::Value& data) {
  if (command != 26021) return;
  sloganId_ = data["id"].toInt<int>(1);
  sloganWords_ = data["words"].toText();
}

double BowDB::getAttendantFac(int companion) const {
  const auto* season = BowSeasonConfig.find(getSeason());
  const bool isFavoured = season && std::ranges::count(season->attends_list, companion) > 0;
  return isFavoured ? static_cast<double>(season->effect_multi) / 10000 : 1;
}
