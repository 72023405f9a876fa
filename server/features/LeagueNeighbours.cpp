/*
 * Turns what a player does into delayed answers from the neighbours. enter() and onDone() choose
 * the errands, after() gives each a due time and adds it to LeagueErrands, and carryOut() hands it
 * to the handler for its kind. The handlers look for a suitable neighbour and let him act, mostly
 * through server_.perform. Since time passes between planning and acting, an errand names its
 * player by id, and the handlers go by the leagues as they are by then.
 */
#include <algorithm>

#include "lib/protocol/Commands.h"
#include "server/Errands.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// Something that neighbours will do for a player.
struct LeagueErrand {
  enum Kind { Invite, Apply, AcceptInvitation, AcceptHim, GiveGift, Donate };

  // An int rather than a Kind, which is why carryOut() has a default for numbers that name no
  // errand.
  int kind = Invite;
  int player = 0;
  // An absolute server time: planned at 1000 with a delay of 15, it holds 1015.
  double time = 0;

  bool operator==(const LeagueErrand&) const = default;
};
KEPT(LeagueErrand, kind, player, time)
struct LeagueErrands {
  std::vector<LeagueErrand> all;
};
KEPT(LeagueErrands, all)

struct LeagueFavours {
  Daily<bool> hasGift;
};
KEPT(LeagueFavours, hasGift)

/// What neighbours do in leagues: they apply, invite, accept, donate and give gifts, each as any client
/// would.
class LeagueNeighbours : public Feature {
 public:
  using Feature::Feature;

  void onStart() override {
    planErrands<LeagueErrands>(server_, {this, [this](const LeagueErrand& errand) { carryOut(errand); }});
  }

  void enter(Player& player) override {
    if (player.league == 0) return after(15, player, LeagueErrand::Invite);
    // Both delays count from now, so the donation follows 20 seconds after the gift, not 40.
    after(20, player, LeagueErrand::GiveGift);
    after(40, player, LeagueErrand::Donate);
  }

  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command == Cmd::league_found) {
      // Due after 8, 18 and 28 seconds. Each run sends one neighbour at most and passes over those
      // whose application is still waiting, so three runs can bring three different applicants.
      for (int i = 0; i < 3; ++i) after(8 + 10 * i, player, LeagueErrand::Apply);
    }
    if (command == Cmd::league_invite) after(6, player, LeagueErrand::AcceptInvitation);
    // If he is in a league by now, there is no application left for a leader to accept.
    if (command == Cmd::league_apply && player.league == 0) after(8, player, LeagueErrand::AcceptHim);
  }

 private:
  void after(double seconds, const Player& player, LeagueErrand::Kind kind) {
    addErrand<LeagueErrands>(server_, {kind, player.id, server_.now() + seconds},
                             {this, [this](const LeagueErrand& errand) { carryOut(errand); }});
  }
  void carryOut(const LeagueErrand& errand) {
    Player* player = server_.findPlayer(errand.player);
    // The player is looked up only when the errand is due; if he can't be found, it is dropped.
    if (!player) return;
    switch (errand.kind) {
      case LeagueErrand::Invite:
        return inviteHim(*player);
      case LeagueErrand::Apply:
        return applyToHim(*player);
      case LeagueErrand::AcceptInvitation:
        return acceptInvitations(*player);
      case LeagueErrand::AcceptHim:
        return acceptHim(*player);
      case LeagueErrand::GiveGift:
        return giveGift(*player);
      case LeagueErrand::Donate:
        return donate(*player);
      default:
        break;
    }
  }

  // Compares pointers without following them, so callers may pass the result of a lookup before
  // testing it for null.
  bool isNeighbour(const Player* player) const { return std::ranges::count(server_.neighbours, player) > 0; }
  /// Any of them; null when the league has none.
  Player* someoneIn(int league) const {
    const auto found = std::ranges::find_if(server_.neighbours,
                                            [league](const Player* each) { return each->league == league; });
    return found == server_.neighbours.end() ? nullptr : *found;
  }

  void inviteHim(Player& player) {
    // Tested again here, because he may have joined a league while the errand waited.
    if (player.league != 0 || player.gender == 0) return;
    for (const auto& [id, league] : server_.leagues.all()) {
      Player* leader = server_.leagues.leaderOf(league);
      if (!isNeighbour(leader) || !server_.leagues.hasRoom(league)) continue;
      server_.perform(*leader, Cmd::league_invite, Value::record({{"players", Value::list({player.id})}}));
      // One invitation is enough. Leaving here also means that the loop doesn't go on over leagues
      // that the command may have changed.
      return;
    }
  }

  void applyToHim(Player& leader) {
    if (leader.league == 0) return;
    for (Player* neighbour : server_.neighbours) {
      if (neighbour->league != 0 || hasApplied(*neighbour)) continue;
      server_.perform(*neighbour, Cmd::league_apply, Value::record({{"id", leader.league}}));
      return;
    }
  }

  bool hasApplied(const Player& player) const {
    // Looks through the applicants of all leagues, so a neighbour who waits for an answer
    // elsewhere isn't sent to this one.
    return std::ranges::any_of(server_.leagues.all(), [&player](const auto& league) {
      return std::ranges::count(league.second.applicants, player.id, &League::Candidate::player) > 0;
    });
  }

  void acceptInvitations(Player& leader) {
    League* league = server_.leagues.leagueOf(leader);
    if (!league) return;
    // A copy, because each answer below may change league->invited while the loop runs.
    const std::vector<League::Candidate> invited = league->invited;
    for (const League::Candidate& each : invited) {
      Player* candidate = server_.findPlayer(each.player);
      if (isNeighbour(candidate))
        server_.perform(*candidate, Cmd::league_answer_invitation, Value::record({{"id", each.id}}));
    }
  }

  /// Where neighbours lead.
  void acceptHim(Player& player) {
    for (const auto& [id, league] : server_.leagues.all()) {
      Player* leader = server_.leagues.leaderOf(league);
      // An answer names the application by its own id, not by the player's, so his entry has to be
      // found first.
      const auto own = std::ranges::find(league.applicants, player.id, &League::Candidate::player);
      if (!isNeighbour(leader) || own == league.applicants.end()) continue;
      server_.perform(*leader, Cmd::league_answer_applicants,
                      Value::record({{"ids", Value::list({own->id})}}));
      return;
    }
  }

  /// Once a day, however often he comes.
  void giveGift(Player& player) {
    constexpr int kPlain = 1;
    // Without the test for 0, someoneIn() would find a neighbour who has no league either.
    // donate() needs it for the same reason.
    Player* giver = player.league == 0 ? nullptr : someoneIn(player.league);
    // The giver is tested first, so a visit without one doesn't use up the day. exchange() then
    // marks today and returns the old mark: false on the first visit, which goes on to the gift,
    // and true on later ones, which end here.
    if (!giver || std::exchange(player.of<LeagueFavours>().hasGift.on(server_.today()), true)) return;
    giver->grant({{E_ROLE_ATTR_TYPE::LEAGUE_GIFT, kPlain, 1}});
  }

  void donate(Player& player) {
    Player* donor = player.league == 0 ? nullptr : someoneIn(player.league);
    if (!donor) return;
    // The silver has to come before the command, since the donation's cost is taken from the donor
    // while it is carried out.
    donor->grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 300'000}});
    server_.perform(*donor, Cmd::league_donate, Value::record({{"id", 2}}));
  }
};

const FeatureEntry<LeagueNeighbours> leagueNeighboursEntry;

}  // namespace
}  // namespace server
