/*
 * Looks up the record behind a companion's screen and turns a page to another companion by
 * changing the tid and asking for a redraw.
 */
#include "ui/attendant/CompanionPage.h"

#include <algorithm>
#include <ranges>

#include "GameClass.h"
#include "ui/attendant/AttendantDB.h"

AttendantPtr getShownCompanion(const AttendantCom::Shown& shown) {
  if (shown.isOther) {
    // Searched from the end, so the last record with this tid wins.
    const auto latest = std::views::reverse(shown.companions);
    const auto found = std::ranges::find(latest, shown.tid, &AttendantData::tid);
    if (found != latest.end()) return *found;
  }
  return Game->attendantDB->getAttendantDataByTid(shown.tid);
}

CompanionPage::CompanionPage(const std::string& className, const std::string& layout, Shown shown)
    : UIer(className, Game->attendantCom), shown_(std::move(shown)) {
  loadFullCsb(layout);
}

void CompanionPage::setAttendantId(int tid) {
  shown_.tid = tid;
  requestRefresh();
}
