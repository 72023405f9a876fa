#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "ui/chat/FriendData.h"
#include "ui/chat/InteractRecord.h"

/// The player's wish for a companion's shards today.
struct ChipWishData {
  int chip_id = 0;  // 0: no wish yet
  int got_num = 0;  // given by friends and not collected yet
  int need_num = 0;
  int send_num = 0;  // given to friends today
};

/// What the player has to do with others: friends, the block list, gifts and wishes.
class FriendDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- other players ---
  /// Null for a player who is a stranger.
  const FriendData* getMyFriendData(std::int64_t uid) const;
  /// Everybody who is a friend from either side.
  std::vector<FriendData> getFriendList() const;
  /// Those whom the player has added.
  std::vector<FriendData> getMyFriendList() const;
  std::vector<FriendData> getFriendToEachOtherList() const;
  std::vector<FriendData> getBlockList() const;
  /// As the list shows them: first who has written, then who is there; in each group by rank.
  std::vector<FriendData> getSortFriendList() const;
  /// Whose blessing of today has come.
  std::vector<FriendData> getShowBlessList() const;
  std::vector<FriendData> getLeagueCanInvitedList() const;
  /// Whether he stands in the list of friends.
  bool isListed(std::int64_t uid) const;
  bool isFriendToEachOther(std::int64_t uid) const;
  bool isFriendToMine(std::int64_t uid) const;
  bool isInMyBlockList(std::int64_t uid) const;

  // --- private messages ---
  /// The player has read up to this message.
  void updateMsgId(std::int64_t uid, std::int64_t message);
  void updateNewMsgId(std::int64_t uid, std::int64_t message);
  std::int64_t getUnreadMsgNum(std::int64_t uid) const;
  std::int64_t getAllFriendMsgUnreadNum() const;

  // --- what friends have done with each other ---
  const std::vector<InteractRecord>& getInteractRoecordList() const { return records_; }
  const InteractRecord* getFlowerRecordById(std::int64_t id) const;
  /// The oldest large bouquet that hasn't been looked at; 0 for none.
  std::int64_t getUnreadFlowerRecord() const;

  // --- blessings and wishes ---
  /// Blessings taken today.
  int getGotBlessTimes() const { return blessingsTaken_; }
  void setGotBlessTimes(int taken) { blessingsTaken_ = taken; }
  bool isCanGetBless() const;
  const ChipWishData& getMyChipData() const { return wish_; }
  int getMyChipId() const { return wish_.chip_id; }
  /// There is no wish yet, or shards to collect.
  bool checkChipWish() const;
  /// Whose wishes are listed: mutual friends', or everybody's with -1.
  int getLastShowChipType() const { return wishFilter_; }
  void setLastShowChipType(int filter) { wishFilter_ = filter; }

  std::int64_t getFriendRedNum() const;

  // --- pauses between requests ---
  void updateShareChipCd();
  bool checkShareChipCd() const;
  void updateRecommendCD();
  double getRecommendCD() const { return recommended_; }
  bool checkRecommendCDPass() const;

  // --- how screens show it ---
  static std::string getOnlineStateStr(int state);
  static engine::Color getOnlineStateColor(int state);

 private:
  void initFriendList(const engine::Value& answer);
  void updateFriendList(const engine::Value& changes);
  void store(const engine::Value& record);
  std::vector<FriendData> select(const std::function<bool(const FriendData&)>& condition) const;

  std::map<std::int64_t, FriendData> friends_;  // by player
  std::vector<InteractRecord> records_;
  ChipWishData wish_;
  int blessingsTaken_ = 0;
  int wishFilter_ = E_FRIEND_STATE::FRIEND_TO_EACH_OTHER;
  double wishShared_ = 0;   // when
  double recommended_ = 0;  // when
};
