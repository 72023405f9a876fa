/*
 * Keeps the state of the league's banquet as the server tells it and answers the screens'
 * questions about it. `onProtocol` takes each command apart: full data replaces guests and log,
 * while moves and events add to them. The player himself isn't in `member_list_`; his place, heat
 * and rounds have fields of their own, so counts and ranks must add him. The total heat is stored
 * with `playerDB`, not here.
 */
#include "ui/league/leagueParty/LeaguePartyDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BanquetBoxConfig.h"
#include "config/SystemParamConfig.h"
#include "engine/core/Value.h"
#include "lib/protocol/Commands.h"
#include "rules/Banquet.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule leaguePartyDBModule("ui.league.leagueParty.LeaguePartyDB", &GameClass::leaguePartyDB);

namespace {

// The list holds desk, x and y in this order, with whole numbers for the position.
PartyPlace readPlace(const Value& pos) {
  return {pos[0].toInt<int>(),
          {static_cast<float>(pos[1].toInt<int>()), static_cast<float>(pos[2].toInt<int>())}};
}

PartyMemberData readMember(const Value& item) {
  return {.player_id = item["player_id"].toInt(),
          .name = item["name"].toText(),
          .dh = item["dh"].toInt<int>(1),
          .lv = item["lv"].toInt<int>(1),
          .place = readPlace(item["pos"]),
          .gender = item["sex"].toInt<int>(1),
          .title = item["title"].toInt<int>(),
          .heat = item["heat"].toInt(),
          .times = item["times"].toInt<int>()};
}

}  // namespace

std::vector<PartyEvent> partyEventsOf(const Value& list) {
  std::vector<PartyEvent> events;
  for (const Value& event : list.items())
    events.push_back({event["id"].toInt<int>(), richParamsOf(event["param"])});
  return events;
}

// Assigning a fresh object resets every field, also those that are added later.
void LeaguePartyDB::clear() { *this = {}; }

// --- what the server sends ---

void LeaguePartyDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::league_party_move) setMemberData(data);
  if (command == Cmd::league_party_event) {
    for (PartyEvent& event : partyEventsOf(data["event"])) log_list_.push_back(std::move(event));
  }
  // An answer without `info` leaves the known state as it was; the same holds below for one
  // without `box`.
  if (command == Cmd::league_party && !data["info"].isNothing()) setPartyData(data["info"]);
  if (command == Cmd::league_party_box && !data["box"].isNothing()) readBoxes(data["box"]);
  if (command == Cmd::league_party_rounds) hang_up_times_ = data["times"].toInt<int>(hang_up_times_);
}

// The guests are cleared first, so who is missing from the new list disappears. The player's own
// fields stay until his entry comes.
void LeaguePartyDB::setPartyData(const Value& info) {
  member_list_.clear();
  Game->playerDB->setOtherData(E_OTHER_ATTR::LEAGUE_HEAT, info["heat"].toInt(), 0, E_SOURCE::INIT);
  log_list_ = partyEventsOf(info["log"]);
  for (const Value& item : info["member"].items()) setMemberData(item);
}

void LeaguePartyDB::setMemberData(const Value& item) {
  if (item["player_id"].isNothing()) return;
  PartyMemberData member = readMember(item);
  if (!Game->playerDB->isPlayerSelf(member.player_id)) {
    member_list_[member.player_id] = std::move(member);
    return;
  }
  my_pos_ = member.place;
  // The first place given to him during an open banquet marks it as visited, by its end time. A
  // banquet with another end time makes `isWaiting` true again.
  if (!my_pos_.isGone() && isWaiting()) {
    visited_ = time_;
    Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "league");
  }
  if (!item["box_state"].isNothing()) readBoxes(item["box_state"]);
  // Moves may come without these values, so a heat of 0 or missing rounds keep what is known.
  if (member.heat != 0) my_heat_ = member.heat;
  hang_up_times_ = item["times"].toInt<int>(hang_up_times_);
}

void LeaguePartyDB::readBoxes(const Value& boxes) {
  got_box_list_.clear();
  for (const Value& box : boxes.items()) got_box_list_.push_back(box.toInt<int>());
}

// --- heat ---

std::int64_t LeaguePartyDB::getTotalHeat() const {
  return Game->playerDB->getOtherValue(E_OTHER_ATTR::LEAGUE_HEAT);
}

std::map<int, BoxState> LeaguePartyDB::getBoxStateList() const {
  std::map<int, BoxState> states;
  for (const auto& box : BanquetBoxConfig.getRows())
    states[static_cast<int>(box.id)] = box.heat <= getTotalHeat() ? BoxState::CanGet : BoxState::CantGet;
  // Boxes already fetched are set last, because they would otherwise show as `CanGet`: their heat
  // has been reached as well.
  for (const int box : got_box_list_) states[box] = BoxState::Got;
  return states;
}

std::int64_t LeaguePartyDB::getBoxHeatLimit() {
  std::int64_t most = 0;
  for (const auto& box : BanquetBoxConfig.getRows()) most = std::max(most, box.heat);
  return most;
}

std::vector<Triple> LeaguePartyDB::getHeatRewardList() const {
  return calcBanquetRewards(Game->leagueDB->getCurLeagueLv(), getTotalHeat());
}

// --- guests and desks ---

PartyPlace LeaguePartyDB::getMyPosData() const { return my_pos_.isGone() ? getDefaultPos() : my_pos_; }

PartyPlace LeaguePartyDB::getDefaultPos() {
  constexpr int kDefault = 22;
  const Value& place = SystemParamConfig.value(kDefault);
  return {0, {static_cast<float>(place[0].toReal()), static_cast<float>(place[1].toReal())}};
}

int LeaguePartyDB::getDeskLimit() { return calcBanquetDesks(Game->leagueDB->getCurLeagueLv()); }

int LeaguePartyDB::getMapLimit(int desksPerPiece) {
  // Rounds up, so that the last desks get a piece too: 10 desks at 4 per piece give (10 + 3) / 4 =
  // 3.
  return (getDeskLimit() + desksPerPiece - 1) / desksPerPiece;
}

int LeaguePartyDB::getAvailableDesk() const {
  for (int desk = 1; desk <= getDeskLimit(); ++desk) {
    // Desks count from 1, as 0 means none. Guests who have left are still in the list, but with
    // desk 0 they block nothing.
    if (!checkOccupy(desk)) return desk;
  }
  return 0;
}

bool LeaguePartyDB::checkOccupy(int desk) const {
  return std::ranges::any_of(member_list_,
                             [desk](const auto& member) { return member.second.place.desk_id == desk; });
}

std::vector<PartyMemberData> LeaguePartyDB::getPartyRankList() const {
  const PlayerDB& own = *Game->playerDB;
  std::vector<PartyMemberData> ranks;
  for (const auto& [id, member] : member_list_) ranks.push_back(member);
  ranks.push_back({.player_id = own.getPlayerUid().toInt(),
                   .name = own.getPlayerName(),
                   .dh = own.getCurDHId(),
                   .heat = my_heat_,
                   .times = hang_up_times_});
  // Swapping nothing but the comparison gives the descending order: most heat first, and at equal
  // heat the higher player id, so that the order doesn't change between redraws.
  std::ranges::sort(ranks, [](const PartyMemberData& a, const PartyMemberData& b) {
    return std::pair(a.heat, a.player_id) > std::pair(b.heat, b.player_id);
  });
  return ranks;
}

int LeaguePartyDB::getTotalHangUpTimes() { return getBanquetRounds(); }
