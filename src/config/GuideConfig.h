#pragma once

#include "config/GuideConfigBase.h"
#include "data/tables/Index.h"

/// The steps of each guide, in order.
extern const Index<std::int64_t, std::vector<std::int64_t>> GuideConfigMap;

/// Steps during which the companions' batch upgrade is switched on.
extern const Index<std::int64_t, bool> tAttendentOneKeyUpgrade;

using GuideConfigTable = GuideConfigBase;
extern GuideConfigTable GuideConfig;
