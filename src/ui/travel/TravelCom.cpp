/*
 * Sends the requests of the travel board and opens its screens. The constructor ties each command
 * to its handlers, and those that write to `TravelDB` stand before `callback()`, so that a
 * caller's function finds the board up to date. The requests in turn take the level and the friend
 * from `TravelDB`, which makes it the state that all these methods share.
 */
#include "ui/travel/TravelCom.h"

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "lib/protocol/Commands.h"
#include "types/FriendType.h"
#include "types/SystemFuncType.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendData.h"
#include "ui/common/UIManager.h"
#include "ui/travel/TravelDB.h"

using engine::Value;

static const GameModule travelComModule("ui.travel.TravelCom", &GameClass::travelCom);
// Both entries open the same board, but just `TRAVEL` carries a count. That count is made of
// vitality and dice, hence the two commands on which it changes.
static const SystemEntry travelComSystems[] = {
    {E_SYSTEM_TYPE::WORLD, {.open = [](int) { Game->travelCom->openTravelUI(); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::TRAVEL,
     {.open = [](int) { Game->travelCom->openTravelUI(); },
      .closesOthers = true,
      .waiting = [] { return Game->travelDB->getRedNum(); },
      .waitingChangesOn = {Cmd::update_player_attr, Cmd::update_tool}}},
};

TravelCom::TravelCom() {
  // A friend who can't come any more doesn't bar the board.
  const auto leaveRefused = [](const Reply& reply) {
    const bool hasFriend = Game->travelDB->getInvitedPlayerData().player_id != 0;
    // `reqTravelData` sends the stored friend along by default, so one who stays stored after a
    // refusal would be sent again with the next request.
    if (isRefused(reply.data) && hasFriend) Game->travelDB->clearInvitedPlayerData();
  };
  // A walk straight to a place sets the appointed mark, which the event dialog reads and resets.
  // The number of a taken box comes from what was sent, not from the reply. After an award the
  // records are requested again, since their states have changed.
  commands({
      {Cmd::travel, {applyTo(&GameClass::travelDB), always(leaveRefused), callback()}},
      {Cmd::travel_walk, {[] { Game->travelDB->setAppoint(true); }, callback()}},
      {Cmd::travel_box,
       {[](const Reply& reply) { Game->travelDB->setBoxTaken(reply.sent["box"].toInt<int>()); }, callback()}},
      {Cmd::travel_award, {[] { Game->friendCom->reqToInteractRocord(); }, callback()}},
  });
  pushes({{Cmd::travel_boxes, {applyTo(&GameClass::travelDB)}}});
}

// 0 stands for "as the board has it", both for the level and for the player. So while a friend is
// stored, this can't ask for a board without one.
void TravelCom::reqTravelData(Done done, int level, std::int64_t player) {
  const TravelDB& board = *Game->travelDB;
  request(Cmd::travel,
          {player != 0 ? player : board.getInvitedPlayerData().player_id,
           level != 0 ? level : board.getTravelLevel()},
          std::move(done));
}

void TravelCom::reqToDice(Done done, const engine::Callback& timeout) {
  request(Cmd::travel_roll,
          {Game->travelDB->getInvitedPlayerData().player_id, Game->travelDB->getTravelLevel()},
          std::move(done), timeout);
}

void TravelCom::reqToTravel(int grid, Done done, const engine::Callback& timeout) {
  // Sends the key of the place's row, which includes the level, and not the bare number; the right
  // level must be set before.
  request(Cmd::travel_walk, {Game->travelDB->getGridKey(grid)}, std::move(done), timeout);
}

void TravelCom::reqToSelectChoice(int choice, Done done) {
  request(Cmd::travel_answer, {Game->travelDB->getTravelLevel(), choice}, std::move(done));
}

void TravelCom::reqToFight() {
  constexpr int kFight = 2;
  // `TravelEventUI` listens for exactly this name and closes on it, so the two strings must stay
  // equal.
  reqToSelectChoice(kFight, accepted([] { Game->tinyCom->addDispEventAfterBat("close_travelEventUI", {}); }));
}

void TravelCom::reqToGetRewards(int box, Done done) {
  request(Cmd::travel_box, {box, Game->travelDB->getTravelLevel()}, std::move(done));
}

void TravelCom::invite(const FriendData& player, const engine::Callback& done) {
  constexpr int kInvitationsADay = 5;
  const TravelDB& board = *Game->travelDB;
  // The level is 0 until one has been chosen; the friend is then measured against level 1.
  const int level = std::max(board.getTravelLevel(), 1);
  const auto tell = [](const char* key) { Game->tipMsg(stringCfgCom.content(key)); };
  // The first test that fails gives the tip and ends it, before anything is sent.
  if (player.state != E_FRIEND_STATE::FRIEND_TO_EACH_OTHER) return tell("friend_tips_4");
  if (board.getInvitePeopleTimes() >= kInvitationsADay) return tell("invited_travel_tips_4");
  if (board.getInvitedPlayerData().player_id != 0) return tell("invited_travel_tips_3");
  if (!TravelDB::checkTravelLevelOpen(level, player)) {
    return Game->tipMsg(stringCfgCom.contentfmt("travel_can_not_invite", level));
  }
  // A copy of what is needed later, since `player` is a reference and may be gone when the reply
  // comes.
  const TravelCompanion companion{
      .player_id = player.player_id, .dh = player.dh, .name = player.name, .sex = player.sex};
  const auto setOff = [companion, done, tell] {
    // Stored on acceptance and not before, so a refused invitation leaves the board without a
    // companion.
    Game->travelDB->setInvitedPlayerData(companion);
    tell("invited_travel_tips_5");
    done();
  };
  reqTravelData(accepted(setOff), 0, player.player_id);
}

// --- screens ---

/// Also when refused, with what is known of the board.
void TravelCom::openTravelUI() {
  const auto open = [this, from = TapRequest::askedFrom()](const Value&) {
    // The reply takes time. If the place from which he tapped has been left meanwhile, the board
    // doesn't open over whatever he is doing now.
    if (!from->isStillThere()) return;
    const TravelDB& board = *Game->travelDB;
    // The choice of levels comes first when none has been made or when a new one has opened;
    // otherwise he goes straight to the board.
    if (board.getTravelLevel() == 0 || board.getShowLevelRed()) return openTravelLevelUI();
    openBoard();
  };
  reqTravelData({this, open});
}
