/*
 * Takes the table's last id as the highest, 0 without rows.
 */
#pragma once

#include "config/DhConfigBase.h"

class DhConfigTable : public DhConfigBase {
 public:
  /// The highest rank.
  Key max_id() const { return getIds().empty() ? 0 : getIds().back(); }
};

extern DhConfigTable DhConfig;
