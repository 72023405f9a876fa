/*
 * Keeps the client's copy of the Lingshan run and sends the requests about it. A pushed info
 * record replaces state, result flag, time left and run together through apply(), while the
 * replies about a rival's lineup and a seen result each update one field. reqQuit() and
 * GetRedNum() then decide from what is stored.
 */
#include "ui/lingshan/LingShanCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

using engine::Value;

static const GameModule lingShanComModule("ui.lingshan.LingShanCom", &GameClass::lingshanCom);

LingShanRun::LingShanRun(const Value& record)
    : battle_round(record["battle_round"].toInt<int>()),
      hp_left(record["hp_left"].toInt()),
      hp_max(record["hp_max"].toInt()),
      player_id(record["player_id"].toInt()),
      nick(record["nick"].toText()),
      sex(record["sex"].toInt<int>()),
      dh(record["dh"].toInt<int>()),
      opp_hp_left(record["opp_hp_left"].toInt()),
      opp_hp_max(record["opp_hp_max"].toInt()) {}

LingShanCom::LingShanCom() {
  commands({
      {Cmd::lingshan_rival,
       {[this](const Reply& reply) { other_ = reply.data["opp_bat_info"]; }, callback()}},
      {Cmd::lingshan_seen,
       {[this](const Reply& reply) { batRes_ = reply.data["bat_res"].toInt<int>(1); }, callback()}},
  });
  const auto tellHud = [] { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "lingshan"); };
  pushes({{Cmd::lingshan_info, {[this](const Reply& push) { apply(push.data); }, tellHud}}});
}

void LingShanCom::clear() {
  // An empty record takes the same path as a push, so the fallbacks in apply() reset everything
  // but other_.
  apply({});
  other_ = {};
}

void LingShanCom::apply(const Value& info) {
  state_ = info["state"].toInt<int>(E_LING_SHAN_STATE::Invalid);
  // A record without this field must count as seen, hence 1, since 0 means that the win is still
  // to be shown.
  batRes_ = info["bat_res"].toInt<int>(1);
  leftTime_ = info["left_time"].toInt<int>();
  run_ = LingShanRun(info["battle_info"][0]);
}

void LingShanCom::reqOtherInfo(std::int64_t player, const engine::Callback& done) {
  request(Cmd::lingshan_rival, {player}, accepted([done] { done(); }));
}

void LingShanCom::reqBattleFlag(const engine::Callback& done) {
  request(Cmd::lingshan_seen, {0}, accepted([done] { done(); }));
}

void LingShanCom::reqQuit(Done done) {
  const bool isUnderWay = state_ == E_LING_SHAN_STATE::Fighting || state_ == E_LING_SHAN_STATE::Done;
  // Only here is `done` handed on: in the other states nothing is sent and it doesn't run, so
  // callers can't rely on it.
  if (isUnderWay) return request(Cmd::lingshan_leave, {0}, std::move(done));
  if (state_ == E_LING_SHAN_STATE::Invalid) return;
  Game->tipMsg(stringCfgCom.content(CheckHasAwardCanGain() ? "ling_shan_tips1" : "ling_shan_tips3"));
}

int LingShanCom::GetRedNum() const {
  const bool isThere =
      state_ != E_LING_SHAN_STATE::Invalid && Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::LING_SHAN);
  if (!isThere) return 0;
  // A run that has started adds one: with leftTime_ at 2 the result is 2 before the start and 3
  // after it.
  return leftTime_ + (state_ == E_LING_SHAN_STATE::NotStarted ? 0 : 1);
}
