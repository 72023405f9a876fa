#include "server/Battles.h"

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "server/Player.h"
#include "server/fight/Fight.h"

using engine::Value;

namespace server {
namespace {

constexpr int kBattle = 17001;
constexpr int kNoLineup = 111;
constexpr int kStillFighting = 124;

struct Spectator {
  bool isWatching = false;
};

Value listAward(const std::vector<Triple>& award) {
  Value::List list;
  for (const Triple& each : award) {
    list.push_back(Value::record({{"type", each.type}, {"subtype", each.id}, {"value", each.amount}}));
  }
  return list;
}

}  // namespace

Battles::Outcome Battles::start(Player& player, const Challenge& challenge) {
  if (challenge.challenger.fighters.empty()) return {.code = kNoLineup};
  bool& isWatching = player.of<Spectator>().isWatching;
  if (isWatching) return {.code = kStillFighting};
  isWatching = true;
  const Value& report = compute(challenge);
  const bool isVictory = report["result"] == 1;
  if (isVictory && !challenge.paysLater) player.grant(challenge.award, challenge.source);
  player.push(kBattle, Value::record({{"code", 0}, {"battle", Value::list({report})}}));
  const Value& end = report["round_info"].items().back();
  return {.isVictory = isVictory, .hpLeft = end["a_hp"].toInt(), .defenderHpLeft = end["b_hp"].toInt()};
}

void Battles::leave(Player& player) { player.of<Spectator>().isWatching = false; }

const Value& Battles::compute(const Challenge& challenge) {
  constexpr std::size_t kKept = 200;
  const std::int64_t id = reports_.empty() ? 1 : reports_.rbegin()->first + 1;
  Value report = fight(challenge.challenger, challenge.defender,
                       static_cast<std::uint64_t>(engine::randomSource().whole(0, INT64_MAX)));
  report.set("id", id);
  report.set("scene_id", challenge.scene);
  report.set("use_quick_item", challenge.isSkipped ? 0 : 1);
  if (report["result"] == 1) report.set("award", listAward(challenge.award));
  if (reports_.size() == kKept) reports_.erase(reports_.begin());
  return reports_[id] = report;
}

Value Battles::find(std::int64_t id) const {
  const auto found = reports_.find(id);
  return found == reports_.end() ? Value() : found->second;
}

}  // namespace server
