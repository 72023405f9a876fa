/*
 * Runs the banquets of all leagues as a cycle: openAll sets a common end, plan sets timers for the
 * rounds, the end and the next opening, payRound credits guests at desks, and endAll pays them. In
 * between, requests let members take places, buy things that raise the heat, and open boxes once
 * the heat suffices. Feasts holds heat and news by league, BanquetGuest one player's part. The end
 * time also serves as the banquet's identity, by which old guest records are told from current
 * ones.
 */
#include "rules/Banquet.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "config/BanquetBoxConfig.h"
#include "config/BanquetEventConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Letters.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {
namespace {

// Result codes.
constexpr int kTaken = 27022001;

// Lines of a league's record, rows of `LeagueLogConfig`.
constexpr int kOpened = 14;
// Takes two parameters: how many guests were there at the end, then the heat reached.
constexpr int kEnded = 20;

// What happens there, rows of `BanquetEventConfig`.
constexpr int kArrival = 1;
constexpr int kToast = 2;

// Seconds.
constexpr double kLength = 1800;
// Together with the length this makes a cycle of 2400 seconds, or 40 minutes.
constexpr double kPause = 600;
constexpr double kRound = 30;

constexpr std::size_t kMostNews = 50;

/// Where neighbours stand who have no desk.
constexpr int kFloor[] = {585, 690};

/// Somebody at his league's banquet.
struct BanquetGuest {
  double banquet = 0;  // when it ends: each one has guests of its own
  int league = 0;      // whose it is
  // The desk, then a spot on the floor. Desk 0 with a spot means standing; three zeros mean that
  // he isn't in the hall.
  Value::List place{0, 0, 0};
  // When he first came to this league's hall, or 0. It stays when he leaves, so coming back
  // doesn't warm the company again.
  double arrival = 0;
  int rounds = 0;
  std::int64_t heat = 0;
  std::set<int> boxes;
  // Gathered round by round and granted in payOut, not before.
  std::vector<Triple> earned;

  int desk() const { return place[0].toInt<int>(); }
  bool isThere() const { return place != Value::List{0, 0, 0}; }
};
KEPT(BanquetGuest, banquet, league, place, arrival, rounds, heat, boxes, earned)

struct Feast {
  std::int64_t heat = 0;
  Value::List log;
};
KEPT(Feast, heat, log)

/// The banquet that all leagues hold now, or the last one.
struct Feasts {
  double end = 0;            // 0 before the first one
  std::map<int, Feast> all;  // by league
};
KEPT(Feasts, end, all)

/// Leagues feast one hour after the other: guests at desks earn round by round,
/// and whoever pays for something warms the company.
class Banquet : public Feature {
 public:
  explicit Banquet(GameServer& server) : Feature(server) {
    commands<Banquet>({
        {Cmd::league_party_move, &Banquet::move},
        {Cmd::league_party_event, &Banquet::pay},
        {Cmd::league_party, &Banquet::tell},
        {Cmd::league_party_box, &Banquet::openBox},
    });
  }

  // The end time is kept, so the timers can be set anew from it after a restart.
  void onStart() override { plan(); }

  /// He finds the hall himself.
  void enter(Player& player) override { leave(player); }
  void onLeave(Player& player) override { leave(player); }

 private:
  Feasts& feasts() const { return server_.of<Feasts>(); }

  // --- who is there ---

  /// Null while there is no banquet for the player.
  League* hostOf(Player& player) {
    // Must come first: a place kept from a former league would otherwise count as one in the new
    // league's hall, since guestOf doesn't clear it.
    removeIfExpelled(player);
    League* league = server_.leagues.leagueOf(player);
    return league && league->banquetEnd > server_.now() ? league : nullptr;
  }
  /// Who comes from another league's hall is new here, but has what he has earned and taken there.
  static BanquetGuest& guestOf(Player& player, const League& league) {
    BanquetGuest& guest = player.of<BanquetGuest>();
    // Another end time means another banquet, so the whole record starts afresh, with this league
    // already in it; the next test then finds no change of league.
    if (guest.banquet != league.banquetEnd) guest = {.banquet = league.banquetEnd, .league = league.id};
    // Within one banquet, rounds, boxes and earnings stay with him, so changing leagues brings
    // neither extra rounds nor the same box twice.
    if (std::exchange(guest.league, league.id) != league.id) {
      guest.arrival = 0;
      guest.heat = 0;
    }
    return guest;
  }
  std::vector<Player*> guestsOf(const League& league) const {
    std::vector<Player*> guests = server_.leagues.membersOf(league);
    std::erase_if(guests, [&league](Player* member) {
      const BanquetGuest& guest = member->of<BanquetGuest>();
      // Looks at the records as they are; guestOf would reset outdated ones just because somebody
      // asked.
      return guest.banquet != league.banquetEnd || guest.league != league.id || !guest.isThere();
    });
    return guests;
  }

  static Value describe(Player& player, const BanquetGuest& guest) {
    Value item = player.describe();
    item.set("player_id", player.id);
    item.set("lv", item["dh"]);
    item.set("pos", guest.place);
    item.set("heat", guest.heat);
    item.set("times", guest.rounds);
    item.set("box_state", Value::List(guest.boxes.begin(), guest.boxes.end()));
    return item;
  }

  void tellOthers(const Player& about, const League& league, int command, const Value& news) const {
    for (const Player* guest : guestsOf(league)) {
      if (guest != &about) guest->push(command, news);
    }
  }

  // --- requests ---

  Value tell(Player& player, const Value&) {
    League* league = hostOf(player);
    if (!league) return code(kFailed);
    const Feast& feast = feasts().all[league->id];
    syncHeat(player, feast);
    // The player comes first, even if he isn't in the hall; the loop passes over him so that he
    // isn't listed twice.
    Value::List members{describe(player, guestOf(player, *league))};
    for (Player* guest : guestsOf(*league)) {
      if (guest != &player) members.push_back(describe(*guest, guestOf(*guest, *league)));
    }
    return Value::record(
        {{"code", 0},
         {"info", Value::record({{"heat", feast.heat}, {"log", feast.log}, {"member", members}})}});
  }

  Value move(Player& player, const Value& request) {
    League* league = hostOf(player);
    const Value& place = request["pos"];
    if (!league || place.size() != 3) return code(kFailed);
    if (!isFree(player, *league, place[0].toInt<int>())) return code(kTaken);
    goTo(player, *league, {place[0], place[1], place[2]});
    Value reply = describe(player, guestOf(player, *league));
    reply.set("code", 0);
    return reply;
  }

  bool isFree(const Player& player, const League& league, int desk) const {
    // Desks are numbered from 1. With 6 of them, -1 and 7 are refused, while 0, the floor, has
    // room for any number. His own desk doesn't count as taken for him.
    if (desk < 0 || desk > calcBanquetDesks(leagueLevelOf(league.exp))) return false;
    return desk == 0 || std::ranges::none_of(guestsOf(league), [&](Player* guest) {
             return guest != &player && guestOf(*guest, league).desk() == desk;
           });
  }

  void goTo(Player& player, const League& league, Value::List place) {
    BanquetGuest& guest = guestOf(player, league);
    // The place must be set before warm, which syncs the heat of those who are there, himself
    // included. The news below is made after it, so it shows the heat of his arrival.
    guest.place = std::move(place);
    if (guest.arrival == 0) {
      guest.arrival = server_.now();
      warm(player, league, kArrival);
    }
    tellOthers(player, league, Cmd::league_party_move, describe(player, guest));
  }

  void leave(Player& player) {
    League* league = hostOf(player);
    // Clears just the place: arrival, rounds and earnings remain, and endAll still pays him.
    if (league && guestOf(player, *league).isThere()) goTo(player, *league, {0, 0, 0});
  }

  Value pay(Player& player, const Value& request) {
    League* league = hostOf(player);
    const auto* event = BanquetEventConfig.find(request["id"].toInt());
    // Once the heat opens the last box, nothing more is sold. A seat isn't required, only a league
    // whose banquet is running.
    if (!league || !event || event->cost.empty() || feasts().all[league->id].heat >= hottest())
      return code(kFailed);
    if (const int missing = player.spend(event->cost)) return code(missing);
    player.grant(event->award, E_SOURCE::SHOP_BUY);
    // The buyer learns of the event from this reply; the other guests get it pushed by warm.
    const Value happened = warm(player, *league, static_cast<int>(event->id));
    return Value::record({{"code", 0}, {"event", Value::list({happened})}});
  }

  Value openBox(Player& player, const Value& request) {
    League* league = hostOf(player);
    const auto* box = BanquetBoxConfig.find(request["id"].toInt());
    if (!league || !box || box->heat > feasts().all[league->id].heat) return code(kFailed);
    std::set<int>& taken = guestOf(player, *league).boxes;
    // insert fails for a box that he has taken already, and marks a new one before its award is
    // granted.
    if (!taken.insert(static_cast<int>(box->id)).second) return code(kFailed);
    player.grant(box->award, E_SOURCE::DUP_BOX);
    return Value::record({{"code", 0}, {"box", Value::List(taken.begin(), taken.end())}});
  }

  // --- heat ---

  static std::int64_t hottest() {
    // With boxes at 100, 300 and 600 this gives 600. Without rows it stays 0, and then pay refuses
    // everything.
    std::int64_t heat = 0;
    for (const auto& box : BanquetBoxConfig.getRows()) heat = std::max(heat, box.heat);
    return heat;
  }

  /// Tells the others, and answers with what has happened.
  Value warm(Player& player, const League& league, int event) {
    Feast& feast = feasts().all[league.id];
    const std::int64_t heat = BanquetEventConfig.value(event);
    feast.heat += heat;
    // The same amount goes to the league and to the guest who caused it, so his share can be shown
    // beside the total.
    guestOf(player, league).heat += heat;
    const Value happened = Value::record({{"id", event}, {"param", Value::list({nameOf(player)})}});
    feast.log.push_back(happened);
    forgetOldest(feast.log, kMostNews);
    for (Player* guest : guestsOf(league)) syncHeat(*guest, feast);
    tellOthers(player, league, Cmd::league_party_event,
               Value::record({{"code", 0}, {"event", Value::list({happened})}}));
    return happened;
  }

  static void syncHeat(Player& player, const Feast& feast) {
    const std::int64_t known = player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_HEAT);
    if (known == feast.heat) return;
    // The client knows the heat as an attribute, and grants add to it, so the difference is given:
    // from 120 to 150 it is 30, and from 120 to a new banquet's 0 it is -120.
    player.grant(
        {{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_HEAT, static_cast<double>(feast.heat - known)}});
  }

  // --- from the opening to the end ---

  /// All that is still to come of this banquet, and the next one.
  void plan() {
    const auto at = [this](double time, void (Banquet::*act)()) {
      server_.world.agenda.at(time, {this, [this, act] { (this->*act)(); }});
    };
    const double end = feasts().end;
    // Before the first banquet there is nothing to lay out. openAll sets an end and calls plan
    // again, which then goes past this line.
    if (end == 0) return at(server_.now(), &Banquet::openAll);
    // With an end of 10000 the opening was at 8200 and rounds come at 8230, 8260 and so on to
    // 9970: 59 of them, as the sixtieth would fall on the end. Rounds that are due now or earlier
    // are left out, so a restart doesn't repeat them.
    for (double round = end - kLength + kRound; round < end; round += kRound) {
      if (round > server_.now()) at(round, &Banquet::payRound);
    }
    if (end > server_.now()) at(end, &Banquet::endAll);
    // The next cycle hangs on this timer alone, since endAll plans nothing.
    at(end + kPause, &Banquet::openAll);
  }

  /// Those that have been left out while nobody played aren't held afterwards.
  void openAll() {
    // now may lag behind present. If it lags by 5000 seconds, the banquet is set to end 1800 after
    // present, and those in between are skipped; if it lags by 1000, the end is still counted from
    // now and lies 800 ahead.
    const bool isLongAgo = server_.present() - server_.now() > kLength;
    const double end = (isLongAgo ? server_.present() : server_.now()) + kLength;
    // Drops the heat and news of all leagues. The end stored here must equal each league's
    // banquetEnd, because guests copy the latter and endAll compares it with the former.
    feasts() = {.end = end};
    for (const auto& [id, each] : server_.leagues.all()) {
      League& league = *server_.leagues.find(id);
      league.banquetEnd = end;
      server_.leagues.tell(league, {E_LEAGUE_UPDATE_ID::PARTY});
      server_.leagues.write(league, kOpened, {});
      for (Player* member : server_.leagues.membersOf(league)) {
        // Neighbours whose id is divisible by 3 stay away at first: of 7, 8 and 9, the last does.
        // letSomebodyStir may still bring them in. banquetEnd has to be set by now, or their
        // records would belong to another banquet.
        if (isNeighbour(*member) && member->id % 3 != 0) sitDown(*member, league);
      }
    }
    plan();
  }

  void payRound() {
    // guestsOf leaves out former members anyway, but this frees their places and tells the hall.
    for (const auto& [account, player] : server_.players()) removeIfExpelled(*player);
    for (const auto& [id, league] : server_.leagues.all()) {
      for (Player* player : guestsOf(league)) {
        BanquetGuest& guest = guestOf(*player, league);
        // Those on the floor earn nothing, and missed rounds can be made up for until the limit is
        // reached.
        if (guest.desk() == 0 || guest.rounds >= getBanquetRounds()) continue;
        ++guest.rounds;
        // The heat of this moment counts, so warming the company early improves more rounds.
        addTriples(guest.earned, calcBanquetRewards(leagueLevelOf(league.exp), feasts().all[id].heat));
        player->push(Cmd::league_party_rounds, Value::record({{"times", guest.rounds}}));
      }
      letSomebodyStir(league);
    }
  }

  /// Who isn't in the league any more has no place at its table.
  void removeIfExpelled(Player& player) {
    BanquetGuest& guest = player.of<BanquetGuest>();
    if (!guest.isThere() || guest.league == player.league) return;
    const League* league = server_.leagues.find(guest.league);
    // Cleared before the news is made, so that it shows him gone. If the league no longer exists,
    // there is nobody to tell.
    guest.place = {0, 0, 0};
    if (league) tellOthers(player, *league, Cmd::league_party_move, describe(player, guest));
  }

  void endAll() {
    std::map<int, std::int64_t> guests;  // by league
    for (const auto& [account, player] : server_.players()) {
      removeIfExpelled(*player);
      // Takes the record out and leaves an empty one, so the same earnings can't be paid again. A
      // record from an earlier banquet is dropped without pay by the next line.
      const BanquetGuest guest = std::exchange(player->of<BanquetGuest>(), {});
      if (guest.banquet != feasts().end) continue;
      if (guest.isThere()) ++guests[guest.league];
      payOut(*player, guest);
    }
    // Comes after the players, because the league's record needs the finished count of guests.
    for (const auto& [id, each] : server_.leagues.all()) {
      League& league = *server_.leagues.find(id);
      const auto number = [](std::int64_t value) {
        return param(E_CONTENT_TYPE::STRING, {std::to_string(value)});
      };
      server_.leagues.write(league, kEnded, {number(guests[id]), number(feasts().all[id].heat)});
      league.banquetEnd = 0;
      server_.leagues.tell(league, {E_LEAGUE_UPDATE_ID::PARTY});
    }
  }

  /// Whoever has earned something gets it, though he may have left the hall, or the league. Boxes belong to
  /// the league.
  void payOut(Player& player, const BanquetGuest& guest) {
    player.grant(guest.earned, guest.isThere() ? 0 : E_SOURCE::LEAGUE_CP_BOX);  // or the end tells it
    // Having come once is enough for the boxes, even if he left before the end.
    const bool isMember = guest.league == player.league && guest.arrival != 0;
    if (isMember && !server_.isNeighbour(player)) sendBoxes(player, guest, feasts().all[guest.league].heat);
    // The time runs from his first arrival, including any while he was out of the hall.
    const Value news =
        Value::record({{"award", listGains(guest.earned)}, {"time", server_.now() - guest.arrival}});
    if (guest.isThere()) player.push(Cmd::league_party_end, news);
  }

  void sendBoxes(Player& player, const BanquetGuest& guest, std::int64_t heat) const {
    std::vector<Triple> left;
    for (const auto& box : BanquetBoxConfig.getRows()) {
      // At a heat of 350, with boxes at 100, 300 and 600 and the first one opened, just the one at
      // 300 is sent.
      if (box.heat <= heat && !guest.boxes.contains(static_cast<int>(box.id))) addTriples(left, box.award);
    }
    sendLeft(player, "家宴", left, server_.now());
  }

  // --- neighbours ---

  bool isNeighbour(const Player& player) const {
    // Living here isn't enough: once his lastSeen has passed, a neighbour neither sits down nor
    // stirs.
    return std::ranges::count(server_.neighbours, &player) > 0 && player.lastSeen > server_.now();
  }

  void sitDown(Player& player, const League& league) {
    std::vector<int> free;
    // Stops before desk 1, which neighbours leave free: of 6 desks they choose among 6 to 2. If
    // all of these are taken, nothing happens.
    for (int desk = calcBanquetDesks(leagueLevelOf(league.exp)); desk > 1; --desk) {
      if (isFree(player, league, desk)) free.push_back(desk);
    }
    if (free.empty()) return;
    const auto chosen = engine::randomSource().whole(0, std::ssize(free) - 1);
    goTo(player, league, {free[static_cast<std::size_t>(chosen)], 0, 0});
  }

  void letSomebodyStir(const League& league) {
    std::vector<Player*> neighbours = server_.leagues.membersOf(league);
    std::erase_if(neighbours, [this](const Player* member) { return !isNeighbour(*member); });
    if (neighbours.empty()) return;
    engine::Random& chance = engine::randomSource();
    Player& player = *neighbours[static_cast<std::size_t>(chance.whole(0, std::ssize(neighbours) - 1))];
    const BanquetGuest& guest = guestOf(player, league);
    // Whoever is absent tries to sit down. From the floor he does so half of the time; otherwise,
    // as for one at a desk, it is a toast in one case of three and a walk in two.
    if (!guest.isThere() || (guest.desk() == 0 && chance.whole(0, 1) == 0)) {
      sitDown(player, league);
    } else if (chance.whole(0, 2) == 0) {
      // A neighbour's toast costs him nothing, but like a purchase it ends at the highest box.
      if (feasts().all[league.id].heat < hottest()) warm(player, league, kToast);
    } else {
      goTo(player, league, {0, chance.whole(60, 1200), chance.whole(kFloor[0], kFloor[1])});
    }
  }
};

const FeatureEntry<Banquet> banquetEntry;

}  // namespace
}  // namespace server
