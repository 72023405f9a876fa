/*
 * Shows the invited friend's figure and lets him speak a random line at intervals. Whether he is
 * there is read from TravelDB each time, so show() has to be called again after the invitation
 * changes.
 */
#include "ui/travel/TravelFriend.h"

#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/PlayerComp.h"
#include "ui/travel/TravelDB.h"

using engine::get;
using engine::Widget;

TravelFriend::TravelFriend(engine::Node& panel)
    : panel_(panel),
      figure_(get<Widget>(panel, "player").attach<PlayerComp>(PlayerLook{.sex = 0})),
      bubble_(get<Widget>(panel, "bubble").attach<BubbleComp>(220)) {}

bool TravelFriend::isHere() const { return Game->travelDB->getInvitedPlayerData().player_id != 0; }

void TravelFriend::show() {
  // Stopped before the early return, or a friend who has left would go on talking from a hidden
  // panel.
  talk_.stop();
  panel_.setVisible(isHere());
  if (!isHere()) return;
  constexpr double kCycle = 13;
  const TravelCompanion& companion = Game->travelDB->getInvitedPlayerData();
  figure_.initPlayer({.uid = companion.player_id,
                      .dh = companion.dh,
                      .name = companion.name,
                      .sex = companion.sex,
                      .title = 0});
  figure_.idle();
  talk();
  // The first line is spoken at once above; the timer brings the later ones. With 6 seconds of
  // speech in a cycle of 13, about 7 stay quiet.
  talk_ = panel_.schedule({this, [this](double) { talk(); }}, kCycle);
}

void TravelFriend::talk() {
  constexpr double kSeconds = 6;
  constexpr int kLines = 3;
  const auto line = engine::randomSource().whole(1, kLines);
  bubble_.speak(stringCfgCom.content(engine::formatText("travel_default_dialog_%d", line)), kSeconds);
}

void TravelFriend::sayFarewell() {
  constexpr double kSeconds = 3;
  talk_.stop();
  bubble_.speak(stringCfgCom.content("travel_tips_9"), kSeconds);
  // Reading the data again after the farewell hides the panel if nobody is invited, or shows
  // whoever has been invited meanwhile.
  panel_.doSthDelay({this, [this] { show(); }}, kSeconds);
}
