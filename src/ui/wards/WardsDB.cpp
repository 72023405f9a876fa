/*
 * Looks exchanges up in the config table, with a fresh scan on each call. The pointers lead into
 * that table, so callers must not delete them.
 */
#include "ui/wards/WardsDB.h"

#include "GameClass.h"
#include "config/LingbaoExchangeConfig.h"

static const GameModule wardsDBModule("ui.wards.WardsDB", &GameClass::wardsDB);

std::vector<const LingbaoExchangeConfigRow*> WardsDB::getLBList(int direction) {
  std::vector<const LingbaoExchangeConfigRow*> rows;
  for (const LingbaoExchangeConfigRow& row : LingbaoExchangeConfig.getRows()) {
    if (row.type == direction) rows.push_back(&row);
  }
  return rows;
}

const LingbaoExchangeConfigRow* WardsDB::getLBData(int material, int direction) {
  for (const LingbaoExchangeConfigRow* row : getLBList(direction)) {
    // The first row in table order wins if a material is listed twice.
    if (row->mertial == material) return row;
  }
  return nullptr;
}
