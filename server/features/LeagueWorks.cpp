/*
 * Carries out donations and skill raises for league members, and keeps count of their contribution
 * and daily task. Commands go to donate(), raiseSkill() and tellSkills(), which answer with a
 * code; takeRecords() adds contribution gains to the member's total, and onDone() tells the client
 * when his balance has changed. Membership holds the lasting state, with daily values read through
 * on(today()). The commands that cost something make their checks first, then spend, and only then
 * record the result.
 */
#include "config/LeagueExchangeConfig.h"
#include "config/LeagueSkillConfig.h"
#include "config/TaskLeagueConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/RowKey.h"

using engine::Value;

namespace server {
namespace {

// Result codes.
constexpr int kHasDonated = 27009001;
constexpr int kLeagueTooLow = 27029001;

bool isContribution(const Triple& gain) {
  // Both must match, since OTHER is a type that takes an id to tell its attributes apart.
  return gain.type == E_ROLE_ATTR_TYPE::OTHER && gain.id == E_OTHER_ATTR::LEAGUE_DONATE;
}

/// What the league's client last heard.
struct KnownContribution {
  // Starts at 0, so a player who already holds some contribution is told of it after his first
  // command.
  std::int64_t amount = 0;
};
KEPT(KnownContribution, amount)

/// What members do for their league, and what it teaches them.
class LeagueWorks : public Feature {
 public:
  explicit LeagueWorks(GameServer& server) : Feature(server) {
    commands<LeagueWorks>({
        {Cmd::league_donate, &LeagueWorks::donate},
        {Cmd::league_raise_skill, &LeagueWorks::raiseSkill},
        {Cmd::league_skills, &LeagueWorks::tellSkills},
    });
    // Everybody may donate again: who hears of his members asks for his own membership as well.
    const auto beginAnew = [this] {
      // Nothing is reset here: hasDonated is read for the current day, so a new day needs only the
      // news.
      for (const auto& [id, league] : server_.leagues.all()) {
        server_.leagues.tell(league, {E_LEAGUE_UPDATE_ID::MEMBER});
      }
    };
    eachMidnight(server, {this, beginAnew});
  }

  void takeRecords(Player& player, std::vector<Triple>& gains, int) override {
    for (const Triple& gain : gains) {
      if (isContribution(gain))
        player.of<Membership>().contribution += static_cast<std::int64_t>(gain.amount);
    }
  }

  void onDone(Player& player, int command, const Value& request, const Value&) override {
    constexpr int kLeagueShop = 6;
    if (command == Cmd::shop_buy && request["page"].toInt() == kLeagueShop) countPurchase(player);
    std::int64_t& known = player.of<KnownContribution>().amount;
    const std::int64_t now = player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE);
    // exchange() stores the new balance and returns the old one: 100 becoming 150 sends an update,
    // 150 staying 150 sends none. As this runs after commands of other features too, it also
    // catches what they change.
    if (std::exchange(known, now) != now) Leagues::tell(player, {E_LEAGUE_UPDATE_ID::CONTRIBUTION});
  }

 private:
  Value donate(Player& player, const Value& request) {
    const LeagueExchangeConfigRow* row = LeagueExchangeConfig.find(request["id"].toInt());
    League* league = server_.leagues.leagueOf(player);
    if (!row || !league) return code(kFailed);
    // A reference, so that setting it below writes to today's stored mark.
    bool& hasDonated = player.of<Membership>().hasDonated.on(server_.today());
    if (hasDonated) return code(kHasDonated);
    for (const Triple& need : row->condition) {
      // Conditions must be held but aren't taken; holding exactly the amount is enough. What he
      // pays is row->cost.
      if (static_cast<double>(player.has(need.type, need.id)) < need.amount) return code(kFailed);
    }
    // 0 means paid; anything else becomes the answer. The mark is set after this, so a failed
    // payment leaves him free to try again today.
    if (const int missing = player.spend(row->cost)) return code(missing);
    hasDonated = true;
    player.grant(row->contribution);
    double exp = 0;
    // The league gains the sum of all amounts in the row: contributions of 100 and 20 give it 120
    // exp.
    for (const Triple& gain : row->contribution) exp += gain.amount;
    server_.leagues.addExp(*league, static_cast<std::int64_t>(exp));
    return code(0);
  }

  /// A level's attributes take the place of those of the level before.
  Value raiseSkill(Player& player, const Value& request) {
    const int kind = request["type"].toInt<int>();
    const LeagueSkillConfigRow* row = findSkill(player, kind);
    // Relies on the levels of a kind having consecutive row ids. Without a next row the request
    // fails before anything is paid.
    const LeagueSkillConfigRow* next = row ? LeagueSkillConfig.find(row->id + 1) : nullptr;
    const League* league = server_.leagues.leagueOf(player);
    if (!next || !league) return code(kFailed);
    // Compares the level he has, not the one he wants: with a limit of 10 he can go from 9 to 10,
    // but no further.
    if (row->lv >= leagueSkillLimit(leagueLevelOf(league->exp))) return code(kLeagueTooLow);
    // The price of a raise stands in the row of the current level, not in the next one.
    if (const int missing = player.spend(row->cost)) return code(missing);
    std::vector<Triple> change = next->attr;
    // Each old attribute is copied and negated, which leaves the config row as it is. If a level
    // gave 100 and the next gives 150, the two entries add up to 50 more.
    for (Triple old : row->attr) {
      old.amount = -old.amount;
      change.push_back(old);
    }
    player.grant(change);
    // findSkill() picks the row by this number, so it must rise together with the attributes
    // granted above.
    ++player.of<Membership>().skills[kind];
    return code(0);
  }

  static const LeagueSkillConfigRow* findSkill(Player& player, int kind) {
    constexpr int kLevels = 10000;
    return LeagueSkillConfig.find(rowKey(kind, kLevels, player.of<Membership>().skills[kind]));
  }

  Value tellSkills(Player& player, const Value&) {
    Value::List skills;
    for (int kind = E_L_SKILL_TYPE::ATK; kind <= E_L_SKILL_TYPE::UPPER_HAND; ++kind) {
      // The client gets row ids, not levels; a kind without a row at his level is left out.
      if (const auto* row = findSkill(player, kind)) skills.push_back(row->id);
    }
    return Value::record({{"code", 0}, {"skills", skills}});
  }

  /// The league's only task so far is to buy in its shop.
  void countPurchase(Player& player) {
    constexpr int kTask = 1;
    if (player.league == 0) return;
    Membership& membership = player.of<Membership>();
    // A reference to today's count. A shop command counts once, whatever amount was bought.
    int& times = membership.tasks.on(server_.today())[kTask];
    // At the limit there is neither score nor news: with a limit of 3, the third purchase still
    // scores and the fourth doesn't.
    if (times >= TaskLeagueConfig.limit(kTask)) return;
    ++times;
    membership.active += TaskLeagueConfig.score(kTask);
    Leagues::tell(player, {E_LEAGUE_UPDATE_ID::TASK, E_LEAGUE_UPDATE_ID::ACTIVE_SCORE});
  }
};

const FeatureEntry<LeagueWorks> leagueWorksEntry;

}  // namespace
}  // namespace server
