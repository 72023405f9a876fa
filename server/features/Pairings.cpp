/*
 * Lets two members of a league sit down together on its ground and earn awards for the time they
 * spend there. An invitation is accepted by the other player, or by a neighbour on his own after a
 * moment, and join then gives both a fresh Partner and a seat. Events drawn in between save time
 * for the pair. Stopping, walking off or entering the game again leads to part, which pays what is
 * due and clears both sides. Meanwhile stir keeps neighbours moving as long as a member watches.
 */
#include <algorithm>
#include <vector>

#include "config/LeagueCpQuestionConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "rules/Pairing.h"
#include "server/Feature.h"
#include "server/Hall.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

// Result codes.

enum PairStep { Invite = 0, Accept = 1, Stop = 2 };
// These are the hundred thousands of an event's id. Any other type is a question with one right
// answer.
enum EventType { Help = 1, Offer = 4 };

/// The ground on which they walk, as clients show it.
constexpr int kRoad[] = {1099, 290};
// Keeps the inviter's seat far enough from both ends for a second one beside it: x stays between
// 310 and 789.
constexpr int kFromEnds = 310;
constexpr int kBetweenSeats = 180;

/// What a player is in a pair: two members who sit together. Both have the same times, as what saves time
/// saves it for both.
struct Partner {
  int other = 0;  // his id; 0 while the player is alone
  // Server time at which the two sat down.
  double begin = 0;
  // Seconds won by answering events. They count as time spent together, so awards come sooner.
  double saved = 0;
  // Events answered by either of the two.
  int events = 0;

  // How many awards he has been paid. They are paid in order, so this is also the number of the
  // last one.
  int awards = 0;
  // The event that he has drawn and not yet answered, or 0.
  int event = 0;
  double lastEvent = 0;
  int inviter = 0;  // who has asked him last

  // Someone who sat down at 1000 and has saved 120 has used 720 at time 1600.
  double getUsedTime(double now) const { return other == 0 ? 0 : now - begin + saved; }
};
KEPT(Partner, other, begin, saved, events, awards, event, lastEvent, inviter)

/// Members of a league walk on its ground, and two of them can sit together for a while.
class Pairings : public Feature {
 public:
  explicit Pairings(GameServer& server) : Feature(server) {
    commands<Pairings>({
        {Cmd::league_pair, &Pairings::tell},
        {Cmd::league_pair_step, &Pairings::act},
        {Cmd::league_pair_event, &Pairings::drawEvent},
        {Cmd::league_pair_answer, &Pairings::answerEvent},
        {Cmd::league_pair_award, &Pairings::payAward},
    });
  }

  // A pair left over from his last visit ends here; for a player who is alone nothing happens.
  void enter(Player& player) override { part(player); }

  /// Who leaves the ground leaves his partner as well, and who comes there finds company.
  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command != Cmd::move) return;
    if (player.of<Walk>().scene != groundOf(player.league)) return part(player);
    // Starts the round of walks only if none is running, as a second one would make neighbours
    // move twice as often.
    if (!isStirring_) stir();
  }

 private:
  /// Himself, and who sits with him.
  std::vector<Player*> pairOf(Player& player) const {
    // The player himself comes first, and he is the only one if he has no partner.
    std::vector<Player*> pair{&player};
    if (Player* other = server_.findPlayer(player.of<Partner>().other)) pair.push_back(other);
    return pair;
  }

  // --- requests ---

  Value tell(Player& player, const Value&) { return describe(player); }

  Value describe(Player& player) const {
    const Partner& partner = player.of<Partner>();
    Value::List awards;
    // The client expects the numbers of the awards and not their count: 3 becomes 1, 2, 3.
    for (int award = 1; award <= partner.awards; ++award) awards.emplace_back(award);
    return Value::record({{"used_time", partner.getUsedTime(server_.now())},
                          {"last_event", partner.lastEvent},
                          {"item_event_num", partner.events},
                          {"got_awards", awards},
                          {"opp_id", partner.other}});
  }

  void tellState(Player& player) const { player.push(Cmd::league_pair, describe(player)); }

  Value act(Player& player, const Value& request) {
    Player* const other = server_.findPlayer(request["player_id"].toInt());
    switch (request["step"].toInt()) {
      case Invite:
        return other ? invite(player, *other) : code(kNobody);
      case Accept:
        return other ? accept(player, *other, request["seat"], request["other_seat"]) : code(kNobody);
      case Stop:
        part(player);
        return code(0);
      default:
        return code(kFailed);
    }
  }

  static bool isFree(Player& player) {
    // He needs a league, has to stand on its ground and must not sit with anybody.
    return player.league != 0 && player.of<Walk>().scene == groundOf(player.league) &&
           player.of<Partner>().other == 0;
  }
  static bool canPair(Player& player, Player& other) {
    // As both have the same league and each is on the ground of his own, they are in the same
    // place.
    return &player != &other && player.league == other.league && isFree(player) && isFree(other);
  }

  Value invite(Player& player, Player& other) {
    if (!canPair(player, other)) return code(kNoMember);
    // Only the latest invitation is remembered, so a second inviter takes the place of the first.
    other.of<Partner>().inviter = player.id;
    other.push(Cmd::league_pair_invitation, Value::record({{"player_id", player.id}}));
    constexpr double kThought = 1.5;
    const bool isNeighbour = std::ranges::count(server_.neighbours, &other) > 0;
    // Neighbours have no client to answer for them, so the server agrees in their name after a
    // short pause.
    if (isNeighbour)
      server_.world.agenda.at(server_.now() + kThought,
                              {this, [this, &player, &other] { agree(other, player); }});
    return code(0);
  }

  /// A neighbour chooses seats near the one who has asked him.
  void agree(Player& neighbour, Player& inviter) {
    // Checked once more, since either of them may have left or found a partner during the pause.
    if (!canPair(neighbour, inviter)) return;
    // The inviter keeps his own x as far as the limits allow: 100 becomes 310, and 1000 becomes
    // 789.
    const std::int64_t x =
        std::clamp<std::int64_t>(inviter.of<Walk>().place[0].toInt(), kFromEnds, kRoad[0] - kFromEnds);
    const std::int64_t y = engine::randomSource().whole(100, kRoad[1] - 60);
    // The neighbour sits towards the wider part of the road. At x 789, beyond the middle of 549,
    // he goes to 609; at 310 he goes to 490.
    const int side = x > kRoad[0] / 2 ? -1 : 1;
    // The third value is the direction, and the two get opposite ones.
    join(neighbour, inviter, Value::list({x + side * kBetweenSeats, y, side > 0 ? 1 : 2}),
         Value::list({x, y, side > 0 ? 2 : 1}));
  }

  Value accept(Player& player, Player& inviter, const Value& seat, const Value& otherSeat) {
    // The invitation is used up by any attempt to accept, also one that fails below, so he has to
    // be asked again.
    const bool isAsked = std::exchange(player.of<Partner>().inviter, 0) == inviter.id;
    // A seat is x, y and direction, as in agree.
    if (!isAsked || seat.size() != 3 || otherSeat.size() != 3) return code(kFailed);
    if (!canPair(player, inviter)) return code(kNoMember);
    join(player, inviter, seat, otherSeat);
    return code(0);
  }

  void join(Player& player, Player& other, const Value& seatOfPlayer, const Value& seatOfOther) {
    const double now = server_.now();
    // Replacing the whole record also drops the awards, saved time and open invitation of an
    // earlier pair.
    player.of<Partner>() = {.other = other.id, .begin = now, .lastEvent = now};
    other.of<Partner>() = {.other = player.id, .begin = now, .lastEvent = now};
    for (Player* member : {&player, &other}) {
      member->of<Walk>().isPaired = true;
      tellState(*member);
      seat(*member, member == &player ? seatOfPlayer : seatOfOther);
    }
    // Told once both are seated, so that onlookers do not see one of them sitting alone.
    tellScene(server_, groundOf(player.league));
  }

  /// Who has stayed to the end gets all awards, also when his client had no time to ask for them.
  void part(Player& player) {
    // Callers need not check first, and a second call for the same pair does nothing.
    if (player.of<Partner>().other == 0) return;
    // Taken before anything is cleared, as the partner is found through the record that the second
    // loop resets.
    const std::vector<Player*> pair = pairOf(player);
    // Paying comes before clearing, as isDue refuses anybody without a partner. The loop catches
    // up on several awards at once, in order.
    for (Player* member : pair) {
      while (isDue(*member, member->of<Partner>().awards + 1)) pay(*member);
    }
    for (Player* member : pair) {
      // The copy still holds the partner's id and times. The report below needs them, as
      // getUsedTime gives 0 for a player who is alone.
      const Partner partner = std::exchange(member->of<Partner>(), {});
      member->of<Walk>().isPaired = false;
      tellState(*member);
      member->push(Cmd::league_pair_end, Value::record({{"have_award", partner.awards == kPairAwards ? 1 : 0},
                                                        {"used_time", partner.getUsedTime(server_.now())},
                                                        {"event_times", partner.events},
                                                        {"reduced_time", partner.saved}}));
    }
    tellScene(server_, groundOf(player.league));
  }

  Value payAward(Player& player, const Value& request) {
    const int award = request["id"].toInt<int>();
    // Awards can be claimed only in order: after two of them, only number 3 is accepted.
    if (award != player.of<Partner>().awards + 1 || !isDue(player, award)) return code(kFailed);
    pay(player);
    tellState(player);
    return code(0);
  }

  bool isDue(Player& player, int award) const {
    const Partner& partner = player.of<Partner>();
    // Compares the used time including what events have saved.
    return partner.other != 0 && award <= kPairAwards &&
           partner.getUsedTime(server_.now()) >= getPairTime(award);
  }

  void pay(Player& player) {
    // Raised before the grant, so the same award is not due again.
    const int award = ++player.of<Partner>().awards;
    const League* league = server_.leagues.leagueOf(player);
    // The end tells of the last one, and no toasts.
    const int source = award < kPairAwards ? E_SOURCE::LEAGUE_CP_BOX : E_SOURCE::INTERACTION_EVENT;
    // The award grows with the league's level; without a league it is that of level 1.
    player.grant(getPairAward(award, league ? leagueLevelOf(league->exp) : 1), source);
  }

  // --- events ---

  Value drawEvent(Player& player, const Value&) {
    Partner& partner = player.of<Partner>();
    const auto& events = LeagueCpQuestionConfig.getIds();
    // An id of 0 tells the client that there is no event now. This is a normal answer and not an
    // error.
    if (partner.other == 0 || events.empty() || server_.now() - partner.lastEvent < getPairEventPause())
      return Value::record({{"id", 0}});
    // The pause runs from the drawing and starts again with the answer, for the player who draws
    // and not for his partner.
    partner.lastEvent = server_.now();
    partner.event = static_cast<int>(
        events[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(events) - 1))]);
    return Value::record({{"id", partner.event}});
  }

  Value answerEvent(Player& player, const Value& request) {
    Partner& partner = player.of<Partner>();
    const auto* event = LeagueCpQuestionConfig.find(partner.event);
    if (partner.other == 0 || !event) return code(kFailed);
    constexpr int kPerType = 100'000;
    // Whole division keeps the leading part: 400012 gives 4, an offer.
    const int type = static_cast<int>(event->id / kPerType);
    const std::int64_t answer = request["answer"].toInt();
    if (type == Offer && answer == 1) {
      // If he cannot pay, the event stays open and he may answer again.
      if (const int missing = player.spend(event->cost)) return code(missing);
    }
    // Help is good whatever the answer, an offer is good when taken, and a question when the
    // answer matches the stored one.
    const bool isGood = type == Help || answer == (type == Offer ? 1 : event->corret);
    const std::vector<std::int64_t>& span = isGood ? event->good_reduce : event->bad_reduce;
    // A span without exactly two ends saves nothing.
    const std::int64_t saved = span.size() == 2 ? engine::randomSource().whole(span[0], span[1]) : 0;
    // Closes the event, so that one drawing cannot be answered twice.
    partner.event = 0;
    partner.lastEvent = server_.now();
    for (Player* member : pairOf(player)) {
      // Goes to both, which keeps their used times equal. The experience below is only for the one
      // who answered.
      member->of<Partner>().saved += static_cast<double>(saved);
      ++member->of<Partner>().events;
    }
    const std::vector<Triple> award{{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, isGood ? 200.0 : 100.0}};
    player.grant(award, E_SOURCE::INTERACTION_EVENT);
    // Follows the changes to both records, so each client gets the final numbers.
    for (Player* member : pairOf(player)) tellState(*member);
    Value::List gains;
    for (const Triple& gain : award)
      gains.push_back(Value::record(
          {{"type", gain.type}, {"tid", gain.id}, {"num", gain.amount}, {"isCard", 0}, {"isHave", 0}}));
    // Here 0 stands for a good result and 1 for a poor one.
    return Value::record({{"code", 0}, {"award", gains}, {"reduce_time", saved}, {"res", isGood ? 0 : 1}});
  }

  // --- neighbours, while somebody sees them ---

  void stir() {
    // Cleared first and set again only when a watcher is found, so the chain of calls ends by
    // itself once nobody looks on. The next move to the ground starts it again.
    isStirring_ = false;
    for (const auto& [account, watcher] : server_.players()) {
      const int league = watcher->league;
      // Only a connected member who stands on his league's ground counts as a watcher.
      if (!watcher->session || league == 0 || watcher->of<Walk>().scene != groundOf(league)) continue;
      isStirring_ = true;
      letSomebodyWalk(league);
    }
    constexpr double kPause = 4;
    if (isStirring_) server_.world.agenda.after(kPause, {this, [this] { stir(); }});
  }

  /// Some are always there; one of them goes somewhere else.
  void letSomebodyWalk(int league) {
    // At most this many neighbours appear, taken in the order of the server's list, so the company
    // stays much the same from round to round.
    constexpr std::size_t kCompany = 6;
    std::vector<Player*> company;
    for (Player* neighbour : server_.neighbours) {
      // A neighbour counts as present while his lastSeen lies in the future.
      const bool isHere = neighbour->league == league && neighbour->lastSeen > server_.now();
      if (isHere && company.size() < kCompany) company.push_back(neighbour);
    }
    if (company.empty()) return;
    engine::Random& chance = engine::randomSource();
    const auto placeSomewhere = [&chance](Player& player, std::int64_t direction) {
      player.of<Walk>().place =
          Value::list({chance.whole(120, kRoad[0] - 60), chance.whole(20, kRoad[1] - 20), direction});
    };
    bool hasChanged = false;
    for (Player* neighbour : company) {
      // Whoever is already there keeps his place; the others are brought in at a random one.
      if (neighbour->of<Walk>().scene == groundOf(league)) continue;
      neighbour->of<Walk>().scene = groundOf(league);
      placeSomewhere(*neighbour, chance.whole(1, 2));
      hasChanged = true;
    }
    Player& walker = *company[static_cast<std::size_t>(chance.whole(0, std::ssize(company) - 1))];
    // When somebody has just arrived, that is change enough for this round. A neighbour who sits
    // with a partner stays put, as a new place would take him from his seat.
    if (!hasChanged && walker.of<Partner>().other == 0) placeSomewhere(walker, chance.whole(1, 2));
    tellScene(server_, groundOf(league));
  }

  // True while another round is on the agenda.
  bool isStirring_ = false;
};

const FeatureEntry<Pairings> pairingsEntry;

}  // namespace
}  // namespace server
