/*
 * Manages friendships, blocks and daily blessings between players. What one player holds about
 * another is in his own tie to him, so a relation is two ties, and stateOf reads both to name it.
 * Handlers change the ties first and then call tellBoth, which sends each side its own view. A
 * blessing is marked in the giver's tie and its taking in the receiver's, both by day. Neighbours
 * act without a client: they bless their friends when these enter and at midnight, and return a
 * friendship at once.
 */
#include <algorithm>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Deeds.h"
#include "server/Feature.h"
#include "server/Journeys.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/FriendType.h"

using engine::Value;

namespace server {
namespace {

// Counts the friends that he has marked himself, not those who have only marked him.
constexpr int kMostFriends = 100;
constexpr int kMostBlocked = 30;
constexpr int kBlessingsADay = 10;
// With ten blessings a day this comes to 20000 silver at most.
const Triple kBlessing{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 2000};

// Result codes.
constexpr int kBlockListFull = 24002001;
constexpr int kAlreadyFriends = 24003001;
constexpr int kFriendsFull = 24003002;
constexpr int kIsBlocked = 24003003;
constexpr int kNoSuchFriend = 24004001;
constexpr int kAlreadyBlessed = 24005001;
constexpr int kNobodyToBless = 24005002;
constexpr int kNoBlessing = 24006001;
constexpr int kBlessingsFull = 24006002;
struct Blessings {
  // How many blessings he has taken on a day, checked against kBlessingsADay.
  Daily<int> taken;
};
KEPT(Blessings, taken)

/// Friends, the block list and blessings.
class Friends : public Feature {
 public:
  explicit Friends(GameServer& server) : Feature(server) {
    commands<Friends>({
        {Cmd::name_search, &Friends::search},
        {Cmd::friend_list, &Friends::list},
        {Cmd::block, &Friends::block},
        {Cmd::add_friend, &Friends::add},
        {Cmd::delete_friend, &Friends::remove},
        {Cmd::bless, &Friends::bless},
        {Cmd::get_bless, &Friends::takeBlessings},
        {Cmd::recommend_friend, &Friends::recommend},
    });
    eachMidnight(server, {this, [this] {
                            for (const auto& [account, player] : server_.players()) {
                              // Players without a session are left out here; enter does the same
                              // for them when they come.
                              if (!player->session) continue;
                              letNeighboursBless(*player);
                              // Follows the blessings, so that a client which asks again finds
                              // them.
                              player->push(Cmd::friend_news, {});
                            }
                          }});
  }

  /// A dozen neighbours have been his friends for a while.
  void begin(Player& player) override {
    constexpr std::size_t kFriends = 12;
    const std::vector<Player*>& neighbours = server_.neighbours;
    for (std::size_t i = 0; i < std::min(neighbours.size(), kFriends); ++i) {
      Player& other = *neighbours[i];
      befriend(player, other);
      // Falls by 35 from one to the next and is equal on both sides: the first neighbour has 420,
      // the twelfth 35.
      player.ties[other.id].intimacy = other.ties[player.id].intimacy = static_cast<int>(kFriends - i) * 35;
    }
  }

  void enter(Player& player) override { letNeighboursBless(player); }

 private:
  /// Those who are there bless their friends when these come, and on each new day.
  void letNeighboursBless(Player& player) {
    for (Player* neighbour : server_.neighbours) {
      // The mark on the player's own side is enough here; the neighbour's isn't asked for.
      if (player.ties[neighbour->id].isFriend && presenceOf(*neighbour) == E_ONLINE_STATE::ONLINE) {
        neighbour->ties[player.id].hasBlessed.on(server_.today()) = true;
      }
    }
  }

  Player* otherIn(const Value& request) const {
    // Null if there is nobody with this id, which the callers must test.
    return server_.findPlayer(request["player_id"].toNumber().toInt());
  }

  static void befriend(Player& player, Player& other) {
    player.ties[other.id].isFriend = other.ties[player.id].isFriend = true;
  }
  static void part(Player& player, Player& other) {
    player.ties[other.id].isFriend = other.ties[player.id].isFriend = false;
  }

  // --- what one sees of another ---

  static int stateOf(Player& player, Player& other) {
    // Looking up a tie creates it if there is none, which is why neither player can be const. An
    // empty tie on both sides reads as OTHER.
    const Tie& tie = player.ties[other.id];
    const bool isFriendOfHis = other.ties[player.id].isFriend;
    // A block comes before friendship, and only the player's own block shows: that the other has
    // blocked him isn't told.
    if (tie.isBlocked) return E_FRIEND_STATE::BLOCK;
    if (tie.isFriend) return isFriendOfHis ? E_FRIEND_STATE::FRIEND_TO_EACH_OTHER : E_FRIEND_STATE::MY_FRIEND;
    return isFriendOfHis ? E_FRIEND_STATE::FRIEND : E_FRIEND_STATE::OTHER;
  }

  int presenceOf(const Player& player) const {
    constexpr double kWeek = 7 * 86400;
    const double away = server_.now() - player.lastSeen;
    // A neighbour has no session, but counts as online while his `lastSeen` lies ahead of the
    // clock, which makes `away` negative.
    if (player.session || away < 0) return E_ONLINE_STATE::ONLINE;
    // Three days away are 259200 seconds and so less than a week; exactly seven days already count
    // as the longer absence.
    return away < kWeek ? E_ONLINE_STATE::NOT_ONLINE : E_ONLINE_STATE::SEVEN_DAY_NOT_ONLINE;
  }

  Value describe(Player& player, Player& other) {
    enum Operation { Change = 1, Remove = 2 };
    enum Blessing { Taken = 0, Waiting = 1, None = 2 };
    const std::int64_t today = server_.today();
    Tie& tie = player.ties[other.id];
    // Read from the other's tie, since the giver keeps the mark. `is_pray` below reads the
    // player's own tie for the opposite direction.
    const bool hasBlessing = other.ties[player.id].hasBlessed.on(today);
    const int state = stateOf(player, other);
    const Wish& wish = other.wish.on(today);

    Value entry = other.describe();
    // A pair with no relation left is sent as a removal, so tellBoth can report the end of a
    // friendship with the same message.
    entry.set("op", state == E_FRIEND_STATE::OTHER ? Remove : Change);
    entry.set("state", state);
    entry.set("is_online", presenceOf(other));
    entry.set("intimate", tie.intimacy);
    entry.set("is_invite", other.of<Journeys>().today.on(server_.today()).wasInvited < kJourneysADay ? 1 : 0);
    entry.set("is_pray", tie.hasBlessed.on(today) ? 0 : 1);
    // 2 if the other hasn't blessed him today, 1 if a blessing waits, 0 once he has taken it.
    entry.set("is_gpray", !hasBlessing ? None : tie.hasTakenBlessing.on(today) ? Taken : Waiting);
    entry.set("msg_id", tie.read);
    if (!tie.messages.empty()) entry.set("msg", Value::list({tie.messages.back()}));
    entry.set("chip_id", wish.shard);
    entry.set("got_num", wish.given);
    entry.set("need_num", wish.needed);
    return entry;
  }

  // Call it after the ties have changed, as both entries are worked out from them here.
  void tellBoth(Player& player, Player& other) {
    player.push(Cmd::update_friend, Value::record({{"info", Value::list({describe(player, other)})}}));
    other.push(Cmd::update_friend, Value::record({{"info", Value::list({describe(other, player)})}}));
  }

  Value list(Player& player, const Value&) {
    Value::List info;
    for (const auto& [id, tie] : player.ties) {
      // Ties may only hold ids that findPlayer knows, as the result is used directly; friendsIn
      // relies on this too.
      Player& other = *server_.findPlayer(id);
      if (stateOf(player, other) != E_FRIEND_STATE::OTHER) info.push_back(describe(player, other));
    }
    return Value::record({{"info", info}, {"pray", player.of<Blessings>().taken.on(server_.today())}});
  }

  // --- making and leaving friends ---

  Value search(Player&, const Value& request) {
    for (const auto& [account, other] : server_.players()) {
      // The name must match exactly, and the first match is taken. Without one the answer carries
      // the id 0.
      if (other->name == request["name"].toText()) return other->describe();
    }
    return Value::record({{"player_id", 0}});
  }

  /// Some neighbours whom he has nothing to do with yet.
  Value recommend(Player& player, const Value&) {
    constexpr std::size_t kMost = 5;
    Value::List strangers;
    for (Player* neighbour : server_.neighbours) {
      if (stateOf(player, *neighbour) == E_FRIEND_STATE::OTHER)
        strangers.push_back(describe(player, *neighbour));
    }
    if (strangers.size() > kMost) {
      const auto last = static_cast<std::int64_t>(strangers.size()) - 1;
      // Starts at a random stranger and wraps around: with eight, A to H, and a start of 6, the
      // five kept are G, H, A, B and C.
      std::rotate(strangers.begin(), strangers.begin() + engine::randomSource().whole(0, last),
                  strangers.end());
      strangers.resize(kMost);
    }
    return Value::record({{"list_info", strangers}});
  }

  /// A neighbour who is there returns it at once.
  Value add(Player& player, const Value& request) {
    Player* other = otherIn(request);
    if (!other) return code(kNobody);
    if (other == &player) return code(kFailed);
    Tie& tie = player.ties[other->id];
    if (tie.isBlocked) return code(kIsBlocked);
    if (tie.isFriend) return code(kAlreadyFriends);
    // Only the limit of the one who asks is tested.
    if (count(player, &Tie::isFriend) >= kMostFriends) return code(kFriendsFull);
    // One side only: for most others this is a wish until they add him too.
    tie.isFriend = true;
    // Online without a session fits only a player whom no client steers, so he can't answer for
    // himself.
    const bool isNeighbour = !other->session && presenceOf(*other) == E_ONLINE_STATE::ONLINE;
    if (isNeighbour) befriend(player, *other);
    tellBoth(player, *other);
    return code(0);
  }

  static std::ptrdiff_t count(const Player& player, bool Tie::*mark) {
    return std::count_if(player.ties.begin(), player.ties.end(),
                         [mark](const auto& tie) { return tie.second.*mark; });
  }

  Value remove(Player& player, const Value& request) {
    Player* other = otherIn(request);
    // Also works if only the other has marked him, or if he has blocked the other; the block
    // itself stays.
    if (!other || stateOf(player, *other) == E_FRIEND_STATE::OTHER) return code(kNoSuchFriend);
    part(player, *other);
    tellBoth(player, *other);
    return code(0);
  }

  Value block(Player& player, const Value& request) {
    Player* other = otherIn(request);
    if (!other) return code(kNobody);
    // Type 0 blocks and any other value lifts the block.
    const bool blocks = request["type"].toInt() == 0;
    if (blocks && count(player, &Tie::isBlocked) >= kMostBlocked) return code(kBlockListFull);
    // Blocking ends the friendship on both sides, and lifting the block later doesn't bring it
    // back.
    if (blocks) part(player, *other);
    player.ties[other->id].isBlocked = blocks;
    tellBoth(player, *other);
    return code(0);
  }

  // --- blessings ---

  /// Him whom the request names, or everybody; of these the friends, also those of one side.
  std::vector<Player*> friendsIn(Player& player, const Value& request) {
    const std::int64_t wanted = request["player_id"].toNumber().toInt();
    std::vector<Player*> friends;
    for (const auto& [id, tie] : player.ties) {
      Player* other = server_.findPlayer(id);
      const int state = stateOf(player, *other);
      const bool isFriend = state != E_FRIEND_STATE::OTHER && state != E_FRIEND_STATE::BLOCK;
      // An id of 0 stands for everybody.
      if (isFriend && (wanted == 0 || wanted == id)) friends.push_back(other);
    }
    return friends;
  }

  Value bless(Player& player, const Value& request) {
    std::vector<Player*> friends = friendsIn(player, request);
    std::erase_if(friends, [&](Player* other) {
      // Giving needs a friendship of both sides, while takeBlessings accepts the wider list.
      return stateOf(player, *other) != E_FRIEND_STATE::FRIEND_TO_EACH_OTHER;
    });
    if (friends.empty()) return code(kNobodyToBless);
    bool hasBlessed = false;
    for (Player* other : friends) {
      // Sets the mark and tells whether it was there already, so a friend is blessed and counted
      // as a deed once a day.
      if (std::exchange(player.ties[other->id].hasBlessed.on(server_.today()), true)) continue;
      other->push(Cmd::friend_news, {});
      server_.tellDeed(player, Deed::giveSpirit);
      hasBlessed = true;
    }
    // Fails only if all of them had been blessed before; one new blessing is enough for success.
    return code(hasBlessed ? 0 : kAlreadyBlessed);
  }

  Value takeBlessings(Player& player, const Value& request) {
    const std::int64_t today = server_.today();
    // A reference, so that counting up below changes the stored number for today.
    int& taken = player.of<Blessings>().taken.on(today);
    if (taken >= kBlessingsADay) return code(kBlessingsFull);
    Triple gain = kBlessing;
    gain.amount = 0;
    for (Player* other : friendsIn(player, request)) {
      // Stops before the next friend is marked, so his blessing keeps waiting. With 8 taken and
      // three waiting, two are taken for 4000 silver.
      if (taken >= kBlessingsADay) break;
      if (!other->ties[player.id].hasBlessed.on(today)) continue;
      // Must come after the test for a blessing, or a friend who blesses later today would already
      // be marked as taken.
      if (std::exchange(player.ties[other->id].hasTakenBlessing.on(today), true)) continue;
      ++taken;
      gain.amount += kBlessing.amount;
    }
    if (gain.amount == 0) return code(kNoBlessing);
    player.grant({gain}, E_SOURCE::PRAY);
    return code(0);
  }
};

const FeatureEntry<Friends> friendsEntry;

}  // namespace
}  // namespace server
