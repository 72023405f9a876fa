/*
 * Keeps the player's place in the monthly sign-in and turns it into a list of days. A push of
 * `daily_sign` overwrites day_, state_ and hasToppedUp_, and the other methods work from these
 * three. A tap only sends a request or offers the way to a recharge; it doesn't change the fields
 * itself.
 */
#include "ui/activity/DailySignCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/MonthlySign.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/ComTipUI.h"
#include "ui/role/PlayerDB.h"

using namespace E_DAILY_SIGN_STATE;

static const GameModule dailySignComModule("ui.activity.DailySignCom", &GameClass::dailySignCom);

DailySignCom::DailySignCom() {
  const auto apply = [this](const Reply& reply) {
    const std::int64_t taken = reply.data["got_award"].toInt(1);
    day_ = reply.data["sign_day"].toInt<int>(1);
    // No reward taken gives GET_ONE, one taken gives GET_AGAIN, and any other count gives GOT.
    state_ = taken == 0 ? GET_ONE : taken == 1 ? GET_AGAIN : GOT;
    hasToppedUp_ = reply.data["recharged"].toInt() == 1;
    Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
  };
  commands({{Cmd::daily_sign_award, {callback()}}});
  pushes({{Cmd::daily_sign, {apply, notify()}}});
}

void DailySignCom::clear() {
  day_ = 1;
  state_ = GET_AGAIN;
  hasToppedUp_ = false;
}

bool DailySignCom::checkDailySignRed() const {
  return state_ == GET_ONE || (state_ == GET_AGAIN && hasToppedUp_);
}

std::vector<DailySignCom::Day> DailySignCom::getDataList() const {
  std::vector<Day> days;
  for (const auto& award :
       monthly_sign::awardsOf(Game->playerDB->getServerOpenTime(), TimeUtil->getCurTimeStamp())) {
    // Ids count from 1, as day_ does. With day_ at 3, days 1 and 2 are GOT, day 3 has state_ and
    // the later ones are NOT_YET.
    const int id = static_cast<int>(days.size()) + 1;
    days.push_back({.id = id,
                    .state = id < day_   ? GOT
                             : id > day_ ? NOT_YET
                                         : state_,
                    .award = award.empty() ? Triple() : award.front()});
  }
  return days;
}

void DailySignCom::onSignGetClicked(int day) {
  if (day > day_) return Game->tipMsg(stringCfgCom.content("act_sign_later"));
  if (day < day_ || state_ == GOT) return;
  if (checkDailySignRed()) return reqToGetDailySign();
  // Only today's day in GET_AGAIN without a top-up gets this far.
  askFirst(stringCfgCom.content("act_sign_again"),
           {this, [] { Game->gameSystemCom->gotoById(GameSystemCom::getFirstId(E_SYSTEM_TYPE::RECHARGE)); }});
}
