/*
 * Holds the rules for sending a chat text. canSend() checks and tells the player what is wrong;
 * send() starts the pause that the next canSend() measures, so the check belongs before it.
 */
#include "ui/chat/DelegateChatUI.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/ChatDB.h"

bool DelegateChatUI::canSend(const std::string& text) const {
  // Both results are taken before the `&&`, so an empty text sent too soon brings both tips.
  const bool isLegal = checkContentLegal(text);
  const bool hasWaited = isCanClick();
  return isLevelEnough() && isLegal && hasWaited;
}

void DelegateChatUI::send(int channel, std::int64_t object, const std::string& text, ReplyHandler done) {
  Game->chatCom->sendMsg(channel, text, object, E_MSG_TYPE::PERSONAL, {}, std::move(done));
  // Noted at the request, not at the reply, so a refused message starts the pause too.
  lastSendTime_ = TimeUtil->getCurTimeStamp();
}

bool DelegateChatUI::checkContentLegal(const std::string& text) {
  const double length = getContentCharNum(text);
  const bool isLegal = length > 0 && length <= kLongest;
  if (!isLegal) {
    Game->tipMsg(stringCfgCom.content(length > 0 ? "common_chat_limit" : "common_content_can_not_be_nil"));
  }
  return isLegal;
}

bool DelegateChatUI::isCanClick() const {
  constexpr double kPause = 3;
  // Exactly 3 seconds are still too few.
  const bool hasWaited = TimeUtil->getCurTimeStamp() - lastSendTime_ > kPause;
  if (!hasWaited) Game->tipMsg(stringCfgCom.content("chat_tips_13"));
  return hasWaited;
}

bool DelegateChatUI::isLevelEnough() {
  return Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::CHAT);
}

std::string DelegateChatUI::getNotice() {
  const auto& notices = Game->chatDB->getNoticeMsg();
  return notices.empty() ? "" : notices.back().content;
}
