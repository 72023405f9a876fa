/*
 * Fills a line with the count of attempts, the countdown to the next one and a button for more.
 * The overload for a kind merely gathers its numbers from the player's data and the config.
 * Nothing here runs by itself, so the countdown moves only when the caller calls again.
 */
#include "ui/common/Attempts.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/RecoverConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/TimeEx.h"
#include "ui/common/AlignDecorator.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

void showAttempts(Widget& line, std::int64_t left, std::int64_t most, double nextAt) {
  const bool areMissing = left < most;
  // A full count or a `nextAt` of 0 hides the countdown.
  const bool isTimed = areMissing && nextAt > 0;
  auto& time = get<Widget>(line, "panRow/txtTime");
  if (isTimed) {
    // Whole seconds, rounded down and never below 0: 10.7 seconds ahead gives 10, and a moment
    // already past gives 0.
    const double seconds = std::max(std::floor(nextAt - TimeUtil->getCurTimeStamp()), 0.0);
    setContent(time, stringCfgCom.contentfmt("bow_tips_5", TimeEx::Get24FormatStr(seconds)));
  }
  changeVisible(time, isTimed);
  changeVisible(get<Widget>(line, "panRow/btnAdd"), areMissing);
  setContent(get<Widget>(line, "panRow/txt"), engine::formatText("%d/%d", left, most));
}

void showAttempts(Widget& line, int kind) {
  const PlayerDB& player = *Game->playerDB;
  showAttempts(line, player.getRoleRecoverValue(kind), RecoverConfig.limit(kind),
               player.getRoleRecoverTime(kind));
}
