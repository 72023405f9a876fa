#include "ui/wards/TavernCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/wards/TavernDB.h"

using engine::Value;

static const GameModule gameModule("ui.wards.TavernCom", &GameClass::tavernCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::WARDS,
                                     {.open = [](int page) { Game->tavernCom->openTavernUI(page); },
                                      .closesOthers = true,
                                      .waiting = [] { return Game->tavernDB->getTavernRedNum(); },
                                      .waitingChangesOn = {GlobalEvent::WARDS_LEFT_TIME_UPDATE,
                                                           GlobalEvent::ON_TOOL_UPDATE}});

TavernCom::TavernCom() {
  commands({
      {20100, {applyTo(&GameClass::tavernDB), [this] { arePoolsOutdated_ = false; }, callback()}},
      {20101, {[this](const Reply& reply) { onDrawn(reply); }, callback()}},
  });
  pushes({{20004, {applyTo(&GameClass::tavernDB)}}});
}

void TavernCom::onDrawn(const Reply& reply) {
  arePoolsOutdated_ = true;
  reqTavernData();
  Value drawn = reply.data;
  drawn.set("draw_type", reply.sent[1]);
  Game->notify(reply.command, drawn);
}

void TavernCom::openTavernUI(int page) {
  Game->attendantCom->reqAttendantsList();
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::WARDS)) return;
  reqTavernData(opening([this, page] { addHall(page); }));
}
