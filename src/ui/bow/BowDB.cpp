#include "ui/bow/BowDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BowSeasonConfig.h"

static const GameModule gameModule("ui.bow.BowDB", &GameClass::bowDB);

double BowDB::getAttendantFac(int companion) const {
  const auto* season = BowSeasonConfig.find(getSeason());
  const bool isFavoured = season && std::ranges::count(season->attends_list, companion) > 0;
  return isFavoured ? static_cast<double>(season->effect_multi) / 10000 : 1;
}
