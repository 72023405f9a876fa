#pragma once

#include <cstdint>
#include <string>

class UIer;
struct WorldUnit;

/// What the player can do about a report, besides reading it.
struct ReportActions {
  std::int64_t mail = 0;  // that has brought it; a report that somebody has shared has none, and is only read
  std::int64_t contact = 0;         // the player it is about; 0 for none
  bool canJump = false;             // to the place that it is about
  std::string deleteQuestion = {};  // a text of the language file
};

/// Brings the foot of a report to life: `ui/slg/slgWarReport/reportPage.xml`.
void showReportBar(UIer& screen, const WorldUnit& place, const ReportActions& actions);
