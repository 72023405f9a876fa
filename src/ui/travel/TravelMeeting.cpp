/*
 * Turns a server reply into a TravelMeeting and picks out the companions whose cards are among the
 * award.
 */
#include "ui/travel/TravelMeeting.h"

#include "GameClass.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/tool/ToolDB.h"

TravelMeeting parseTravelMeeting(const engine::Value& reply) {
  TravelMeeting meeting{.type = reply["event_type"].toInt<int>(),
                        .event = reply["event_id"].toInt<int>(),
                        .award = gainsOf(reply["award"]),
                        .npc = reply["npc"].toInt<int>()};
  for (const Triple& gain : meeting.award) {
    if (!ToolDB::isAttendantCard(gain)) continue;
    const int companion = ToolDB::getCardToAttendantId(gain.id);
    // 0 means that the card leads to no companion. The card stays in the award but adds no
    // recruit.
    if (companion == 0) continue;
    meeting.recruits.push_back({.id = companion, .isKnown = Game->attendantDB->isHaveAttendant(companion)});
  }
  return meeting;
}
