/*
 * Lets players send each other flowers and shards, and keeps the records of both along with those
 * of visits. A shard goes to a wish that lasts for one day: the wish collects what others give,
 * the owner takes it out, and what is left at midnight goes to him by letter. Neighbours, who are
 * characters of the server, make wishes too and bring shards to friends after a short walk. Gifts
 * from players and from neighbours both end in handOver, which counts the shard, records it on
 * both sides and raises the intimacy.
 */
#include <algorithm>

#include "config/BaseAttendantConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Errands.h"
#include "server/Feature.h"
#include "server/Journeys.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/FriendType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kFlower = 10034;
constexpr int kShardsOfAWish = 10;
// Limits the giver; how much a wish can receive is held in the wish itself.
constexpr int kShardsADay = 5;
constexpr int kIntimacyOfAShard = 10;

// Result codes.
constexpr int kAlreadyWished = 24016001;
constexpr int kNoMoreShards = 24017001;
constexpr int kWishFulfilled = 24017002;
constexpr int kNothingGiven = 24018001;

/// A neighbour is on his way with a shard.
struct ShardWalk {
  // Both are ids and not pointers, because walks are stored and the players are looked up again on
  // arrival.
  int neighbour = 0;
  int player = 0;
  // When the neighbour arrives, not when he sets out.
  double time = 0;

  bool operator==(const ShardWalk&) const = default;
};
KEPT(ShardWalk, neighbour, player, time)
struct ShardWalks {
  std::vector<ShardWalk> all;
};
KEPT(ShardWalks, all)

/// What a player and others have done for each other: each side keeps its own records.
struct GiftRecords {
  Value::List flowers;
  Value::List visits;
  Value::List shards;
};
KEPT(GiftRecords, flowers, visits, shards)

struct GivenShards {
  Daily<int> today;
};
KEPT(GivenShards, today)

struct GiftCount {
  // One counter for the whole server, shared by flowers and shards.
  std::int64_t last = 0;  // the id of the last record
};
KEPT(GiftCount, last)

/// Flowers, and shards for those who wish for them; and the records of all that players do with each other.
class Gifts : public Feature {
 public:
  explicit Gifts(GameServer& server) : Feature(server) {
    commands<Gifts>({
        {Cmd::send_flower, &Gifts::sendFlowers},
        {Cmd::interact_record, &Gifts::listRecords},
        {Cmd::read_record, &Gifts::readRecord},
        {Cmd::chip_wish, &Gifts::tellWish},
        {Cmd::make_wish, &Gifts::makeWish},
        {Cmd::send_chip, &Gifts::giveShard},
        {Cmd::get_chip, &Gifts::collectShards},
    });
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

  // Takes up the walks that were stored and still have to arrive, with the same handler that
  // awaitNeighbours gives to new ones.
  void onStart() override {
    planErrands<ShardWalks>(server_, {this, [this](const ShardWalk& walk) { arrive(walk); }});
  }

  /// His neighbours have been to see him.
  void begin(Player& player) override {
    const std::vector<Player*>& neighbours = server_.neighbours;
    // The records below use neighbours up to index 5, so six are needed.
    if (neighbours.size() < 6) return;
    constexpr double hour = 3600;
    // These calls only write records: no flowers are spent and no intimacy grows.
    recordFlowers(*neighbours[1], player, 99, "山脚下的花开了，替你折了一抱。", server_.now() - hour);
    recordFlowers(*neighbours[5], player, 9, "", server_.now() - 5 * hour);
    recordVisit(*neighbours[2], player, server_.now() - 2 * hour);
    // Here the player is the guest and the neighbour the host, the reverse of the visit before.
    recordVisit(player, *neighbours[3], server_.now() - 3 * hour);
    recordJourney(*neighbours[0], player, server_.now() - 4 * hour);
  }

  // Harmless to repeat at each entry, since neighbours who already have a wish today keep it.
  void enter(Player&) override { letNeighboursWish(); }

 private:
  /// Shards that friends have given and nobody has collected go with the wish.
  void beginDay() {
    for (const auto& [account, player] : server_.players()) {
      const Wish* const wish = player->wish.findPast(server_.today() - 1);
      // Collecting sets given to 0, so shards already taken aren't sent again. Neighbours get no
      // letters.
      if (!wish || wish->given == 0 || server_.isNeighbour(*player)) continue;
      sendLeft(*player, "昨日的心愿", {tools(wish->shard, wish->given)}, server_.now());
    }
    letNeighboursWish();
  }

  /// Some of them have a wish every day.
  void letNeighboursWish() {
    constexpr int kWished[] = {2101, 2205, 2112, 2302, 2409, 2203};  // companions
    // Stops at the shorter of the two lists, so fewer neighbours than wishes is fine.
    for (std::size_t i = 0; i < std::min(server_.neighbours.size(), std::size(kWished)); ++i) {
      Wish& wish = wishOf(*server_.neighbours[i]);
      // Starts with 4 of 10 shards, which leaves 6 for players to give.
      if (wish.shard == 0) wish = {.shard = shardOf(kWished[i]), .given = 4, .needed = kShardsOfAWish};
    }
  }

  // --- records: each side keeps its own ---

  static void remember(Value::List& records, Value record) {
    // Applies to each list by itself; the oldest records go first.
    constexpr std::size_t kMost = 30;  // all four lists go out together
    records.push_back(std::move(record));
    forgetOldest(records, kMost);
  }

  // Adds the other side's description as it is now, under both names, and the time in whole
  // seconds, to the fields that a kind of record has of its own.
  static Value recordOf(const Player& other, double time, Value::Record more) {
    more["time"] = static_cast<std::int64_t>(time);
    more["otherinfo"] = more["finfo"] = other.describe();
    return more;
  }

  void recordFlowers(Player& from, Player& to, int count, const std::string& words, double time) {
    // Both sides' records carry the same id, which is what readRecord looks for.
    const std::int64_t id = ++server_.of<GiftCount>().last;
    // The flag is true in the receiver's record, where type 1 means that the flowers came to him.
    // His alone starts as new; the sender's needs no reading.
    const auto add = [&](Player& player, Player& other, bool isGiven) {
      remember(player.of<GiftRecords>().flowers, recordOf(other, time,
                                                          {{"id", id},
                                                           {"type", isGiven ? 1 : 0},
                                                           {"is_read", isGiven ? 1 : 0},  // 1 while it is new
                                                           {"lan", words},
                                                           {"num", count}}));
    };
    add(to, from, true);
    add(from, to, false);
  }

  void recordVisit(Player& guest, Player& host, double time) {
    // The host's record names the guest with is_visited 1, and the guest's names the host with 0.
    remember(host.of<GiftRecords>().visits, recordOf(guest, time, {{"is_visited", 1}}));
    remember(guest.of<GiftRecords>().visits, recordOf(host, time, {{"is_visited", 0}}));
  }

  void recordShard(Player& from, Player& to, int shard) {
    const std::int64_t id = ++server_.of<GiftCount>().last;
    // Made once, so both sides show the same award.
    const Value award = listGains({{E_ROLE_ATTR_TYPE::TOOL, shard}});
    const auto add = [&](Player& player, Player& other, bool isGiven) {
      remember(
          player.of<GiftRecords>().shards,
          recordOf(
              other, server_.now(),
              {{"id", id}, {"type", isGiven ? 1 : 0}, {"award", award}, {"intimate", kIntimacyOfAShard}}));
    };
    add(to, from, true);
    add(from, to, false);
  }

  /// One whose award has been taken.
  void recordJourney(Player& inviter, Player& player, double time) {
    const Value award = listGains({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 5000}});
    // Goes into the log of journeys and not into GiftRecords, and grants nothing: the silver and
    // the intimacy are there to be shown.
    player.of<Journeys>().log.push_back(recordOf(
        inviter, time, {{"type", 1}, {"state", 1}, {"times", 1}, {"intimate", 10}, {"award", award}}));
  }

  Value listRecords(Player& player, const Value&) {
    const GiftRecords& records = player.of<GiftRecords>();
    Journeys& travels = player.of<Journeys>();
    const Journeys::Today& today = travels.today.on(server_.today());
    const Value journeys =
        Value::record({{"times", today.invited}, {"itimes", today.wasInvited}, {"log", travels.log}});
    // The client's names differ from the fields: fish carries the visits and chips the shards. The
    // journeys go as a list with a single record.
    return Value::record({{"travel", Value::list({journeys})},
                          {"flower", records.flowers},
                          {"fish", records.visits},
                          {"chips", records.shards}});
  }

  Value readRecord(Player& player, const Value& request) {
    // Taken by reference so that the mark changes in the stored record. Marking one that has been
    // read already succeeds again.
    for (Value& flowers : player.of<GiftRecords>().flowers) {
      if (request["type"] != Value(E_INTERACT_TYPE::FLOWER) || request["id"] != flowers["id"]) continue;
      flowers.set("is_read", 0);
      return code(0);
    }
    return code(kFailed);
  }

  // --- flowers ---

  static void growCloser(Player& player, Player& other, int intimacy) {
    player.ties[other.id].intimacy += intimacy;
    other.ties[player.id].intimacy += intimacy;
    player.push(Cmd::friend_news, {});
    other.push(Cmd::friend_news, {});
  }

  Value sendFlowers(Player& player, const Value& request) {
    const int count = request["num"].toInt<int>();
    Player* other = server_.findPlayer(request["player_id"].toInt());
    if (!other || other == &player) return code(kNobody);
    // Has to come before the cost is built, so that neither zero nor a negative number of flowers
    // reaches spend.
    if (count <= 0) return code(kFailed);
    const Triple cost = tools(kFlower, count);
    if (const int result = player.spend({cost}, E_SOURCE::USE_IETM)) return code(result);
    recordFlowers(player, *other, count, request["lan"].toText(), server_.now());
    // One point for each flower: 99 flowers bring both sides 99.
    growCloser(player, *other, count);
    return code(0);
  }

  // --- wishes for shards ---

  static int shardOf(int companion) { return static_cast<int>(BaseAttendantConfig.chip_id(companion)); }
  // The wish for today, as a reference that callers write through. Shard 0 means that none has
  // been made yet.
  Wish& wishOf(Player& player) const { return player.wish.on(server_.today()); }
  int& shardsGivenBy(Player& player) const { return player.of<GivenShards>().today.on(server_.today()); }

  Value tellWish(Player& player, const Value&) {
    const Wish& wish = wishOf(player);
    return Value::record({{"chip_id", wish.shard},
                          {"got_num", wish.given},
                          {"need_num", wish.needed},
                          {"send_num", shardsGivenBy(player)}});
  }

  Value makeWish(Player& player, const Value& request) {
    const int companion = request["attendant"].toInt<int>();
    // An unknown companion gives 0 and is refused below, just like one without a shard.
    const int shard = BaseAttendantConfig.find(companion) ? shardOf(companion) : 0;
    if (shard == 0) return code(kFailed);
    // Shard stays set after collecting, so there is one wish a day even if it is fulfilled early.
    if (wishOf(player).shard != 0) return code(kAlreadyWished);
    wishOf(player) = {.shard = shard, .needed = kShardsOfAWish};
    awaitNeighbours(player);
    return code(0);
  }

  // Both have to hold the other as a friend; one side isn't enough.
  static bool areFriends(Player& player, Player& other) {
    return player.ties[other.id].isFriend && other.ties[player.id].isFriend;
  }

  /// Three friends among them bring a shard each, one after another.
  void awaitNeighbours(Player& player) {
    constexpr int kGivers = 3;
    constexpr double kWalk = 5;
    int givers = 0;
    for (Player* neighbour : server_.neighbours) {
      if (!areFriends(player, *neighbour) || givers == kGivers) continue;
      // The counter rises within the product, so the walks end 5, 10 and 15 seconds from now. With
      // fewer than three friends there are fewer walks.
      addErrand<ShardWalks>(server_, {neighbour->id, player.id, server_.now() + kWalk * ++givers},
                            {this, [this](const ShardWalk& walk) { arrive(walk); }});
    }
  }
  void arrive(const ShardWalk& walk) {
    Player* neighbour = server_.findPlayer(walk.neighbour);
    Player* player = server_.findPlayer(walk.player);
    // Checked again on arrival, because the friendship may have ended during the walk.
    if (neighbour && player && areFriends(*player, *neighbour)) handOver(*neighbour, *player);
  }

  void handOver(Player& from, Player& to) {
    Wish& wish = wishOf(to);
    // Others may have filled the wish while a neighbour was on his way; his shard is then neither
    // counted nor recorded.
    if (wish.given >= wish.needed) return;
    ++wish.given;
    recordShard(from, to, wish.shard);
    growCloser(from, to, kIntimacyOfAShard);
    to.push(Cmd::chip_wish, tellWish(to, {}));
  }

  Value giveShard(Player& player, const Value& request) {
    Player* other = server_.findPlayer(request["player_id"].toInt());
    if (!other || other == &player) return code(kNobody);
    const Wish& wish = wishOf(*other);
    int& given = shardsGivenBy(player);
    // The client names the shard it saw, so a player doesn't pay with one that the other isn't
    // wishing for today.
    if (wish.shard == 0 || request["chip_id"] != Value(wish.shard)) return code(kFailed);
    // Tested before paying, as handOver would otherwise return without counting a shard that the
    // giver has already spent.
    if (wish.given >= wish.needed) return code(kWishFulfilled);
    if (given >= kShardsADay) return code(kNoMoreShards);
    if (const int result = player.spend({{E_ROLE_ATTR_TYPE::TOOL, wish.shard}}, E_SOURCE::FRIEND_CHIP)) {
      return code(result);
    }
    // Counted only once the shard is paid for. The reference writes straight into the giver's
    // count for today.
    ++given;
    handOver(player, *other);
    // The receiver is told by handOver; this is for the giver, whose send_num has just changed.
    player.push(Cmd::chip_wish, tellWish(player, {}));
    return code(0);
  }

  Value collectShards(Player& player, const Value&) {
    Wish& wish = wishOf(player);
    if (wish.given == 0) return code(kNothingGiven);
    player.grant({tools(wish.shard, wish.given)}, E_SOURCE::FRIEND_CHIP);
    // Lowers the need by what was taken, so the day's total stays the same: with 4 of 10 given,
    // collecting leaves 0 of 6. Once everything is collected both are 0, and handOver and
    // giveShard treat the wish as fulfilled.
    wish.needed -= std::exchange(wish.given, 0);
    return code(0);
  }
};

const FeatureEntry<Gifts> giftsEntry;

}  // namespace
}  // namespace server
