/*
 * Works out what a player's rank asks for, how far he has come and how a rank is shown. Nearly all
 * of it is read from the rows of `DhConfig`, which form a chain through `next_id`, where 0 ends
 * the chain. A row carries the conditions for reaching its own rank, so whatever concerns the next
 * rank steps along `next_id` first and reads that row. The amounts needed are then picked out of
 * the joined condition list by `playerAmount`. Nothing is stored here: the player's own rank and
 * experience are fetched from `playerDB` on every call.
 */
#include "ui/role/DhRank.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/DhConfig.h"
#include "config/DungeonConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"

namespace {

constexpr int kDaysOfYear = 360;

/// The last one counts.
std::int64_t playerAmount(const std::vector<Triple>& conditions, int subtype) {
  // The search runs from the back. As `getDHCondition` puts `ex_cdn` behind `up_cdn`, an amount in
  // `ex_cdn` wins over one for the same attribute in `up_cdn`. Without a match the answer is 0,
  // which callers read as "not asked for".
  const auto found = std::find_if(conditions.rbegin(), conditions.rend(), [&](const Triple& condition) {
    return condition.type == E_ROLE_ATTR_TYPE::PLAYER && condition.id == subtype;
  });
  return found == conditions.rend() ? 0 : static_cast<std::int64_t>(found->amount);
}

// Ids below the lowest rank, such as 0, get the row of 1100. An unknown higher id can still give
// null, so the result has to be checked.
const DhConfigRow* rowOrFirst(int id) { return DhConfig.find(std::max(id, InitDhId)); }

// The key puts the quality in the last digit: were `ROLE` 2, quality 4 would give 24. This holds
// only while qualities stay below 10.
int colorOf(int id) { return E_TYPE_FOR_COLOR::ROLE * 10 + DhRank::getDHQuality(id); }

}  // namespace

// A record without a rank yet, with 0 for instance, counts as 1100, so the methods below can look
// the id up as it is.
int DhRank::getCurDHId() const {
  return std::max(static_cast<int>(Game->playerDB->getRoleAttrByType(E_BASE_ATTR::DH_ID)), InitDhId);
}

std::int64_t DhRank::getDHExp() const { return Game->playerDB->getRoleAttrByType(E_BASE_ATTR::DH_EXP); }

// Both numbers are counted from the experience at which the present rank was reached. With that at
// 360, the next rank at 720 and 500 gained so far, `done` is 140 and `span` 360. The span means
// something only while a next rank asks for experience, since a missing limit counts as 0.
DhRank::Progress DhRank::getCurDhExpProgress() const {
  const std::int64_t from = getDHConditionExpLimit(getCurDHId());
  return {getDHExp() - from, getDHExpLimit(getCurDHId()) - from};
}

// The order matters: the conditions are looked at only once a next rank is known to exist and the
// system is open. At the top rank there is nothing to check them against.
bool DhRank::checkDHCanUpgrade() const {
  const auto* row = DhConfig.find(getCurDHId());
  return row && row->next_id != 0 && Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_ID::DH_RANK) &&
         Game->checkConditionList(getNextDhCondition(getCurDHId()));
}

std::int64_t DhRank::getDHUpgradeNeedRolePower() const {
  return playerAmount(getNextDhCondition(getCurDHId()), E_BASE_ATTR::POWER);
}

std::int64_t DhRank::getDHUpgradeNeedExp() const { return getDHExpLimit(getCurDHId()); }

std::int64_t DhRank::getDHUpgradeNeedDupLevel() const {
  return playerAmount(getNextDhCondition(getCurDHId()), E_ROLE_ATTR::DUP_PROCESS);
}

// --- ranks ---

int DhRank::getMaxDHId() {
  // Relies on the ids coming in ascending order, so that the last is the highest.
  return DhConfig.getIds().empty() ? InitDhId : static_cast<int>(DhConfig.getIds().back());
}

// An id without a row answers false, and isn't raised to the lowest rank first.
bool DhRank::isDHMax(int id) {
  const auto* row = DhConfig.find(id);
  return row && row->next_id == 0;
}

std::vector<Triple> DhRank::getDHCondition(int id) {
  const auto* row = DhConfig.find(id);
  if (!row) return {};
  // A copy, so that joining the two lists leaves the row of the table as it is. `playerAmount`
  // depends on `ex_cdn` coming second.
  std::vector<Triple> conditions = row->up_cdn;
  conditions.insert(conditions.end(), row->ex_cdn.begin(), row->ex_cdn.end());
  return conditions;
}

std::vector<Triple> DhRank::getNextDhCondition(int id) {
  const auto* row = DhConfig.find(id);
  return row ? getDHCondition(static_cast<int>(row->next_id)) : std::vector<Triple>();
}

std::int64_t DhRank::getDHConditionExpLimit(int id) {
  return playerAmount(getDHCondition(id), E_BASE_ATTR::DH_EXP);
}

std::int64_t DhRank::getDHExpLimit(int id) {
  return playerAmount(getNextDhCondition(id), E_BASE_ATTR::DH_EXP);
}

std::vector<DhRank::OpenSystem> DhRank::getDHOpenSystemList(int id) {
  std::vector<OpenSystem> systems;
  for (const engine::Value& entry : DhConfig.func_list(id).items()) {
    // Each entry is a pair: the system's id, then its text.
    systems.push_back({entry[0].toInt<int>(), entry[1].toText()});
  }
  return systems;
}

std::vector<AttrData> DhRank::getDHWorshipData(int id) {
  std::vector<AttrData> rewards;
  for (const Triple& reward : DhConfig.worship(id)) rewards.push_back(Game->attrCom->getAttrData(reward));
  return rewards;
}

// --- how ranks show ---

std::string DhRank::getDHName(int id) const { return DhConfig.name(std::max(id, InitDhId)); }

int DhRank::getDHQuality(int id) {
  const auto* row = rowOrFirst(id);
  return row ? static_cast<int>(row->quality) : E_COLOR_TYPE::WHITE;
}

engine::Color DhRank::getDHNameColor(int id, bool second) {
  const auto color = second ? ColorConfig.color2(colorOf(id)) : ColorConfig.color(colorOf(id));
  return color.value_or(WHITE);
}

std::optional<engine::Color> DhRank::getDHNameOutline(int id) { return ColorConfig.outline(colorOf(id)); }

std::string DhRank::getDHDay(std::int64_t days) {
  const std::int64_t years = days / kDaysOfYear;
  // Hundredths of a year, cut off and not rounded: 450 days leave 90, and 90 * 100 / 360 is 25, so
  // "1.25" is shown. 719 days give "1.99".
  const std::int64_t hundredths = days % kDaysOfYear * 100 / kDaysOfYear;
  if (years <= 0) return stringCfgCom.contentfmt("common_day", days);
  // The decimals go when they would be 00, as with 720 days or even 361, and from a hundred years
  // on.
  const bool isWhole = hundredths == 0 || years >= 100;
  return stringCfgCom.contentfmt("common_year", isWhole ? engine::formatText("%d", years)
                                                        : engine::formatText("%d.%02d", years, hundredths));
}

// 450 days become 1 year and 90 days. Full years keep their 0 days, and below 360 only days are
// named.
std::string DhRank::getDHYearAndDay(std::int64_t days) {
  const std::int64_t years = days / kDaysOfYear;
  return years > 0 ? stringCfgCom.contentfmt("common_day_and_year", years, days % kDaysOfYear)
                   : stringCfgCom.contentfmt("common_day", days);
}

// --- the conditions of ranks in words ---

std::vector<DhRank::ExtCondition> DhRank::getDHExtCondition(int rank) {
  std::vector<ExtCondition> conditions;
  const auto* row = DhConfig.find(rank);
  if (!row) return conditions;
  const AttendantDB& attendants = *Game->attendantDB;
  // Only the extra conditions are put into words, and of these only the four kinds on companions;
  // other kinds are passed over.
  for (const auto& [type, id, amount, level] : row->ex_cdn) {
    const int required = static_cast<int>(amount);
    const auto add = [&, required](std::string text, std::int64_t current) {
      conditions.push_back({std::move(text), current, required});
    };
    switch (type) {
      case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL:
        add(stringCfgCom.contentfmt("dh_condtion101", required), attendants.calAttTotalLevel());
        break;
      case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR:
        add(stringCfgCom.contentfmt("dh_condtion102", required), attendants.calAttTotalStar());
        break;
      // In this kind and the next, the id is part of what is asked: it goes into the text and into
      // the count, while the amount is the number that the count is held against.
      case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
        add(stringCfgCom.contentfmt("dh_condtion103", id, required), attendants.calAttBreakCount(id));
        break;
      case E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT:
        add(stringCfgCom.contentfmt("dh_condtion104", id, required), attendants.calAttLevelCount(id));
        break;
      default:
        break;
    }
  }
  return conditions;
}

std::vector<DhRank::Segment> DhRank::getDHConditionContent() const {
  constexpr engine::Color kMissed{255, 0, 0};
  std::vector<Segment> segments;
  const int passed = Game->dungeonCom->getMaxPassDupId();
  for (const Triple& condition : getNextDhCondition(getCurDHId())) {
    // Each condition on the stage adds three pieces of text in reading order, so that the middle
    // one can have a colour of its own.
    if (condition.type != E_ROLE_ATTR_TYPE::PLAYER || condition.id != E_ROLE_ATTR::DUP_PROCESS) continue;
    const int required = static_cast<int>(condition.amount);
    const std::string& name = DungeonConfig.name(required);
    segments.push_back({stringCfgCom.contentfmt("role_tips_4", name), WHITE});
    // 0 means that no stage has been passed, so no name is looked up for it. Red rests on stage
    // ids growing with progress: 9 passed of 12 required is red, 12 of 12 white.
    segments.push_back({passed == 0 ? "0" : DungeonConfig.name(passed), passed < required ? kMissed : WHITE});
    segments.push_back({engine::formatText("/%s)", name), WHITE});
  }
  return segments;
}
