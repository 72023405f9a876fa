/*
 * Keeps what the server has said about other players, gifts and the player's wish, and answers the
 * screens' questions about it. Data comes in through onProtocol(): a full list replaces friends_,
 * while single changes go through the same store(). The lists are selected from that one map by
 * state and handed out as copies. Unread messages aren't stored as a number but worked out from
 * two ids per friend. The time stamps for pauses are set by this client and not by the server.
 */
#include "ui/chat/FriendDB.h"

#include <algorithm>
#include <numeric>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Log.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/travel/TravelDB.h"

using engine::Value;
using namespace E_FRIEND_STATE;

static const GameModule friendDBModule("ui.chat.FriendDB", &GameClass::friendDB);

namespace {

// A friend from either side: FRIEND has added the player, MY_FRIEND was added by him. Blocked
// players are in the same map and have to be kept out by this test.
bool isFriend(const FriendData& data) {
  return data.state == FRIEND || data.state == MY_FRIEND || data.state == FRIEND_TO_EACH_OTHER;
}

bool isMine(const FriendData& data) { return data.state == MY_FRIEND || data.state == FRIEND_TO_EACH_OTHER; }

std::int64_t countUnread(const FriendData& data) {
  constexpr std::uint64_t kMost = 1'000'000;  // the ids may be of any size
  // Id 0 means that there is no message. Without this test a friend with the default msg_id of -1
  // would show 0 - (-1) = 1 unread.
  if (data.new_msg_id == 0 || data.new_msg_id <= data.msg_id || !isFriend(data)) return 0;
  // Signed subtraction could overflow for ids far apart. The new id is the larger one here, so the
  // unsigned difference is right even for a negative msg_id: 5 and -1 give 6. The cap keeps the
  // result within the signed range and the sum over all friends small.
  const auto unread = static_cast<std::uint64_t>(data.new_msg_id) - static_cast<std::uint64_t>(data.msg_id);
  return static_cast<std::int64_t>(std::min(unread, kMost));
}

double secondsSince(double stamp) { return TimeUtil->getCurTimeStamp() - stamp; }

}  // namespace

// --- what the server says ---

/// The pauses go on: they are this client's, not the account's.
void FriendDB::clear() {
  friends_.clear();
  records_.clear();
  wish_ = {};
  blessingsTaken_ = 0;
}

// Called by way of applyTo() in FriendCom's tables. A command that isn't listed here changes
// nothing.
void FriendDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::friend_list:
      return initFriendList(data);
    case Cmd::update_friend:
      return updateFriendList(data["info"]);
    case Cmd::interact_record:
      records_ = parseInteractRecords(data);
      return;
    case Cmd::chip_wish:
      wish_ = {.chip_id = data["chip_id"].toInt<int>(),
               .got_num = data["got_num"].toInt<int>(),
               .need_num = data["need_num"].toInt<int>(),
               .send_num = data["send_num"].toInt<int>()};
      return;
    default:
      return;
  }
}

void FriendDB::initFriendList(const Value& answer) {
  // Players who are missing from the answer must go. This also ends the life of pointers from
  // getMyFriendData().
  friends_.clear();
  for (const Value& record : answer["info"].items()) store(record);
  setGotBlessTimes(answer["pray"].toInt<int>());
}

void FriendDB::updateFriendList(const Value& changes) {
  // Any other op adds or replaces the player. Erasing somebody who isn't listed does nothing.
  constexpr int kGone = 2;
  for (const Value& change : changes.items()) {
    if (change["op"].toInt() == kGone) {
      friends_.erase(change["player_id"].toInt());
    } else {
      store(change);
    }
  }
}

void FriendDB::store(const Value& record) {
  FriendData data = parseFriendData(record);
  if (data.player_id == 0) {  // in requests 0 means everybody
    engine::printRelease("a friend without an id is left out");
    return;
  }
  // Replaces the player's entry whole; nothing of the old one is merged in.
  friends_[data.player_id] = std::move(data);
}

// --- other players ---

const FriendData* FriendDB::getMyFriendData(std::int64_t uid) const {
  // The pointer leads into the map. It outlives changes to other players, but not the removal of
  // this one or a new list.
  const auto found = friends_.find(uid);
  return found == friends_.end() ? nullptr : &found->second;
}

// The result is in ascending order of player id, as the map is.
std::vector<FriendData> FriendDB::select(const std::function<bool(const FriendData&)>& condition) const {
  std::vector<FriendData> selected;
  for (const auto& [uid, data] : friends_) {
    if (condition(data)) selected.push_back(data);
  }
  return selected;
}

std::vector<FriendData> FriendDB::getFriendList() const { return select(isFriend); }

std::vector<FriendData> FriendDB::getMyFriendList() const { return select(isMine); }

std::vector<FriendData> FriendDB::getFriendToEachOtherList() const {
  return select([](const FriendData& data) { return data.state == FRIEND_TO_EACH_OTHER; });
}

std::vector<FriendData> FriendDB::getBlockList() const {
  return select([](const FriendData& data) { return data.state == BLOCK; });
}

std::vector<FriendData> FriendDB::getSortFriendList() const {
  // A message puts a friend in group -1, whatever his online state is. The others are grouped by
  // that state, and states beyond SEVEN_DAY_NOT_ONLINE are left out.
  const auto groupOf = [](const FriendData& data) { return data.msg ? -1 : data.is_online; };
  std::vector<FriendData> list = select([&](const FriendData& data) {
    return isFriend(data) && groupOf(data) <= E_ONLINE_STATE::SEVEN_DAY_NOT_ONLINE;
  });
  // Within a group the higher dh comes first. Being stable, the sort leaves friends of equal dh in
  // order of id, so they don't change places between two calls.
  std::stable_sort(list.begin(), list.end(), [&](const FriendData& a, const FriendData& b) {
    return groupOf(a) != groupOf(b) ? groupOf(a) < groupOf(b) : a.dh > b.dh;
  });
  return list;
}

std::vector<FriendData> FriendDB::getShowBlessList() const {
  // Blessings already taken stay in the list; only friends without one are left out.
  return select(
      [](const FriendData& data) { return isFriend(data) && data.is_get_bless != FriendData::None; });
}

std::vector<FriendData> FriendDB::getLeagueCanInvitedList() const {
  return select([](const FriendData& data) {
    // Needs a friend from both sides who is in no league yet. Whether leagues are open to him was
    // worked out from his dungeon progress when his record was parsed.
    return data.state == FRIEND_TO_EACH_OTHER && data.is_can_join_league && data.league == 0;
  });
}

bool FriendDB::isListed(std::int64_t uid) const {
  const FriendData* data = getMyFriendData(uid);
  return data && isFriend(*data);
}

bool FriendDB::isFriendToEachOther(std::int64_t uid) const {
  const FriendData* data = getMyFriendData(uid);
  return data && data->state == FRIEND_TO_EACH_OTHER;
}

bool FriendDB::isFriendToMine(std::int64_t uid) const {
  const FriendData* data = getMyFriendData(uid);
  return data && isMine(*data);
}

bool FriendDB::isInMyBlockList(std::int64_t uid) const {
  const FriendData* data = getMyFriendData(uid);
  return data && data->state == BLOCK;
}

// --- private messages ---

void FriendDB::updateMsgId(std::int64_t uid, std::int64_t message) {
  const auto found = friends_.find(uid);
  if (found == friends_.end()) return;
  // Moves the lower end of the unread range. With 9 read and 12 the newest there are 3 unread;
  // setting 12 here leaves none.
  found->second.msg_id = message;
  Game->dispatchCustomEvent(GlobalEvent::ON_FRIEND_CHAT_REFRESH);
}

void FriendDB::updateNewMsgId(std::int64_t uid, std::int64_t message) {
  const auto found = friends_.find(uid);
  // An unknown player changes nothing, so no event goes out either.
  if (found == friends_.end()) return;
  found->second.new_msg_id = message;
  Game->dispatchCustomEvent(GlobalEvent::ON_FRIEND_CHAT_REFRESH);
}

std::int64_t FriendDB::getUnreadMsgNum(std::int64_t uid) const {
  const FriendData* data = getMyFriendData(uid);
  return data ? countUnread(*data) : 0;
}

std::int64_t FriendDB::getAllFriendMsgUnreadNum() const {
  return std::accumulate(friends_.begin(), friends_.end(), std::int64_t{0},
                         [](std::int64_t sum, const auto& each) { return sum + countUnread(each.second); });
}

// --- what friends have done with each other ---

const InteractRecord* FriendDB::getFlowerRecordById(std::int64_t id) const {
  // The id alone isn't enough, the record must be one of flowers. The pointer is good until the
  // records are next replaced or cleared.
  const auto found = std::find_if(records_.rbegin(), records_.rend(), [id](const InteractRecord& record) {
    return record.interact_type == E_INTERACT_TYPE::FLOWER && record.id == id;
  });
  return found == records_.rend() ? nullptr : &*found;
}

std::int64_t FriendDB::getUnreadFlowerRecord() const {
  // Searches from the back, where the oldest records are. Bouquets of 99 and 999 count as large;
  // one of 9 doesn't call the player.
  const auto found = std::find_if(records_.rbegin(), records_.rend(), [](const InteractRecord& record) {
    return record.interact_type == E_INTERACT_TYPE::FLOWER && !record.is_read &&
           (record.num == 99 || record.num == 999);
  });
  return found == records_.rend() ? 0 : found->id;
}

// --- blessings and wishes ---

bool FriendDB::isCanGetBless() const {
  constexpr int kBlessingsADay = 10;
  // After ten blessings this is false, even if more are waiting.
  return blessingsTaken_ < kBlessingsADay &&
         std::any_of(friends_.begin(), friends_.end(), [](const auto& each) {
           return isFriend(each.second) && each.second.is_get_bless == FriendData::Waiting;
         });
}

bool FriendDB::checkChipWish() const {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::FRIEND_CHIP_WISH)) return false;
  // With a wish made, something must be there to collect: 3 got of 10 needed is true, 0 of 10 is
  // false.
  return wish_.chip_id == 0 || (wish_.need_num != 0 && wish_.got_num > 0);
}

std::int64_t FriendDB::getFriendRedNum() const {
  // Messages and travel records count one by one, blessings and the wish at most once each. 3
  // messages, 2 records, four waiting blessings and a wish to collect make 3 + 2 + 1 + 1 = 7.
  return getAllFriendMsgUnreadNum() + Game->travelDB->getTravelRecordUngetNum() + (isCanGetBless() ? 1 : 0) +
         (checkChipWish() ? 1 : 0);
}

// --- pauses between requests ---

void FriendDB::updateShareChipCd() { wishShared_ = TimeUtil->getCurTimeStamp(); }

// Five minutes, and the 300th second already passes. The stamp starts at 0, so the first share
// doesn't have to wait.
bool FriendDB::checkShareChipCd() const { return secondsSince(wishShared_) >= 300; }

void FriendDB::updateRecommendCD() { recommended_ = TimeUtil->getCurTimeStamp(); }

// Here exactly 3 seconds are still too early. reqToGetRecommendFriendList() neither checks nor
// starts this pause; that is left to its callers.
bool FriendDB::checkRecommendCDPass() const { return secondsSince(recommended_) > 3; }

// --- how screens show it ---

std::string FriendDB::getOnlineStateStr(int state) {
  switch (state) {
    case E_ONLINE_STATE::ONLINE:
      return stringCfgCom.content("common_online");
    case E_ONLINE_STATE::NOT_ONLINE:
      return stringCfgCom.content("common_not_online");
    case E_ONLINE_STATE::SEVEN_DAY_NOT_ONLINE:
      return stringCfgCom.content("common_not_online_over_7_days");
    default:
      return "";
  }
}

engine::Color FriendDB::getOnlineStateColor(int state) {
  if (state == E_ONLINE_STATE::ONLINE) return {19, 133, 0};
  // Both kinds of absence share one colour, and an unknown state gets the default one.
  const bool isAway = state == E_ONLINE_STATE::NOT_ONLINE || state == E_ONLINE_STATE::SEVEN_DAY_NOT_ONLINE;
  return isAway ? engine::Color{198, 74, 36} : engine::Color();
}
