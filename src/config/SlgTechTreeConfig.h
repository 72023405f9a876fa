#pragma once

#include "config/SlgTechTreeConfigBase.h"

/// A technology in a tree, which shows its levels from one to the other.
struct TechCell {
  int id = 0;
  int from = 0;
  int to = 0;

  bool operator==(const TechCell&) const = default;
};

class SlgTechTreeConfigTable : public SlgTechTreeConfigBase {
 public:
  /// The rows of tree 1 or 2 from its top, each of one to three cells.
  const std::vector<std::vector<TechCell>>& TechTypeList(int tree) const;
};

extern SlgTechTreeConfigTable SlgTechTreeConfig;
