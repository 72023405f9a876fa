/*
 * Hands made-up friend messages to FriendDB::onProtocol and checks lists, order, unread counts and
 * pauses. The helpers build records with just the fields that a test is about; the others show the
 * defaults. A full list is told with 24000, changes to single players with 24001 and the records
 * of visits and gifts with 24011. The constructor clears what the login has brought.
 */
#include "lib/TimeEx.h"
#include "rules/Friendship.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/chat/FriendDB.h"

namespace {

using engine::Value;
using namespace E_FRIEND_STATE;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

class FriendDBTest : public PlayTest {
 protected:
  FriendDBTest() { friends_.clear(); }

  void tell(int command, Value::Record data) { friends_.onProtocol(command, data); }
  // Takes the extra fields by value and adds the id and the state last, so these two win over
  // equal keys in more.
  static Value other(int id, int state, Value::Record more = {}) {
    more["player_id"] = id;
    more["state"] = state;
    return more;
  }
  // The newest message of a conversation, of which the id is enough for counting.
  static Value::Record letter(int id) { return {{"msg", Value::list({Value::record({{"id", id}})})}}; }
  static std::vector<std::int64_t> idsOf(const std::vector<FriendData>& list) {
    std::vector<std::int64_t> ids;
    for (const FriendData& data : list) ids.push_back(data.player_id);
    return ids;
  }

  FriendDB& friends_ = *Game->friendDB;
};

TEST_F(FriendDBTest, EveryStateHasItsLists) {
  tell(24000, {{"pray", 4},
               {"info", Value::list({other(1, FRIEND), other(2, MY_FRIEND), other(3, FRIEND_TO_EACH_OTHER),
                                     other(4, BLOCK), other(5, OTHER), other(0, FRIEND)})}});
  // FRIEND is a friendship from the other side, MY_FRIEND one from the player's side. The first
  // list takes both, the second needs the player's side, the third needs both at once. OTHER is in
  // none of them, and id 0 is dropped.
  EXPECT_THAT(idsOf(friends_.getFriendList()), ElementsAre(1, 2, 3));
  EXPECT_THAT(idsOf(friends_.getMyFriendList()), ElementsAre(2, 3));
  EXPECT_THAT(idsOf(friends_.getFriendToEachOtherList()), ElementsAre(3));
  EXPECT_THAT(idsOf(friends_.getBlockList()), ElementsAre(4));
  EXPECT_EQ(friends_.getGotBlessTimes(), 4);
  EXPECT_FALSE(friends_.isFriendToMine(1));
  EXPECT_TRUE(friends_.isInMyBlockList(4));
  EXPECT_EQ(friends_.getMyFriendData(0), nullptr);  // to requests he would be everybody

  const FriendData& data = *friends_.getMyFriendData(3);
  // None of these fields was sent, so these are the defaults.
  EXPECT_EQ(data.avatar, 101);
  EXPECT_EQ(data.dh, 1100);
  EXPECT_EQ(data.is_online, E_ONLINE_STATE::NOT_ONLINE);
  EXPECT_EQ(data.is_get_bless, FriendData::Waiting);

  Game->resetData();
  EXPECT_THAT(friends_.getFriendList(), IsEmpty());
}

TEST_F(FriendDBTest, PushesChangeSinglePlayers) {
  tell(24000, {{"info", Value::list({other(1, FRIEND), other(2, FRIEND)})}});
  // With op 2 a player is removed, and removing the unknown 9 does no harm. With op 1 he is added
  // or, like 2, changed in place.
  tell(24001, {{"info", Value::list({other(1, OTHER, {{"op", 2}}), other(9, OTHER, {{"op", 2}}),
                                     other(2, MY_FRIEND, {{"op", 1}}), other(3, FRIEND, {{"op", 1}})})}});
  EXPECT_THAT(idsOf(friends_.getFriendList()), ElementsAre(2, 3));
  EXPECT_TRUE(friends_.isFriendToMine(2));
}

TEST_F(FriendDBTest, TheListBeginsWithWhoHasWritten) {
  tell(24000,
       {{"info", Value::list({other(1, FRIEND, {{"is_online", 2}}),
                              other(2, FRIEND, {{"is_online", 0}, {"dh", 1200}}),
                              other(3, FRIEND, {{"is_online", 0}, {"dh", 5300}}), other(4, FRIEND, letter(7)),
                              other(5, FRIEND, {{"is_online", 1}}), other(6, FRIEND, {{"is_online", 3}})})}});
  // Player 4 has a message and goes first. Then is_online counts upwards from 0, and of the two
  // with 0 the higher dh leads, 5300 before 1200. Player 6, whose value is 3, isn't listed.
  EXPECT_THAT(idsOf(friends_.getSortFriendList()), ElementsAre(4, 3, 2, 5, 1));
}

TEST_F(FriendDBTest, CountsWhatHasNotBeenRead) {
  const auto withMark = [](int newest, int read) {
    Value::Record record = letter(newest);
    record["msg_id"] = read;
    return record;
  };
  // Unread is the newest id minus the last one read: 9 - 4 = 5. For player 3 that would be 3 - 8,
  // which must not lower the sum. Players 4 and 5 have the same marks as 2 but aren't friends, so
  // the sum stays 5.
  tell(24000, {{"info", Value::list({other(1, FRIEND), other(2, FRIEND, withMark(9, 4)),
                                     other(3, FRIEND, withMark(3, 8)), other(4, BLOCK, withMark(9, 4)),
                                     other(5, OTHER, withMark(9, 4))})}});
  EXPECT_EQ(friends_.getUnreadMsgNum(1), 0);  // there is no message at all
  EXPECT_EQ(friends_.getUnreadMsgNum(2), 5);
  EXPECT_EQ(friends_.getAllFriendMsgUnreadNum(), 5);

  const auto refreshes = listen(GlobalEvent::ON_FRIEND_CHAT_REFRESH);
  friends_.updateNewMsgId(2, 10);
  friends_.updateNewMsgId(99, 10);  // a stranger
  // 10 - 4 = 6, as the mark of what was read is still at 4.
  EXPECT_EQ(friends_.getUnreadMsgNum(2), 6);
  friends_.updateMsgId(2, 10);
  EXPECT_EQ(friends_.getUnreadMsgNum(2), 0);
  // Three calls but two refreshes, since the stranger changes nothing.
  EXPECT_EQ(refreshes->size(), 2);
}

TEST_F(FriendDBTest, RecordsBeginWithAwardsThatWait) {
  const auto at = [](int time, Value::Record more = {}) {
    more["time"] = time;
    return Value(more);
  };
  const auto flowers = [&](int time, int id, int number, int isNew = 1) {
    // The flag goes into is_read as it is: 1 is a bouquet not yet seen, 0 one that has been.
    return at(time, {{"id", id}, {"num", number}, {"is_read", isNew}});
  };
  const Value journeys = Value::list({at(100), at(900, {{"state", 1}})});
  tell(24011, {{"travel", Value::list({Value::record({{"log", journeys}})})},
               {"flower", Value::list({flowers(200, 1, 9), flowers(300, 2, 99), flowers(400, 3, 999),
                                       flowers(250, 4, 99, 0)})},
               {"chips", Value::list({at(500, {{"id", 2}})})}});
  std::vector<double> times;
  for (const InteractRecord& record : friends_.getInteractRoecordList()) times.push_back(record.time);
  // The journey at 100 has no state yet, so its award still waits and puts it ahead of newer
  // records. The one at 900 has state 1 and is sorted with the rest, newest first.
  EXPECT_THAT(times, ElementsAre(100, 900, 500, 400, 300, 250, 200));
  // Bouquet 1 is too small and 4 has been seen, though it is older. That leaves 2 at 300 and 3 at
  // 400.
  EXPECT_EQ(friends_.getUnreadFlowerRecord(), 2);  // the older one of the two large bouquets
  ASSERT_NE(friends_.getFlowerRecordById(2), nullptr);
  EXPECT_EQ(friends_.getFlowerRecordById(2)->num, 99);
}

TEST_F(FriendDBTest, BlessingsWaitForAFriendAndTheNextDay) {
  tell(24000, {{"info", Value::list({other(1, OTHER)})}});
  EXPECT_FALSE(friends_.isCanGetBless());
  tell(24001, {{"info", Value::list({other(2, FRIEND)})}});
  EXPECT_TRUE(friends_.isCanGetBless());
  // Ten blessings are the limit for a day, even with a friend's still waiting.
  friends_.setGotBlessTimes(10);
  EXPECT_FALSE(friends_.isCanGetBless());
}

TEST_F(FriendDBTest, RequestsPause) {
  TimeUtil->setCurTimeStamp(10'000);
  EXPECT_TRUE(friends_.checkShareChipCd());
  friends_.updateShareChipCd();
  friends_.updateRecommendCD();
  // Counts from the fixed start, not from the call before, so the steps below don't add up.
  const auto after = [](double seconds) { TimeUtil->setCurTimeStamp(10'000 + seconds); };
  after(3);
  EXPECT_FALSE(friends_.checkRecommendCDPass());
  after(4);
  EXPECT_TRUE(friends_.checkRecommendCDPass());
  after(299);
  EXPECT_FALSE(friends_.checkShareChipCd());
  // Both pauses end on the very second: 4 and 300 pass, 3 and 299 don't.
  after(300);
  EXPECT_TRUE(friends_.checkShareChipCd());
}

TEST_F(FriendDBTest, IntimacyCountsInSteps) {  // of 100
  // Each step that has been begun adds 5: 1 and 100 lie in the first, 101 begins the second, and 0
  // has begun none.
  const std::map<int, int> worth{{0, 0}, {1, 5}, {100, 5}, {101, 10}};
  for (const auto& [intimate, factor] : worth) EXPECT_EQ(getAddIntimateFac(intimate), factor);
}

}  // namespace
