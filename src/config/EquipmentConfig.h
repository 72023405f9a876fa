#pragma once

#include <map>

#include "config/EquipmentConfigBase.h"

/// A piece of equipment that nobody owns, to compare others with.
struct GodEquip {
  std::int64_t id = 0;
  std::int64_t tid = 0;
  std::int64_t lv = 0;
};

class EquipmentConfigTable : public EquipmentConfigBase {
 public:
  static constexpr int MaxDeployPos = 5;       // lineup positions that wear equipment
  static constexpr int EquipDeployIdxMax = 5;  // of these, the ones compared before a piece is taken apart
  static constexpr int GodEquipItemId = 10126;
  static constexpr int MaxStep = 10;

  /// The highest level, which the best blacksmith allows.
  std::int64_t MaxLv() const;
  /// The divine piece of a step and slot; 0 when there is none.
  std::int64_t GodEquipTid(int step, int slot) const;
  /// The best piece for each slot.
  const std::map<std::int64_t, GodEquip>& SuperGodEquip() const;
};

extern EquipmentConfigTable EquipmentConfig;
