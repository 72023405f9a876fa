#include <algorithm>

#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// What neighbours do in leagues: they apply, invite, accept, donate and give gifts, each as any client
/// would.
class LeagueNeighbours : public Feature {
 public:
  using Feature::Feature;

  void enter(Player& player) override {
    if (player.league == 0) return after(15, player, &LeagueNeighbours::inviteHim);
    after(20, player, &LeagueNeighbours::giveGift);
    after(40, player, &LeagueNeighbours::donate);
  }

  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command == Cmd::league_found) {
      for (int i = 0; i < 3; ++i) after(8 + 10 * i, player, &LeagueNeighbours::applyToHim);
    }
    if (command == Cmd::league_invite) after(6, player, &LeagueNeighbours::acceptInvitations);
    if (command == Cmd::league_apply && player.league == 0) after(8, player, &LeagueNeighbours::acceptHim);
  }

 private:
  using Deed = void (LeagueNeighbours::*)(Player& player);
  void after(double seconds, Player& player, Deed deed) {
    server_.at(server_.now() + seconds, {this, [this, &player, deed] { (this->*deed)(player); }});
  }

  bool isNeighbour(const Player* player) const { return std::ranges::count(server_.neighbours, player) > 0; }
  /// Any of them; null when the league has none.
  Player* someoneIn(int league) const {
    const auto found = std::ranges::find_if(server_.neighbours,
                                            [league](const Player* each) { return each->league == league; });
    return found == server_.neighbours.end() ? nullptr : *found;
  }

  void inviteHim(Player& player) {
    if (player.league != 0 || player.gender == 0) return;
    for (const auto& [id, league] : server_.leagues.all()) {
      Player* leader = server_.leagues.leaderOf(league);
      if (!isNeighbour(leader) || !server_.leagues.hasRoom(league)) continue;
      server_.perform(*leader, Cmd::league_invite, Value::record({{"players", Value::list({player.id})}}));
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
    return std::ranges::any_of(server_.leagues.all(), [&player](const auto& league) {
      return std::ranges::count(league.second.applicants, &player, &League::Candidate::player) > 0;
    });
  }

  void acceptInvitations(Player& leader) {
    League* league = server_.leagues.leagueOf(leader);
    if (!league) return;
    const std::vector<League::Candidate> invited = league->invited;
    for (const League::Candidate& each : invited) {
      if (isNeighbour(each.player))
        server_.perform(*each.player, Cmd::league_answer_invitation, Value::record({{"id", each.id}}));
    }
  }

  /// Where neighbours lead.
  void acceptHim(Player& player) {
    for (const auto& [id, league] : server_.leagues.all()) {
      Player* leader = server_.leagues.leaderOf(league);
      const auto own = std::ranges::find(league.applicants, &player, &League::Candidate::player);
      if (!isNeighbour(leader) || own == league.applicants.end()) continue;
      server_.perform(*leader, Cmd::league_answer_applicants,
                      Value::record({{"ids", Value::list({own->id})}}));
      return;
    }
  }

  void giveGift(Player& player) {
    constexpr int kPlain = 1;
    Player* giver = player.league == 0 ? nullptr : someoneIn(player.league);
    if (giver) giver->grant({{E_ROLE_ATTR_TYPE::LEAGUE_GIFT, kPlain, 1}});
  }

  void donate(Player& player) {
    Player* donor = player.league == 0 ? nullptr : someoneIn(player.league);
    if (!donor) return;
    donor->grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 300'000}});
    server_.perform(*donor, Cmd::league_donate, Value::record({{"id", 2}}));
  }
};

const FeatureEntry<LeagueNeighbours> leagueNeighboursEntry;

}  // namespace
}  // namespace server
