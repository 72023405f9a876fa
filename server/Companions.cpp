/*
 * Keeps a player's companions: makes them, works out their values, raises their levels and
 * describes them to the client. Skill, base attributes and power are derived from the other fields
 * by `workOut`, so whoever changes a level or a breakthrough has to go through `updateCompanion`,
 * which also tells the client. Experience enters through `giveExperience`, which rises as many
 * levels as `findLevelObstacle` lets it. Pellet attributes are worked out apart from these, in
 * `putPellets`.
 */
#include "server/Companions.h"

#include <algorithm>
#include <cmath>

#include "config/AttInnerPelletConfig.h"
#include "config/AttInnerPelletPageConfig.h"
#include "config/AttendantSkinConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/ExpAttendantConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "rules/FightPower.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "server/Results.h"
#include "types/AttrType.h"
#include "types/CommType.h"

using engine::Value;

namespace server {
namespace {

// Holes are numbered from 1 and pages from 0: page 0 has the holes 1 to 5, page 1 those from 6 to
// 10.
constexpr int kHolesOfPage = 5;

Value describeAttrs(int tid, const FightAttrs& attributes) {
  Value::List list;
  for (const auto& [attribute, value] : attributes) {
    list.push_back(Value::record({{"id", tid},
                                  {"type", E_ROLE_ATTR_TYPE::FIGHT},
                                  {"subtype", attribute},
                                  {"value", static_cast<std::int64_t>(value)}}));
  }
  return list;
}

/// Breakthroughs give better forms of a companion's skill.
int skillOf(int tid, int breach) {
  // Starts with the skill from the base table, and each step that names another replaces it. With
  // skills in the steps 1 and 3, a breach of 2 gives the first and a breach of 3 the second.
  auto skill = static_cast<int>(BaseAttendantConfig.skill(tid));
  for (int step = 1; step <= breach; ++step) {
    const auto* row = BreachConfig.findStep(tid, step);
    if (!row) continue;
    for (const Triple& talent : row->ex_value) {
      if (talent.id == E_BASE_ATTR::SKILL_ID) skill = static_cast<int>(talent.amount);
    }
  }
  return skill;
}

/// The rank is that of its master.
void workOut(AttendantData& companion, std::int64_t rank) {
  // Overwrites the derived fields, so it can run any number of times. Power comes last because it
  // is calculated from the attributes stored just before; the pellets' attributes don't enter that
  // call.
  companion.skill = skillOf(companion.tid, companion.breach);
  FightAttrs attributes;
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF}) {
    attributes[attribute] = calcAttendantAttr(companion, attribute, rank);
  }
  companion.base_attr = std::move(attributes);
  companion.power = calcFightPower(companion.base_attr);
}

/// What the five holes of a page give together: more, once all hold good pellets.
double bonusOfPage(const AttendantData& companion, int page) {
  // Begins at red, so that the first pellet can only lower it or leave it. The worst of the five
  // decides.
  int worst = E_COLOR_TYPE::RED;
  for (int hole = page * kHolesOfPage + 1; hole <= (page + 1) * kHolesOfPage; ++hole) {
    const auto found = companion.pellet.find(hole);
    // A single empty hole costs the page its whole bonus.
    if (found == companion.pellet.end()) return 1;
    worst = std::min(worst, found->second.quality);
  }
  // A table value of 20 gives the factor 1.2.
  return 1 + static_cast<double>(AttInnerPelletPageConfig.percent_plus(worst)) / 100;
}

void tell(const Player& player, const AttendantData& companion) {
  if (!player.session) return;  // most of those who live here have no client
  player.push(Cmd::companion_list,
              Value::record({{"id", companion.id}, {"atts", Value::list({describe(companion)})}}));
}

}  // namespace

// Points into the player's own record, so changes made through it are kept. Null when he doesn't
// own the companion.
AttendantData* findCompanion(Player& player, int tid) {
  auto& owned = player.of<Companions>().owned;
  const auto found = owned.find(tid);
  return found == owned.end() ? nullptr : &found->second;
}

std::vector<const AttendantData*> strongestCompanions(Player& player, std::size_t count) {
  std::vector<const AttendantData*> companions;
  for (const auto& [tid, companion] : player.of<Companions>().owned) companions.push_back(&companion);
  // Stable, so companions of equal power keep the order in which they are owned.
  std::ranges::stable_sort(companions, std::greater(), &AttendantData::power);
  // Without the minimum, `resize` would fill up with null pointers: 3 companions and a count of 5
  // have to give 3.
  companions.resize(std::min(companions.size(), count));
  return companions;
}

// Belongs to nobody yet. `id` and `tid` are the same number, which lets `addCompanion` store by
// the one and `findCompanion` look up by the other.
AttendantData makeCompanion(int tid, int level, int breach, std::optional<int> star) {
  AttendantData companion{.id = tid, .tid = tid, .level = level, .breach = breach};
  companion.star = star.value_or(static_cast<int>(BaseAttendantConfig.star(tid)));
  companion.pellet_type = static_cast<int>(BaseAttendantConfig.inner_pellet_type(tid));
  // The table holds totals, and the row of a level says when it is left. So level 5 starts with
  // the total of row 4, and level 1 with nothing.
  companion.totalExp = level > 1 ? ExpAttendantConfig.exp(level - 1) : 0;
  // Without a master the rank is 0; `addCompanion` works the values out again with the player's.
  workOut(companion, 0);
  return companion;
}

// A pellet replaces the one in the same hole. Neither power nor the client is brought up to date
// here.
void putPellets(AttendantData& companion, const std::vector<Pellet>& pellets) {
  for (const Pellet& pellet : pellets) companion.pellet[pellet.id] = pellet;
  // Summed up afresh over all holes, since one new pellet can change the bonus of the other four
  // on its page.
  FightAttrs given;
  for (const auto& [hole, each] : companion.pellet) {
    // Type 2 and hole 7 lead to row 2007. Holes without a row or an attribute give nothing.
    const auto* row = AttInnerPelletConfig.find(companion.pellet_type * 1000 + hole);
    if (!row || row->attr.empty()) continue;
    const Triple& most = row->attr.front();
    // The row states the value at 100 percent. Rounded down twice: 250 at 33 percent gives 82, and
    // with a page factor of 1.2 that becomes 98.
    const double value = std::floor(most.amount * each.percent / 100);
    // Taking 1 off first keeps hole 5 on page 0, while hole 6 begins page 1.
    given[most.id] += std::floor(value * bonusOfPage(companion, (hole - 1) / kHolesOfPage));
  }
  companion.pellet_attr = std::move(given);
}

void addCompanion(Player& player, const AttendantData& companion) {
  // The assignment gives back the stored companion, so the update works on that one and not on the
  // argument. One with the same id is overwritten.
  updateCompanion(player, player.of<Companions>().owned[companion.id] = companion);
}

// To be called after a change to a companion: the derived values are worked out before the client
// is told.
void updateCompanion(Player& player, AttendantData& companion) {
  workOut(companion, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID));
  tell(player, companion);
}

// For changes that touch all of them, such as the master's rank, which enters their attributes.
// Sends one message instead of one for each companion.
void updateCompanions(Player& player) {
  Value::List all;
  for (auto& [tid, companion] : player.of<Companions>().owned) {
    workOut(companion, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID));
    all.push_back(describe(companion));
  }
  // The id 0 stands for the whole list, where `tell` names a single companion.
  player.push(Cmd::companion_list, Value::record({{"id", 0}, {"atts", all}}));
}

// Gives 0 when the companion may rise by one level, or the result code that says why not. The end
// of the experience table is checked first, as no breakthrough or building helps there.
int findLevelObstacle(Player& player, const AttendantData& companion) {
  constexpr int kBreachFirst = 18002001;
  constexpr int kTrainingGroundTooLow = 18002002;
  const int limit = companionLimitOf(player);
  if (!ExpAttendantConfig.find(companion.level + 1)) return kFailed;
  if (companion.level < getLevelCap(companion, limit)) return 0;
  // Stopped below the training ground's limit, it is the breakthrough that is lacking: at level 30
  // with a cap of 30 and a limit of 50. At level 50 the building itself is too low.
  return companion.level < limit ? kBreachFirst : kTrainingGroundTooLow;
}

// Tells whether the level changed, and leaves working out and telling to the caller.
bool riseByExperience(Player& player, AttendantData& companion) {
  const int before = companion.level;
  const std::int64_t total = companion.totalExp.value_or(0);
  // Experience isn't used up by rising. If levels 1 and 2 end at 100 and 300, a total of 350 leads
  // from 1 to 3 in one call. What an obstacle holds back stays in the total and counts at a later
  // call.
  while (total >= ExpAttendantConfig.exp(companion.level) && findLevelObstacle(player, companion) == 0) {
    ++companion.level;
  }
  return companion.level != before;
}

void giveExperience(Player& player, AttendantData& companion, std::int64_t amount) {
  const std::int64_t total = companion.totalExp.value_or(0) + amount;
  companion.totalExp = total;
  // A new level changes attributes and power, so the whole companion is sent. Otherwise the new
  // total is enough, which is the sum and not the amount added.
  if (riseByExperience(player, companion)) return updateCompanion(player, companion);
  const Value change = Value::record({{"id", companion.id}, {"exp", total}});
  player.push(Cmd::companion_exp, Value::record({{"changed_list", Value::list({change})}}));
}

int skinOf(int tool) {
  const auto& rows = AttendantSkinConfig.getRows();
  const auto row = std::ranges::find(rows, tool, &AttendantSkinConfigRow::tool_tid);
  // The test for 0 keeps "no tool" from matching a row whose `tool_tid` is 0.
  return tool == 0 || row == rows.end() ? 0 : static_cast<int>(row->id);
}

bool addSkin(Player& player, int skin) {
  // `insert` reports whether the skin is new; one he already has brings no message.
  if (!player.of<Companions>().skins.insert(skin).second) return false;
  player.push(Cmd::new_skins, Value::record({{"skin_list", Value::list({skin})}}));
  return true;
}

// The form in which the client gets a companion, both alone and in the full list. Missing
// experience is sent as 0.
Value describe(const AttendantData& companion) {
  Value::List pellets;
  for (const auto& [hole, pellet] : companion.pellet) {
    pellets.push_back(Value::record({{"id", hole}, {"qlv", pellet.quality}, {"percent", pellet.percent}}));
  }
  return Value::record({{"id", companion.id},
                        {"level", companion.level},
                        {"exp", companion.totalExp.value_or(0)},
                        {"breach", companion.breach},
                        {"skin_id", companion.skin_id},
                        {"star", companion.star},
                        {"sub_star", companion.sub_star},
                        {"skill", companion.skill},
                        {"base_attr", describeAttrs(companion.id, companion.base_attr)},
                        {"pellet_attr", describeAttrs(companion.id, companion.pellet_attr)},
                        {"inner_pellet", pellets},
                        {"att_spirit", Value::record({{"spirit", companion.spirit},
                                                      {"last_recover", companion.spirit_last_recover}})},
                        {"ex_apt", companion.ex_apti},
                        {"soldier_num", companion.soldier_num}});
}

// Keeps order and duplicates, so a companion gained twice is listed twice.
Value listGained(const std::vector<int>& tids) {
  Value::List list;
  for (const int tid : tids) list.push_back(Value::record({{"tid", tid}}));
  return list;
}

}  // namespace server
