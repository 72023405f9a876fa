#include "ui/league/LeagueCom.h"

#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule gameModule("ui.league.LeagueCom", &GameClass::leagueCom);
static const SystemEntry systemEntries[] = {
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
  Value data = reply;
  data.set("ids_list", items);
  return data;
}

bool has(const Value& items, E_LEAGUE_UPDATE_ID::Type item) {
  return std::ranges::count(items.items(), Value(item)) > 0;
}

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
  const auto removeApplicants = [](const Reply& reply) {
    for (const Value& application : reply.sent[1].items())
      Game->leagueDB->updateApplyList(application.toInt());
  };
  const auto removeInvitation = [](const Reply& reply) {
    Game->leagueDB->updateLeagueInviteList(reply.sent[0].toInt());
  };
  const auto removeGift = [](const Reply& reply) { Game->leagueDB->delGiftById(reply.sent[0].toInt()); };
  const auto leave = [] {
    Game->playerDB->setLeagueID(0);
    Game->uiManager->closeAllView();
  };
  const auto tellFound = [](const Reply& reply) {
    if (reply.data["league"].toInt() == 0) return Game->tipMsg(stringCfgCom.content("league_not_found"));
    Game->notify(reply.command, reply.data);
  };

  commands({
      {27000, {store, callback()}},
      {27001, {setLeague, callback(), toast("league_tips_8"), [this] { openAnew(); }}},
      {27002, {toast("league_tips_4"), callback()}},
      {27003, {always(removeApplicants), callback(), always(notify())}},
      {27005, {toast("league_done"), callback()}},
      {27006, {toast("league_tips_5"), unlessRefused(callback())}},
      {27007, {[](const Reply& reply) { Game->leagueDB->updateLeagueOp(reply.sent[0].toInt(), true); }}},
      {27008, {leave}},
      {27009, {[] { Game->leagueDB->setIsCanDonate(false); }}},
      {27010, {setLeague, store, callback()}},
      {27011, {store, callback()}},
      {27014, {always(removeInvitation), always(notify())}},
      {27017, {[this](const Reply& reply) { onLeagueItems(reply); }, callback()}},
      {27018, {[this](const Reply& reply) { onMyItems(reply); }}},
      {27019, {store, callback()}},
      {27027, {tellFound, callback()}},
      {27029,
       {[](const Reply& reply) { Game->leagueDB->raiseSkill(reply.sent[0].toInt<int>()); },
        toast("league_tips_6"), [this] { reqToGetLeagueSkill(); }}},
      {27030, {store, callback()}},
      {27100, {store, callback()}},
      {27101, {callback()}},
      {27120, {store}},
      {27122, {removeGift, [] { tellOfGifts(); }}},
  });
  pushes({
      {27015, {[this](const Reply& push) { request(27017, counted(push.data["id"].items())); }}},
      {27016, {[this](const Reply& push) { request(27018, counted(push.data["id"].items())); }}},
      {27020, {store}},
      {27121, {store}},
  });
  engine::events().listen(GlobalEvent::ON_LEAGUE_CHANGE, {this, [this](const Value&) {
                                                            if (Game->playerDB->isInLeague())
                                                              reqLeagueGiftInfo();
                                                          }});
  listenToLeagueCp();
  scheduleUpdate(1);
}

void LeagueCom::update(double /*dt*/) {
  if (Game->leagueDB->updateGiftList()) tellOfGifts();
}

// --- what has changed ---

void LeagueCom::reqToUpdateLeagueData(const Items& changed, Done done) {
  request(27017, counted(changed), std::move(done));
}

void LeagueCom::reqToUpdatePlayerLeagueData(const Items& changed) { request(27018, counted(changed)); }

void LeagueCom::onLeagueItems(const Reply& reply) {
  const Value& items = reply.sent[1];
  Game->leagueDB->onProtocol(reply.command, withItems(reply.data, items));
  // His own job may have changed with those of the others.
  if (has(items, E_LEAGUE_UPDATE_ID::MEMBER)) reqPlayerLeagueData();
}

void LeagueCom::onMyItems(const Reply& reply) {
  const Value& items = reply.sent[1];
  const std::int64_t before = Game->leagueDB->getMyData().cur_contribution;
  Game->leagueDB->onProtocol(reply.command, withItems(reply.data, items));
  if (has(items, E_LEAGUE_UPDATE_ID::CONTRIBUTION)) {
    const std::int64_t gain = Game->leagueDB->getMyData().cur_contribution - before;
    const Triple contribution{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE};
    if (gain > 0) Game->tipMsg(Game->attrCom->getName(contribution) + "+" + std::to_string(gain));
  }
  if (has(items, E_LEAGUE_UPDATE_ID::LEAGUE_ID)) {
    Game->playerDB->setLeagueID(reply.data["leagueId"].toInt());
    onLeagueChange();
  }
}

/// The player has joined a league, or is in none any more.
void LeagueCom::onLeagueChange() {
  if (Game->playerDB->isInLeague()) {
    const auto isOpen = [](const char* screen) { return Game->uiManager->isOpen(screen); };
    if (isOpen("LeagueUI") || isOpen("LeagueListUI")) openAnew();
    return Game->tipMsg(stringCfgCom.content("league_tips_9"));
  }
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
  request(27011, {kMost}, std::move(done));
}

void LeagueCom::reqUndoApply(std::int64_t application, std::int64_t league) {
  request(27013, {application}, accepted([league] { Game->leagueDB->updateLeagueOp(league, false); }));
}

void LeagueCom::inviteToJoinLeague(const std::vector<std::int64_t>& players) {
  request(27002, counted(players));
}

void LeagueCom::approveJoinLeague(const std::vector<std::int64_t>& applications, Answer answer) {
  Value::List payload = counted(applications);
  payload.emplace_back(answer);
  request(27003, std::move(payload));
}

void LeagueCom::reqToChangeLeagueSetting(const LeagueCondition& condition, Done done) {
  request(27004, {condition.dh, condition.power, condition.isAuto ? 0 : 1}, std::move(done));
}

void LeagueCom::appointLeagueJob(std::int64_t player, int operation, Done done) {
  request(27005, {player, operation}, std::move(done));
}

void LeagueCom::reqToChangeAnnouncement(const std::string& text, Done done) {
  request(27006, {text}, std::move(done));
}

// --- screens ---

void LeagueCom::openAnew() {
  Game->uiManager->closeAllView();
  openLeague();
}

void LeagueCom::openLeague(std::optional<HallMode> mode) {
  const auto open = [this, mode] { Game->playerDB->isInLeague() ? openLegaueMainUI(mode) : openLeagueUI(); };
  Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::LEAGUE,
                                              {this, [this, open] { reqPlayerLeagueData(opening(open)); }});
}
