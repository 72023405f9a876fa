/*
 * Connects the recruitment pools to the server: it registers the module and its system entry,
 * routes the replies to TavernDB and opens the hall. A draw marks the pools as outdated until the
 * next Cmd::tavern reply, and screens ask arePoolsOutdated() before they quote a price.
 */
#include "ui/wards/TavernCom.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/wards/TavernDB.h"

using engine::Value;

static const GameModule tavernComModule("ui.wards.TavernCom", &GameClass::tavernCom);
static const SystemEntry tavernComSystem(E_SYSTEM_TYPE::WARDS,
                                         {.open = [](int page) { Game->tavernCom->openTavernUI(page); },
                                          .closesOthers = true,
                                          .waiting = [] { return Game->tavernDB->getTavernRedNum(); },
                                          .waitingChangesOn = {GlobalEvent::WARDS_LEFT_TIME_UPDATE,
                                                               GlobalEvent::ON_TOOL_UPDATE}});

TavernCom::TavernCom() {
  commands({
      {Cmd::tavern, {applyTo(&GameClass::tavernDB), [this] { arePoolsOutdated_ = false; }, callback()}},
      {Cmd::draw, {[this](const Reply& reply) { onDrawn(reply); }, callback()}},
  });
  pushes({{Cmd::update_atlas, {applyTo(&GameClass::tavernDB)}}});
}

void TavernCom::onDrawn(const Reply& reply) {
  // Raised before the notification, so a screen that reacts to the draw already knows that its
  // prices are old.
  arePoolsOutdated_ = true;
  reqTavernData();
  Value drawn = reply.data;
  drawn.set("draw_type", reply.sent["kind"]);
  Game->notify(reply.command, drawn);
  if (!isOpen("TavernUI")) tellDraw(drawn);
}

void TavernCom::tellDraw(const Value& reply) {
  for (const char* const gains : {"luck_award", "award"}) Game->attrCom->tellGains(gainsOf(reply[gains]));
}

void TavernCom::openTavernUI(int page) {
  Game->attendantCom->reqAttendantsList();
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::WARDS)) return;
  reqTavernData(opening([this, page] { addHall(page); }));
}
