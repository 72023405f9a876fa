/*
 * Runs battles and keeps their reports. `start` is the way for a player who watches: it has
 * `compute` fight and store the report, then pays, teaches his companions and pushes the result.
 * `compute` alone serves battles that nobody is shown. Reports lie packed in `book`, first under
 * `recent`, and move to `named` through `keepLonger`; `find` looks in both.
 */
#include "server/Battles.h"

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Results.h"
#include "server/fight/Fight.h"

using engine::Value;

namespace server {
namespace {

// The outcome's code while the player hasn't left the battle before.
constexpr int kStillFighting = 124;

// Set by `start` and cleared by `leave`. Until `leave` is called, each further `start` for this
// player is refused.
struct Spectator {
  bool isWatching = false;
};
KEPT(Spectator, isWatching)

Value listAward(const std::vector<Triple>& award) {
  Value::List list;
  for (const Triple& each : award) {
    list.push_back(Value::record({{"type", each.type}, {"subtype", each.id}, {"value", each.amount}}));
  }
  return list;
}

/// Answers what each of the player's companions has learnt.
Value teach(Player& player, const Challenge& challenge) {
  Value::List changes;
  for (const Lineup::Fighter& fighter : challenge.challenger.fighters) {
    // Lent fighters belong to another player and learn nothing here. The null check covers those
    // whom the player doesn't own.
    AttendantData* const companion = fighter.isLent ? nullptr : findCompanion(player, fighter.companion);
    if (!companion) continue;
    // Level and experience are read first because `giveExperience` changes the companion in place;
    // the client gets the level from before the fight.
    const int level = companion->level;
    const std::int64_t before = companion->totalExp.value_or(0);
    giveExperience(player, *companion, challenge.experience);
    const std::int64_t learnt = companion->totalExp.value_or(0) - before;
    if (learnt <= 0) continue;
    changes.push_back(Value::record(
        {{"att_id", fighter.companion}, {"lv", level}, {"old_exp", before}, {"add_exp", learnt}}));
  }
  return changes;
}

}  // namespace

// Both refusals come before anything is computed or paid, so they use up no battle id and change
// nothing.
Battles::Outcome Battles::start(Player& player, const Challenge& challenge) {
  if (challenge.challenger.fighters.empty()) return {.code = kNoLineup};
  bool& isWatching = player.of<Spectator>().isWatching;
  if (isWatching) return {.code = kStillFighting};
  isWatching = true;
  Value report = compute(challenge);
  const std::int64_t id = report["id"].toInt();
  const bool isVictory = report["result"] == 1;
  const std::vector<Triple>& gains = isVictory ? challenge.award : challenge.comfort;
  // With `paysLater` the report still lists the award, since `compute` has written it; just the
  // grant is left out.
  if (!challenge.paysLater && !gains.empty()) player.grant(gains, challenge.source);
  if (isVictory && challenge.experience > 0) {
    report.set("att_exp_changes", teach(player, challenge));
    // `compute` has already packed the report without the companions' experience, so it is packed
    // again under the same id. Otherwise `find` would give less than the player was shown.
    book.recent[id] = std::make_shared<std::string>(packValue(report));
  }
  player.push(Cmd::battle, Value::record({{"code", 0}, {"battle", Value::list({report})}}));
  // The last round holds the final hit points. The fight has to report at least one round, as
  // `back` needs an item.
  const Value& end = report["round_info"].items().back();
  return {
      .id = id, .isVictory = isVictory, .hpLeft = end["a_hp"].toInt(), .defenderHpLeft = end["b_hp"].toInt()};
}

void Battles::leave(Player& player) { player.of<Spectator>().isWatching = false; }

Value Battles::compute(const Challenge& challenge) {
  constexpr std::size_t kKept = 200;
  auto& [recent, named, lastId] = book;
  // Ids start with 1 and rise, so the lowest keys of the maps are the oldest reports.
  const std::int64_t id = ++lastId;
  Value report = fight(challenge.challenger, challenge.defender,
                       static_cast<std::uint64_t>(engine::randomSource().whole(0, INT64_MAX)));
  report.set("id", id);
  report.set("scene_id", challenge.scene);
  report.set("use_quick_item", challenge.isSkipped ? 0 : 1);
  const bool isVictory = report["result"] == 1;
  report.set("award", listAward(isVictory ? challenge.award : challenge.comfort));
  // The note tells what a victory changes, so the report of a defeat has no `param`.
  if (isVictory) report.set("param", challenge.note);
  recent[id] = std::make_shared<std::string>(packValue(report));
  forgetOldest(recent, kKept);
  return report;
}

void Battles::keepLonger(std::int64_t id) {
  constexpr std::size_t kMost = 1000;
  // Moves the entry without copying the report. If the id isn't among the recent ones, `extract`
  // gives an empty node and inserting that does nothing, so a second call does no harm.
  book.named.insert(book.recent.extract(id));
  forgetOldest(book.named, kMost);
}

Value Battles::find(std::int64_t id) const {
  for (const auto* reports : {&book.recent, &book.named}) {
    // Unpacks anew on each call, so the caller may change what he gets without touching the stored
    // report.
    if (const auto found = reports->find(id); found != reports->end()) return unpackValue(*found->second);
  }
  return {};
}

}  // namespace server
