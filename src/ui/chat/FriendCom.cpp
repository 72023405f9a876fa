#include "ui/chat/FriendCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/travel/TravelDB.h"

using engine::Value;

static const GameModule gameModule("ui.chat.FriendCom", &GameClass::friendCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::FRIEND,
                                     {.open = [](int page) { Game->friendCom->openFriendUI(page); },
                                      .waiting = [] { return Game->friendDB->getFriendRedNum(); },
                                      .waitingChangesOn = {24000, 24001, 24010, 24011, 24015,
                                                           GlobalEvent::ON_CHAT_REFRESH}});

FriendCom::FriendCom() {
  const Step refresh = [this] { reqFriendList(); };
  commands({
      {24000, {applyTo(&GameClass::friendDB), callback()}},
      {24002,
       {[](const Reply& reply) {
          const bool isAdded = reply.sent[1].toInt() == 0;
          Game->tipMsg(stringCfgCom.content(isAdded ? "chat_tips_14" : "chat_tips_15"));
        },
        callback(), always(notify())}},
      {24003, {toast("chat_tips_17"), callback(), always(notify())}},
      {24004, {callback(), always(notify())}},
      {24005, {toast("chat_tips_18"), refresh, callback(), always(notify())}},
      {24006, {toast("chat_tips_19"), refresh, callback(), always(notify())}},
      {24008, {toast("chat_tips_20"), callback(), always(notify())}},
      {24011, {applyTo(&GameClass::friendDB), applyTo(&GameClass::travelDB), callback()}},
      {24012, {refresh, callback(), always(notify())}},
      {24016, {toast("friend_wish_tips_5"), [this] { reqToGetMyChipData(); }, unlessRefused(callback())}},
      {24017, {toast("friend_wish_tips_4"), [this](const Reply& reply) { reqFriendList(reply.done); }}},
      {24018, {[this](const Reply& reply) { reqToGetMyChipData(reply.done); }}},
      {11017,
       {[](const Reply& reply) { Game->chatCom->openChatInfoUI(reply.data["player_id"].toInt()); },
        callback()}},
      {12006,
       {[] { Game->friendDB->updateShareChipCd(); }, toast("share_tips_2"), unlessRefused(callback())}},
  });
  pushes({
      {24001, {applyTo(&GameClass::friendDB)}},
      {24010, {refresh, [this] { reqToInteractRocord(); }}},
      {24015, {applyTo(&GameClass::friendDB)}},  // also the answers to requests
  });
}

void FriendCom::addToFriendlist(std::int64_t uid, Done done) {
  if (Game->playerDB->isPlayerSelf(uid)) {
    Game->tipMsg(stringCfgCom.content("chat_tips_16"));
  } else {
    request(24003, {uid}, std::move(done));
  }
}

void FriendCom::addOrDelete(std::int64_t uid) {
  Game->friendDB->isFriendToMine(uid) ? askToDelete(uid) : addToFriendlist(uid);
}

void FriendCom::askToDelete(std::int64_t uid) {
  ask(this, {.holds = [uid] { return Game->friendDB->isListed(uid); },
             .text = [] { return stringCfgCom.content("chat_tips_6"); },
             .send = [this, uid] { reqToDeleteFriend(uid); }});
}

void FriendCom::blockOrUnblock(std::int64_t uid) {
  constexpr std::size_t kMostBlocked = 30;
  if (Game->friendDB->isInMyBlockList(uid)) return addToBlocklist(uid, false);
  const auto hasRoom = [] {
    const bool isFull = Game->friendDB->getBlockList().size() >= kMostBlocked;
    if (isFull) Game->tipMsg(stringCfgCom.content("chat_tips_9"));
    return !isFull;
  };
  ask(this, {.check = hasRoom,
             .text = [] { return stringCfgCom.content("chat_tips_10"); },
             .send = [this, uid] { addToBlocklist(uid, true); }});
}

void FriendCom::reqToSearchPlayer(const std::string& name, Done done) {
  if (!name.empty()) request(11017, {name}, std::move(done));
}

void FriendCom::reqShareChipHelp(int channel, Done done) {
  if (Game->friendDB->checkShareChipCd()) {
    request(12006, {channel}, std::move(done));
  } else {
    Game->tipMsg(stringCfgCom.content("friend_wish_tips_2"));
  }
}

void FriendCom::reqToSendChip(int chip, std::int64_t uid, Done done) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::FRIEND_CHIP_WISH)) return;
  if (chip == 0 || Game->playerDB->isPlayerSelf(uid)) return;
  const auto text = [chip] {
    return stringCfgCom.contentfmt("friend_wish_tips_3", ToolDB::getToolName(chip),
                                   Game->toolDB->getToolNum(chip));
  };
  ask(this, {.text = text,
             .send =
                 [this, chip, uid, done] {
                   request(24017, {chip, uid}, done);
                 },
             .command = 24017,
             .silencedAs = ""});
}

// --- screens ---

void FriendCom::onOpenFriendView() {
  reqToInteractRocord(opening([this] {
    const std::int64_t bouquet = Game->friendDB->getUnreadFlowerRecord();
    if (bouquet != 0 && bouquet != shownBouquet_) return openFlowersUI(bouquet);
    openFriendUI();
  }));
}
