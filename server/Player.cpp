/*
 * Keeps what a player holds as numbers by type and subtype, and tells his client of each change.
 * grant and spend both turn their list into differences and hand them to change, which updates
 * amounts_ and pushes the new totals, not the differences. spend checks the whole price before it
 * changes a thing, while grant checks nothing and also takes negative amounts. The lists give the
 * same numbers in full, and pack and unpack carry them over together with the features' states.
 */
#include "server/Player.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/core/Log.h"
#include "lib/protocol/Commands.h"
#include "server/Deeds.h"
#include "server/KeptWorld.h"
#include "server/Records.h"
#include "server/Results.h"
#include "server/Session.h"
#include "types/AttrType.h"
#include "types/CommType.h"

using engine::Value;
using namespace E_CURRENCY_ATTR;

namespace server {
namespace {

Value describeAmount(const std::pair<int, int>& kind, std::int64_t number, int source = 0) {
  return Value::record(
      {{"type", kind.first}, {"subtype", kind.second}, {"value", number}, {"source", source}});
}

Value describeResource(int id, std::int64_t number) { return Value::record({{"id", id}, {"num", number}}); }

/// All items of a type lie in one stack, whose id follows from the type's.
Value describeTool(int tid, std::int64_t number) {
  // Type 5 lies in stack 700'000'005.
  constexpr std::int64_t kFirstStack = 700'000'000;
  return Value::record({{"id", kFirstStack + tid}, {"tid", tid}, {"num", number}});
}

// Items share one code, whatever their type; any other kind that isn't in the map gets 103.
int codeForMissing(const std::pair<int, int>& kind) {
  constexpr int kNotEnough = 103;
  static const std::map<std::pair<int, int>, int> codes{
      {{E_ROLE_ATTR_TYPE::ASSETS, GOLD}, 101},
      {{E_ROLE_ATTR_TYPE::ASSETS, DIAMOND}, 101},
      {{E_ROLE_ATTR_TYPE::ASSETS, SILVER}, 102},
      {{E_ROLE_ATTR_TYPE::ASSETS, LEAF}, 113},
      {{E_ROLE_ATTR_TYPE::ASSETS, SEYEN}, 114},
      {{E_ROLE_ATTR_TYPE::ASSETS, ACHIEVE}, 115},
      {{E_ROLE_ATTR_TYPE::ASSETS, SPIRIT_STONE}, 116},
      {{E_ROLE_ATTR_TYPE::ASSETS, FIRE_SPIRIT}, 117},
      {{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE}, 119},
      {{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::VIT}, 107},
      {{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA}, 109},
  };
  if (kind.first == E_ROLE_ATTR_TYPE::TOOL) return kNoTools;
  const auto found = codes.find(kind);
  return found == codes.end() ? kNotEnough : found->second;
}

}  // namespace

Value Player::describe() const {
  // Looks without inserting, as describe is const; 0 stands for nothing worn.
  const auto wears = [this](int kind) {
    const auto found = worn.find(kind);
    return found == worn.end() ? 0 : found->second;
  };
  return Value::record({{"id", id},
                        {"uid", id},
                        {"player_id", id},
                        {"name", name},
                        {"nick", name},
                        {"sex", gender},
                        {"league", league},
                        {"dh", has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)},
                        {"vip", has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP)},
                        {"vip_lv", has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP)},
                        {"power", has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER)},
                        {"dup", has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS)},
                        {"avatar", wears(E_ROLE_SHAPE_TYPE::AVATAR)},
                        {"pendant", wears(E_ROLE_SHAPE_TYPE::PENDANT)},
                        {"title", wears(E_ROLE_SHAPE_TYPE::TITLE)}});
}

KeptPlayer Player::pack() {
  States::renew(self_, server::pack(*this));
  return {.id = id, .isHere = bool(session), .self = self_, .states = states_.pack()};
}

void Player::unpack(const KeptPlayer& kept) {
  // An error in his own fields is only logged, so that the features' states below are still read.
  try {
    server::unpack(*kept.self, *this);
  } catch (const std::exception& problem) {
    engine::printRelease("Not all of player %d can be read: %s", id, problem.what());
  }
  states_.unpack(kept.states);
}

void Player::push(int command, const Value& record) const {
  // Sequence 0, as it answers no request; without a session the record is dropped.
  if (session) session->send(command, 0, record);
}

void Player::kick(int reason) {
  // Before close, after which the session takes no more; close lets what is being written go out
  // first.
  push(Cmd::account_logout, Value::record({{"reason", reason}}));
  if (session) session->close();
}

std::int64_t Player::has(int type, int subtype) const {
  const auto found = amounts_.find({type, subtype});
  // A kind he never had counts as 0.
  return found == amounts_.end() ? 0 : found->second;
}

void Player::grant(const std::vector<Triple>& gains, int source) {
  std::vector<Triple> numbers = gains;
  // Works on a copy: features may take entries out or put others in, while gains stays as it was
  // for the message below.
  takeRecords(numbers, source);
  Amounts differences;
  for (const Triple& gain : numbers) {
    // Fractions are cut, 2.9 to 2, before entries of the same kind are summed.
    differences[{gain.type, gain.id}] += static_cast<std::int64_t>(gain.amount);
  }
  change(differences, source);
  // Without a source only the new totals are told, not the list of gains.
  if (source == 0) return;
  std::vector<Triple> told = gains;  // and the chips of companions whom he has already
  std::ranges::copy_if(numbers, std::back_inserter(told),
                       [&gains](const Triple& each) { return std::ranges::count(gains, each) == 0; });
  push(Cmd::update_player_gain, Value::record({{"source", source}, {"gain_list", listGains(told)}}));
}

int Player::spend(const std::vector<Triple>& costs, int source) {
  Amounts differences;
  for (const Triple& cost : costs) {
    const bool isGold = cost.type == E_ROLE_ATTR_TYPE::ASSETS && cost.id == GOLD_AND_DIAMOND;
    // The mixed currency is charged as gold, in one sum with plain gold costs.
    differences[{cost.type, isGold ? GOLD : cost.id}] -= static_cast<std::int64_t>(cost.amount);
  }
  const Kind gold{E_ROLE_ATTR_TYPE::ASSETS, GOLD};
  if (const auto price = differences.find(gold); price != differences.end()) {
    // With 100 gold and a price of 150, 50 are missing: gold goes down by 100, and 50 are added to
    // what is asked in diamonds.
    const std::int64_t missing = std::max<std::int64_t>(-price->second - has(gold.first, gold.second), 0);
    price->second += missing;
    if (missing > 0) differences[{E_ROLE_ATTR_TYPE::ASSETS, DIAMOND}] -= missing;
  }
  // Nothing has changed yet, so a return here leaves him as he was. Gold can't be short any more
  // at this point; missing diamonds give the code.
  for (const auto& [kind, difference] : differences) {
    if (has(kind.first, kind.second) + difference < 0) return codeForMissing(kind);
  }
  for (const int currency : {int{GOLD}, int{DIAMOND}}) {
    const auto price = differences.find({E_ROLE_ATTR_TYPE::ASSETS, currency});
    // The differences are negative, so this adds: 100 gold and 50 diamonds count as 150.
    if (price != differences.end()) of<Deeds>().ever[Deed::spendGold] -= price->second;
  }
  change(differences, source);
  return 0;
}

void Player::change(const Amounts& differences, int source) {
  Value::List amounts;
  Value::List resources;
  Value::List tools;
  // Stacks that are down to 0 or less, told under del_items.
  Value::List goneTools;
  for (const auto& [kind, difference] : differences) {
    // A kind he didn't have starts at 0; number is the total after the change.
    const std::int64_t number = amounts_[kind] += difference;
    if (kind.first == E_ROLE_ATTR_TYPE::RESOURCE) {
      resources.push_back(describeResource(kind.second, number));
    } else if (kind.first != E_ROLE_ATTR_TYPE::TOOL) {
      // Contributions are told by the league.
      const bool isToldThere = kind == Kind{E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::LEAGUE_DONATE};
      amounts.push_back(describeAmount(kind, number, isToldThere ? 0 : source));
    } else {
      (number > 0 ? tools : goneTools).push_back(describeTool(kind.second, number));
    }
  }
  if (!amounts.empty()) push(Cmd::update_player_attr, Value::record({{"attr_list", amounts}}));
  if (!resources.empty()) push(Cmd::resources, Value::record({{"resource", resources}}));
  if (!tools.empty() || !goneTools.empty()) {
    push(Cmd::update_tool,
         Value::record({{"update_items", tools}, {"del_items", goneTools}, {"source", source}}));
  }
}

Value Player::listAmounts() const {
  Value::List list;
  for (const auto& [kind, number] : amounts_) {
    const bool isElsewhere = kind.first == E_ROLE_ATTR_TYPE::TOOL || kind.first == E_ROLE_ATTR_TYPE::RESOURCE;
    if (!isElsewhere) list.push_back(describeAmount(kind, number));
  }
  return list;
}

Value Player::listResources() const {
  Value::List list;
  for (const auto& [kind, number] : amounts_) {
    if (kind.first == E_ROLE_ATTR_TYPE::RESOURCE) list.push_back(describeResource(kind.second, number));
  }
  return list;
}

Value Player::listTools() const {
  Value::List list;
  for (const auto& [kind, number] : amounts_) {
    // An empty stack stays in amounts_ but is left out here, just as change reports it as gone.
    if (kind.first == E_ROLE_ATTR_TYPE::TOOL && number > 0) list.push_back(describeTool(kind.second, number));
  }
  return list;
}

}  // namespace server
