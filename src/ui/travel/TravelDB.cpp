/*
 * Keeps the state of the travel board between replies and answers questions about it from the
 * config tables. `onProtocol` hands replies to the `init` methods, while the screens and
 * `TravelCom` change single fields through the setters. A change of companion is also dispatched
 * as a global event, after the fields are set, so that listeners read the new state.
 */
#include "ui/travel/TravelDB.h"

#include <algorithm>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/TravelConfig.h"
#include "config/TravelEventConfig.h"
#include "config/TravelLevelConfig.h"
#include "config/TravelQuestionConfig.h"
#include "data/tables/Derived.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/RowKey.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/UIManager.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

static const GameModule travelDBModule("ui.travel.TravelDB", &GameClass::travelDB);

namespace {

constexpr int kEventsTogether = 5;

// Takes the player's number from `player_id` or else `id`, and the name from `name` or else
// `nick`. A missing `dh` or `sex` becomes 1, as in an empty `TravelCompanion`.
TravelCompanion parseCompanion(const Value& friendly) {
  return {.player_id = friendly["player_id"].toInt(friendly["id"].toInt()),
          .dh = friendly["dh"].toInt<int>(1),
          .name = friendly["name"].isNothing() ? friendly["nick"].toText() : friendly["name"].toText(),
          .sex = friendly["sex"].toInt<int>(1)};
}

}  // namespace

TravelDB::TravelDB() = default;
TravelDB::~TravelDB() = default;
// Assigning a new object puts the fields back to the defaults in the header, so a field added
// there with a default needs no line here.
void TravelDB::clear() { *this = TravelDB(); }

void TravelDB::onProtocol(int command, const Value& data) {
  if (Build.TRAVEL_DB_CLOSED) return;
  // Separate tests and no `else`, because a `travel` reply carries the boxes as well and has to
  // pass through both methods.
  if (command == Cmd::travel) initTravelData(data);
  if (command == Cmd::travel || command == Cmd::travel_boxes) initBoxes(data);
  if (command == Cmd::interact_record) initTravelRecord(data);
}

void TravelDB::initTravelData(const Value& data) {
  // On a ring of 24 places a 30 becomes 24, and a missing number becomes 1. The inner `max` keeps
  // the upper bound from falling below the lower one when the table is empty, which `std::clamp`
  // doesn't allow.
  grid_ = std::clamp(data["grid"].toInt<int>(1), 1, std::max(getTotalGridNum(), 1));
  if (const Value& companion = data["fri_info"][0]; !companion.isNothing()) {
    setInvitedPlayerData(parseCompanion(companion));
    // Must follow `setInvitedPlayerData`, which puts the count back to the full 5. With a
    // `fri_time` of 2, 3 events are left. A reply without a companion leaves the stored one alone.
    eventsTogether_ = kEventsTogether - data["fri_time"].toInt<int>();
  }
  // A level that the table doesn't have is ignored, and the one chosen before stays.
  if (const int level = data["level"].toInt<int>(); TravelLevelConfig.find(level)) level_ = level;
}

void TravelDB::initBoxes(const Value& data) {
  boxes_.clear();
  for (const Value& state : data["box_state"].items()) {
    boxes_.push_back(boxStateOf(state));
  }
  rolls_ = data["dice"].toInt<int>();
}

void TravelDB::initTravelRecord(const Value& data) {
  const Value& travel = data["travel"][0];
  // A reply without a travel part keeps the records and counts as they were, instead of emptying
  // them.
  if (travel.isNothing()) return;
  invited_ = travel["times"].toInt<int>();
  wasInvited_ = travel["itimes"].toInt<int>();
  records_.clear();
  for (const Value& entry : travel["log"].items()) {
    records_.push_back(parseInteractRecord(E_INTERACT_TYPE::TRAVEL, entry));
  }
}

// --- the board ---

int TravelDB::getTotalGridNum() {
  // The highest place number in the whole table, over all levels, is taken as the size of the
  // ring. The levels are thus expected to have rings of the same size, numbered from 1 without
  // gaps.
  static const Derived<int> total([] {
    std::int64_t last = 0;
    for (const auto& row : TravelConfig.getRows()) last = std::max(last, row.grid);
    return static_cast<int>(last);
  });
  return *total;
}

int TravelDB::getGridAfter(int grid, int steps) {
  const int total = std::max(getTotalGridNum(), 1);
  // Counts from 0 inside and from 1 outside. The second `+ total` is for steps back, as `%` keeps
  // the sign in C++. On 24 places, 3 steps on from 23 give 25 % 24 + 1 = 2, and 5 steps back from
  // 2 give -4 + 24 + 1 = 21.
  return ((grid - 1 + steps) % total + total) % total + 1;
}

// Depends on the current level, so the same place has another key after `setTravelLevel`.
std::int64_t TravelDB::getGridKey(int grid) const { return rowKey(level_, 100, grid); }

const TravelConfigRow* TravelDB::getGridData(int grid) const { return TravelConfig.find(getGridKey(grid)); }

TravelEvent TravelDB::getEventData(int event, int type) {
  // Questions have a table of their own, so `event` can be read only together with `type`. They
  // leave `npc_path` at -1 and have no monster or scene. For other events the type comes from the
  // row and not from the argument. An unknown number gives an event with the id 0, which callers
  // test for.
  if (type == E_TRAVEL_EVENT_TYPE::EXAM) {
    const auto* const question = TravelQuestionConfig.find(event);
    if (!question) return {};
    return {.id = event,
            .type = type,
            .name = question->name,
            .desc = question->desc,
            .bg = question->bg,
            .dialogue = question->dialogue,
            .dialogue1 = question->dialogue1,
            .dialogue2 = question->dialogue2,
            .cost = question->cost};
  }
  const auto* const row = TravelEventConfig.find(event);
  if (!row) return {};
  return {.id = event,
          .type = static_cast<int>(row->type),
          .name = row->name,
          .desc = row->desc,
          .bg = row->bg,
          .npc_name = row->npc_name,
          .npc_path = row->npc_path,
          .dialogue = row->dialogue,
          .dialogue1 = row->dialogue1,
          .dialogue2 = row->dialogue2,
          .cost = row->cost,
          .monster = static_cast<int>(row->monster),
          .scene = static_cast<int>(row->scene)};
}

bool TravelDB::isBoxWaiting(int box) const {
  // Boxes count from 1. A box 0 turns into a huge unsigned number, so the one comparison below
  // covers both ends.
  const auto place = static_cast<std::size_t>(box - 1);
  return place < boxes_.size() && boxes_[place] == BoxState::CanGet;
}

void TravelDB::setBoxTaken(int box) {
  // Just a waiting box can become taken, so a repeated reply or an unknown number changes nothing.
  if (isBoxWaiting(box)) boxes_[static_cast<std::size_t>(box - 1)] = BoxState::Got;
}

// The name must equal the one that `TravelEventUI` gives to its base class.
bool TravelDB::isTraveling() const { return walks_ || Game->uiManager->isOpen("TravelEventUI"); }

// --- friends ---

std::vector<FriendData> TravelDB::getTravelFriendList() {
  std::vector<FriendData> friends = Game->friendDB->getFriendToEachOtherList();
  // Somebody with `is_invite` set and a closeness of 10 comes before somebody without it and 90.
  // Equals keep the order of the friend list.
  std::ranges::stable_sort(friends, [](const FriendData& a, const FriendData& b) {
    return a.is_invite != b.is_invite ? a.is_invite : a.intimate > b.intimate;
  });
  return friends;
}

void TravelDB::setInvitedPlayerData(const TravelCompanion& companion) {
  companion_ = companion;
  eventsTogether_ = kEventsTogether;
  engine::events().dispatch(GlobalEvent::ON_CHOOSE_TRAVEL_FRIEND);
}

void TravelDB::clearInvitedPlayerData() {
  // The count of events is left as it is; it has a meaning only while there is a companion, and
  // the next one starts it anew.
  companion_ = {};
  engine::events().dispatch(GlobalEvent::ON_CLEAR_TRAVEL_FRIEND);
}

bool TravelDB::checkTravelLevelOpen(int level, const FriendData& player) {
  const auto* const row = TravelLevelConfig.find(level);
  // One fulfilled condition is enough for a friend, while `getTravelMaxLevel` wants all of them
  // from the player. A level without conditions is therefore closed to friends here but open to
  // the player.
  return row && std::ranges::any_of(row->condition, [&player](const Triple& condition) {
           const bool isRank = condition.id == E_BASE_ATTR::DH_ID;
           return condition.amount <= (isRank ? player.dh : player.dup_id);
         });
}

int TravelDB::getTravelRecordUngetNum() const {
  return static_cast<int>(std::ranges::count(records_, InteractRecord::AwardWaits, &InteractRecord::state));
}

// --- levels ---

int TravelDB::getTravelMaxLevel() {
  int highest = 1;
  for (const auto& level : TravelLevelConfig.getRows()) {
    const bool isOpen =
        std::ranges::all_of(level.condition, [](const Triple& each) { return Game->checkEnough(each); });
    // The last open row wins, so the rows have to be in ascending order of level. A closed level
    // in between doesn't end the search, and 1 remains if none is open.
    if (isOpen) highest = static_cast<int>(level.id);
  }
  return highest;
}

// Until a level has been noted as seen, the current highest counts as seen, so `checkShowLevelRed`
// finds nothing new.
int TravelDB::getCurMaxLevel() const { return seenLevel_ > 0 ? seenLevel_ : getTravelMaxLevel(); }

void TravelDB::checkShowLevelRed() {
  // With 3 seen and 4 open the mark is set. It is never reset here; that takes `setShowLevelRed`.
  if (!Build.TRAVEL_DB_CLOSED && getTravelMaxLevel() > getCurMaxLevel()) isLevelNew_ = true;
}

std::int64_t TravelDB::getRedNum() const {
  constexpr std::int64_t kFew = 19;
  if (Build.TRAVEL_DB_CLOSED) return 0;
  // Vitality 15 and 10 dice give 25 - 19 = 6; vitality 12 and 3 dice would give -4 and count as 0.
  return std::max<std::int64_t>(Game->playerDB->getVit() + Game->toolDB->getToolNum(kDice) - kFew, 0);
}

Triple TravelDB::getDiceCostByLevel(int level) {
  constexpr int kVitality = 60;
  const Value& costs = SystemParamConfig.value(kVitality);
  // The costs are listed from level 1 on, at index 0. A level without an entry costs 1.
  return {E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT,
          static_cast<double>(costs[level - 1].toInt(1))};
}
