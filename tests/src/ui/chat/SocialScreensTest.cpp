/*
 * Drives the chat, friends and visitor screens with clicks and typed words against a local server,
 * then checks what the client has stored, what is on the screen and how many requests went out.
 * play() moves the game's time on, so the seconds given to it decide which answers have arrived by
 * the next check. Tests make the server refuse or delay an answer through behaviours, keyed by
 * request number, and hear() pushes words as another player. Silence is proved by comparing the
 * number of requests before and after.
 */
#include <asio/io_context.hpp>

#include "Settings.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/system/Files.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "lib/protocol/Commands.h"
#include "server/MakerService.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/interaction/InteractionCom.h"
#include "util/VoiceUtil.h"
#include "util/component/RecordList.h"

namespace {

using engine::find;
using engine::get;
using engine::Value;
using engine::Widget;
using ::testing::HasSubstr;

// Both chat screens use the same inner paths for input line and list, so the helpers below take
// the screen's name and serve either.
constexpr const char* kChat = "ChatUI";
constexpr const char* kPrivate = "privateChatUI";
constexpr const char* kFriends = "FriendUI";
constexpr const char* kCard = "chatInfoUI";

/// Talks with the neighbours of the local server, and with a second player there.
class SocialScreensTest : public TapTest {
 protected:
  // The friends list gets half a second to arrive before a test body runs, because the tests read
  // friendDB and rely on who is a friend already.
  SocialScreensTest() {
    Game->friendCom->reqFriendList();
    play(0.5);
  }

  server::Player& neighbour(std::size_t index) { return *server_->neighbours[index]; }
  void write(const char* screen, const std::string& words) {
    OnScreen::find<engine::TextField>(screen, "panMain/pane/panInput/tf").setString(words);
    clickOn(screen, "panMain/pane/panInput/btnSend");
  }
  static std::string written(const char* screen) {
    return OnScreen::find<engine::TextField>(screen, "panMain/pane/panInput/tf").getString();
  }
  static engine::ScrollView& messages(const char* screen) {
    return OnScreen::find<engine::ScrollView>(screen, "panMain/pane/lv");
  }
  /// As if somebody else had said it on the world's channel.
  void hear(const std::string& words, const server::Player& speaker) {
    Value message = speaker.describe();
    message.set("id", ++said_).set("time", server_->now()).set("content", words);
    server_.player().push(
        12000, Value::record({{"channel", 0}, {"object_id", 0}, {"content", Value::list({message})}}));
    play(0.1);
  }

  // Counted up before use, so the first message heard has the id 900001 and no two from hear()
  // share one.
  std::int64_t said_ = 900'000;
};

TEST_F(SocialScreensTest, WhatIsRefusedStaysInTheLine) {
  Game->chatCom->openChatUI();
  play(0.5);
  server_->behaviours[12000] = {.error = 1};
  write(kChat, "有人吗");
  EXPECT_EQ(written(kChat), "有人吗");
  server_->behaviours.clear();
  play(4);  // nobody may speak faster
  write(kChat, "有人吗");
  EXPECT_EQ(written(kChat), "");
  EXPECT_EQ(Game->chatDB->getWorldMsg().back().content, "有人吗");
  // This follows directly on a message that went through, without the four seconds of waiting, so
  // the client itself must hold the words back.
  const std::size_t before = server_.requests(12000).size();
  write(kChat, "再来一句");
  EXPECT_EQ(server_.requests(12000).size(), before) << "too soon";
}

TEST_F(SocialScreensTest, ReturnSendsAndHeWritesOn) {
  Game->chatCom->openChatUI();
  play(0.5);
  auto& line = OnScreen::find<engine::TextField>(kChat, "panMain/pane/panInput/tf");
  const auto press = [this] {
    engine::events().dispatch(engine::EngineEvent::kKeyPressed, "Return");
    play(0.3);
  };
  const auto type = [](const char* words) {
    engine::events().dispatch(engine::EngineEvent::kTextTyped, words);
  };
  const std::size_t before = server_.requests(Cmd::chat).size();
  // The answer takes 1.5 s and each press 0.3 s. The second Return thus falls while the first
  // message is still under way, and 喝茶 is typed about 0.6 s after the start; play(2) then brings
  // the answer.
  server_->behaviours[Cmd::chat] = {.delay = 1.5};
  line.attachWithIME();
  type("有人吗");
  press();
  press();
  type("喝茶");
  play(2);
  EXPECT_EQ(Game->chatDB->getWorldMsg().back().content, "有人吗");
  EXPECT_EQ(line.getString(), "喝茶") << "what he has written meanwhile";
  line.setString("");
  // Return on an empty line sends nothing and ends the typing. The count below covers all three
  // presses: one request.
  press();
  EXPECT_FALSE(line.isAttached());
  EXPECT_EQ(server_.requests(Cmd::chat).size(), before + 1);
}

TEST_F(SocialScreensTest, TheReaderKeepsHisPlaceAndIsToldOfNews) {
  Game->chatCom->openChatUI();
  play(0.5);
  for (int i = 0; i < 30; ++i) hear("第" + std::to_string(i) + "句", neighbour(1));
  play(0.3);
  // Distance still to scroll: with 2000 of content, 800 of it visible and an offset of 1200, it is
  // 2000 - 800 - 1200 = 0, the end of the list.
  const auto toEnd = [] {
    return messages(kChat).getInnerSize().height - messages(kChat).getContentHeight() -
           messages(kChat).getOffset().y;
  };
  EXPECT_NEAR(toEnd(), 0, 2) << "who reads the newest goes on doing so";

  // Away from the end, new messages must not move the list; they count as unread instead. The
  // click on panUnread both clears the count and goes to the end.
  messages(kChat).jumpTo({0, 300});
  play(0.1);
  hear("山下来信了", neighbour(2));
  hear("快去看", neighbour(2));
  play(0.2);
  EXPECT_NEAR(messages(kChat).getOffset().y, 300, 2);
  EXPECT_EQ(Game->chatDB->getUnreadMsgNum(0), 2);
  clickOn(kChat, "panMain/panUnread");
  EXPECT_EQ(Game->chatDB->getUnreadMsgNum(0), 0);
  EXPECT_NEAR(toEnd(), 0, 2);
}

TEST_F(SocialScreensTest, FriendsTalkInPrivateAndAnswer) {
  const std::int64_t other = neighbour(0).id;
  Game->chatCom->openPrivateChatUI(other);
  play(0.5);
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(other), 0) << "he has read it";
  write(kPrivate, "我明日来");
  // Leaves the neighbour time to reply. The player's letter is then the last but one and the reply
  // the last.
  play(12);
  const auto letters = Game->chatDB->getPrivateChatData(other);
  ASSERT_GE(letters.size(), 3);
  EXPECT_EQ(letters[letters.size() - 2].content, "我明日来");
  EXPECT_EQ(letters.back().uid, other);

  // Once the friendship is over, the client refuses by itself: no request goes out and the words
  // stay in the line.
  Game->friendCom->reqToDeleteFriend(other);
  play(0.5);
  const std::size_t before = server_.requests(12000).size();
  write(kPrivate, "还在吗");
  EXPECT_EQ(server_.requests(12000).size(), before);
  EXPECT_EQ(written(kPrivate), "还在吗");
}

TEST_F(SocialScreensTest, AVoiceGoesToWhomThePlayerSpoke) {
  const std::int64_t other = neighbour(0).id;
  Game->chatCom->openPrivateChatUI(other);
  play(0.5);
  clickOn(kPrivate, "panMain/pane/btnVoice");
  clickOn(kPrivate, "panMain/pane/panVoice");
  // The world chat opens before the clip has gone out, so its receiver must be the one of the
  // recording, not whoever is on the screen when it is sent.
  Game->chatCom->openChatUI();
  play(8);
  EXPECT_EQ(Game->chatDB->getPrivateChatData(other).back().msg_type, E_MSG_TYPE::VOICE);
  for (const ChatMsgData& message : Game->chatDB->getWorldMsg()) {
    EXPECT_NE(message.msg_type, E_MSG_TYPE::VOICE) << "private words don't reach the world";
  }
}

// One card stays open throughout, so its buttons must change their effect with friendDB. btnFriend
// adds at the first click and asks before it deletes at the second; btnBlock asks before blocking
// but unblocks at once.
TEST_F(SocialScreensTest, TheCardFollowsTheFriendsList) {
  const std::int64_t other = neighbour(12).id;
  Game->chatCom->openChatInfoUI(other);
  play(0.5);
  ASSERT_TRUE(isOpen(kCard));
  clickOn(kCard, "panMain/panButtons/btnFriend");
  EXPECT_TRUE(Game->friendDB->isFriendToMine(other));
  clickOn(kCard, "panMain/panButtons/btnFriend");
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_FALSE(Game->friendDB->isFriendToMine(other));
  clickOn(kCard, "panMain/panButtons/btnChat");
  EXPECT_TRUE(isOpen(kCard)) << "only mutual friends talk in private";
  clickOn(kCard, "panMain/panButtons/btnBlock");
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_TRUE(Game->friendDB->isInMyBlockList(other));
  clickOn(kCard, "panMain/panButtons/btnBlock");
  EXPECT_FALSE(Game->friendDB->isInMyBlockList(other));
}

TEST_F(SocialScreensTest, WhatWasReadWhileTheyTalkedStaysRead) {
  const std::int64_t other = neighbour(0).id;
  Game->chatCom->openPrivateChatUI(other);
  play(0.5);
  write(kPrivate, "我明日来");
  play(12);
  ASSERT_EQ(Game->chatDB->getPrivateChatData(other).back().uid, other) << "he has answered";
  // A fresh list could bring back an old unread count. It is asked for with the conversation open
  // and again after closing it, when no open screen can account for the 0.
  Game->friendCom->reqFriendList();
  play(0.5);
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(other), 0);
  Game->chatCom->closeView(kPrivate);
  play(0.5);
  Game->friendCom->reqFriendList();
  play(0.5);
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(other), 0) << "the server knows it, too";
}

TEST_F(SocialScreensTest, TwoClipsInARowBothGo) {
  const std::int64_t other = neighbour(0).id;
  Game->chatCom->openPrivateChatUI(other);
  play(0.5);
  const std::size_t before = server_.requests(12000).size();
  clickOn(kPrivate, "panMain/pane/btnVoice");
  clickOn(kPrivate, "panMain/pane/panVoice");
  // The second clip follows without the pause that typed words need, and must neither replace the
  // first nor be dropped.
  clickOn(kPrivate, "panMain/pane/panVoice");
  play(3);
  EXPECT_EQ(server_.requests(12000).size(), before + 2);
}

TEST_F(SocialScreensTest, AClipThatIsStoredLateStillGoesWhereItWasMeant) {
  game_.engine.phone().platform = "ios";  // nothing goes out by itself
  Game->chatCom->openChatUI();
  play(0.5);
  // Recordings are numbered one after another. This start is there to learn the current number: if
  // it returns 4, the clips made below are 5 and 6.
  const int first = sdk_util::startVoice() + 1;
  clickOn(kChat, "panMain/pane/btnVoice");
  clickOn(kChat, "panMain/pane/panVoice");
  for (const auto& tab : OnScreen::find<Widget>(kChat, "panMain/panTabs").getChildren()) {
    if (tab->getTag() == E_CHAT_CHANNEL::CN_LEAGUE) tap(dynamic_cast<Widget&>(*tab));
  }
  play(0.5);
  clickOn(kChat, "panMain/pane/panVoice");
  // Both uploads are reported while the league's tab is on show. The number in the event must
  // decide the channel, so the first clip still lands in the world's list.
  for (const int recording : {first, first + 1}) {
    Game->dispatchCustomEvent(GlobalEvent::ON_CHAT_VOICE_UPLOAD_FINISHED,
                              Value::record({{"time", 5}, {"url", ""}, {"recording", recording}}));
    play(0.5);
    const auto& said = recording == first ? Game->chatDB->getWorldMsg() : Game->chatDB->getLeagueMsg();
    EXPECT_EQ(said.back().msg_type, E_MSG_TYPE::VOICE);
  }
}

TEST_F(SocialScreensTest, WhoHasOnlyAddedThePlayerCanBeDeleted) {
  server::Player& admirer = neighbour(12);
  // The server acts for the neighbour, so the player gets an entry in his list without having
  // added anybody.
  server_->perform(admirer, 24003, Value::record({{"player_id", server_.player().id}}));
  play(0.3);
  ASSERT_TRUE(Game->friendDB->isListed(admirer.id));
  Game->friendCom->askToDelete(admirer.id);
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_FALSE(Game->friendDB->isListed(admirer.id));
}

/// The server may not know that it has been read.
TEST_F(SocialScreensTest, ABouquetCallsOnce) {
  Game->friendCom->reqToInteractRocord();
  play(0.3);
  ASSERT_NE(Game->friendDB->getUnreadFlowerRecord(), 0);
  // With this request refused, the client has to remember by itself that the flowers were shown:
  // the first opening leads to FlowersUI, the second to the friends.
  server_->behaviours[24012] = {.error = 1};
  Game->friendCom->onOpenFriendView();
  play(0.5);
  EXPECT_TRUE(isOpen("FlowersUI"));
  Game->uiManager->closeAllView();
  Game->friendCom->onOpenFriendView();
  play(0.5);
  EXPECT_TRUE(isOpen(kFriends));
}

TEST_F(SocialScreensTest, ALetterThatCameWhileCutOffShows) {
  const std::int64_t other = neighbour(0).id;
  Game->chatCom->openPrivateChatUI(other);
  play(0.5);
  const std::size_t before = Game->chatDB->getPrivateChatData(other).size();
  write(kPrivate, "我明日来");
  play(7);
  // The connection breaks between the letter and its reply. Whether the client comes back by
  // itself or asks in ComTipUI, the end must be the same: two more letters, neither lost nor
  // doubled, and none unread.
  server_.session().close();
  play(12);
  if (isOpen("ComTipUI")) clickOn("ComTipUI", "panContent/btn1");
  play(3);
  EXPECT_TRUE(isOpen(kPrivate));
  EXPECT_EQ(Game->chatDB->getPrivateChatData(other).size(), before + 2);
  EXPECT_EQ(Game->friendDB->getUnreadMsgNum(other), 0);
}

TEST_F(SocialScreensTest, AClipThatWasLostCanBeHeardLater) {
  asio::io_context context;
  server::MakerService maker(context, engine::realTimeScheduler(), 0, "salt");
  // The voice service has its own io_context, which runs its handlers only when polled, and the
  // engine does that through this entry. The entry refers to a local variable, so it must be taken
  // out before the test body ends: game_ lives longer than context.
  game_.engine.peers.push_back([&context] { return context.poll() > 0; });
  settings().set("voice_storage=" + maker.address() + "/voice/");
  settings().set("test_voice_url=" + maker.address() + "/voice/test.wav");
  Game->chatCom->openPrivateChatUI(neighbour(0).id);
  play(0.5);
  clickOn(kPrivate, "panMain/pane/btnVoice");
  clickOn(kPrivate, "panMain/pane/panVoice");
  play(2);
  const std::string heard = engine::files().getWritablePath() + "downloadvoice.wav";
  const auto listen = [this] {
    tap(get<Widget>(*CellWindow::of(messages(kPrivate))->getItems().back(), "pan"));
    play(1);
  };
  maker.behaviours["/voice/test.wav"] = {.status = 500};
  listen();
  EXPECT_TRUE(game_.engine.hasLogged("error download voice"));
  // A failed download must leave no file, or the last check would pass without a second download.
  EXPECT_FALSE(engine::files().exists(heard));
  maker.behaviours.clear();
  listen();
  EXPECT_TRUE(engine::files().exists(heard));
  game_.engine.peers.pop_back();
}

TEST_F(SocialScreensTest, BlessingsAreTakenInTheirList) {
  Game->friendCom->openFriendUI(FriendCom::BLESS);
  play(0.5);
  ASSERT_TRUE(isOpen(kFriends));
  ask(
      24006, [this] { clickOn(kFriends, "panMain/panBless/btnAll"); },
      [] { return Game->friendDB->getGotBlessTimes() > 0; });
  EXPECT_FALSE(Game->friendDB->isCanGetBless());
}

TEST_F(SocialScreensTest, AVisitorIsAnsweredOnce) {
  ASSERT_TRUE(Game->interactionCom->isEventWaiting());
  for (int visit = 0; visit < 3; ++visit) {
    Game->interactionCom->openInteractionEventUI();
    play(0.3);
    ASSERT_TRUE(isOpen("InteractionEventUI"));
    // A visitor brings either an exam or a choice of buttons, and which one isn't fixed here, so
    // the visible panel decides what to click.
    const bool isExam = OnScreen::find<Widget>("InteractionEventUI", "panMain/panAnswers").isVisible();
    clickOn("InteractionEventUI", isExam ? "panMain/panAnswers/pan_1" : "panMain/btnLeft");
    // The screen must be gone before the next round, otherwise isOpen would find the old one.
    Game->uiManager->closeAllView();
    play(0.3);
  }
  EXPECT_FALSE(Game->interactionCom->isEventWaiting()) << "no more today";
}

}  // namespace
