/*
 * Puts pellets into the holes of a companion and lets the player draw them again for a price. Both
 * commands find the companion, check the hole, take a pellet from draw and hand one to put, which
 * stores it, updates the companion and builds the answer. A wash charges before it draws, so a
 * player who can't pay sees no result.
 */
#include "config/AttInnerPelletConfig.h"
#include "config/AttInnerPelletQualityConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Chance.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kBestPercent = 100;

/// Every second level of a companion opens a hole for a pellet, whose quality is up to chance.
class Pellets : public Feature {
 public:
  explicit Pellets(GameServer& server) : Feature(server) {
    commands<Pellets>({{Cmd::activate_pellet, &Pellets::activate}, {Cmd::wash_pellet, &Pellets::wash}});
  }

 private:
  static Pellet draw(int hole, bool isHigh) {
    using Row = AttInnerPelletQualityConfigRow;
    // Only the column of chances differs between the two kinds; the row that comes out then sets
    // the range of the percentage.
    const Row& row =
        drawFrom(AttInnerPelletQualityConfig.getRows(), isHigh ? &Row::gold_rate : &Row::pellet_rate);
    const std::int64_t percent = engine::randomSource().whole(row.percentage[0], row.percentage[1]);
    return {hole, static_cast<int>(row.lv), static_cast<int>(percent)};
  }

  /// Its companion is stronger or weaker by it.
  static Value put(Player& player, AttendantData& companion, const Pellet& pellet) {
    putPellets(companion, {pellet});
    updateCompanion(player, companion);
    return Value::record({{"code", 0},
                          {"qlv", pellet.quality},
                          {"percent", pellet.percent},
                          {"pellet_attr", describe(companion)["pellet_attr"]}});
  }

  /// Holes are filled in their order.
  Value activate(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    const int hole = request["hole"].toInt<int>();
    // With two pellets in place only hole 3 can be opened, and only from level 6. A missing
    // companion makes this false, so the level below isn't read through null.
    const bool isNext = companion && hole == static_cast<int>(companion->pellet.size()) + 1;
    if (!isNext || companion->level < 2 * hole) return code(kFailed);
    return put(player, *companion, draw(hole, false));
  }

  /// The safe way keeps a pellet that would get worse, and costs something only then.
  Value wash(Player& player, const Value& request) {
    AttendantData* companion = findCompanion(player, request["id"].toInt<int>());
    const int hole = request["hole"].toInt<int>();
    if (!companion || !companion->pellet.contains(hole)) return code(kFailed);
    // A copy, because put replaces what this hole holds.
    const Pellet old = companion->pellet[hole];
    // Type 2 and hole 3 read row 2003.
    const auto* row = AttInnerPelletConfig.find(companion->pellet_type * 1000 + hole);
    if (!row || old.percent >= kBestPercent) return code(kFailed);

    const bool isHigh = request["kind"].toInt() == 1;
    const bool isSafe = request["safe"].toInt() == 1;
    std::vector<Triple> cost = row->cost_pellet;
    if (isHigh) {
      cost = {
          {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, static_cast<double>(row->cost_gold)}};
    }
    if (const int missing = player.spend(cost, E_SOURCE::PELLET)) return code(missing);
    const Pellet drawn = draw(hole, isHigh);
    // Only the percentage is compared, not the quality. Spend stands last, so the safe price is
    // asked only for a worse pellet; if it can't be paid, the new pellet goes in.
    const bool isSaved =
        isSafe && drawn.percent < old.percent && player.spend(row->cost_safe, E_SOURCE::PELLET) == 0;
    return put(player, *companion, isSaved ? old : drawn).set("safe_tri", isSaved ? 1 : 0);
  }
};

const FeatureEntry<Pellets> pelletsEntry;

}  // namespace
}  // namespace server
