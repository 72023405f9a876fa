#pragma once

#include "config/ThemeActivityConfig.h"
#include "rules/OpeningTimes.h"

/// When a themed game is open, one of `E_THEME_ACTIVITY`. Nothing for what is always open.
inline std::optional<Period> themePeriodOf(int activity, double serverOpenTime) {
  const ThemeActivityConfigRow* const row = ThemeActivityConfig.find(activity);
  if (!row) return Period();
  return periodOf(row->type, row->start_time, row->end_time, serverOpenTime);
}
