/*
 * Matches a player with one of similar score, lets him fight that one's lineup and moves both
 * scores. match() stores an opponent in the player's LadderClimb; fight() needs it there, passes
 * the result to settle() and clears it. Scores are read through climbOf(), which starts a climb
 * and turns the season when the week has changed, so code that touches a LadderClimb has to go
 * through it. Outside the feature, payLadder() rewards the past season and attackOnLadder() lets a
 * neighbour attack.
 */
#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "config/BowRankConfig.h"
#include "config/BowSectionConfig.h"
#include "config/BowSsDailyAwardsConfig.h"
#include "data/tables/Steps.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/Attainments.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/Rivals.h"
#include "server/fight/Lineup.h"
#include "types/AttrType.h"
#include "types/BoxState.h"

using engine::Value;

namespace server {
namespace {

constexpr int kBoard = 8;
constexpr int kBoardOfADay = 113;  // of the server's thirteenth
constexpr int kDefence = 5;        // points that a defender wins or loses

/// Whom the ladder has found: a player, or a computer who stands in.
struct Opponent {
  // 0 for a computer, for whom findPlayer() is expected to find nobody; match() then describes a
  // monster and settle() changes one score.
  int player = 0;  // his id
  // Drawn up when the opponent is found and used as it is in fight(), even if he has changed his
  // own since.
  Lineup lineup;
};
KEPT(Opponent, player, lineup)

/// What a player has reached on the ladder.
struct LadderClimb {
  bool hasBegun = false;
  // 0 until the first fight is settled. climbOf() puts 1 for those who were here before, so their
  // daily award is open at once.
  std::int64_t since = 0;  // the day of his first fight
  std::int64_t score = 0;
  std::int64_t lastScore = 0;  // with which he has ended the season before
  std::int64_t season = 0;     // the week
  int wins = 0;                // in this season
  int losses = 0;
  // Stays through a change of season, until a fight is settled or the shop replaces him.
  std::optional<Opponent> opponent;
  Daily<bool> hasTakenAward;
};
KEPT(LadderClimb, hasBegun, since, score, lastScore, season, wins, losses, opponent, hasTakenAward)

const BowSectionConfigRow& gradeOf(std::int64_t score) {
  const auto& rows = BowSectionConfig.getRows();
  // The rows must rise by score, and there must be at least one. With rows at 0, 100 and 200, a
  // score of 150 finds 200 as the first above and gets the row of 100; a score of 100 gets it too.
  // Beyond the last row the search gives the end, and the last row counts.
  const auto above = std::ranges::find_if(rows, [score](const auto& row) { return row.score > score; });
  return above == rows.begin() ? rows.front() : *(above - 1);
}

/// Where somebody of this power ends up.
std::int64_t scoreOf(std::int64_t power) {
  constexpr double kWeakest = 9;  // by its logarithm
  constexpr double kRange = 5;
  constexpr double kTop = 3800;
  // A power up to about 8,100 (e^9) gives 0, and one from about 1.2 million (e^14) gives 3800. In
  // between the share is squared: with a logarithm of 11.5 it is 0.5, which makes 3800 * 0.25 =
  // 950. The max keeps a power of 0 away from the logarithm.
  const double share = (std::log(std::max(static_cast<double>(power), 1.0)) - kWeakest) / kRange;
  return std::llround(kTop * std::pow(std::clamp(share, 0.0, 1.0), 2));
}

/// Who has come far has been here before. With each season wins are counted anew, and who stands high falls
/// back.
LadderClimb& climbOf(GameServer& server, Player& player) {
  LadderClimb& climb = player.of<LadderClimb>();
  if (!climb.hasBegun) {
    climb.hasBegun = true;
    if (!player.isNewcomer) {
      climb.since = 1;
      climb.score = climb.lastScore = scoreOf(powerOf(player));
      climb.wins = 20 + player.id % 9;
      climb.losses = 18;
    }
  } else if (climb.season != weekOf(server.today())) {
    // The old score is saved before the fall, for payLadder(). 1000 points in a grade with
    // season_reduce 150 leave lastScore 1000 and score 850. One call takes off one season, however
    // many weeks have gone by.
    climb.lastScore = climb.score;
    climb.score = std::max<std::int64_t>(climb.score - gradeOf(climb.score).season_reduce, 0);
    climb.wins = climb.losses = 0;
  }
  // Set on the first call as well, or the next one would take the start for a change of season and
  // lower the score.
  climb.season = weekOf(server.today());
  return climb;
}

/// Players of nearly the same score, but for the one before. Where they are much stronger than he is, a
/// computer stands in.
Opponent findOpponent(GameServer& server, Player& player, const int before) {
  constexpr std::size_t kNearest = 5;
  constexpr double kTooStrong = 1.3;
  const std::int64_t score = climbOf(server, player).score;
  const std::int64_t own = lineupOf(player, E_DEPLOY_TYPE::BOW_ATK).power;
  std::vector<Player*> near;
  for (const auto& [account, other] : server.players()) {
    // Who has never fought has since 0 and is left out. The call also brings his season up to date
    // before scores are compared.
    const bool isHere = climbOf(server, *other).since != 0;
    if (isHere && other.get() != &player && other->id != before) near.push_back(other.get());
  }
  // The loop above has already turned the seasons, so the scores hold still while they are sorted.
  std::ranges::sort(near, {}, [&](Player* other) { return std::abs(climbOf(server, *other).score - score); });
  near.resize(std::min(near.size(), kNearest));
  if (!near.empty()) {
    Player& other = *near[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(near) - 1))];
    const Lineup lineup = lineupOf(other, E_DEPLOY_TYPE::BOW);
    // With an own power of 10,000 a defence of 12,999 is accepted and one of 13,000 is not. There
    // is one draw: if he is too strong, a computer comes instead of another of the five.
    if (static_cast<double>(lineup.power) < kTooStrong * static_cast<double>(own)) return {other.id, lineup};
  }
  const auto percent = engine::randomSource().whole(85, 105);
  const auto& stages = BowSsDailyAwardsConfig.getRows();
  const auto stage = static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(stages) - 1));
  // The product comes before the division, which would otherwise cut the percentage down to 0 or
  // 1: 10,000 at 85 percent is 8,500.
  return {0, computerOf(static_cast<int>(stages[stage].def_dungeon), own * percent / 100)};
}

/// What a fight changes for both.
void settle(GameServer& server, Player& attacker, Player* defender, std::int64_t battle, bool isWon) {
  LadderClimb& climb = climbOf(server, attacker);
  // Taken before the score changes, so the grade he fought in decides the points, even when they
  // lift him out of it.
  const BowSectionConfigRow& grade = gradeOf(climb.score);
  const auto before = climb.score;
  if (climb.since == 0) climb.since = server.today();
  climb.score = std::max<std::int64_t>(climb.score + (isWon ? grade.win_award_1 : grade.lose_award_1), 0);
  ++(isWon ? climb.wins : climb.losses);
  std::int64_t change = 0;
  if (defender) {
    LadderClimb& other = climbOf(server, *defender);
    // A defender with 3 points loses 3 and not 5, so his score doesn't fall below 0. Against a
    // computer the change stays 0.
    change = isWon ? -std::min<std::int64_t>(other.score, kDefence) : kDefence;
    other.score += change;
  }
  // The real difference is recorded: at 4 points a loss of 10 would count as -4.
  recordBattle(server, {.arena = Arena::ladder,
                        .id = battle,
                        .attacker = &attacker,
                        .defender = defender,
                        .first = climb.score - before,
                        .second = change});
}

/// Players are matched with others of their score, win points and rise through the grades. A season takes a
/// week.
class Ladder : public Feature {
 public:
  explicit Ladder(GameServer& server) : Feature(server) {
    commands<Ladder>({
        {Cmd::ladder_season, &Ladder::tellSeason},
        {Cmd::ladder_grade, &Ladder::tellGrade},
        {Cmd::ladder_award, &Ladder::takeAward},
        {Cmd::ladder_match, &Ladder::match},
        {Cmd::ladder_fight, &Ladder::fight},
    });
    for (const int board : {kBoard, kBoardOfADay}) {
      BoardEntry(board, [&server](Player& player) {
        const std::int64_t score = climbOf(server, player).score;
        return Standing{.score = static_cast<double>(score), .second = score};
      });
    }
  }

  /// The shop has sold another opponent.
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    constexpr int kAnother = 997;
    if (command != Cmd::shop_buy || request["id"] != kAnother) return;
    std::optional<Opponent>& opponent = climbOf(server_, player).opponent;
    // The old id is read before the new opponent takes its place, which keeps the same player from
    // coming twice running. match() then finds one already set and just describes him.
    opponent = findOpponent(server_, player, opponent ? opponent->player : 0);
    player.push(Cmd::ladder_match, match(player, {}));
  }

 private:
  Value tellSeason(Player& player, const Value&) {
    constexpr int kKinds[] = {1, 3, 2};
    const std::int64_t week = weekOf(server_.today());
    const auto begin = [](std::int64_t which) {
      return static_cast<std::int64_t>(startOf(firstDayOf(which)));
    };
    const LadderClimb& climb = climbOf(server_, player);
    return Value::record({{"code", 0},
                          {"season_type", kKinds[week % 3]},
                          {"season_num", week},
                          {"season_begin", begin(week)},
                          {"season_end", begin(week + 1)},
                          {"bow_fightforce", lineupOf(player, E_DEPLOY_TYPE::BOW_ATK).power},
                          {"wins", climb.wins},
                          {"losts", climb.losses}});
  }

  // --- a grade earns something each day, from the one after the first fight on ---

  BoxState awardStateOf(Player& player) {
    LadderClimb& climb = climbOf(server_, player);
    if (climb.since == 0 || climb.since == server_.today()) return BoxState::CantGet;
    return climb.hasTakenAward.on(server_.today()) ? BoxState::Got : BoxState::CanGet;
  }

  Value tellGrade(Player& player, const Value&) {
    const std::int64_t score = climbOf(server_, player).score;
    return Value::record(
        {{"code", 0}, {"score", score}, {"award_info", static_cast<int>(awardStateOf(player))}});
  }

  Value takeAward(Player& player, const Value&) {
    if (awardStateOf(player) != BoxState::CanGet) return code(kFailed);
    LadderClimb& climb = climbOf(server_, player);
    climb.hasTakenAward.on(server_.today()) = true;
    player.grant(gradeOf(climb.score).daily_award, E_SOURCE::SHOW_ITEM);
    return code(0);
  }

  // --- fights ---

  /// Nobody looks for another opponent before he has met this one.
  Value match(Player& player, const Value&) {
    std::optional<Opponent>& opponent = climbOf(server_, player).opponent;
    if (!opponent) opponent = findOpponent(server_, player, 0);
    Player* const other = server_.findPlayer(opponent->player);
    if (!other) {
      return Value::record({{"code", 0},
                            {"is_monster", 1},
                            {"nick", opponent->lineup.name},
                            {"force", opponent->lineup.power}});
    }
    // This is the opponent's climb: wins, losses and score are his as they are now, while the
    // force comes from the lineup stored with the match.
    const LadderClimb& climb = climbOf(server_, *other);
    Value record = describeRival(*other, opponent->lineup);
    record.set("code", 0);
    record.set("is_monster", 0);
    record.set("force", opponent->lineup.power);
    record.set("dust", record["bust"]);
    record.set("wins", climb.wins);
    record.set("losts", climb.losses);
    record.set("score", climb.score);
    return record;
  }

  Value fight(Player& player, const Value&) {
    constexpr int kNoAttempts = 108;
    const Triple attempt{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::BOW_TIMES, 1};
    LadderClimb& climb = climbOf(server_, player);
    if (!climb.opponent) return code(kFailed);
    // Checked here but spent after the battle has taken place, so a start that fails costs no
    // attempt.
    if (player.has(attempt.type, attempt.id) < 1) return code(kNoAttempts);
    const BowSectionConfigRow& grade = gradeOf(climb.score);
    // Copied, because the drawn drop is added and the row has to stay as it is.
    std::vector<Triple> award = grade.win_award_2;
    award.push_back(drawDrop(static_cast<int>(grade.rand_award.front())));
    const auto outcome =
        server_.battles.start(player, {.challenger = lineupOf(player, E_DEPLOY_TYPE::BOW_ATK),
                                       .defender = climb.opponent->lineup,
                                       .award = award,
                                       .comfort = grade.lose_award_2,
                                       .source = E_SOURCE::BOW_BATTLE});
    if (outcome.code != 0) return code(outcome.code);
    player.spend({attempt});
    settle(server_, player, server_.findPlayer(climb.opponent->player), outcome.id, outcome.isVictory);
    climb.opponent.reset();
    return Value::record({{"code", 0}, {"res", outcome.isVictory ? 1 : 0}});
  }
};

const FeatureEntry<Ladder> ladderEntry;

}  // namespace

int ladderGradeOf(GameServer& server, Player& player) {
  return static_cast<int>(gradeOf(climbOf(server, player).score).id);
}

/// By what they had before they fell back.
void payLadder(GameServer& server) {
  std::vector<Standing> climbers;
  for (const auto& [account, player] : server.players()) {
    // climbOf() turns the season first, so lastScore is that of the week that has ended, provided
    // this runs after the week has changed. Who ended with 0 is left out.
    const auto score = static_cast<double>(climbOf(server, *player).lastScore);
    if (score > 0) climbers.push_back({.player = player.get(), .score = score});
  }
  for (const Standing& each : inOrder(std::move(climbers))) {
    const auto* const row = bracketOf(BowRankConfig.getRows(), &BowRankConfigRow::rank_name, each.place);
    if (row) pay(server, *each.player, "段位赛赛季榜赏", each.place, row->award);
  }
}

bool attackOnLadder(GameServer& server, Player& victim) {
  const std::int64_t score = climbOf(server, victim).score;
  if (climbOf(server, victim).since == 0) return false;  // he hasn't been here yet
  // The nearest by score, and the first of them on a tie. With no neighbours this gives the end,
  // which is checked before it is used.
  const auto attacker = std::ranges::min_element(server.neighbours, {}, [&](Player* neighbour) {
    return std::abs(climbOf(server, *neighbour).score - score);
  });
  const Lineup defence = lineupOf(victim, E_DEPLOY_TYPE::BOW);
  if (attacker == server.neighbours.end() || defence.fighters.empty()) return false;
  const Value& report = server.battles.compute(
      {.challenger = lineupOf(**attacker, E_DEPLOY_TYPE::BOW_ATK), .defender = defence});
  settle(server, **attacker, &victim, report["id"].toInt(), report["result"] == 1);
  return true;
}

}  // namespace server
