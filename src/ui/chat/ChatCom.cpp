/*
 * Sends the chat's requests and leads the answers into the chat database, from which they are read
 * again. Some conditions are checked here before a request goes out or a screen opens: membership
 * of a league, the pause between shared battles and mutual friendship. The time of the last share
 * lies in the chat database, where the reply to a share sets it and the next attempt reads it.
 */
#include "ui/chat/ChatCom.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/core/Log.h"
#include "engine/text/TextRun.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/FriendDB.h"
#include "ui/league/LeagueCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/RichTextUtil.h"

using engine::Value;
using namespace E_CHAT_CHANNEL;

static const GameModule chatComModule("ui.chat.ChatCom", &GameClass::chatCom);
// The page the system is opened with is passed on as the chat's channel.
static const SystemEntry chatComSystem(E_SYSTEM_TYPE::CHAT,
                                       {.open = [](int page) { Game->chatCom->openChatUI(page); }});

ChatCom::ChatCom() {
  // The channel is taken from what was sent, not from the reply. Lists of private chats are left
  // out of this notice, though ChatDB still dispatches ON_CHAT_REFRESH for them.
  const auto tellScreens = [](const Reply& reply) {
    if (reply.sent["channel"] != Value(CN_FRIEND)) Game->notify(reply.command);
  };
  // For the two chat commands the database stands first, because the callbacks and screens after
  // it read the messages from there.
  commands({
      {Cmd::chat_list, {applyTo(&GameClass::chatDB), callback(), tellScreens}},
      {Cmd::share_record,
       {toast("share_tips_2"), [] { Game->chatDB->setShareCD(TimeUtil->getCurTimeStamp()); }, callback()}},
      {Cmd::chat_missed, {applyTo(&GameClass::chatDB), callback()}},
  });
  pushes({{Cmd::chat, {applyTo(&GameClass::chatDB)}}});
}

void ChatCom::sendMsg(int channel, const std::string& text, std::int64_t object, int kind,
                      const std::vector<RichParam>& params, Done done) {
  // Only the length of the text is logged, not what was said.
  engine::printInfo("%d 发送聊天 channel:%s uid:%s length:%s msg_type:%s", Cmd::chat, channel, object,
                    text.size(), kind);
  // The parameters are flattened into threes of type, length and value: type 2 with the value
  // "abc" adds 2, 3, "abc". The count sent before the list is that of the parameters, so two of
  // them give a count of 2 and six items.
  Value::List list;
  for (const RichParam& param : params) {
    list.insert(list.end(), {param.type, param.value.size(), param.value});
  }
  request(Cmd::chat, {object, channel, text, kind, params.size(), list}, std::move(done));
}

// --- what has been said ---

void ChatCom::reqAllChatData() {
  reqChatData(CN_WORLD);
  reqChatData(CN_SYSTEM);
  // The league's messages are asked for by its id, so they wait for the league data to arrive.
  // Whoever is in no league then asks for nothing.
  Game->leagueCom->reqPlayerLeagueData({this, [this](const Value&) {
                                          const PlayerDB& player = *Game->playerDB;
                                          if (player.isInLeague())
                                            reqChatData(CN_LEAGUE, player.getLeagueID());
                                        }});
}

void ChatCom::reqToUodateChatData(int channel, Done done) {
  // Stays null for a channel without messages, for the league channel of a player in no league,
  // and for channels not looked up here. The request then carries 0 as the last known id.
  const ChatMsgData* newest = nullptr;
  if (channel == CN_WORLD) newest = Game->chatDB->getLastNewWorldMsg();
  if (channel == CN_SYSTEM) newest = Game->chatDB->getLastNewSystemMsg();
  if (channel == CN_LEAGUE && Game->playerDB->isInLeague()) newest = Game->chatDB->getLastNewLeagueMsg();
  request(Cmd::chat_missed, {channel, newest ? newest->msg_id : 0}, std::move(done));
}

void ChatCom::reqToShareRecord(int kind, int channel, std::int64_t battle, Done done) {
  constexpr double kPause = 20;
  engine::printInfo("share_type:%s channel:%s battle_id:%s ", kind, channel, battle);
  // Zero stands for no share yet and skips the pause. With a last share at 100, a try at 115 is
  // refused and one at 120 goes through. The pause is one for all channels, and it starts with the
  // reply, not with the request.
  const double last = Game->chatDB->getShareCD();
  if (channel == CN_LEAGUE && !Game->playerDB->isInLeague()) {
    Game->tipMsg(stringCfgCom.content("share_tips_1"));
  } else if (last != 0 && TimeUtil->getCurTimeStamp() - last < kPause) {
    Game->tipMsg(stringCfgCom.content("share_cd_tips"));
  } else {
    request(Cmd::share_record, {kind, channel, battle}, std::move(done));
  }
}

// --- screens ---

bool ChatCom::talkTo(std::int64_t uid) {
  const bool isFriend = Game->friendDB->isFriendToEachOther(uid);
  if (isFriend) {
    openPrivateChatUI(uid);
  } else {
    Game->tipMsg(stringCfgCom.content("chat_tips_8"));
  }
  return isFriend;
}

engine::TextRun ChatCom::parseElement(const RichElement& element, bool isC2) {
  return RichTextUtil::parseElement(element, isC2);
}
