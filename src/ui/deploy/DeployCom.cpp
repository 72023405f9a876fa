/*
 * Sends the lineup requests, passes what comes back to the modules that keep it, and opens the
 * screens that depend on it. The constructor ties each command to its handlers, for replies and
 * for pushes. Both public ways of saving meet in `save`, which changes `DeployDB` only after the
 * server has accepted. Opening a screen first asks the server where needed, then checks that the
 * player is still where he asked from.
 */
#include "ui/deploy/DeployCom.h"

#include "GameClass.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "lib/protocol/Commands.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/BattleKind.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

static const GameModule deployComModule("ui.deploy.DeployCom", &GameClass::deployCom);

namespace {

/// The soldiers of a troop are those of its companions.
void readSoldiers(const Value& data) {
  // The troop's number is a sum over its companions: 1200 and 800 give 2000.
  std::int64_t soldiers = 0;
  for (const Value& companion : data["att_soldier_info"].items()) {
    soldiers += companion["soldier_num"].toInt();
  }
  Game->slgCom->setTeamSoldierNum(data["id"].toInt<int>(), soldiers);
}

}  // namespace

DeployCom::DeployCom() {
  // Only saving is wrapped in `unlessRefused`: its callback writes the lineup into `DeployDB`,
  // which must not happen for a refused one.
  commands({
      {Cmd::save_lineup, {unlessRefused(callback())}},
      {Cmd::lineup, {callback()}},
      {Cmd::fill_soldiers, {callback()}},
      {Cmd::move_between_troops, {callback()}},
      {Cmd::lineup_soldiers, {callback()}},
  });
  pushes({
      {Cmd::lineup, {applyTo(&GameClass::deployDB)}},
      {Cmd::fill_soldiers,
       {applyTo(&GameClass::attendantDB), [](const Reply& reply) { readSoldiers(reply.data); },
        always(notify())}},
      {Cmd::lineup_soldiers,
       {[](const Reply& reply) { Game->deployDB->setNormalDupSoldierNum(reply.data["num"].toInt()); }}},
  });
}

/// The first talisman goes apart from the others.
void DeployCom::save(const DeployDB::Key& key, const std::vector<int>& companions,
                     const std::vector<std::int64_t>& talismans, Done saved) {
  // For an empty list this stays at the beginning, as a step further would leave the range, and
  // both parts come out empty. Talismans 7, 8, 9 are split into 7 and 8, 9.
  const auto rest = talismans.empty() ? talismans.begin() : talismans.begin() + 1;
  const Value::List own(companions.begin(), companions.end());
  const Value::List first(talismans.begin(), rest);
  const Value::List others(rest, talismans.end());
  // Everything is captured by value, because the caller's lists may be gone when the reply comes.
  // The record is replaced before `saved` runs, so that callback already finds the new lineup.
  // Troops send no notice here.
  const auto keep = [key, companions, talismans, saved = std::move(saved)](const Value& reply) {
    Game->deployDB->replace(key, companions, talismans);
    saved(reply);
    if (!key.isTroop) Game->notify(Cmd::save_lineup);
  };
  // Each list follows its length: talismans 7, 8, 9 go out as 1, {7}, 2, {8, 9}.
  request(Cmd::save_lineup,
          {key.isTroop ? 1 : 0, key.type, own.size(), own, first.size(), first, others.size(), others},
          {this, keep});
}

void DeployCom::reqSlgChangeTalismanPos(int from, int to, int slot, Done done) {
  // Slot 1 is sent as place 11, slot 2 as 21 and slot 3 as 22, so the places don't run on from the
  // first.
  const int place = slot == 1 ? 11 : 19 + slot;
  const auto tellTalismans = [done = std::move(done)](const Value& reply) {
    Game->talismanDB->updateTalismanDeployStatusByDeployData();
    done(reply);
  };
  request(Cmd::move_between_troops, {from, place, to, place}, {this, tellTalismans});
}

// --- screens ---

int DeployCom::getDeployTypeByBattleType(int battle, const DeployParams& params) {
  const BattleKind& kind = battleKind(battle);
  // A kind whose lineup depends on the parameters brings a function for it; the others have a
  // fixed one.
  return kind.lineupOf ? kind.lineupOf(params) : kind.lineup;
}

void DeployCom::openDeployUI(DeployParams params) {
  const bool isTroop = battleKind(params.battle_type).isTroop;
  // Troops count from 1, so 0 means that none was chosen and there is nothing to open.
  if (isTroop && params.troop_id == 0) return;
  params.deploy_type = getDeployTypeByBattleType(params.battle_type, params);
  // This answer isn't waited for; the screen depends only on the lineup request below.
  if (Game->playerDB->isInLeague()) Game->leagueCom->reqGetLeagueHelpInfo();
  // Also when the server refuses: the screen then shows what is known.
  const auto show = [this, params, from = TapRequest::askedFrom()](const Value&) {
    if (from->isStillThere()) showDeployUI(params);
  };
  const Done open{this, show};
  if (isTroop) {
    reqSLGDeployTroopsData(params.troop_id, open);
  } else {
    reqDeployTroopsData(params.deploy_type, open);
  }
}

void DeployCom::openSpyUI(const DeployParams& params) {
  const BattleKind& kind = battleKind(params.battle_type);
  const engine::Callback show{this, [this, params, from = TapRequest::askedFrom()] {
                                if (from->isStillThere()) showSpyUI(params);
                              }};
  // Without a function to ask with, or without a player to ask about, the screen opens at once
  // from what `params` holds.
  if (kind.askForEnemy && params.player_id != 0) {
    kind.askForEnemy(params.player_id, show);
  } else {
    show();
  }
}
