/*
 * Hands made-up server messages straight to ChatDB::onProtocol and checks which lists they end up
 * in. As nothing travels over the network, results can be read at once, without play(). The
 * constructor empties the store, so each test knows its whole content. A list replaces what a
 * channel had, while pushed and missed messages are added to it.
 */
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/chat/ChatDB.h"

namespace {

using engine::Value;
using namespace E_CHAT_CHANNEL;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

constexpr int kPush = 12000;
constexpr int kList = 12001;
constexpr int kMissed = 12003;

class ChatDBTest : public PlayTest {
 protected:
  ChatDBTest() { chat_.clear(); }

  /// Messages that are {id, time}.
  void tell(int command, const Value& channel, const std::vector<std::pair<int, int>>& messages,
            int object = 0) {
    // The messages carry nothing but an id and a time. The channel is a Value rather than a number
    // so that a test can leave it empty.
    Value::List content;
    for (const auto& [id, time] : messages) content.push_back(Value::record({{"id", id}, {"time", time}}));
    chat_.onProtocol(command,
                     Value::record({{"channel", channel}, {"object_id", object}, {"content", content}}));
  }
  static std::vector<std::int64_t> idsOf(const ChatDB::Messages& messages) {
    std::vector<std::int64_t> ids;
    for (const ChatMsgData& message : messages) ids.push_back(message.msg_id);
    return ids;
  }

  ChatDB& chat_ = *Game->chatDB;
};

TEST_F(ChatDBTest, ListsReplaceOneChannel) {
  for (const int channel : {CN_WORLD, CN_LEAGUE, CN_SYSTEM, NOTICE}) tell(kList, channel, {{1, 10}, {2, 20}});
  tell(kList, CN_LEAGUE, {{3, 30}});
  // An empty list is an answer too and clears the channel, whereas the world and the notices keep
  // what they had.
  tell(kList, CN_SYSTEM, {});
  EXPECT_THAT(idsOf(chat_.getWorldMsg()), ElementsAre(1, 2));
  EXPECT_THAT(idsOf(chat_.getLeagueMsg()), ElementsAre(3));
  EXPECT_THAT(chat_.getSystemMsg(), IsEmpty());
  EXPECT_THAT(idsOf(chat_.getNoticeMsg()), ElementsAre(1, 2));
  chat_.clearLeagueMsg();
  EXPECT_THAT(chat_.getLeagueMsg(), IsEmpty());
}

TEST_F(ChatDBTest, OnlyTheWorldKnowsAMessageAgain) {
  const auto refreshes = listen(GlobalEvent::ON_CHAT_REFRESH);
  for (const int channel : {CN_WORLD, CN_LEAGUE}) {
    tell(kPush, channel, {{1, 10}, {2, 20}});
    // Message 1 comes a second time. The world updates it in place, from time 10 to 15, and adds
    // 3; the league appends both, which gives 1, 2, 1, 3.
    tell(kMissed, channel, {{1, 15}, {3, 30}});
  }
  EXPECT_THAT(idsOf(chat_.getWorldMsg()), ElementsAre(1, 2, 3));
  EXPECT_EQ(chat_.getWorldMsg().front().time, 15);
  EXPECT_THAT(idsOf(chat_.getLeagueMsg()), ElementsAre(1, 2, 1, 3));
  // Two channels with two messages from the server each, and one refresh for each of them.
  EXPECT_EQ(refreshes->size(), 4);
}

TEST_F(ChatDBTest, EveryPlayerHasHisConversation) {
  tell(kPush, CN_FRIEND, {{2, 20}}, 7);
  // The older message arrives last and still has to come first.
  tell(kPush, CN_FRIEND, {{1, 10}}, 7);
  tell(kPush, CN_FRIEND, {{1, 10}}, 8);
  EXPECT_THAT(idsOf(chat_.getPrivateChatData(7)), ElementsAre(1, 2));
  EXPECT_THAT(idsOf(chat_.getPrivateChatData(8)), ElementsAre(1));
  EXPECT_THAT(chat_.getPrivateChatData(9), IsEmpty());
}

TEST_F(ChatDBTest, FindsTheNewest) {
  EXPECT_EQ(chat_.getNewMsgData(), nullptr);
  tell(kPush, CN_WORLD, {{1, 0}});
  EXPECT_EQ(chat_.getNewMsgData(), nullptr);  // nobody knows when it was said
  // The time decides, not the arrival or the id: 30 beats 10 and the system's 20. The notice with
  // 90 is left out of the comparison.
  tell(kPush, CN_WORLD, {{2, 30}, {3, 10}});
  tell(kPush, CN_SYSTEM, {{4, 20}});
  tell(kPush, NOTICE, {{5, 90}});
  ASSERT_NE(chat_.getNewMsgData(), nullptr);
  EXPECT_EQ(chat_.getNewMsgData()->msg_id, 2);
  EXPECT_EQ(chat_.getLastNewLeagueMsg(), nullptr);
}

TEST_F(ChatDBTest, ForgetsEverythingOfAnAccount) {
  tell(kPush, CN_WORLD, {{1, 10}});
  tell(kPush, CN_FRIEND, {{1, 10}}, 7);
  // Neither an unknown channel nor an empty one may disturb the others.
  tell(kPush, 9, {{1, 10}});
  tell(kPush, {}, {{1, 10}});
  EXPECT_TRUE(game_.engine.hasLogged("unknown channel 9"));
  chat_.addUnreadMsgNum(CN_WORLD);
  // Resets the whole game, which has to reach the lists, the conversations and the unread counters
  // alike.
  Game->resetData();
  EXPECT_THAT(chat_.getWorldMsg(), IsEmpty());
  EXPECT_THAT(chat_.getPrivateChatData(7), IsEmpty());
  EXPECT_EQ(chat_.getUnreadMsgNum(CN_WORLD), 0);
}

}  // namespace
