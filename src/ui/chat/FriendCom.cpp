/*
 * Sends the requests about friends, blocking, gifts and wishes, and says what happens with each
 * reply. The constructor holds two tables, one for replies to requests and one for what the server
 * pushes; both hand data to FriendDB, which the screens read. The methods below the tables check
 * what can be known beforehand, ask the player where a step needs his consent, and then send.
 * shownBouquet_ is shared with openFlowersUI() and decides which screen onOpenFriendView() brings
 * up.
 */
#include "ui/chat/FriendCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/travel/TravelDB.h"

using engine::Value;

static const GameModule friendComModule("ui.chat.FriendCom", &GameClass::friendCom);
// The number comes from getFriendRedNum(), which adds up messages, travel records, blessings and
// the wish. Whatever changes one of these belongs in waitingChangesOn, or the number shown could
// be out of date.
static const SystemEntry friendComSystem(
    E_SYSTEM_TYPE::FRIEND,
    {.open = [](int page) { Game->friendCom->openFriendUI(page); },
     .waiting = [] { return Game->friendDB->getFriendRedNum(); },
     .waitingChangesOn = {Cmd::friend_list, Cmd::update_friend, Cmd::friend_news, Cmd::interact_record,
                          Cmd::chip_wish, GlobalEvent::ON_CHAT_REFRESH}});

FriendCom::FriendCom() {
  // Fetches the whole list anew, for replies and pushes after which the blessings or records in it
  // may have changed.
  const Step refresh = [this] { reqFriendList(); };
  // Steps that store data stand before callback(), so that a caller finds the new state in
  // FriendDB. send_chip and get_chip have no callback() of their own: they hand reply.done to the
  // request that follows, so the caller hears once that one is answered.
  commands({
      {Cmd::friend_list, {applyTo(&GameClass::friendDB), callback()}},
      {Cmd::block,
       {[](const Reply& reply) {
          // Read from the request, where addToBlocklist() writes 0 for adding and 1 for removing,
          // the reverse of its bool.
          const bool isAdded = reply.sent["type"].toInt() == 0;
          Game->tipMsg(stringCfgCom.content(isAdded ? "chat_tips_14" : "chat_tips_15"));
        },
        callback(), always(notify())}},
      {Cmd::add_friend, {toast("chat_tips_17"), callback(), always(notify())}},
      {Cmd::delete_friend, {callback(), always(notify())}},
      {Cmd::bless, {toast("chat_tips_18"), refresh, callback(), always(notify())}},
      {Cmd::get_bless, {toast("chat_tips_19"), refresh, callback(), always(notify())}},
      {Cmd::send_flower, {toast("chat_tips_20"), callback(), always(notify())}},
      {Cmd::interact_record, {applyTo(&GameClass::friendDB), applyTo(&GameClass::travelDB), callback()}},
      {Cmd::read_record, {refresh, callback(), always(notify())}},
      {Cmd::make_wish,
       {toast("friend_wish_tips_5"), [this] { reqToGetMyChipData(); }, unlessRefused(callback())}},
      {Cmd::send_chip,
       {toast("friend_wish_tips_4"), [this](const Reply& reply) { reqFriendList(reply.done); }}},
      {Cmd::get_chip, {[this](const Reply& reply) { reqToGetMyChipData(reply.done); }}},
      {Cmd::name_search,
       {[](const Reply& reply) { Game->chatCom->openChatInfoUI(reply.data["player_id"].toInt()); },
        callback()}},
      {Cmd::share_wish,
       {[] { Game->friendDB->updateShareChipCd(); }, toast("share_tips_2"), unlessRefused(callback())}},
  });
  // update_friend and chip_wish bring their data along. friend_news is only a signal here, so the
  // list and the records are both requested.
  pushes({
      {Cmd::update_friend, {applyTo(&GameClass::friendDB)}},
      {Cmd::friend_news, {refresh, [this] { reqToInteractRocord(); }}},
      {Cmd::chip_wish, {applyTo(&GameClass::friendDB)}},  // also the answers to requests
  });
}

// For the player's own id there is a tip and no request, and done isn't called.
void FriendCom::addToFriendlist(std::int64_t uid, Done done) {
  if (Game->playerDB->isPlayerSelf(uid)) {
    Game->tipMsg(stringCfgCom.content("chat_tips_16"));
  } else {
    request(Cmd::add_friend, {uid}, std::move(done));
  }
}

// Somebody who has only added the player isn't his friend in this sense, so the button adds him in
// return.
void FriendCom::addOrDelete(std::int64_t uid) {
  Game->friendDB->isFriendToMine(uid) ? askToDelete(uid) : addToFriendlist(uid);
}

void FriendCom::askToAdd(std::int64_t uid) {
  // Goes straight to the tip in addToFriendlist(), since there is nothing to agree to.
  if (Game->playerDB->isPlayerSelf(uid)) return addToFriendlist(uid);
  ask(this, {.text = [] { return stringCfgCom.content("chat_tips_22"); },
             .send = [this, uid] { addToFriendlist(uid); }});
}

void FriendCom::askToDelete(std::int64_t uid) {
  // isListed() also accepts a friend from the other side only; isFriendToMine() would shut him
  // out.
  ask(this, {.holds = [uid] { return Game->friendDB->isListed(uid); },
             .text = [] { return stringCfgCom.content("chat_tips_6"); },
             .send = [this, uid] { reqToDeleteFriend(uid); }});
}

void FriendCom::blockOrUnblock(std::int64_t uid) {
  constexpr std::size_t kMostBlocked = 30;
  // Taking somebody off the list needs neither room nor consent.
  if (Game->friendDB->isInMyBlockList(uid)) return addToBlocklist(uid, false);
  // Counts when it is called, not when the question is put together. With 29 blocked there is room
  // for one more; with 30 the player gets the tip.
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
  // An empty name sends nothing, and done isn't called.
  if (!name.empty()) request(Cmd::name_search, {name}, std::move(done));
}

void FriendCom::reqShareChipHelp(int channel, Done done) {
  // The pause starts in the table, with the reply to share_wish, and not here.
  if (Game->friendDB->checkShareChipCd()) {
    request(Cmd::share_wish, {channel}, std::move(done));
  } else {
    Game->tipMsg(stringCfgCom.content("friend_wish_tips_2"));
  }
}

void FriendCom::reqToSendChip(int chip, std::int64_t uid, Done done) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::FRIEND_CHIP_WISH)) return;
  // Item 0 stands for no wish, so there is nothing to give.
  if (chip == 0 || Game->playerDB->isPlayerSelf(uid)) return;
  const auto text = [chip] {
    return stringCfgCom.contentfmt("friend_wish_tips_3", ToolDB::getToolName(chip),
                                   Game->toolDB->getToolNum(chip));
  };
  // The text is a function, so the number of shards held is looked up when the question is worded.
  ask(this, {.text = text,
             .send =
                 [this, chip, uid, done] {
                   request(Cmd::send_chip, {chip, uid}, done);
                 },
             .command = Cmd::send_chip,
             .silencedAs = ""});
}

// --- screens ---

void FriendCom::onOpenFriendView() {
  // The records have to be there first, as the unread bouquet is looked for in them.
  reqToInteractRocord(opening([this] {
    const std::int64_t bouquet = Game->friendDB->getUnreadFlowerRecord();
    // The bouquet takes the place of the friends' screen this time. If record 7 was shown and
    // still counts as unread on the next visit, it equals shownBouquet_ and the friends' screen
    // opens.
    if (bouquet != 0 && bouquet != shownBouquet_) return openFlowersUI(bouquet);
    openFriendUI();
  }));
}
