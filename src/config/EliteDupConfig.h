#pragma once

#include "config/EliteDupConfigBase.h"

class EliteDupConfigTable : public EliteDupConfigBase {
 public:
  /// The halls from the last that opens to the first.
  const std::vector<Key>& getIds() const;
};

extern EliteDupConfigTable EliteDupConfig;
