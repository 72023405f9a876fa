#pragma once

#include <cstdint>
#include <string>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/FriendType.h"

/// The friends' controller: friends, the block list, and what friends give each other. A player's id of 0
/// means all friends where the request says so.
class FriendCom : public BaseCom {
 public:
  FriendCom();

  // --- friends ---
  void reqFriendList(Done done = {}) { request(Cmd::friend_list, {0}, std::move(done)); }
  void addToFriendlist(std::int64_t uid, Done done = {});
  void reqToDeleteFriend(std::int64_t uid, Done done = {}) {
    request(Cmd::delete_friend, {uid}, std::move(done));
  }
  /// Onto the block list, or off it.
  void addToBlocklist(std::int64_t uid, bool add, Done done = {}) {
    request(Cmd::block, {uid, add ? 0 : 1}, std::move(done));
  }
  /// What the button on a player's card does: who is a friend goes, once the player has agreed.
  void addOrDelete(std::int64_t uid);
  void askToAdd(std::int64_t uid);
  /// Also somebody who has only added the player himself.
  void askToDelete(std::int64_t uid);
  /// The same for the block list, which holds 30 players.
  void blockOrUnblock(std::int64_t uid);
  void reqToGetRecommendFriendList(Done done) { request(Cmd::recommend_friend, {0}, std::move(done)); }
  /// Opens the card of the player of this name, if there is one.
  void reqToSearchPlayer(const std::string& name, Done done = {});

  // --- gifts; 0 blesses all friends, or takes all their blessings ---
  void reqToBlessFriend(std::int64_t uid, Done done = {}) { request(Cmd::bless, {uid}, std::move(done)); }
  void reqToGetBlessFriend(std::int64_t uid, Done done = {}) {
    request(Cmd::get_bless, {uid}, std::move(done));
  }
  void reqToDeliverFlowers(const std::string& words, int count, std::int64_t uid, Done done = {}) {
    request(Cmd::send_flower, {words, count, uid}, std::move(done));
  }
  void reqToInteractRocord(Done done = {}) { request(Cmd::interact_record, {0}, std::move(done)); }
  void reqToReadRocord(int kind, std::int64_t record, Done done = {}) {
    request(Cmd::read_record, {kind, record}, std::move(done));
  }

  // --- wishes for shards; the callbacks only hear success ---
  void reqToGetMyChipData(Done done = {}) { request(Cmd::chip_wish, {0}, std::move(done)); }
  /// Wishes for shards of a companion.
  void reqChipHelp(int companion, Done done = {}) { request(Cmd::make_wish, {companion}, std::move(done)); }
  /// Tells the others on a chat channel of the wish.
  void reqShareChipHelp(int channel, Done done = {});
  /// Gives a player a shard, once the player has agreed.
  void reqToSendChip(int chip, std::int64_t uid, Done done = {});
  /// Collects what friends have given.
  void reqToGetChip(Done done = {}) { request(Cmd::get_chip, {0}, std::move(done)); }

  // --- screens ---
  enum Tab { MANAGE = 1, INTERACTION = 2, RECORD = 3, BLESS = 4 };
  /// While selecting, it hands the chosen friend to the other screens and closes.
  void openFriendUI(int tab = MANAGE, bool isSelecting = false);
  /// First of all a large bouquet that the player hasn't seen yet.
  void onOpenFriendView();
  void openFlowersUI(std::int64_t record);
  void openDeliverFlowersUI(std::int64_t uid, const std::string& name);
  void openRecommendFriendUI();
  void openWishUI();
  void openBlockListUI();

  void clear() override { shownBouquet_ = 0; }

 private:
  std::int64_t shownBouquet_ =
      0;  // calls nobody a second time, though the server may not know that it was read
};
