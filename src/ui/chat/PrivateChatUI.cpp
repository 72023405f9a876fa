#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/ChatPane.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What the player and one other have said to each other.
class PrivateChatUI : public UIer {
 public:
  explicit PrivateChatUI(std::int64_t uid);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showMessages();
  void fetchMissed();
  bool mayWrite() const;

  std::int64_t uid_;
  ChatPane* pane_ = nullptr;
};

PrivateChatUI::PrivateChatUI(std::int64_t uid) : UIer("privateChatUI", Game->chatCom), uid_(uid) {
  loadFullCsb("ui/chat/privateChatUI.csb");
  const ChatPlace place{E_CHAT_CHANNEL::CN_FRIEND, uid};
  pane_ = &get<Widget>(*root_, "panMain/pane")
               .attach<ChatPane>(ChatPane::Habits{.mayWrite = {this, [this] { return mayWrite(); }},
                                                  .whereTo = {this, [place] { return std::optional(place); }},
                                                  .whereToSpeak = {this, [place] { return place; }}});
  const FriendData* const other = Game->friendDB->getMyFriendData(uid);
  if (other && !other->name.empty()) write(*root_, {{"panMain/txtTitle", other->name}});
  redrawOn({
      {{Cmd::chat, Cmd::chat_list}, [this] { showMessages(); }},
      {{Cmd::friend_list}, [this] { fetchMissed(); }},
  });
}

void PrivateChatUI::showMessages() {
  const auto messages = Game->chatDB->getPrivateChatData(uid_);
  const auto newest = std::ranges::max_element(messages, {}, &ChatMsgData::msg_id);
  pane_->show(messages);
  Game->friendDB->updateMsgId(uid_, newest == messages.end() ? 0 : newest->msg_id);
}

/// The friends' list knows of letters that came while the connection was cut.
void PrivateChatUI::fetchMissed() {
  if (Game->friendDB->getUnreadMsgNum(uid_) == 0) return;
  Game->chatCom->reqPrivateChatData(uid_, {this, [this](const Value&) { showMessages(); }});
}

/// The server takes for read what has been asked for, so it learns here of what came meanwhile. This isn't
/// the request that opens the talk, which a tap couldn't repeat before the answer.
void PrivateChatUI::destroy(const engine::Callback& afterClose) {
  Game->chatCom->reqChatData(E_CHAT_CHANNEL::CN_FRIEND, uid_);
  UIer::destroy(afterClose);
}

bool PrivateChatUI::mayWrite() const {
  const bool isFriend = Game->friendDB->isFriendToEachOther(uid_);
  if (!isFriend) Game->tipMsg(stringCfgCom.content("chat_tips_8"));
  return isFriend;
}

}  // namespace

static const ScreenEntry privateChatUIEntry("ui.chat.privateChatUI", "privateChatUI", [] {
  const auto friends = Game->friendDB->getFriendToEachOtherList();
  if (!friends.empty()) Game->chatCom->openPrivateChatUI(friends.front().player_id);
});

void ChatCom::openPrivateChatUI(std::int64_t uid) {
  reqPrivateChatData(uid, opening([uid] { std::make_shared<PrivateChatUI>(uid)->addToScene(); }));
}
