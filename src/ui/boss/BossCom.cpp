/*
 * Carries the traffic between the server and the boss screens. Pushes about members, HP and the
 * boss go straight into BossDB, from which the screens read; a result is stored there too and then
 * announced. Opening runs through two checks and a request, and showScene() waits for the answer
 * to boss_info.
 */
#include "ui/boss/BossCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/boss/BossDB.h"
#include "ui/timeActivity/TimeActivityCom.h"
#include "ui/timeActivity/TimeActivityDB.h"

using engine::Value;

static const GameModule bossComModule("ui.boss.BossCom", &GameClass::bossCom);
static const SystemEntry bossComSystem(E_SYSTEM_TYPE::BOSS,
                                       {.open = [](int) { Game->bossCom->openBossUI(); }});

BossCom::BossCom() {
  // Listed ahead of callback(), so that the player already counts as IDLE when the screen's own
  // callback sends him on to fight.
  const auto rise = [](const Reply&) { Game->bossDB->updateMyState(E_BOSS_ROLE_STATE::IDLE); };
  commands({
      {Cmd::boss_revive, {rise, callback()}},
      {Cmd::boss_inspire, {toast("boss_tips_1"), [this] { reqToGetBossBaseData(); }}},
  });
  pushes({
      {Cmd::boss_members, {applyTo(&GameClass::bossDB)}},
      {Cmd::boss_hp, {applyTo(&GameClass::bossDB)}},
      {Cmd::boss_info, {applyTo(&GameClass::bossDB)}},
      {Cmd::boss_result, {[this](const Reply& push) { onResult(push.data); }}},
  });
}

void BossCom::reqToMove(engine::Vec2 place) {
  // Fractions are cut off: (312.7, 88.2) is sent as 312 and 88, after the count 2.
  const Value::List point{static_cast<int>(place.x), static_cast<int>(place.y)};
  request(Cmd::boss_move, {point.size(), point});
}

void BossCom::reqToRevive(Revival way, Done done, engine::Callback timeout) {
  request(Cmd::boss_revive, {static_cast<int>(way)}, std::move(done), std::move(timeout));
}

/// Only for those who are there. Who is in battle sees it afterwards.
void BossCom::onResult(const Value& result) {
  if (!isOpenOrCovered("BossUI")) return;
  Game->bossDB->setResult(result);
  Game->notify("boss_result");
}

/// The server tells first who is there and how the boss is.
void BossCom::openBossUI() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::BOSS)) return;
  const auto enter = [this] {
    Game->timeActivityCom->reqTimeActivityList();
    // Must come before the members are asked for. An answer with a single entry doesn't clear the
    // list, so people from the last visit would stay in it.
    Game->bossDB->initMemberList();
    reqBossPlayerData();
    request(Cmd::boss_info, {0}, opening([this] { showScene(); }));
  };
  Game->timeActivityDB->checkActOpenAndTips(E_TIME_ACT_TYPE::BOSS, {this, enter});
}
