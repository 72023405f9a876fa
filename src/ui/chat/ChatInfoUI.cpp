/*
 * Shows another player's card and offers what can be done with him. ChatCom::openChatInfoUI() asks
 * for the friends' list and for the player, and the `mirror_player` of the reply becomes the
 * screen's data. Changes among the friends lead back to show(), while the buttons hand their work
 * to the mail, chat, friend, attendant and deploy modules.
 */
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/DeployType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/mail/MailCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Another player's card, with all that can be done with him. The relation comes from the friends' list, so
/// the buttons follow that one.
class ChatInfoUI : public UIer {
 public:
  explicit ChatInfoUI(const Value& player);

 private:
  void show();
  void writeMail();
  void chat();
  void tryLineup();

  // The record with which the card was opened. A redraw reads it again without asking the server
  // for a newer one.
  Value player_;
  std::int64_t uid_;
};

ChatInfoUI::ChatInfoUI(const Value& player)
    : UIer("chatInfoUI", Game->chatCom), player_(player), uid_(player["uid"].toInt()) {
  loadFullCsb("ui/chat/chatInfoUI.csb");
  setViewType(ViewType::partScr);
  const auto viewCompanions = [uid = uid_] { Game->attendantCom->openAttendantOtherDetailUI(uid); };
  bindWidgetList(
      *root_,
      {
          {"panMain/panButtons/btnFriend", {this, [uid = uid_] { Game->friendCom->addOrDelete(uid); }}},
          {"panMain/panButtons/btnMail", {this, [this] { writeMail(); }}},
          {"panMain/panButtons/btnChat", {this, [this] { chat(); }}},
          {"panMain/panButtons/btnBlock", {this, [uid = uid_] { Game->friendCom->blockOrUnblock(uid); }}},
          {"panMain/panButtons/btnCheck", {this, viewCompanions}},
          {"panMain/panButtons/btnFright", {this, [this] { tryLineup(); }}},
      });
  // Either command can change the titles of the friend and block buttons, so both lead to the same
  // redraw.
  redrawOn({{{Cmd::friend_list, Cmd::update_friend}, [this] { show(); }}});
}

void ChatInfoUI::show() {
  const auto number = [this](const char* field) { return player_[field].toInt<int>(); };
  showPlayerLine(get<Widget>(*root_, "panMain/line"), {.id = uid_,
                                                       .name = player_["name"].toText(),
                                                       .dh = number("dh"),
                                                       .avatar = number("avatar"),
                                                       .pendant = number("pendant"),
                                                       .title = number("title"),
                                                       .vip = number("vip")});
  const std::string& league = player_["league_name"].toText();
  // Sex 1 gives the male text, any other number the female one. An empty league name is replaced,
  // so that the line isn't blank.
  write(*root_,
        {{"panMain/txtSex", stringCfgCom.content(number("sex") == 1 ? "common_male" : "common_female")},
         {"panMain/txtLeague", league.empty() ? "无" : league},
         {"panMain/txtPower", player_["power"].print()}});
  // On the player's own card all six buttons are disabled.
  for (const char* name : {"btnFriend", "btnMail", "btnChat", "btnBlock", "btnCheck", "btnFright"}) {
    changeEnabled(get<Widget>(*root_, std::string("panMain/panButtons/") + name),
                  !Game->playerDB->isPlayerSelf(uid_));
  }
  // The first key is for an existing relation, the second for none: a friend gets chat_tips_2,
  // anybody else chat_tips_3.
  const auto title = [this](const char* button, bool isSo, const char* yes, const char* no) {
    setTitleString(get<Widget>(*root_, std::string("panMain/panButtons/") + button),
                   stringCfgCom.content(isSo ? yes : no));
  };
  title("btnFriend", Game->friendDB->isFriendToMine(uid_), "chat_tips_2", "chat_tips_3");
  title("btnBlock", Game->friendDB->isInMyBlockList(uid_), "chat_tips_4", "chat_tips_5");
}

// destroy() comes last, because the arguments are read from the card's own members.
void ChatInfoUI::writeMail() {
  Game->mailCom->openWriteMailUI(uid_, player_["name"].toText());
  destroy();
}

void ChatInfoUI::chat() {
  // When talkTo() returns false the card stays open.
  if (Game->chatCom->talkTo(uid_)) destroy();
}

// The deploy screen opens from the callback of the list request, not at the tap. The callback
// holds the id by value and is bound to deployCom, so it needs nothing of the card.
void ChatInfoUI::tryLineup() {
  const auto open = [uid = uid_] {
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::BOW_SS_SIMULATE, .player_id = uid});
  };
  Game->attendantCom->reqToGetOtherAttendantList(uid_, engine::Callback{Game->deployCom, open});
}

}  // namespace

// The card needs a player, so this entry takes the first friend and opens nothing when there is
// none.
static const ScreenEntry chatInfoUIEntry("ui.chat.chatInfoUI", "chatInfoUI", [] {
  const auto friends = Game->friendDB->getFriendList();
  if (!friends.empty()) Game->chatCom->openChatInfoUI(friends.front().player_id);
});

// Id 0 is turned away before anything is requested. The card doesn't wait for the friends' list:
// if that comes later, the redraw on Cmd::friend_list corrects the buttons. A reply without
// `mirror_player` opens nothing.
void ChatCom::openChatInfoUI(std::int64_t uid) {
  if (uid == 0) return;
  Game->friendCom->reqFriendList();
  const auto open = [](const Value& reply) {
    if (reply.has("mirror_player")) std::make_shared<ChatInfoUI>(reply["mirror_player"])->addToScene();
  };
  Game->playerCom->reqPlayerDataByID(uid, opening(open));
}
