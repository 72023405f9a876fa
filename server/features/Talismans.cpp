/*
 * Keeps each player's talismans and lets them gain levels from dust and stars from other talismans
 * that are used up. The requests work on the player's Talismans book and send their changes
 * through tellChanges, while new pieces arrive as gains that takeRecords turns into entries.
 * Combining therefore grants gains and doesn't write to the book itself, and taking apart removes
 * entries and grants what they leave. Checks come before spending and removing, so a refused
 * request leaves the book as it was.
 */
#include "server/Talismans.h"

#include <algorithm>
#include <vector>

#include "config/BaseTalismanConfig.h"
#include "config/TalismanStarChipsConfig.h"
#include "config/TalismanStarConfig.h"
#include "config/TalismanStrengthenConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "rules/Remains.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr std::size_t kRoom = 300;

// Result codes.
constexpr int kNoRoom = 123;
constexpr int kFullyStrengthened = 30001001;
constexpr int kWrongMaterials = 30004001;

using Ids = std::vector<std::int64_t>;

Ids idsOf(const Value& list) {
  Ids ids;
  for (const Value& id : list.items()) ids.push_back(id.toInt());
  return ids;
}

// Each position has a hundred keys of its own: position 3 with 5 stars looks up 205. Where the
// table has no such row, the callers get a null pointer and refuse.
const TalismanStarConfigRow* starRowOf(const Talisman& talisman) {
  return TalismanStarConfig.find((BaseTalismanConfig.pos(talisman.tid) - 1) * 100 + talisman.star);
}

/// The experience at which it leaves this level.
std::int64_t endOfLevel(const Talisman& talisman, int level) {
  return TalismanStrengthenConfig.streng_cost(static_cast<int>(BaseTalismanConfig.quality(talisman.tid)),
                                              static_cast<int>(BaseTalismanConfig.is_master(talisman.tid)),
                                              level);
}

Value describeTalisman(std::int64_t id, const Talisman& talisman) {
  return Value::record({{"id", id},
                        {"tid", talisman.tid},
                        {"level", talisman.level},
                        {"exp", talisman.exp},
                        {"star", talisman.star},
                        {"is_lock", talisman.isLocked ? 1 : 0}});
}

// Each id has to be in the book, since at() throws for one that isn't. Talismans that have been
// erased go to tellChanges as bare ids in gone instead.
Value describeAll(const Talismans& all, const Ids& ids) {
  Value::List list;
  for (const std::int64_t id : ids) list.push_back(describeTalisman(id, all.owned.at(id)));
  return list;
}

std::int64_t add(Talismans& all, Talisman talisman) {
  // Experience is a running total over the levels, so a new talisman starts where the level before
  // its own ends, whatever exp was passed in. One at level 5 gets the end of level 4.
  talisman.exp = endOfLevel(talisman, talisman.level - 1);
  // The tid stays in known when the talisman is used up, and the client gets it as owned_tids. Ids
  // count upwards and aren't given out again.
  all.known.insert(talisman.tid);
  all.owned[++all.lastId] = talisman;
  return all.lastId;
}

/// Talismans grow stronger with dust and with others that are used up.
class TalismanKeeper : public Feature {
 public:
  explicit TalismanKeeper(GameServer& server) : Feature(server) {
    commands<TalismanKeeper>({
        {Cmd::talisman_list, &TalismanKeeper::list},
        {Cmd::strengthen_talisman, &TalismanKeeper::strengthen},
        {Cmd::talisman_star, &TalismanKeeper::raiseStar},
        {Cmd::lock_talismans, &TalismanKeeper::lock},
        {Cmd::combine_talisman, &TalismanKeeper::combine},
        {Cmd::decompose_talismans, &TalismanKeeper::takeApart},
    });
  }

  /// Who has come far has some of every kind, and one that can have another star at once.
  void begin(Player& player) override {
    if (player.isNewcomer) return;
    constexpr Talisman kFirst[] = {
        {3005, 5, 42}, {3018, 5, 35}, {3036, 5, 28}, {3004, 6, 63}, {3024, 4, 30}, {3026, 4, 21},
        {3003, 3, 17}, {3019, 3, 12}, {3034, 3, 9},  {3002, 2, 6},  {3013, 2},     {3009, 2},
        {3001, 1, 10}, {3001, 1},     {3001, 1},     {3016, 1},     {3012, 1, 4},  {3012, 1},
        {3011, 1},     {3007, 1},     {3007, 1},     {3008, 1},     {3010, 2},     {3020, 2},
    };
    Talismans& all = player.of<Talismans>();
    for (const Talisman& talisman : kFirst) add(all, talisman);
    constexpr int kSwordShard = 23103;
    constexpr int kWheelShard = 23117;
    constexpr int kSpirit = 10164;
    player.grant({tools(BaseTalismanConfig.UpstarItemId, 600), tools(BaseTalismanConfig.LevelUpItemId, 6000),
                  tools(kSwordShard, 24), tools(kWheelShard, 31), tools(kSpirit, 24)});
  }

  /// The third number of such a gain is the talisman's star, the fourth its level.
  void takeRecords(Player& player, std::vector<Triple>& gains, int source) override {
    Talismans& all = player.of<Talismans>();
    Ids ids;
    // One gain makes one talisman, as its amount is the star and not a number of pieces. These
    // gains are taken out of the list, and the rest stay in it for the caller.
    std::erase_if(gains, [&](const Triple& gain) {
      if (gain.type != E_ROLE_ATTR_TYPE::TALISMAN) return false;
      ids.push_back(add(all, {.tid = gain.id, .star = static_cast<int>(gain.amount), .level = gain.level}));
      return true;
    });
    if (ids.empty()) return;
    player.push(Cmd::new_talismans, Value::record({{"source", source}, {"tals", describeAll(all, ids)}}));
  }

 private:
  static void tellChanges(const Player& player, const Talismans& all, const Ids& changed,
                          const Ids& gone = {}) {
    player.push(Cmd::update_talismans, Value::record({{"del_ids", Value::List(gone.begin(), gone.end())},
                                                      {"tals", describeAll(all, changed)}}));
  }

  Value list(Player& player, const Value&) {
    const Talismans& all = player.of<Talismans>();
    Ids ids;
    for (const auto& [id, talisman] : all.owned) ids.push_back(id);
    return Value::record({{"tals", describeAll(all, ids)},
                          {"owned_tids", Value::List(all.known.begin(), all.known.end())},
                          {"tal_max_num", kRoom}});
  }

  /// Takes as much dust as the next level needs, or all that there is.
  Value strengthen(Player& player, const Value& request) {
    Talismans& all = player.of<Talismans>();
    const std::int64_t id = request["id"].toInt();
    const auto found = all.owned.find(id);
    if (found == all.owned.end()) return code(kFailed);
    Talisman& talisman = found->second;
    const auto* row = starRowOf(talisman);
    // The ceiling belongs to the present star, so a talisman that has reached it needs another
    // star before it can go on. One without a row counts as being at its ceiling.
    if (!row || talisman.level >= row->max_streng) return code(kFullyStrengthened);

    constexpr int kDust = BaseTalismanConfigTable::LevelUpItemId;
    // If the level ends at 500 and exp is 420, 80 is missing. A player with 50 dust gets to 470
    // and stays at his level; one with 200 pays 80 and goes up by one. A request never crosses
    // more than one level.
    const std::int64_t missing = endOfLevel(talisman, talisman.level) - talisman.exp;
    const std::int64_t dust = std::min(missing, player.has(E_ROLE_ATTR_TYPE::TOOL, kDust));
    if (dust <= 0) return code(kNoTools);
    player.spend({tools(kDust, dust)});
    talisman.exp += dust;
    if (dust == missing) ++talisman.level;
    tellChanges(player, all, {id});
    return code(0);
  }

  // --- stars ---

  /// Whether those that were chosen are what the requirement asks for.
  static bool fit(const Talismans& all, const Ids& chosen, const Triple& requirement,
                  const Talisman& target) {
    // A requirement of {1, 3, 2} asks for two talismans of three stars at the target's position;
    // with another type they must share its tid. The number has to match exactly, and one locked
    // talisman spoils the choice. raiseStar has made sure that the ids are owned, which at()
    // relies on.
    constexpr int kAnyOfTheKind = 1;
    return static_cast<double>(chosen.size()) == requirement.amount &&
           std::ranges::all_of(chosen, [&](std::int64_t id) {
             const Talisman& other = all.owned.at(id);
             const bool isSameKind =
                 requirement.type == kAnyOfTheKind
                     ? BaseTalismanConfig.pos(other.tid) == BaseTalismanConfig.pos(target.tid)
                     : other.tid == target.tid;
             return isSameKind && other.star == requirement.id && !other.isLocked;
           });
  }

  Value raiseStar(Player& player, const Value& request) {
    Talismans& all = player.of<Talismans>();
    const std::int64_t id = request["id"].toInt();
    const Ids same = idsOf(request["same"]);
    const Ids others = idsOf(request["others"]);
    Ids used = same;
    used.insert(used.end(), others.begin(), others.end());
    std::set<std::int64_t> involved(used.begin(), used.end());
    involved.insert(id);
    const bool areOwned =
        std::ranges::all_of(involved, [&](std::int64_t one) { return all.owned.contains(one); });
    // The set drops repeats, so its size gives away an id sent twice or the target among its own
    // materials: target 7 with 8 and 8 makes a set of two, where three are expected.
    if (!areOwned || involved.size() != used.size() + 1) return code(kWrongMaterials);

    Talisman& talisman = all.owned.at(id);
    const auto* row = starRowOf(talisman);
    const bool isReady =
        row && talisman.star < BaseTalismanConfig.MaxStartLv && talisman.level >= row->max_streng;
    if (!isReady) return code(kFailed);
    std::size_t needed = 0;
    for (const Triple& requirement : row->star_cost) {
      if (!fit(all, requirement.type == 1 ? others : same, requirement, talisman))
        return code(kWrongMaterials);
      needed += static_cast<std::size_t>(requirement.amount);
    }
    // Catches materials that no requirement looked at: if two others are asked for and one of the
    // same tid is sent along, needed is 2 and used is 3. Without this the extra one would be
    // erased below.
    if (needed != used.size()) return code(kWrongMaterials);
    // Paying comes after the checks and before the changes, so a player who can't pay keeps his
    // materials.
    if (const int missing = player.spend(row->star_base_cost)) return code(missing);

    ++talisman.star;
    for (const std::int64_t one : used) all.owned.erase(one);
    tellChanges(player, all, {id}, used);
    return code(0);
  }

  // --- the bag ---

  Value lock(Player& player, const Value& request) {
    Talismans& all = player.of<Talismans>();
    Ids ids = idsOf(request["ids"]);
    std::erase_if(ids, [&](std::int64_t id) { return !all.owned.contains(id); });
    for (const std::int64_t id : ids) all.owned.at(id).isLocked = request["lock"].toInt() != 0;
    tellChanges(player, all, ids);
    return code(0);
  }

  /// Spirits become talismans of their quality and kind; which ones is up to chance.
  Value combine(Player& player, const Value& request) {
    const auto* row = TalismanStarChipsConfig.find(request["id"].toInt());
    const std::int64_t count = request["num"].toInt();
    if (!row || count <= 0) return code(kFailed);
    // The count is above zero here, so the cast can't wrap. With 290 owned, 10 more fit and 11 are
    // refused before anything is spent.
    if (player.of<Talismans>().owned.size() + static_cast<std::size_t>(count) > kRoom) return code(kNoRoom);
    std::vector<int> choice;
    for (const BaseTalismanConfigRow& talisman : BaseTalismanConfig.getRows()) {
      if (talisman.quality == row->star && talisman.pos == row->pos) {
        choice.push_back(static_cast<int>(talisman.id));
      }
    }
    if (choice.empty()) return code(kFailed);
    if (const int missing = player.spend({tools(static_cast<int>(row->id), row->need_num * count)})) {
      return code(missing);
    }
    std::vector<Triple> gains;
    for (std::int64_t i = 0; i < count; ++i) {
      const auto last = static_cast<std::int64_t>(choice.size()) - 1;
      const int tid = choice[static_cast<std::size_t>(engine::randomSource().whole(0, last))];
      // Each piece is drawn by itself and gets its own gain, because takeRecords makes one
      // talisman of each. The amount is the star it starts with, which here is the same number as
      // its quality.
      gains.push_back({E_ROLE_ATTR_TYPE::TALISMAN, tid, static_cast<double>(row->star)});
    }
    player.grant(gains, E_SOURCE::TALISMAN_CHIP_EXCHANGE);
    return code(0);
  }

  /// Gives back what they are worth, and the dust that went into their levels.
  Value takeApart(Player& player, const Value& request) {
    Talismans& all = player.of<Talismans>();
    Ids gone;
    std::vector<Triple> returns;
    for (const std::int64_t id : idsOf(request["ids"])) {
      const auto found = all.owned.find(id);
      // Locked and unknown ids are passed over. An id that is sent twice counts once, because the
      // first pass has erased it.
      if (found == all.owned.end() || found->second.isLocked) continue;
      // A copy, since the entry is gone after the erase and its values are still needed.
      const Talisman talisman = found->second;
      all.owned.erase(found);
      gone.push_back(id);
      addTriples(returns, remainsOfTalisman(talisman.tid, talisman.star, talisman.level));
    }
    if (gone.empty()) return code(kFailed);
    tellChanges(player, all, {}, gone);
    player.grant(returns, E_SOURCE::TALISMAN_DECOMPOSE);
    return code(0);
  }
};

const FeatureEntry<TalismanKeeper> talismanKeeperEntry;

}  // namespace
}  // namespace server
