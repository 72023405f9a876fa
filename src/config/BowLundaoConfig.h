/*
 * Adds two fixed numbers and the last id of the table, 0 when it is empty.
 */
#pragma once

#include "config/BowLundaoConfigBase.h"

class BowLundaoConfigTable : public BowLundaoConfigBase {
 public:
  static constexpr int ShopBuyId = 986;
  static constexpr int MaxNum = 3;

  Key MaxId() const { return getIds().empty() ? 0 : getIds().back(); }
};

extern BowLundaoConfigTable BowLundaoConfig;
