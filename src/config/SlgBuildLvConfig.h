#pragma once

#include "config/SlgBuildLvConfigBase.h"

class SlgBuildLvConfigTable : public SlgBuildLvConfigBase {
 public:
  /// What a building gives at a level of one `E_BUILDING_LIMIT_TYPE`, as {type, id, value}.
  const std::vector<Triple>& limit_param(Key id, int type) const;
};

extern SlgBuildLvConfigTable SlgBuildLvConfig;
