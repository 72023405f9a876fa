/*
 * Sends the friend requests of FriendCom to the test server and checks the answers, the lists in
 * FriendDB and how many requests went out. The constructor loads the friend list and the records
 * first, since the tests compare against them. Reply codes gather in answers_ through note(), and
 * play() gives the server time to reply. Several requests are held back by the client itself,
 * which shows in countOf().
 */
#include "data/GameSystemCom.h"
#include "engine/core/Value.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr int kFlower = 10034;

/// lin among the neighbours of the local server.
class FriendComTest : public PlayTest {
 protected:
  FriendComTest() {
    com_.reqFriendList();
    com_.reqToInteractRocord();
    play();
  }

  server::Player& neighbour(std::size_t index) { return *server_->neighbours[index]; }
  // For players who are on the list; for others the pointer is null and must not be followed.
  const FriendData& dataOf(const server::Player& player) { return *friends_.getMyFriendData(player.id); }
  std::size_t countOf(int command) { return server_.requests(command).size(); }
  // Appends the codes in the order in which the replies come, so one list can cover several
  // requests.
  engine::Handler<void(const Value&)> note() {
    return {this, [this](const Value& reply) { answers_.push_back(reply["code"].toInt<int>()); }};
  }

  FriendCom& com_ = *Game->friendCom;
  FriendDB& friends_ = *Game->friendDB;
  std::vector<int> answers_;
};

TEST_F(FriendComTest, ANewcomerHasFriends) {
  EXPECT_EQ(friends_.getFriendToEachOtherList().size(), 12);
  const FriendData& first = dataOf(neighbour(0));
  EXPECT_EQ(first.name, "听雨楼主");
  EXPECT_EQ(first.is_online, E_ONLINE_STATE::ONLINE);
  EXPECT_EQ(first.dh, 5300);
  EXPECT_EQ(friends_.getUnreadMsgNum(first.player_id), 1);
  // LooksAtALargeBouquetFirst depends on this unread bouquet.
  EXPECT_NE(friends_.getUnreadFlowerRecord(), 0);
}

TEST_F(FriendComTest, FriendsComeAndGo) {
  const server::Player& stranger = neighbour(12);
  com_.addToFriendlist(server_.player().id);
  com_.addToFriendlist(stranger.id, note());
  com_.addToFriendlist(stranger.id, note());  // again
  play();
  EXPECT_EQ(countOf(24003), 2);  // nobody asks for himself
  // The second request for the same player is refused.
  EXPECT_THAT(answers_, ElementsAre(0, 24003001));
  EXPECT_TRUE(friends_.isFriendToEachOther(stranger.id));

  com_.addToBlocklist(stranger.id, true);
  play();
  EXPECT_TRUE(friends_.isInMyBlockList(stranger.id));
  com_.addToBlocklist(stranger.id, false);
  com_.reqToDeleteFriend(neighbour(0).id);
  play();
  // Taking him off the block list doesn't make him a friend again.
  EXPECT_EQ(friends_.getMyFriendData(stranger.id), nullptr);
  EXPECT_EQ(friends_.getMyFriendData(neighbour(0).id), nullptr);
}

TEST_F(FriendComTest, BlessingsAreGivenAndTakenOnceADay) {
  EXPECT_TRUE(friends_.isCanGetBless());
  // Id 0 means all friends. That includes neighbour 0, so the next blessing for him alone is
  // refused. In the same way the second collecting from all finds nothing left.
  com_.reqToBlessFriend(0, note());
  com_.reqToBlessFriend(neighbour(0).id, note());
  com_.reqToGetBlessFriend(neighbour(0).id, note());
  com_.reqToGetBlessFriend(0, note());
  com_.reqToGetBlessFriend(0, note());
  play();
  EXPECT_THAT(answers_, ElementsAre(0, 24005001, 0, 0, 24006001));
  EXPECT_FALSE(dataOf(neighbour(0)).is_bless);
  EXPECT_EQ(dataOf(neighbour(0)).is_get_bless, FriendData::Taken);
  EXPECT_FALSE(friends_.isCanGetBless());

  // The marks are renewed by the day, but the client learns of it only by asking for the list.
  server_->clockAhead = 86400;
  com_.reqFriendList();
  play();
  EXPECT_TRUE(dataOf(neighbour(0)).is_bless);
  EXPECT_EQ(friends_.getGotBlessTimes(), 0);
}

TEST_F(FriendComTest, FlowersCostAndBringCloser) {
  const server::Player& friendly = neighbour(0);
  const int before = dataOf(friendly).intimate;
  // He has no flowers yet, hence the first answer of 100. With ten granted, nine given leave one
  // and add nine to the intimacy.
  com_.reqToDeliverFlowers("山高水长", 9, friendly.id, note());
  play();
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, kFlower, 10}});
  com_.reqToDeliverFlowers("山高水长", 9, friendly.id, note());
  play(0.3);
  EXPECT_THAT(answers_, ElementsAre(100, 0));
  EXPECT_EQ(Game->toolDB->getToolNum(kFlower), 1);
  EXPECT_EQ(dataOf(friendly).intimate, before + 9);
  EXPECT_EQ(friends_.getInteractRoecordList().front().content, "山高水长");
}

TEST_F(FriendComTest, OnlyFriendsFulfilAWish) {
  com_.reqToDeleteFriend(neighbour(0).id);
  com_.reqChipHelp(2101);
  // Blocked after the wish was made, so help that is already under way has to be dropped as well.
  com_.addToBlocklist(neighbour(1).id, true);  // he was on his way
  play(20);
  com_.reqToInteractRocord();
  play(0.3);
  // One fewer than in the next test, where no friend is lost during the same twenty seconds.
  EXPECT_EQ(friends_.getMyChipData().got_num, 2);
  for (const InteractRecord& record : friends_.getInteractRoecordList()) {
    if (record.interact_type != E_INTERACT_TYPE::CHIP) continue;
    EXPECT_NE(record.otherinfo.player_id, neighbour(0).id);
    EXPECT_NE(record.otherinfo.player_id, neighbour(1).id);
  }
}

TEST_F(FriendComTest, AWishIsFulfilledByOthers) {
  constexpr int kCompanion = 2101;
  constexpr int kShard = 14101;
  com_.reqChipHelp(kCompanion, note());
  com_.reqChipHelp(kCompanion, note());  // one a day
  play(20);
  EXPECT_THAT(answers_, ElementsAre(0));  // a refusal isn't called back
  EXPECT_EQ(friends_.getMyChipId(), kShard);
  EXPECT_EQ(friends_.getMyChipData().got_num, 3);
  // Moves the three shards to the tools and sets the number received back to 0.
  com_.reqToGetChip();
  play(0.3);
  EXPECT_EQ(Game->toolDB->getToolNum(kShard), 3);
  EXPECT_EQ(friends_.getMyChipData().got_num, 0);
  EXPECT_EQ(friends_.getMyChipData().need_num, 7);
}

TEST_F(FriendComTest, TheWishIsToldAtMostEveryFiveMinutes) {
  com_.reqShareChipHelp(E_CHAT_CHANNEL::CN_WORLD);  // there is none yet
  play();
  com_.reqChipHelp(2101);
  com_.reqShareChipHelp(E_CHAT_CHANNEL::CN_WORLD, note());
  play();
  com_.reqShareChipHelp(E_CHAT_CHANNEL::CN_WORLD, note());
  play();
  // Three calls, two requests. The one without a wish is refused and starts no pause, the second
  // succeeds, and the third is held back on the client.
  EXPECT_EQ(countOf(12006), 2);
  EXPECT_THAT(answers_, ElementsAre(0));
}

TEST_F(FriendComTest, FindsPlayersByName) {
  com_.reqToSearchPlayer("", note());
  com_.reqToSearchPlayer("无此人", note());
  play();
  // The empty name is never sent, and a name that nobody has leads to no request for a card.
  EXPECT_EQ(countOf(11017), 1);
  EXPECT_EQ(countOf(11002), 0);
  com_.reqToSearchPlayer(neighbour(20).name, note());
  play();
  EXPECT_EQ(countOf(11002), 1);  // for his card
  EXPECT_EQ(answers_.size(), 2);
}

TEST_F(FriendComTest, LooksAtALargeBouquetFirst) {
  // The constructor has already asked for lists, so the test compares with this number instead of
  // zero.
  const std::size_t lists = countOf(24015);  // asked for together with the friends' screen
  com_.onOpenFriendView();
  play(0.3);
  EXPECT_EQ(countOf(24012), 1);
  // The first opening shows the bouquet and leaves the list alone. Once the bouquet has been seen,
  // the second opening asks for the list.
  EXPECT_EQ(countOf(24015), lists);
  com_.onOpenFriendView();
  play(0.3);
  EXPECT_EQ(countOf(24012), 1);
  EXPECT_EQ(countOf(24015), lists + 1);
}

}  // namespace
