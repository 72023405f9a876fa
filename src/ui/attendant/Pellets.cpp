/*
 * Holds the rules for pellet holes: which are open, which are filled, what they cost and give, and
 * how good a page is. Nothing is stored here; the answers come from the companion passed in, the
 * config tables and, for some, the player's stock. Most rules compare two numbers, the holes that
 * the level has opened and the pellets the companion has. As holes are filled in order, the number
 * of pellets is also the number of the last filled hole.
 */
#include "ui/attendant/Pellets.h"

#include <algorithm>

#include "GameClass.h"
#include "config/AttInnerPelletConfig.h"
#include "config/AttInnerPelletQualityConfig.h"
#include "config/ColorConfig.h"
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "types/CommType.h"
#include "types/RowKey.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantGrowth.h"

namespace {

constexpr int kLevelsPerHole = 2;

// Rounds down: level 7 opens 3 holes, and level 1 opens none.
int openHoles(const AttendantData& companion) { return companion.level / kLevelsPerHole; }
// Counts pellets in closed holes as well, so after a rebirth it can be greater than openHoles.
int filledHoles(const AttendantData& companion) { return static_cast<int>(companion.pellet.size()); }

}  // namespace

// --- holes and pages ---

int getPelletHoleId(int page, int index) { return (page - 1) * kPelletsPerPage + index; }

// The reverse of getPelletHoleId. Hole 5 is the fifth on page 1, and hole 6 is the first on page
// 2; taking 1 off before dividing keeps hole 5 on its page.
PelletPlace pelletIdToPageAndIdx(int hole) {
  return {(hole - 1) / kPelletsPerPage + 1, (hole - 1) % kPelletsPerPage + 1};
}

// Both divisions round down, so only pages whose five holes can all be opened count. A highest
// level of 58 would give 29 holes and 5 pages.
int getPelletMaxPage() { return getAttendantMaxLevel() / kLevelsPerHole / kPelletsPerPage; }

int getPelletLevel(int hole) { return hole * kLevelsPerHole; }

bool isThisPelletOpen(int level, int hole) { return getPelletLevel(hole) <= level; }

// --- what a hole holds ---

PelletHoleData getPelletHoleData(int type, int hole) {
  const auto* row = AttInnerPelletConfig.find(rowKey(type, 1000, hole));
  // Without a row the costs are empty lists, so callers must check them before they take the first
  // entry.
  if (!row) return {};
  return {.attr = row->attr.empty() ? Triple() : row->attr.front(),
          .cost = row->cost_pellet,
          .cost_gold = static_cast<int>(row->cost_gold),
          .cost_safe = row->cost_safe};
}

// The pointer leads into the companion's own map, so it must not outlive the companion or the
// entry.
const Pellet* findPellet(const AttendantData& companion, int hole) {
  const auto found = companion.pellet.find(hole);
  return found != companion.pellet.end() && isThisPelletOpen(companion.level, hole) ? &found->second
                                                                                    : nullptr;
}

int getPelletValue(const AttendantData& companion, int hole) {
  const Pellet* const pellet = findPellet(companion, hole);
  if (!pellet) return 0;
  const auto most = static_cast<int>(getPelletHoleData(companion.pellet_type, hole).attr.amount);
  // Multiplies before it divides, as percent / 100 in whole numbers would lose nearly everything.
  // At 45 percent of 250 this gives 112, with the fraction dropped.
  return most * pellet->percent / 100;
}

// --- what can be done next ---

bool checkThisPelletCanActivate(const AttendantData& companion, int hole) {
  // With 3 holes filled this holds for holes 1 to 4. It says nothing about the level;
  // isThisPelletOpen answers that.
  return hole - 1 <= filledHoles(companion);
}

int getNextSelectedPelletId(const AttendantData& companion) {
  // With 3 filled and 5 open this is hole 4; with 3 filled and 3 open it is hole 3. The lower
  // bound of 1 covers a companion whose level opens no hole yet.
  return std::max(std::min(filledHoles(companion) + 1, openHoles(companion)), 1);
}

int getActivateMaxPelletId(const AttendantData& companion) { return std::max(openHoles(companion), 1); }

PelletArrows checkThisPagePelletCanActivate(const AttendantData& companion, int page) {
  if (openHoles(companion) <= filledHoles(companion)) return {};
  // With 5 filled and 6 open the next hole is 6, on page 2: page 1 points to a later page, page 3
  // to an earlier one, and page 2 to neither.
  const int next = pelletIdToPageAndIdx(filledHoles(companion) + 1).page;
  return {.earlier = next<page, .later = next> page && page < getPelletMaxPage()};
}

int getPelletRedNum(const AttendantData& companion) {
  if (!Game->gameSystemCom->checkSystemOpenBySysId(E_SYSTEM_ID::ATTENDANT_PELLET)) return 0;
  return openHoles(companion) > filledHoles(companion) ? 1 : 0;
}

int checkAttActivePelletQualityWash(const AttendantData& companion, int highestQuality) {
  for (const auto& [hole, pellet] : companion.pellet) {
    // Closed holes are passed over, since findPellet gives null for them. The map is sorted by
    // hole, so the first match has the lowest number.
    if (pellet.quality > highestQuality || !findPellet(companion, hole)) continue;
    const std::vector<Triple> cost = getPelletHoleData(companion.pellet_type, hole).cost;
    if (!cost.empty() && Game->checkEnough(cost.front())) return hole;
  }
  return 0;
}

// --- the quality of a page ---

std::map<int, int> getThisPageQualityNumList(const AttendantData& companion, int page) {
  std::map<int, int> counts;
  // The map is sorted by hole, so the two bounds cut out just this page: for page 2, holes 6 to
  // 10.
  const auto first = companion.pellet.lower_bound(getPelletHoleId(page, 1));
  const auto end = companion.pellet.upper_bound(getPelletHoleId(page, kPelletsPerPage));
  for (int quality = E_COLOR_TYPE::WHITE; quality <= E_COLOR_TYPE::RED; ++quality) {
    counts[quality] = static_cast<int>(
        std::count_if(first, end, [quality](const auto& entry) { return entry.second.quality >= quality; }));
  }
  return counts;
}

// The counts can only fall as the quality rises, so the last quality that all five reach is that
// of the worst pellet. Four red pellets and a green one give 5 for white and green and 4 from blue
// on, hence green.
int getActivateQualityByPage(const AttendantData& companion, int page) {
  int best = 0;
  for (const auto& [quality, count] : getThisPageQualityNumList(companion, page)) {
    if (count >= kPelletsPerPage) best = quality;
  }
  return best;
}

// --- how pellets look ---

const std::string& getPelletQualityIcon(int quality) {
  static const IconTable icons({{E_COLOR_TYPE::WHITE, "gameres/attendant/board_sc26.png"},
                                {E_COLOR_TYPE::GREEN, "gameres/attendant/board_sc24.png"},
                                {E_COLOR_TYPE::BLUE, "gameres/attendant/board_sc25.png"},
                                {E_COLOR_TYPE::PURPLE, "gameres/attendant/board_sc22.png"},
                                {E_COLOR_TYPE::ORANGE, "gameres/attendant/board_sc23.png"},
                                {E_COLOR_TYPE::RED, "gameres/attendant/board_sc27.png"}});
  return icons[quality];
}

engine::Color getPelletQualityNameColor(int quality) {
  // The key joins the kind and the quality as tens and units; a quality without a colour of its
  // own falls back to white.
  return ColorConfig.color(E_TYPE_FOR_COLOR::PELLET * 10 + quality).value_or(WHITE);
}

std::string getPelletQualityName(int quality) {
  const auto* row = AttInnerPelletQualityConfig.find(quality);
  return row ? row->name : std::string();
}

/// The first colour is that of empty holes and of white pellets.
std::string getPelletAnimation(int quality) { return engine::formatText("0%d", std::max(quality - 1, 0)); }

std::string getPelletIconByRace(int race) {
  // The pictures are numbered on from 25, so race 1 has icon_sc26.png.
  return engine::formatText("gameres/attendant/icon_sc%d.png", 25 + race);
}

std::string getPelletTextIconByRace(int race) {
  return engine::formatText("gameres/fonts/word/font_sc%d.png", 25 + race);
}
