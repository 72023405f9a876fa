#pragma once

#include "config/ActivityContentConfigBase.h"

class ActivityContentConfigTable : public ActivityContentConfigBase {
 public:
  /// The row's awards, and the league gifts of the product that it sells.
  const std::vector<Triple>& award(Key id) const;
};

extern ActivityContentConfigTable ActivityContentConfig;
