#pragma once

#include "config/TalismanExAttrConfigBase.h"

/// The rows hold what each star adds; the accessors give what the talisman has at that star.
class TalismanExAttrConfigTable : public TalismanExAttrConfigBase {
 public:
  const std::vector<Triple>& ex_attr(Key id) const;
  const std::vector<Triple>& ex_attr_percent(Key id) const;
};

extern TalismanExAttrConfigTable TalismanExAttrConfig;
