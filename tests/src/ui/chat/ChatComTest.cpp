/*
 * Lets the player and his neighbours talk over the test server and reads the result from the
 * client's ChatDB. Neighbours speak through say(), which calls the server's handler directly,
 * while the player speaks through com_. Both need play() before the messages can be seen. Each
 * test starts without a league and with freshly requested chat data.
 */
#include "server/Leagues.h"
#include "support/PlayTest.h"
#include "types/ContentType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Value;
using namespace E_CHAT_CHANNEL;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Not;
using ::testing::SizeIs;

/// Notes the messages that it hears.
class Page : public UIer {
 public:
  Page() : UIer("ChatPage") {}
  void notify(const Value& command, const Value& data) override {
    // A list that was asked for and one pushed message have different commands; just the push is
    // noted.
    if (command == Value(12000)) heard.push_back(parseOneMsg(data));
  }
  std::vector<ChatMsgData> heard;
};

/// A player who has left his league.
class ChatComTest : public PlayTest {
 protected:
  // The order counts: the league goes before the connection is closed, and the store is emptied
  // before everything is asked for again. Otherwise messages of the former league could remain.
  ChatComTest() {
    server_.player().league = 0;
    Game->closeNetWork();
    play(0.3);
    chat_.clear();
    com_.reqAllChatData();
    Game->friendCom->reqFriendList();
    play();
  }

  server::Player& neighbour(std::size_t index) { return *server_->neighbours[index]; }
  /// As if this player's client had sent it.
  void say(server::Player& player, int channel, const std::string& text) {
    // The object is the test's own player on every channel, which is what addresses a CN_FRIEND
    // message to him.
    server_->commands[12000](
        player,
        Value::record(
            {{"channel", channel}, {"object_id", server_.player().id}, {"msg_type", 0}, {"content", text}}));
    play();
  }
  std::size_t countOf(int command) { return server_.requests(command).size(); }

  // Both references are set before the constructor's body runs, though they stand below it.
  ChatCom& com_ = *Game->chatCom;
  ChatDB& chat_ = *Game->chatDB;
};

TEST_F(ChatComTest, TheWorldHearsEverybody) {
  EXPECT_GT(chat_.getWorldMsg().size(), 10);
  EXPECT_THAT(chat_.getSystemMsg(), SizeIs(3));
  say(neighbour(3), CN_WORLD, "有人吗？");
  EXPECT_EQ(chat_.getWorldMsg().back().content, "有人吗？");
  EXPECT_EQ(chat_.getWorldMsg().back().nick, neighbour(3).name);
  com_.sendMsg(CN_WORLD, "在。");
  play();
  EXPECT_EQ(chat_.getWorldMsg().back().content, "在。");
  EXPECT_TRUE(Game->playerDB->isPlayerSelf(chat_.getWorldMsg().back().uid));
  // What a player writes must not end up in the log.
  EXPECT_FALSE(game_.engine.hasLogged("在。"));
}

TEST_F(ChatComTest, ALeagueIsAmongItself) {
  com_.sendMsg(CN_LEAGUE, "开宴了");
  play();
  EXPECT_TRUE(game_.engine.hasLogged("errCode =12000002"));
  // Neighbour 0 now shares his league and neighbour 3 doesn't, so one of the two messages below
  // arrives.
  server_.player().league = neighbour(0).league;
  say(neighbour(0), CN_LEAGUE, "开宴了");
  say(neighbour(3), CN_LEAGUE, "别家的宴");
  ASSERT_THAT(chat_.getLeagueMsg(), SizeIs(1));
  EXPECT_EQ(chat_.getLeagueMsg().front().content, "开宴了");
}

TEST_F(ChatComTest, WhoJoinsALeagueReadsWhatItHasSaid) {
  say(neighbour(0), CN_LEAGUE, "开宴了");
  // The message is older than the membership. Joining has to bring it along, as the test doesn't
  // ask for it.
  server_->leagues.join(server_.player(), *server_->leagues.leagueOf(neighbour(0)));
  play(0.5);
  ASSERT_THAT(chat_.getLeagueMsg(), Not(IsEmpty()));
  EXPECT_EQ(chat_.getLeagueMsg().back().content, "开宴了");
}

TEST_F(ChatComTest, FriendsWriteToEachOther) {
  const int uid = neighbour(0).id;
  say(neighbour(0), CN_FRIEND, "来了没有？");
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(uid), 2);  // he has written before
  com_.sendMsg(CN_FRIEND, "", uid, E_MSG_TYPE::VOICE,
               {{E_CONTENT_TYPE::VOICE, {"5"}}, {E_CONTENT_TYPE::VOICE_URL, {"http://127.0.0.1/1"}}});
  com_.reqPrivateChatData(uid);
  play();
  const ChatDB::Messages talk = chat_.getPrivateChatData(uid);
  // The one from before the test, the question above and the voice message.
  ASSERT_THAT(talk, SizeIs(3));
  ASSERT_THAT(talk.back().param, SizeIs(2));
  EXPECT_EQ(talk.back().param[1].value, std::vector<Value>{"http://127.0.0.1/1"});
  // Asks the server anew, to see that it too has noted the conversation as read.
  Game->friendCom->reqFriendList();
  play();
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(uid), 0);

  com_.sendMsg(CN_FRIEND, "在。", uid);
  play();
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(uid), 0) << "his own";

  // Neighbour 20 is no friend, so the server refuses.
  com_.sendMsg(CN_FRIEND, "你好", neighbour(20).id);
  play();
  EXPECT_TRUE(game_.engine.hasLogged("errCode =12000001"));
}

/// Only neighbours answer by themselves, and nobody speaks as the world or with links of his own.
TEST_F(ChatComTest, PlayersSpeakForThemselves) {
  server::Player& away = server_->getPlayer("away");
  // Friendship is kept on both sides, and both have to be set.
  away.ties[server_.player().id].isFriend = server_.player().ties[away.id].isFriend = true;
  com_.sendMsg(CN_FRIEND, "在吗？", away.id);
  // Ten seconds would be time enough for an automatic answer. The single message is his own.
  play(10);
  EXPECT_THAT(away.ties[server_.player().id].messages, SizeIs(1));

  // The server must not take over the type or the parameters that a client claims: the message
  // arrives as a personal one without the link.
  com_.sendMsg(CN_WORLD, "领奖：[1]", 0, E_MSG_TYPE::SYS, {{E_CONTENT_TYPE::SLG_POS, {"9009"}}});
  play();
  EXPECT_EQ(chat_.getWorldMsg().back().msg_type, E_MSG_TYPE::PERSONAL);
  EXPECT_THAT(chat_.getWorldMsg().back().param, IsEmpty());
}

TEST_F(ChatComTest, ScreensHearWhatIsNew) {
  game_.enterScene();
  const auto page = std::make_shared<Page>();
  page->addToScene();
  play();
  com_.reqChatData(CN_WORLD);
  play();
  // The reply to a request fills the store but isn't announced as a new message.
  EXPECT_THAT(page->heard, IsEmpty());
  say(neighbour(0), CN_FRIEND, "来了没有？");
  ASSERT_THAT(page->heard, SizeIs(1));
  EXPECT_EQ(page->heard.front().channel, CN_FRIEND);
  // say() named the player himself as the object. What he receives names the other side, since
  // that is whose conversation it belongs to.
  EXPECT_EQ(page->heard.front().object_id, neighbour(0).id);
  EXPECT_EQ(page->heard.front().content, "来了没有？");
}

TEST_F(ChatComTest, CatchesUpFromTheNewestMessage) {
  const std::size_t before = chat_.getWorldMsg().size();
  // A copy, because clear() below removes the original.
  const ChatMsgData last = chat_.getWorldMsg().back();
  com_.reqToUodateChatData(CN_WORLD);
  play();
  EXPECT_THAT(chat_.getWorldMsg(), SizeIs(before));
  // Without a newest message to start from, the whole list is fetched again.
  chat_.clear();
  com_.reqToUodateChatData(CN_WORLD);
  com_.reqToUodateChatData(CN_LEAGUE);
  play();
  EXPECT_THAT(chat_.getWorldMsg(), SizeIs(before));
  EXPECT_EQ(chat_.getWorldMsg().back().msg_id, last.msg_id);
  EXPECT_THAT(chat_.getLeagueMsg(), IsEmpty());
}

TEST_F(ChatComTest, BattlesAreSharedEveryTwentySeconds) {
  // Returns the number of share requests so far, so an unchanged number means that nothing was
  // sent.
  const auto share = [this](int channel) {
    com_.reqToShareRecord(E_SHARE_REOCRD_TYPE::BOW, channel, 42);
    play();
    return countOf(12002);
  };
  EXPECT_EQ(share(CN_LEAGUE), 0);  // he has none
  server_->behaviours[12002].error = 1;
  EXPECT_EQ(share(CN_WORLD), 1);
  server_->behaviours.clear();
  EXPECT_EQ(share(CN_WORLD), 2);  // a refusal starts no pause
  EXPECT_EQ(chat_.getWorldMsg().back().param.front().type, E_CONTENT_TYPE::BATTLE_REVIEW_ID);
  // 19.5 seconds are still within the pause, and one more second leads past twenty.
  play(19.5);
  EXPECT_EQ(share(CN_WORLD), 2);
  play(1);
  EXPECT_EQ(share(CN_WORLD), 3);
}

TEST_F(ChatComTest, NobodyHasACardWithoutAnId) {
  // Id 0 sends no request, which leaves the neighbour's as the one that is counted.
  com_.openChatInfoUI(0);
  com_.openChatInfoUI(neighbour(0).id);
  play();
  EXPECT_EQ(countOf(11002), 1);
}

}  // namespace
