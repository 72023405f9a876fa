/*
 * Announces companions that the server has given. A push goes to onGained(), which asks afresh for
 * the hall's data and for the roster; when the roster request calls back, recommendations are
 * updated and the original command goes on to open screens. The reveals are queued in the same
 * call and don't wait for the roster.
 */
#include "ui/wards/WardsCom.h"

#include "GameClass.h"
#include "data/LogicCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/travel/TravelDB.h"
#include "ui/wards/TavernCom.h"

using engine::Value;

static const GameModule wardsComModule("ui.wards.WardsCom", &GameClass::wardsCom);
static const SystemEntry wardsComSystem(E_SYSTEM_TYPE::TAVEN_EXCHANGE,
                                        {.open = [](int) { Game->wardsCom->openExchangeUI(); }});

WardsCom::WardsCom() {
  commands({{Cmd::atlas_reward, {[] { Game->tavernCom->reqTavernData(); }, unlessRefused(callback())}}});
  pushes({{Cmd::new_companions, {[this](const Reply& push) { onGained(push.command, push.data); }}}});
}

void WardsCom::onGained(int command, const Value& data) {
  // Runs when the roster request calls back, so screens hear of the command after the new list was
  // asked for. The push is captured by value because it must outlast this call.
  const auto onRoster = [command, data] {
    for (const Value& gained : data["att"].items()) {
      Game->attendantDB->addAttendantRecommendSatisfy(gained["tid"].toInt<int>());
    }
    Game->notify(command, data);
  };
  Game->tavernCom->reqTavernData();
  Game->attendantCom->reqAttendantsList(0, engine::Callback{this, onRoster});

  if (data["source"].toInt() == E_SOURCE::DRAW_CARD)
    return;  // the hall shows them once the draw has been seen
  for (const Value& gained : data["att"].items()) {
    if (Game->travelDB->isTraveling()) continue;
    const auto hasSeenBattle = [] { return Game->getScenceIdx() != SCENCE_ID::BATTLE; };
    const auto show = [this, tid = gained["tid"].toInt<int>()] { openRecruitSucceedUI(tid); };
    // The queue gets a condition and an action: while the scene is the battle, the reveal waits.
    // Two gained companions make two entries, each with its own tid.
    Game->logicCom->addCmd({this, hasSeenBattle}, {this, show});
  }
}
