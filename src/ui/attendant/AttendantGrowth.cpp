/*
 * Tells what a companion costs and gains at its next level or breakthrough, by joining config rows
 * with the player's live state in `Game`. Level questions compare the experience table with the
 * cap from a building. Breakthrough questions look up a `BreachConfig` row by tid and breach, and
 * a missing row counts as no costs, rank 0 or no change of skill. Nothing is cached here, so an
 * answer holds for the moment of the call.
 */
#include "ui/attendant/AttendantGrowth.h"

#include "GameClass.h"
#include "config/BreachConfig.h"
#include "config/ExpAttendantConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"

namespace {

/// Talents with this attribute are told in words of their own.
constexpr int kSpecialTalent = 999;

/// The skill that the talents of a breakthrough bring, else the one before.
int skillAfter(const BreachConfigRow* row, int before) {
  // A missing row passes `before` through, so a caller can walk over gaps in the table.
  if (!row) return before;
  for (const Triple& talent : row->ex_value) {
    // For this attribute the amount is a skill id, not a quantity. With several such talents in a
    // row the last one wins.
    if (talent.id == E_BASE_ATTR::SKILL_ID) before = static_cast<int>(talent.amount);
  }
  return before;
}

}  // namespace

// --- levels ---

int getAttendantMaxLevel() { return static_cast<int>(ExpAttendantConfig.getRows().size()); }

/// The table counts from the first level on.
std::int64_t getAttendantLevelExp(int level) {
  // The table's `exp` is a running total, so a level costs the difference to the row before. With
  // 100 at level 1 and 250 at level 2, level 2 costs 150; level 1, with no row before it, costs
  // its full 100.
  const auto* row = ExpAttendantConfig.find(level);
  const auto* before = ExpAttendantConfig.find(level - 1);
  return row ? row->exp - (before ? before->exp : 0) : 0;
}

LevelCap getCurMaxLevelLimit() {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const int building = city.getBuildingLv(city.getFirstBuildingId(E_BUILDING_TYPE::JULINGTAI));
  // The cap comes first and the building's level second. Both are ints, so the compiler wouldn't
  // notice a swap.
  return {getCompanionLimit(building), building};
}

// Reaching the cap already counts: with a cap of 40, level 39 may go on and level 40 may not.
bool isLevelLimit(int level) { return getCurMaxLevelLimit().level <= level; }

bool isCanUpgrade(const AttendantData& companion) {
  if (isLevelLimit(companion.level)) return false;
  const std::int64_t essence = Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN);
  // Experience already gathered in this level lowers the price. If the level takes 150 and the
  // companion has 60, then 90 essence is just enough.
  return getAttendantLevelExp(companion.level) - companion.exp <= essence;
}

// --- breakthroughs ---

bool isNeedToBreach(const AttendantData& companion) {
  // A limit of 0 asks for no breakthrough, and neither does one at the table's top level, as no
  // level follows it. With a top of 200 and a limit of 50, level 50 is due and level 49 isn't.
  const int limit = getLevelLimit(companion.tid, companion.breach);
  return limit > 0 && limit <= companion.level && limit < getAttendantMaxLevel();
}

bool isCanBreach(const AttendantData& companion) {
  return isNeedToBreach(companion) &&
         getBreachDHLImit(companion.tid, companion.breach) <= Game->playerDB->getCurDHId() &&
         Game->checkConditionList(getBreachComsume(companion.tid, companion.breach));
}

std::vector<Triple> getBreachComsume(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  return row ? row->consume : std::vector<Triple>();
}

std::vector<Triple> getBreachMaterial(int tid, int breach) {
  std::vector<Triple> items = getBreachComsume(tid, breach);
  // The list is this function's own copy, so erasing from it leaves the config row whole.
  std::erase_if(items, [](const Triple& cost) { return cost.type != E_ROLE_ATTR_TYPE::TOOL; });
  return items;
}

std::optional<Triple> getBreachAssets(int tid, int breach) {
  std::optional<Triple> last;
  for (const Triple& cost : getBreachComsume(tid, breach)) {
    // If a step lists several currencies, the last one is returned.
    if (cost.type == E_ROLE_ATTR_TYPE::ASSETS) last = cost;
  }
  return last;
}

int getBreachDHLImit(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  // Without a row the rank is 0, so a rank of 0 or more meets it in `isCanBreach`.
  return row ? static_cast<int>(row->dh_limit) : 0;
}

std::string getBreachDHDesc(int tid, int breach) {
  return engine::formatText("%s可突破", Game->playerDB->getDHName(getBreachDHLImit(tid, breach)));
}

// --- talents ---

std::vector<Talent> getTalenList(const AttendantData& companion) {
  constexpr int kLastBreach = 17;
  std::vector<Talent> talents;
  for (int breach = 0; breach <= kLastBreach; ++breach) {
    const auto* row = BreachConfig.findStep(companion.tid, breach);
    // Gaps and steps that bring nothing are skipped rather than ending the loop, so later talents
    // still get listed.
    if (!row || (row->ex_value.empty() && row->soldier_add <= 0)) continue;
    talents.push_back({.breach = breach,
                       .isHave = breach <= companion.breach,
                       .name_color = getAttendantNameColor(getAttendantQuality(companion.tid, breach)),
                       .params = row->ex_value,
                       .soldier_add = static_cast<int>(row->soldier_add)});
  }
  return talents;
}

std::string getTalentStr(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  if (!row) return {};
  // Extra soldiers take precedence: when a step has them, its `ex_value` isn't told.
  if (row->soldier_add > 0) return stringCfgCom.contentfmt("attendant_tips_15", row->soldier_add);
  return getTalentStrByList(row->ex_value);
}

std::string getTalentStrByList(const std::vector<Triple>& talents) {
  std::string text;
  for (const Triple& talent : talents) {
    if (talent.id == E_BASE_ATTR::SKILL_ID) {
      text += stringCfgCom.content("attendant_tips_1");
      continue;
    }
    // The separator goes before an entry and only if there is text already, so two attributes read
    // "a+10、b+5" with none at either end. The skill phrase above is added without one.
    if (!text.empty()) text += "、";
    const engine::Value amount(talent.amount);
    text += talent.id == kSpecialTalent ? stringCfgCom.contentfmt("attendant_tips_2", amount)
                                        : engine::formatText("%s+%s", Game->attrCom->getName(talent), amount);
  }
  return text;
}

int getFinalSkillId(int tid, int breach) {
  // The companion's data is read without a null check, so the tid must be one that `attendantDB`
  // can answer.
  int skill = Game->attendantDB->getAttendantDataByTid(tid)->skill;
  // Later steps override earlier ones. With skill 7 to start from and steps 1 and 3 bringing 8 and
  // 9, breach 2 gives 8 and breach 3 gives 9. Step 0 isn't read.
  for (int step = 1; step <= breach; ++step) skill = skillAfter(BreachConfig.findStep(tid, step), skill);
  return skill;
}

int getBreachSkillId(int tid, int breach) {
  return skillAfter(BreachConfig.findStep(tid, breach), Game->attendantDB->getAttendantDataByTid(tid)->skill);
}
