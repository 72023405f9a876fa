/*
 * Shows the world, league and system channels behind tabs and sends what the player says there.
 * The chosen channel decides which messages are listed, which unread count shows and where text
 * and voice go. A new message passes notify(), which counts it, before the base class hears of it;
 * the redraws then fill the pane and the notice line. The counts live in ChatDB: reading to the
 * end clears that of the open channel, closing the screen clears all three.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/ChatPane.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerDB.h"

namespace action = engine::action;
using engine::get;
using engine::Value;
using engine::Widget;
using namespace E_CHAT_CHANNEL;

namespace {

/// What the world, the league and the world's chronicle say. The tabs' tags are the channels.
class ChatUI : public UIer {
 public:
  explicit ChatUI(int channel);
  void notify(const Value& command, const Value& data) override;
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void choose(int channel);
  void showMessages();
  void showUnread();
  void showNotice();
  void readAll();
  bool mayWrite() const;
  std::optional<ChatPlace> whereTo() const;
  std::vector<ChatMsgData> listMessages() const;

  int channel_;
  ChatPane* pane_ = nullptr;
};

ChatUI::ChatUI(int channel) : UIer("ChatUI", Game->chatCom), channel_(channel) {
  loadFullCsb("ui/chat/chatUI.csb");
  // Runs when a recording begins, so it takes the tab that is open then.
  const auto speak = [this] { return ChatPlace{channel_, Game->playerDB->getLeagueID()}; };
  pane_ = &get<Widget>(*root_, "panMain/pane")
               .attach<ChatPane>(ChatPane::Habits{.showsTitles = true,
                                                  .opensOwnLooks = true,
                                                  .mayWrite = {this, [this] { return mayWrite(); }},
                                                  .whereTo = {this, [this] { return whereTo(); }},
                                                  .whereToSpeak = {this, speak},
                                                  .read = {this, [this] { readAll(); }}});
  const auto showNewest = [this] {
    pane_->jumpToEnd();
    readAll();
  };
  const auto hideEmojis = [this] { get<Widget>(*root_, "panMain/pane/panEmoji").setVisible(false); };
  bindWidgetList(*root_, {
                             {"panMain/pane/panEmoji", {this, hideEmojis}},
                             {"panMain/panUnread", {this, showNewest}},
                             {"panMain/panTips/btnGo", {this, [] { Game->leagueCom->openLeague(); }}},
                         });
  // The tabs come after the pane, because choose() needs pane_.
  auto& tabs = RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTabs"),
      {.callback = {this, [this](engine::CheckBox& tab, bool) { choose(tab.getTag()); }}});
  tabs.setRadioSelected(channel_, false);
  // A change among the friends matters to the messages because blocked senders are left out, and a
  // change of league because the league tab shows either messages or the hint. The notice depends
  // on chat messages alone.
  redrawOn({
      {{Cmd::chat, Cmd::chat_list, Cmd::update_friend, GlobalEvent::ON_LEAGUE_CHANGE},
       [this] { showMessages(); }},
      {{Cmd::chat, Cmd::chat_list}, [this] { showNotice(); }},
  });
}

void ChatUI::choose(int channel) {
  // Set first, as the steps below read it. The jump is needed because show() on its own follows
  // the newest message only if the former list stood at its end.
  channel_ = channel;
  showMessages();
  pane_->jumpToEnd();
  readAll();
}

// --- what has been said ---

/// Announcements are for the whole world. Who is blocked isn't heard.
std::vector<ChatMsgData> ChatUI::listMessages() const {
  const ChatDB& said = *Game->chatDB;
  // Outside a league the tab stays empty, whatever ChatDB still holds for it.
  if (channel_ == CN_LEAGUE && !Game->playerDB->isInLeague()) return {};
  // This is a copy, so adding the notices and removing senders leaves the lists in ChatDB as they
  // are.
  std::vector<ChatMsgData> messages = channel_ == CN_WORLD    ? said.getWorldMsg()
                                      : channel_ == CN_LEAGUE ? said.getLeagueMsg()
                                                              : said.getSystemMsg();
  if (channel_ == CN_WORLD) {
    messages.insert(messages.end(), said.getNoticeMsg().begin(), said.getNoticeMsg().end());
  }
  std::erase_if(messages,
                [](const ChatMsgData& message) { return Game->friendDB->isInMyBlockList(message.uid); });
  // The notices were appended behind the world's messages, so times 10, 30 and 20 become 10, 20,
  // 30. At equal times the stable sort keeps the world's message before the notice.
  std::ranges::stable_sort(messages, {}, &ChatMsgData::time);
  return messages;
}

void ChatUI::showMessages() {
  const bool isOutside = channel_ == CN_LEAGUE && !Game->playerDB->isInLeague();
  get<Widget>(*root_, "panMain/panTips").setVisible(isOutside);
  pane_->show(listMessages());
  showUnread();
}

/// Each message counts, also when several come in one frame.
void ChatUI::notify(const Value& command, const Value& data) {
  const int channel = data["channel"].toInt<int>();
  if (command == Value(Cmd::chat) && channel == channel_) {
    // At the end of the list the new message will be seen at once, so the count is cleared instead
    // of raised. This is settled before the base class gets the command, so that a redraw shows
    // the right number.
    if (pane_->isAtEnd()) {
      Game->chatDB->clearUnreadMsgNum(channel_);
    } else {
      Game->chatDB->addUnreadMsgNum(channel_);
    }
  }
  UIer::notify(command, data);
}

void ChatUI::readAll() {
  Game->chatDB->clearUnreadMsgNum(channel_);
  showUnread();
}

void ChatUI::showUnread() {
  const int count = Game->chatDB->getUnreadMsgNum(channel_);
  get<Widget>(*root_, "panMain/panUnread").setVisible(count > 0);
  write(*root_, {{"panMain/panUnread/txt", stringCfgCom.contentfmt("chat_unread", count)}});
}

/// What is too long for the line runs through it.
void ChatUI::showNotice() {
  constexpr float kSpeed = 150;
  constexpr float kBeyond = 50;
  const std::string notice = DelegateChatUI::getNotice();
  Widget& line = get<Widget>(*root_, "panMain/panNotice");
  auto& words = get<engine::Text>(line, "panWords/txt");
  constexpr float kRoom = 52;
  line.setVisible(!notice.empty());
  pane_->setRoomAbove(notice.empty() ? 0 : kRoom);
  // The same notice goes on running; otherwise each chat message would send it back to its start.
  if (words.getString() == notice) return;
  // The former run may have stopped halfway or while faded out, so place and opacity are reset
  // before the new text is measured.
  words.stopAllActions();
  words.setString(notice);
  words.setPositionX(0);
  words.setOpacity(255);
  // Words 450 wide travel 500 at a speed of 150, which takes about 3.3 seconds.
  const float way = words.getContentWidth() + kBeyond;
  if (words.getContentWidth() <= get<Widget>(line, "panWords").getContentWidth()) return;
  const engine::Vec2 start = words.getPosition();
  // The words vanish before they jump back, so the return isn't seen, and then fade in for the
  // next round.
  words.runAction(action::repeatForever(
      action::sequence({action::delay(1), action::moveTo(way / kSpeed, start - engine::Vec2{way, 0}),
                        action::fadeOut(0), action::moveTo(0, start), action::fadeIn(0.5)})));
}

// --- what the player says ---

bool ChatUI::mayWrite() const {
  // Membership of a league isn't asked here but in whereTo(), which comes only after the text has
  // kept the rules.
  if (channel_ == CN_SYSTEM) Game->tipMsg(stringCfgCom.content("chat_tips_21"));
  return channel_ != CN_SYSTEM;
}

std::optional<ChatPlace> ChatUI::whereTo() const {
  // Only the league needs an object; the other channels send 0. An empty result, after the tip,
  // ends the sending.
  if (channel_ != CN_LEAGUE) return ChatPlace{channel_, 0};
  if (Game->playerDB->isInLeague()) return ChatPlace{CN_LEAGUE, Game->playerDB->getLeagueID()};
  Game->tipMsg(stringCfgCom.content("without_league"));
  return {};
}

/// Whoever closes the chat has seen it all.
void ChatUI::destroy(const engine::Callback& afterClose) {
  ChatDB& said = *Game->chatDB;
  const ChatMsgData* newest = said.getNewMsgData();
  // The mark is taken from all three channels, not just the open one, and is 0 when they hold
  // nothing.
  said.setCurCheckMsgId(newest ? newest->msg_id : 0);
  for (const int channel : {CN_WORLD, CN_LEAGUE, CN_SYSTEM}) said.clearUnreadMsgNum(channel);
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry chatUIEntry("ui.chat.ChatUI", "ChatUI", [] { Game->chatCom->openChatUI(); });

void ChatCom::openChatUI(std::optional<int> channel) {
  // Without a channel the one kept in ChatDB counts. Any other than league or system, such as a
  // private one, leads to the world's tab. The screen is made in the callback of the friends' list
  // request, because listMessages() filters by the block list.
  const int shown = channel.value_or(Game->chatDB->getCurMsgChannel());
  const bool isPublic = shown == CN_LEAGUE || shown == CN_SYSTEM;
  Game->friendCom->reqFriendList(opening(
      [shown, isPublic] { std::make_shared<ChatUI>(isPublic ? shown : int{CN_WORLD})->addToScene(); }));
}
