#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/shop/ShopDB.h"

static const GameModule gameModule("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::SEVENDAY,
                                     {.open = [](int) { Game->sevenDayCom->openSevenDayUI(); },
                                      .isOn = [] { return Game->sevenDayCom->isSevenDayActOpen(); },
                                      .waiting = [] { return Game->sevenDayCom->checkSevenDayRed() ? 1 : 0; },
                                      .waitingChangesOn = {GlobalEvent::ON_SEVEN_DAY_CLOSE,
                                                           GlobalEvent::ON_SEVEN_REFRESH}});

SevenDayCom::SevenDayCom() {
  const Step apply = [this](const Reply& reply) { db_.onProtocol(reply.command, reply.data); };
  const Step tell = [] { Game->dispatchCustomEvent(GlobalEvent::ON_SEVEN_REFRESH); };
  commands({{21101, {always([this] { reqToSevenDayData(); })}}});
  pushes({
      {21100, {apply, tell}},
      {21102, {notify()}},
  });
}

bool SevenDayCom::isSevenDayActOpen() const {
  constexpr int kLastDay = 14;
  return Game->shopDB->getOpenDate() <= kLastDay;
}
