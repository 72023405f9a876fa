/*
 * Turns what the server says of a companion, or a few plain numbers, into a full record by laying
 * it over the rows of the configuration tables. Both ways in meet in `parseAttendantData`:
 * `getAttendantInitDataByTid` only builds a small item and hands it on. The order of the fields
 * matters there, for level, breach, star and pellets are settled first, and experience, name,
 * growth, power and scores are worked out from them. The smaller functions at the end also serve
 * that parser, and can be called alone when just one part of a record changes.
 */
#include "ui/attendant/AttendantRecord.h"

#include <algorithm>
#include <cmath>

#include "config/AttInnerPelletQualityConfig.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/ExpAttendantConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "rules/FightPower.h"
#include "rules/Soldiers.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

namespace {

/// Whose record is made when the server doesn't say whose it is.
constexpr int kFirstCompanion = 2101;
/// The tables have no place for more.
constexpr int kMostBreaches = 99;

// The fallback is 64 bits wide so that columns of the tables can be passed as they are; it is
// narrowed to `int` here, so it must fit one.
int orElse(const Value& number, std::int64_t otherwise) {
  return number.toInt<int>(static_cast<int>(otherwise));
}

FightAttrs attrsOf(const Value& entries) {
  FightAttrs attributes;
  for (const Value& entry : entries.items()) {
    attributes[entry["subtype"].toInt<int>()] = entry["value"].toReal();
  }
  return attributes;
}

FightAttrs attrsOf(const std::vector<Triple>& triples) {
  FightAttrs attributes;
  for (const Triple& triple : triples) attributes[triple.id] = triple.amount;
  return attributes;
}

/// Attributes grow with the star and with the aptitude that the companion has gained. The order of the steps
/// is part of the rule: 58 / 90 * 90 falls a hair above 58, so that it becomes 59, as on the server.
FightAttrs growthOf(const BaseAttendantConfigRow& row, int star, int gained) {
  FightAttrs attributes = attrsOf(row.apti_attr);
  // Without a row for the star, or with an aptitude of 0 that would be divided by, the attributes
  // stay as the table has them.
  const auto* step = AttendantStarConfig.find(star);
  if (!step || row.aptitude == 0) return attributes;
  const auto factor = static_cast<double>(step->value);
  const auto aptitude = static_cast<double>(row.aptitude);
  for (auto& [attribute, value] : attributes) {
    // With a value of 50, a step of 11000, an aptitude of 100 and 10 gained: 50 * 11000 / 10000 =
    // 55, / 100 * 110 = 60.5, which is rounded up to 61.
    value = std::ceil(value * factor / 10000 / aptitude * (aptitude + gained));
  }
  return attributes;
}

// Keyed by hole, so that of two entries with the same id the later one stays.
std::map<int, Pellet> pelletsOf(const Value& entries) {
  std::map<int, Pellet> pellets;
  for (const Value& entry : entries.items()) {
    const int hole = entry["id"].toInt<int>();
    pellets[hole] = parsePellet(hole, entry);
  }
  return pellets;
}

// Fills in only what depends on the companion's row, and nothing that changes as it grows.
void readTemplate(AttendantData& companion, const BaseAttendantConfigRow& row) {
  companion.race = static_cast<int>(row.race);
  companion.type = static_cast<int>(row.type);
  companion.rarity = static_cast<int>(row.rarity);
  companion.icon = BaseAttendantConfig.icon(row.id);
  companion.icon2 = BaseAttendantConfig.icon2(row.id);
  companion.pellet_type = static_cast<int>(row.inner_pellet_type);
  companion.chip_id = static_cast<int>(row.chip_id);
  // Reads `chip_id` back from the record, so it has to come after the line above. A companion
  // without a chip needs 0 and isn't looked up.
  companion.need_chip_num = row.chip_id > 0 ? ToolDB::getComposeCost(companion.chip_id) : 0;
  companion.can_recruit = row.can_recruit == 1;
  companion.recruit_cost = row.recruit_cost;
}

}  // namespace

AttendantPtr parseAttendantData(const Value& item) {
  auto companion = std::make_shared<AttendantData>();
  // `id` goes before `tid`; the default companion is taken only when both are missing.
  const int tid = orElse(item["id"], orElse(item["tid"], kFirstCompanion));
  companion->id = companion->tid = tid;
  const auto* row = BaseAttendantConfig.find(tid);
  // An id without a row still gives a record, but just `id` and `tid` are set in it; the rest
  // keeps the defaults of `AttendantData`.
  if (!row) {
    engine::printError("there is no companion %d", tid);
    return companion;
  }
  readTemplate(*companion, *row);

  // Level and breach are brought into range before anything is derived from them, so a level of 0
  // or -3 counts as 1 in all that follows.
  companion->level = std::max(orElse(item["level"], 1), 1);
  // The server's `exp` is the sum over all levels; `exp` in the record is only the part gained
  // since the present level began.
  companion->exp = getCurExp(companion->level, item["exp"].toInt());
  if (item.has("exp")) companion->totalExp = item["exp"].toInt();
  companion->breach = std::clamp(orElse(item["breach"], 0), 0, kMostBreaches);
  companion->name = getAttendantName(tid, companion->breach);
  companion->quality = getAttendantQuality(tid, companion->breach);
  companion->quality_icon = getQualityIcon(companion->breach);
  // A star that the server does send is kept even if it is 0; only a missing one comes from the
  // row.
  companion->star = orElse(item["star"], row->star);
  companion->sub_star = orElse(item["sub_star"], 0);
  companion->skill = orElse(item["skill"], row->skill);
  companion->skin_id = orElse(item["skin_id"], 0);
  // A skin of 0 means the default one, whether the server sent 0 or nothing.
  if (companion->skin_id == 0) companion->skin_id = static_cast<int>(row->default_skin);

  companion->ex_apti = orElse(item["ex_apt"], 0);
  companion->apti = static_cast<int>(row->aptitude) + companion->ex_apti;
  // `growthOf` adds the row's aptitude itself, so it gets only what was gained; passing `apti`
  // would count the base twice.
  companion->apti_attr = growthOf(*row, companion->star, companion->ex_apti);
  companion->base_attr = attrsOf(item["base_attr"]);
  // Has to happen before the power is worked out, or a companion without attributes from the
  // server would be rated on an empty set.
  if (companion->base_attr.empty()) companion->base_attr = attrsOf(row->base_attr);
  companion->power = calcFightPower(companion->base_attr);

  companion->pellet = pelletsOf(item["inner_pellet"]);
  companion->pellTotalScore = reCalcAttPellTotalScore(companion->pellet);
  companion->pellet_attr = parsePelletAttr(item["pellet_attr"]);

  companion->spirit = item["att_spirit"]["spirit"].toInt<int>();
  companion->spirit_last_recover = item["att_spirit"]["last_recover"].toReal();
  companion->soldier_num = item["soldier_num"].toInt();
  companion->max_soldier_num = calcSoldierMax(tid, companion->level, companion->breach);
  return companion;
}

AttendantPtr getAttendantInitDataByTid(int tid, int level, int star, int breach) {
  Value item = Value::record({{"tid", tid}, {"level", level}, {"breach", breach}});
  // A star of 0 is left out of the item, so that the parser takes the star of the companion's row
  // instead of 0.
  if (star > 0) item.set("star", star);
  return parseAttendantData(item);
}

// --- parts of a record that change by themselves ---

std::int64_t getCurExp(int level, std::int64_t total) {
  // The row of the level below holds the total at which this level began. If that row says 300, a
  // total of 500 at level 3 leaves 200. A missing row takes nothing off, and a total below the
  // threshold gives 0, not a negative number.
  if (level <= 1) return total;
  const auto* row = ExpAttendantConfig.find(level - 1);
  return std::max<std::int64_t>(total - (row ? row->exp : 0), 0);
}

Pellet parsePellet(int hole, const Value& entry) {
  return {hole, entry["qlv"].toInt<int>(), std::clamp(entry["percent"].toInt<int>(), 0, 100)};
}

// Adds up the marks of the pellets' qualities; a quality without a row adds nothing, and no
// pellets give 0.
int reCalcAttPellTotalScore(const std::map<int, Pellet>& pellets) {
  std::int64_t score = 0;
  for (const auto& [hole, pellet] : pellets) {
    if (const auto* row = AttInnerPelletQualityConfig.find(pellet.quality)) score += row->mark;
  }
  return static_cast<int>(score);
}

FightAttrs parsePelletAttr(const Value& entries) {
  if (entries.size() > 0) return attrsOf(entries);
  // The four kinds are there with 0 so that code walking through the map still meets them; an
  // empty map would give it nothing to show.
  return {{E_FIGHT_ATTR::HP, 0}, {E_FIGHT_ATTR::ATK, 0}, {E_FIGHT_ATTR::DEF, 0}, {E_FIGHT_ATTR::MDF, 0}};
}
