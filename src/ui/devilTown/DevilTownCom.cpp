/*
 * Handles the requests, pushes and stored choices of the devil town. The constructor ties each
 * command to steps that write into db_; a state push then dispatches on_devil_town_data_update, on
 * which the run's screen redraws. The last hall and the wish to pass over fights are kept in
 * LocalDB for each player. Ending a run and sweeping a hall send their request first and show the
 * awards from its reply.
 */
#include "ui/devilTown/DevilTownCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/SystemKind.h"
#include "data/TripleKind.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SweepScreen.h"
#include "ui/common/UIManager.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

namespace {

void openTown(int) {
  // Checked before the other views are closed, so a refusal leaves the player where he was.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::DEVIL_TOWN)) return;
  Game->uiManager->closeAllView();
  Game->dvTownCom->openDevilTownView();
}

// Other ids of this type count as 0. kChallenge is defined below the entry that uses this
// function, but it is read only when the function is called.
std::int64_t countLeft(int id) {
  return id == DevilTownCom::kChallenge.id ? Game->dvTownCom->getDB().getDupData().left_time : 0;
}

// The uid in both keys keeps players on one device apart. Changing a key's form would lose what is
// stored under the old one.
std::string keyOfLastHall() { return Game->playerDB->getPlayerUid().print() + "_player_last_elidup"; }
std::string keyOfPassFight() { return "eli_dup_pass_fight" + Game->playerDB->getPlayerUid().print(); }

}  // namespace

static const GameModule devilTownComModule("ui.devilTown.DevilTownCom", &GameClass::dvTownCom);
static const SystemEntry devilTownComSystem(E_SYSTEM_TYPE::DEVIL_TOWN,
                                            {.open = openTown,
                                             .waiting = [] { return Game->dvTownCom->getRedNum(); },
                                             .waitingChangesOn = {GlobalEvent::on_devil_town_data_update}});
static const ScreenEntry dvtWipeOutEntry("ui.devilTown.DvtWipeOut", "DvtWipeOut",
                                         [] { Game->dvTownCom->openWipeOutView(1); });
static const TripleEntry challengesEntry(E_ROLE_ATTR_TYPE::OTHER_2, {.held = countLeft});

const Triple DevilTownCom::kChallenge{E_ROLE_ATTR_TYPE::OTHER_2, 1};

DevilTownCom::DevilTownCom() {
  const auto begin = [this](const Reply& reply) {
    // Taken from what was sent, not from the reply's data, so it is the hall that the player asked
    // for.
    const int hall = reply.sent["id"].toInt<int>();
    setLastEliDupId(hall);
    db_.onChallenge(hall);
    if (db_.getDupData().eli_dup_id != hall) db_.setEliDupId(hall);
    refreshView();
  };
  const auto goOn = [this](const Reply& reply) {
    db_.setDupId(reply.sent["id"].toInt<int>());
    refreshView();
  };
  const auto takeCards = [this](const Reply& reply) { db_.setExtraAwards(reply.data); };
  // What he has turned shows on the cards, or in toasts once these have closed.
  const auto tellTurned = [this] {
    if (!isOpen("ExtraAward")) Game->attrCom->tellKeptGains();
  };
  // callback() stands last in each list, behind the steps that update db_, so that whoever waits
  // for the answer finds the new state.
  commands({
      {Cmd::devil_enter, {begin, callback()}},
      {Cmd::devil_challenge, {goOn, callback()}},
      {Cmd::devil_turn, {tellTurned, callback()}},
      {Cmd::devil_sweep, {takeCards, [this] { c2sGetDupData(); }, callback()}},
  });
  // The data is stored before the event goes out, since the listeners read it from db_.
  pushes({
      {Cmd::devil_state,
       {[this](const Reply& push) { db_.setDupData(push.data); },
        [] { Game->dispatchCustomEvent(GlobalEvent::on_devil_town_data_update); }}},
      {Cmd::devil_cards, {takeCards}},
      {Cmd::devil_end, {[this](const Reply& push) {
         // Only marks the end. No event is dispatched here, so DevilDetail::endIfLost() acts on it
         // when the screen is next redrawn.
         if (push.data["state"] == 1) db_.setStateEnd(true);
       }}},
  });
}

void DevilTownCom::c2sChallenge(int stage, bool isSkipped, const Value::List& helpers, Done done) {
  // Either wish is enough to spare the fight: 1 is sent only if neither this battle is skipped nor
  // fights in this hall are passed over.
  const bool isWatched = !isSkipped && !isPassFight();
  request(Cmd::devil_challenge, {isWatched ? 1 : 0, stage, helpers.size(), helpers}, std::move(done));
}

// --- the halls ---

std::vector<int> DevilTownCom::getOpenedDupLst() {
  // Runs from the back, which needs the ids to be listed from the last hall to the first. A hall
  // is added before it is tested, so the first one out of reach still gets in and ends the loop:
  // with 1 and 2 reached and 3 not, the result is 1, 2, 3.
  const auto& fromLast = EliteDupConfig.getIds();
  std::vector<int> halls;
  for (auto hall = fromLast.rbegin(); hall != fromLast.rend(); ++hall) {
    halls.push_back(static_cast<int>(*hall));
    if (!isReached(halls.back())) break;
  }
  std::ranges::sort(halls);
  return halls;
}

bool DevilTownCom::isReached(int hall) {
  // Passing exactly the limiting stage is enough.
  return Game->dungeonCom->getMaxPassDupId() >= EliteDupConfig.dup_limit(hall);
}

int DevilTownCom::getLastEliDupId() {
  const std::int64_t hall = Game->localDB->getIntForKey(keyOfLastHall(), 1);
  // A stored hall that the config does not have falls back to the first, just as when nothing is
  // stored.
  return EliteDupConfig.find(hall) ? static_cast<int>(hall) : 1;
}

void DevilTownCom::setLastEliDupId(int hall) {
  // 0 stands for no hall and must not overwrite the last real one.
  if (hall != 0) Game->localDB->setIntForKey(keyOfLastHall(), hall);
}

// --- the run ---

int DevilTownCom::getEliDupId() const { return std::max(db_.getDupData().eli_dup_id, 1); }

bool DevilTownCom::isPassDup(int stage) const {
  // Answers for the whole hall that the stage belongs to, not for the single stage.
  return db_.isPass(static_cast<int>(DungeonConfig.belong(stage)));
}

bool DevilTownCom::isPassFight() const {
  // The choice is one for all halls but takes effect only in cleared ones; any stored text other
  // than "true" means no.
  return db_.isPass(getEliDupId()) && Game->localDB->getStringForKey(keyOfPassFight()) == "true";
}

void DevilTownCom::setPassFight(bool passes) {
  Game->localDB->setStringForKey(keyOfPassFight(), passes ? "true" : "false");
}

void DevilTownCom::endRun(const std::string& text) {
  // The text is captured by value, because the reply comes after endRun() has returned, when the
  // caller's string may be gone.
  const auto settle = [this, text](const Value& reply) {
    // After a refusal the run goes on, so no awards are shown and the screen stays open.
    if (isRefused(reply)) return;
    const auto leave = [this] { closeView("DevilDetail"); };
    Game->tinyCom->openDupJieSuan(gainsOf(reply["awards"]), text, {this, leave});
  };
  c2sGiveUp({this, settle});
}

std::int64_t DevilTownCom::getRedNum() const {
  constexpr int kMost = 99;
  // Counts only while the town is open, and at most 99: 120 left are shown as 99.
  const bool isOpen =
      Game->gameSystemCom->isOpenBySystemId(GameSystemCom::getFirstId(E_SYSTEM_TYPE::DEVIL_TOWN));
  return isOpen ? std::min(db_.getDupData().left_time, kMost) : 0;
}

// --- screens ---

void DevilTownCom::openWipeOutView(int hall) {
  const auto& stages = EliteDupConfig.dup_id_list(hall);
  const auto sweep = [this, hall](const SweepRun::Answer& answer) { c2sWipeOut(hall, answer); };
  const auto read = [](const Value& reply) {
    SweepRun::Rows rows;
    // One row for each swept stage, in the order of the reply.
    for (const Value& stage : reply["sub_awards"].items()) rows.push_back(gainsOf(stage["awards"]));
    return rows;
  };
  // The price is one ticket for each stage and one challenge for the hall, so 10 stages take 10
  // tickets and 1 challenge. The awards announced are those of the last stage, so the hall needs
  // at least one. The cards opened at the end were stored by takeCards when the reply came.
  openSweepScreen({
      .screen = "DvtWipeOut",
      .owner = this,
      .awards = DungeonConfig.award(stages.back()),
      .costs = {tools(kSweepTicket, std::ssize(stages)), kChallenge},
      .getLeft = {this, [] { return 1; }},  // they are among the costs
      .isSingle = true,
      .rowTitle = "sweep_stage",
      .sweep = {this, sweep},
      .read = read,
      .onEnd = {this, [this] { openExtraAwardView(); }},
  });
}
