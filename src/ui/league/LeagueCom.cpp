/*
 * Sends the league's requests and spreads the replies to LeagueDB, PlayerDB and the open screens.
 * The constructor ties each command to a row of steps, and the request methods only build
 * payloads. Pushes of changes carry ids alone: they trigger a request for the items named, whose
 * reply onLeagueItems() or onMyItems() stores. A changed league id among the player's own items
 * ends in onLeagueChange(), which closes or reopens screens to fit.
 */
#include "ui/league/LeagueCom.h"

#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/UIManager.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule leagueComModule("ui.league.LeagueCom", &GameClass::leagueCom);
static const SystemEntry leagueComSystems[] = {
    {E_SYSTEM_TYPE::LEAGUE,
     {.open = [](int) { Game->leagueCom->openLeague(); },
      .closesOthers = true,
      .waiting = [] { return Game->leagueDB->getRedNum(); },
      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE, GlobalEvent::ON_LEAGUE_CHANGE}}},
    {E_SYSTEM_TYPE::LEAGUE_PARTY,
     {.open = [](int) { Game->leagueCom->openLeague(LeagueCom::Buttons); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::LEAGUE_DONATE, {.open = [](int) { Game->leagueCom->openLeagueDonateUI(); }}},
};

namespace {

/// A reply with the items that were asked for.
Value withItems(const Value& reply, const Value& items) {
  // The reply is copied, since it is const, and gets the ids from the request, so that LeagueDB
  // can tell which items the values belong to.
  Value data = reply;
  data.set("ids_list", items);
  return data;
}

bool has(const Value& items, E_LEAGUE_UPDATE_ID::Type item) {
  return std::ranges::count(items.items(), Value(item)) > 0;
}

// Puts the length before the list, as the id requests send it: {7, 9} becomes [2, [7, 9]].
template <class Items>
Value::List counted(const Items& items) {
  return {items.size(), Value::List(items.begin(), items.end())};
}

/// Fewer or other gifts wait, which shows in many places.
void tellOfGifts() {
  Game->notify(GlobalEvent::ON_LEAGUE_GIFT_UPDATE);
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "league");
}

}  // namespace

LeagueCom::LeagueCom() {
  const Step store = applyTo(&GameClass::leagueDB);
  const auto setLeague = [](const Reply& reply) { Game->playerDB->setLeagueID(reply.data["id"].toInt()); };
  // The ids are read from what was sent, not from the reply, so every application in the request
  // leaves the list at once.
  const auto removeApplicants = [](const Reply& reply) {
    for (const Value& application : reply.sent["ids"].items())
      Game->leagueDB->updateApplyList(application.toInt());
  };
  const auto removeInvitation = [](const Reply& reply) {
    Game->leagueDB->updateLeagueInviteList(reply.sent["id"].toInt());
  };
  const auto removeGift = [](const Reply& reply) { Game->leagueDB->delGiftById(reply.sent["id"].toInt()); };
  const auto leave = [] {
    Game->playerDB->setLeagueID(0);
    Game->uiManager->closeAllView();
  };
  // League 0 in the reply means that the search found none: the player gets a tip and the screens
  // aren't notified.
  const auto tellFound = [](const Reply& reply) {
    if (reply.data["league"].toInt() == 0) return Game->tipMsg(stringCfgCom.content("league_not_found"));
    Game->notify(reply.command, reply.data);
  };

  // The order within a row matters. For my_league the league id is set before the callback runs,
  // because openLeague() chooses the screen by it there. For league_found the callback comes
  // before openAnew(), which closes all views, including the one that asked. A plain callback()
  // hears of refusals too, which LeagueCreateUI needs to show the fault; league_notice shuts them
  // out with unlessRefused.
  commands({
      {Cmd::league, {store, callback()}},
      {Cmd::league_found, {setLeague, callback(), toast("league_tips_8"), [this] { openAnew(); }}},
      {Cmd::league_invite, {toast("league_tips_4"), callback()}},
      {Cmd::league_answer_applicants, {always(removeApplicants), callback(), always(notify())}},
      {Cmd::league_appoint, {toast("league_done"), callback()}},
      {Cmd::league_notice, {toast("league_tips_5"), unlessRefused(callback())}},
      {Cmd::league_apply,
       {[](const Reply& reply) { Game->leagueDB->updateLeagueOp(reply.sent["id"].toInt(), true); }}},
      {Cmd::league_quit, {leave}},
      {Cmd::league_donate, {[] { Game->leagueDB->setIsCanDonate(false); }}},
      {Cmd::my_league, {setLeague, store, callback()}},
      {Cmd::league_list, {store, callback()}},
      {Cmd::league_answer_invitation, {always(removeInvitation), always(notify())}},
      {Cmd::league_items, {[this](const Reply& reply) { onLeagueItems(reply); }, callback()}},
      {Cmd::my_league_items, {[this](const Reply& reply) { onMyItems(reply); }}},
      {Cmd::league_log, {store, callback()}},
      {Cmd::league_search, {tellFound, callback()}},
      {Cmd::league_raise_skill,
       {[](const Reply& reply) { Game->leagueDB->raiseSkill(reply.sent["type"].toInt<int>()); },
        toast("league_tips_6"), [this] { reqToGetLeagueSkill(); }}},
      {Cmd::league_skills, {store, callback()}},
      {Cmd::league_help, {store, callback()}},
      {Cmd::lend_companion, {callback()}},
      {Cmd::league_gifts, {store}},
      {Cmd::league_open_gift, {removeGift, [] { tellOfGifts(); }}},
  });
  // The two change pushes name only what has changed, so the values are fetched with a second
  // request. Logs and gifts are stored straight from the push.
  pushes({
      {Cmd::league_changes,
       {[this](const Reply& push) { request(Cmd::league_items, counted(push.data["id"].items())); }}},
      {Cmd::my_league_changes,
       {[this](const Reply& push) { request(Cmd::my_league_items, counted(push.data["id"].items())); }}},
      {Cmd::league_new_log, {store}},
      {Cmd::league_gift_changes, {store}},
  });
  // Gifts are fetched only for a member, so the event does nothing here while the player has no
  // league.
  engine::events().listen(GlobalEvent::ON_LEAGUE_CHANGE, {this, [this](const Value&) {
                                                            if (Game->playerDB->isInLeague())
                                                              reqLeagueGiftInfo();
                                                          }});
  // The commands of two members sitting together are registered apart, in that method.
  listenToLeagueCp();
  scheduleUpdate(1);
}

void LeagueCom::update(double /*dt*/) {
  // Notifies only when updateGiftList() reports a change, so that screens and HUD aren't redrawn
  // on each run.
  if (Game->leagueDB->updateGiftList()) tellOfGifts();
}

// --- what has changed ---

void LeagueCom::reqToUpdateLeagueData(const Items& changed, Done done) {
  request(Cmd::league_items, counted(changed), std::move(done));
}

void LeagueCom::reqToUpdatePlayerLeagueData(const Items& changed) {
  request(Cmd::my_league_items, counted(changed));
}

// The items are stored first. If the members are among them, the player's own data is then asked
// for as well.
void LeagueCom::onLeagueItems(const Reply& reply) {
  const Value& items = reply.sent["ids"];
  Game->leagueDB->onProtocol(reply.command, withItems(reply.data, items));
  // His own job may have changed with those of the others.
  if (has(items, E_LEAGUE_UPDATE_ID::MEMBER)) reqPlayerLeagueData();
}

void LeagueCom::onMyItems(const Reply& reply) {
  const Value& items = reply.sent["ids"];
  // Read before onProtocol() overwrites it, as the gain below is the difference: 120 before and
  // 150 after gives "+30".
  const std::int64_t before = Game->leagueDB->getMyData().cur_contribution;
  Game->leagueDB->onProtocol(reply.command, withItems(reply.data, items));
  if (has(items, E_LEAGUE_UPDATE_ID::CONTRIBUTION)) {
    const std::int64_t gain = Game->leagueDB->getMyData().cur_contribution - before;
    const Triple contribution{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE};
    const std::string toast = Game->attrCom->getName(contribution) + "+" + std::to_string(gain);
    // Contribution that was spent or stays the same gives 0 or less and is not announced.
    if (gain > 0) Game->attrCom->tellGain(E_SOURCE::INIT, toast);
  }
  if (has(items, E_LEAGUE_UPDATE_ID::LEAGUE_ID)) {
    // Has to come before onLeagueChange(), which asks PlayerDB whether the player is in a league.
    Game->playerDB->setLeagueID(reply.data["leagueId"].toInt());
    onLeagueChange();
  }
}

/// The player has joined a league, or is in none any more.
void LeagueCom::onLeagueChange() {
  if (Game->playerDB->isInLeague()) {
    Game->chatCom->reqChatData(E_CHAT_CHANNEL::CN_LEAGUE, Game->playerDB->getLeagueID());
    const auto isOpen = [](const char* screen) { return Game->uiManager->isOpen(screen); };
    // Only these two screens, meant for players without a league, are swapped for the hall;
    // anything else the player has open stays.
    if (isOpen("LeagueUI") || isOpen("LeagueListUI")) openAnew();
    return Game->tipMsg(stringCfgCom.content("league_tips_9"));
  }
  // Screens that need a league are closed when it is gone. From the two GhostDup screens the
  // player is taken back to the entry of DailyDungeonCom; with other screens open he only gets the
  // tip.
  if (Game->uiManager->isOpen("LeagueMainUI")) {
    Game->uiManager->closeAllView();
  } else if (Game->uiManager->isOpen("GhostDupUI") || Game->uiManager->isOpen("GhostDupDetailUI")) {
    Game->uiManager->closeView("ModalDialog");
    Game->uiManager->closeAllView();
    Game->ddCom->openEntry();
  }
  Game->tipMsg(stringCfgCom.content("league_tips_10"));
}

// --- requests ---

void LeagueCom::reqLeagueList(Done done) {
  constexpr int kMost = 50;
  request(Cmd::league_list, {kMost}, std::move(done));
}

// Two ids are needed: the server takes that of the application, while the local mark, set when
// league_apply succeeds, is kept by league.
void LeagueCom::reqUndoApply(std::int64_t application, std::int64_t league) {
  request(Cmd::league_undo_apply, {application},
          accepted([league] { Game->leagueDB->updateLeagueOp(league, false); }));
}

void LeagueCom::inviteToJoinLeague(const std::vector<std::int64_t>& players) {
  request(Cmd::league_invite, counted(players));
}

// The answer follows the counted ids: rejecting 5 and 8 sends [2, [5, 8], 1].
void LeagueCom::approveJoinLeague(const std::vector<std::int64_t>& applications, Answer answer) {
  Value::List payload = counted(applications);
  payload.emplace_back(answer);
  request(Cmd::league_answer_applicants, std::move(payload));
}

void LeagueCom::reqToChangeLeagueSetting(const LeagueCondition& condition, Done done) {
  // The flag goes out reversed: 0 stands for isAuto, 1 for not.
  request(Cmd::league_set_condition, {condition.dh, condition.power, condition.isAuto ? 0 : 1},
          std::move(done));
}

void LeagueCom::appointLeagueJob(std::int64_t player, int operation, Done done) {
  request(Cmd::league_appoint, {player, operation}, std::move(done));
}

void LeagueCom::reqToChangeAnnouncement(const std::string& text, Done done) {
  request(Cmd::league_notice, {text}, std::move(done));
}

// --- screens ---

void LeagueCom::openAnew() {
  Game->uiManager->closeAllView();
  openLeague();
}

void LeagueCom::openLeague(std::optional<HallMode> mode) {
  // Membership is checked when this runs, after the reply to my_league has renewed the league id,
  // and not when openLeague() is called. A player who was just accepted or removed thus gets the
  // right screen.
  const auto open = [this, mode] { Game->playerDB->isInLeague() ? openLegaueMainUI(mode) : openLeagueUI(); };
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::LEAGUE,
                                              {this, [this, open] { reqPlayerLeagueData(opening(open)); }});
}
