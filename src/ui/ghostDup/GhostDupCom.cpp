/*
 * Sends the requests of the ghost tower and decides which of its screens opens. Answers and pushes
 * go into `ghostDupDB`, and the run id there, 0 for none, chooses between the start screen and
 * that of a run. `isClaiming_` and `isEnding_` let one claim and one ending be under way at a
 * time; each way out of such a request has to clear its flag, or later calls would return at once.
 */
#include "ui/ghostDup/GhostDupCom.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule ghostDupComModule("ui.ghostDup.GhostDupCom", &GameClass::ghostDupCom);
static const SystemEntry ghostDupComSystem(E_SYSTEM_TYPE::GHOST_DUP,
                                           {.open = [](int) { Game->ghostDupCom->openGhostDup(); },
                                            .waiting = [] { return Game->ghostDupDB->getRedNum(); },
                                            .waitingChangesOn = {Cmd::update_player_attr,
                                                                 GlobalEvent::ON_LEAGUE_CHANGE}});

GhostDupCom::GhostDupCom() {
  const auto begin = [this] {
    // Set even if the player has left the screen from which he began; the detail screen opens only
    // if that one is still there.
    hasJustBegun_ = true;
    if (TapRequest::askedFrom()->isStillThere()) openGhostDupDetailUI();
  };
  const auto tellHud = [] { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "ghostDup"); };
  commands({
      {Cmd::ghost_roster, {applyTo(&GameClass::ghostDupDB), callback()}},
      {Cmd::ghost_begin, {begin}},
  });
  pushes({{Cmd::ghost_run, {applyTo(&GameClass::ghostDupDB), tellHud}}});
}

void GhostDupCom::clear() {
  hasJustBegun_ = false;
  isClaiming_ = false;
  isEnding_ = false;
}

void GhostDupCom::reqToGetGhostDupBattle(bool skips, const std::vector<int>& companions,
                                         const std::vector<std::int64_t>& talismans, int floor,
                                         const engine::Callback& done) {
  const Value::List own(companions.begin(), companions.end());
  // The first talisman travels apart from the others: 11, 12, 13 go as one list with 11 and one
  // with 12 and 13, each after its length. With no talismans, `begin() + 1` would lie past the
  // end, so both lists stay empty.
  const auto rest = talismans.empty() ? talismans.begin() : talismans.begin() + 1;
  const Value::List first(talismans.begin(), rest);
  const Value::List others(rest, talismans.end());
  request(Cmd::ghost_battle,
          {skips ? 0 : 1, own.size(), own, first.size(), first, others.size(), others, floor},
          {this, [done](const Value&) { done(); }});
}

/// The server may have opened it already, and the answer was lost.
void GhostDupCom::reqToGetGhostDupBoxAward(const Awards& done) {
  if (std::exchange(isClaiming_, true)) return;
  const engine::Callback giveUp(this, [this] { isClaiming_ = false; });
  const auto open = [this, done](const Value& reply) {
    isClaiming_ = false;
    if (!done) Game->attrCom->tellKeptGains();
    if (!isRefused(reply)) done(gainsOf(reply["award_list"]));
  };
  const auto check = [=, this](const Value& reply) {
    // The box is requested only if the run's state, looked at after this answer, still has one to
    // open.
    if (isRefused(reply) || Game->ghostDupDB->getCurGhostState() != E_GHOST_DUP_STATE::CAN_GET_BOX_AWARD) {
      return giveUp();
    }
    request(Cmd::ghost_box, {0}, {this, open}, giveUp);
  };
  request(Cmd::ghost_run, {0}, {this, check}, giveUp);
}

void GhostDupCom::reqToGhostDupList(const engine::Callback& done) {
  request(Cmd::ghost_roster, {0}, accepted([done] { done(); }));
}

/// By the time of the answer the store knows of no run any more.
void GhostDupCom::reqToReset() {
  if (std::exchange(isEnding_, true)) return;
  // The settlement is copied as this lambda is made, before the request goes out.
  const auto settle = [this, settlement = Game->ghostDupDB->getSettlement()](const Value& reply) {
    isEnding_ = false;
    if (isRefused(reply)) return;
    closeView("GhostDrawUI");
    openGhostSettleAccounts(reply["rank"].toInt<int>(), settlement);
  };
  // The run may be over all the same.
  const auto leaveEnded = [this] {
    if (isOpen("GhostDupDetailUI") && Game->ghostDupDB->getOriGhostDupID() == 0) openGhostDupUI();
  };
  // After a timeout it is unknown whether the run has ended, so the data are asked for again. An
  // id of 0 with the detail screen still open then leads back to the start screen.
  const auto onTimeout = [this, leaveEnded] {
    isEnding_ = false;
    reqToGetGhostDupData(accepted(leaveEnded));
  };
  request(Cmd::ghost_end, {0}, {this, settle}, {this, onTimeout});
}

void GhostDupCom::reqToGetStart() { request(Cmd::ghost_begin, {0}); }

void GhostDupCom::openGhostDup() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::GHOST_DUP)) return;
  if (!Game->playerDB->isInLeague()) return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
  const auto open = [this] {
    Game->ghostDupDB->getOriGhostDupID() == 0 ? openGhostDupUI() : openGhostDupDetailUI();
  };
  // Which screen is right depends on the run id, so the choice waits for fresh data.
  reqToGetGhostDupData(opening(open));
}
