/*
 * Turns one member's purchase, or a gift won, into gifts that wait for the members of his league.
 * onDone() and takeRecords() lead to give(), which raises the league's score and progress, puts
 * gifts in the boxes of the members entitled to them and calls fill() when the great gift is full;
 * fill() in turn calls give() for the great gift itself. open() draws what is inside and grants
 * it. Progress by league and the last gift id are kept in one book for the server, the boxes with
 * the players.
 */
#include <algorithm>

#include "config/LeagueGiftConfig.h"
#include "config/LeagueGiftLvConfig.h"
#include "config/RechargeConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "server/Chance.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kFirstMainGift = 101;

struct Gift {
  int tid = 0;
  double time = 0;
  std::string giver;  // empty for the league's own
  int giverRank = 0;
};
KEPT(Gift, tid, time, giver, giverRank)

/// What waits for a player, and what he has found.
struct GiftBoxes {
  // Ids rise with every put(), so the first entry is the one put in first; makeRoom() depends on
  // that.
  std::map<int, Gift> waiting;  // by their ids
  Value::List log;              // from the newest on
};
KEPT(GiftBoxes, waiting, log)

/// How far a league has come with its gifts.
struct GiftProgress {
  // Stays when a great gift is full and decides the level from which fill() draws the next,
  // whereas progress falls by what the full one needed.
  std::int64_t score = 0;
  std::int64_t progress = 0;
  int mainGift = kFirstMainGift;
};
KEPT(GiftProgress, score, progress, mainGift)

struct LeagueGiftBook {
  std::map<int, GiftProgress> progress;  // by league
  int lastId = 0;
};
KEPT(LeagueGiftBook, progress, lastId)

/// What one member buys with real money brings a gift to all of them. Many gifts make a great one.
class LeagueGiftBoxes : public Feature {
 public:
  explicit LeagueGiftBoxes(GameServer& server) : Feature(server) {
    commands<LeagueGiftBoxes>({
        {Cmd::league_gifts, &LeagueGiftBoxes::tell},
        {Cmd::league_open_gift, &LeagueGiftBoxes::open},
        {Cmd::league_gift_log, &LeagueGiftBoxes::tellLog},
    });
  }

  /// Who has come far finds some.
  void begin(Player& player) override {
    if (player.isNewcomer || server_.neighbours.size() < 3) return;
    // Kinds 1 to 3 come from the first three neighbours, one to three hours ago, hence the check
    // for three of them.
    for (int kind = 1; kind <= 3; ++kind) {
      put(player, {.tid = kind,
                   .time = server_.now() - kind * 3600,
                   .giver = server_.neighbours[static_cast<std::size_t>(kind - 1)]->name,
                   .giverRank = rankOf(*server_.neighbours[static_cast<std::size_t>(kind - 1)])});
    }
  }

  /// Gifts can also be what somebody wins: they go to his league.
  void takeRecords(Player& player, std::vector<Triple>& gains, int) override {
    const League* league = server_.leagues.leagueOf(player);
    // Gifts are taken out of the gains whether or not he has a league, so without one they lapse.
    std::erase_if(gains, [&](const Triple& gain) {
      if (gain.type != E_ROLE_ATTR_TYPE::LEAGUE_GIFT) return false;
      if (league) give(*league, gain.id, static_cast<int>(gain.amount), &player);
      return true;
    });
  }

  void onDone(Player& player, int command, const Value& request, const Value&) override {
    const RechargeConfigRow* row =
        command == Cmd::top_up ? RechargeConfig.find(request["id"].toInt()) : nullptr;
    const League* league = server_.leagues.leagueOf(player);
    if (!row || !league) return;
    for (const auto& [tid, count] : row->gift_id) {
      give(*league, static_cast<int>(tid), static_cast<int>(count), &player);
    }
  }

 private:
  LeagueGiftBook& book() const { return server_.of<LeagueGiftBook>(); }
  static int rankOf(const Player& player) {
    return static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID));
  }

  int put(Player& player, Gift gift) {
    std::map<int, Gift>& waiting = player.of<GiftBoxes>().waiting;
    // The first id is 1, which leaves 0 free to mean all of them in open().
    const int id = ++book().lastId;
    waiting[id] = std::move(gift);
    return id;
  }

  /// The oldest ones go for which there is no room any more.
  static std::vector<int> makeRoom(Player& player) {
    const std::int64_t most = SystemParamConfig.value(162).toInt();
    std::map<int, Gift>& waiting = player.of<GiftBoxes>().waiting;
    // With room for 100 and 103 waiting, the three lowest ids go and are returned for the message.
    std::vector<int> gone;
    while (std::ssize(waiting) > most) gone.push_back(waiting.extract(waiting.begin()).key());
    return gone;
  }

  /// The league's own gifts have no giver.
  void give(const League& league, int tid, int count, const Player* giver) {
    const LeagueGiftConfigRow* kind = LeagueGiftConfig.find(tid);
    if (!kind || count <= 0) return;
    constexpr std::int64_t kProgress = 50;  // for each point of a gift's worth
    GiftProgress& state = book().progress[league.id];
    // Two gifts worth 3 each add 6 to the score and 300 to the progress. The league's own add no
    // progress, so a great gift doesn't help to fill the next.
    state.score += kind->add_score * count;
    if (giver) state.progress += kind->add_score * count * kProgress;
    for (Player* member : server_.leagues.membersOf(league)) {
      // A member without a part gets no gifts but is still told, as the league's numbers have
      // changed for him too.
      const bool hasPart = getsLeagueGifts(member->of<Membership>().lastQuit, server_.now());
      std::vector<int> added;
      for (int i = 0; hasPart && i < count; ++i) {
        added.push_back(put(*member, {.tid = tid,
                                      .time = server_.now(),
                                      .giver = giver ? giver->name : "",
                                      .giverRank = giver ? rankOf(*giver) : 0}));
      }
      const std::vector<int> gone = makeRoom(*member);
      // When more come than there is room for, makeRoom() has thrown out some of the new ones
      // already. They must go from this list, or describe() would add them again, empty, through
      // [].
      std::erase_if(added, [&gone](int id) { return std::ranges::count(gone, id) > 0; });  // of very many
      tellChange(*member, added, gone);
    }
    // fill() leads back here with the next great gift, so much progress can fill several: with
    // 2300 and a need of 1000 each time, two are given and 300 stay. A need of 0 fills nothing.
    const std::int64_t needed = LeagueGiftConfig.max_progress(state.mainGift);
    if (needed > 0 && state.progress >= needed) fill(league, needed);
  }

  /// The great gift is full: everybody has one, and the next begins.
  void fill(const League& league, std::int64_t needed) {
    GiftProgress& state = book().progress[league.id];
    // Progress is lowered and the next gift drawn before give(), which compares the two again; in
    // the other order it would fill the same gift once more.
    state.progress -= needed;
    const int full = state.mainGift;
    const LeagueGiftLvConfigRow* level = leagueGiftLevelOf(state.score);
    // Without a level or a list to draw from, the same great gift begins again.
    if (level && !level->rand_list.empty()) {
      const auto weight = [](const Pair& choice) { return choice.second; };
      state.mainGift = static_cast<int>(drawFrom(level->rand_list, weight).first);
    }
    give(league, full, 1, nullptr);
  }

  // --- messages ---

  Value describe(Player& player, const std::vector<int>& ids) {
    Value::List gifts;
    for (const int id : ids) {
      const Gift& gift = player.of<GiftBoxes>().waiting[id];
      gifts.push_back(Value::record({{"id", id},
                                     {"tid", gift.tid},
                                     {"time", gift.time},
                                     {"player_name", gift.giver},
                                     {"player_dh", gift.giverRank}}));
    }
    const GiftProgress& state = book().progress[player.league];
    return Value::record({{"code", 0},
                          {"last_quit_time", player.of<Membership>().lastQuit},
                          {"main_gift_id", state.mainGift},
                          {"gift_score", state.score},
                          {"gift_progress", state.progress},
                          {"gift_list", gifts}});
  }

  void tellChange(Player& player, const std::vector<int>& added, const std::vector<int>& gone) {
    Value record = describe(player, added);
    record.set("del_list", Value::List(gone.begin(), gone.end()));
    player.push(Cmd::league_gift_changes, record);
  }

  std::vector<int> listWaiting(Player& player) const {
    std::vector<int> ids;
    std::map<int, Gift>& waiting = player.of<GiftBoxes>().waiting;
    // What has run out goes before the ids are listed, so tell() doesn't show it and open() can't
    // reach it.
    std::erase_if(waiting,
                  [this](const auto& gift) { return gift.second.time + kLeagueGiftTime <= server_.now(); });
    for (const auto& [id, gift] : waiting) ids.push_back(id);
    return ids;
  }

  Value tell(Player& player, const Value&) { return describe(player, listWaiting(player)); }
  Value tellLog(Player& player, const Value&) {
    return Value::record({{"code", 0}, {"gift_log", player.of<GiftBoxes>().log}});
  }

  // --- opening ---

  /// One of them, or with id 0 all.
  Value open(Player& player, const Value& request) {
    const int wanted = request["id"].toInt<int>();
    // openOne() extracts without a look whether the gift is there, so it gets ids from this list
    // alone. An unknown or expired id leaves the list empty and answers kFailed.
    std::vector<int> ids = listWaiting(player);
    if (wanted != 0) std::erase_if(ids, [wanted](int id) { return id != wanted; });
    if (ids.empty() || (wanted == 0 && !mayOpenAll(player))) return code(kFailed);
    std::vector<Triple> gains;
    for (const int id : ids) addTriples(gains, openOne(player, id));
    player.grant(gains, E_SOURCE::SOURCE_LEAGUE_GIFT_OPEN);
    if (wanted == 0) tellChange(player, {}, ids);
    return code(0);
  }

  static bool mayOpenAll(Player& player) {
    // Either is enough: the VIP level or the level of the building.
    const LeagueGiftNeeds needs = needsToOpenAllGifts();
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) >= needs.vip ||
           buildingLevelOf(player, E_BUILDING_TYPE::DONGFU) >= needs.cave;
  }

  std::vector<Triple> openOne(Player& player, int id) {
    constexpr std::size_t kMost = 50;
    GiftBoxes& boxes = player.of<GiftBoxes>();
    const int tid = boxes.waiting.extract(id).mapped().tid;
    std::vector<Triple> award;
    for (const std::int64_t drop : LeagueGiftConfig.drops(tid)) {
      const Triple gain = drawDrop(static_cast<int>(drop));
      if (gain.amount > 0) award.push_back(gain);
    }
    boxes.log.insert(boxes.log.begin(),
                     Value::record({{"tid", tid}, {"time", server_.now()}, {"award", listGains(award)}}));
    // The newest stands first, so the 51st drops the oldest off the end.
    if (boxes.log.size() > kMost) boxes.log.pop_back();
    return award;
  }
};

const FeatureEntry<LeagueGiftBoxes> leagueGiftBoxesEntry;

}  // namespace
}  // namespace server
