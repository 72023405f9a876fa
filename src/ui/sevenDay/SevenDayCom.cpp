/*
 * Ties the event to the server and to the list of systems. A `seven_days` push is stored in `db_`
 * and then announced, and an award request is followed by a new `seven_days` request, as its own
 * reply isn't stored here.
 */
#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/shop/ShopDB.h"

static const GameModule sevenDayComModule("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
static const SystemEntry sevenDayComSystem(
    E_SYSTEM_TYPE::SEVENDAY,
    {.open = [](int) { Game->sevenDayCom->openSevenDayUI(); },
     .isOn = [] { return Game->sevenDayCom->isSevenDayActOpen(); },
     .waiting = [] { return Game->sevenDayCom->checkSevenDayRed() ? 1 : 0; },
     .waitingChangesOn = {GlobalEvent::ON_SEVEN_DAY_CLOSE, GlobalEvent::ON_SEVEN_REFRESH}});

SevenDayCom::SevenDayCom() {
  const Step apply = [this](const Reply& reply) { db_.onProtocol(reply.command, reply.data); };
  const Step tell = [] { Game->dispatchCustomEvent(GlobalEvent::ON_SEVEN_REFRESH); };
  commands({{Cmd::seven_days_award, {always([this] { reqToSevenDayData(); })}}});
  // `apply` must come before `tell`, or listeners to ON_SEVEN_REFRESH would read the old points.
  pushes({
      {Cmd::seven_days, {apply, tell}},
      {Cmd::seven_days_over, {notify()}},
  });
}

bool SevenDayCom::isSevenDayActOpen() const {
  constexpr int kLastDay = 14;
  // Day 14 still counts as open, day 15 no longer.
  return Game->shopDB->getOpenDate() <= kLastDay;
}
