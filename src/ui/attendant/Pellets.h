#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/AttendantData.h"
#include "types/Triple.h"

// The holes for pellets. Every second level opens one, five make a page, and they are filled in their order.

// --- holes and pages, all counted from 1 ---
struct PelletPlace {
  int page = 1;
  int index = 1;  // on the page

  bool operator==(const PelletPlace&) const = default;
};
inline constexpr int kPelletsPerPage = 5;
int getPelletHoleId(int page, int index);
PelletPlace pelletIdToPageAndIdx(int hole);
int getPelletMaxPage();
/// The level that opens a hole.
int getPelletLevel(int hole);
bool isThisPelletOpen(int level, int hole);

// --- what a hole holds, by the companion's `pellet_type` ---
struct PelletHoleData {
  Triple attr;               // what it gives at the most
  std::vector<Triple> cost;  // of a wash
  int cost_gold = 0;         // of a high one, in gold or diamonds
  std::vector<Triple> cost_safe;
};
PelletHoleData getPelletHoleData(int type, int hole);
/// The companion's pellet in this hole. Null while it is empty, or closed again since a rebirth.
const Pellet* findPellet(const AttendantData& companion, int hole);
/// What it gives; 0 without one.
int getPelletValue(const AttendantData& companion, int hole);

// --- what can be done next ---
/// Whether all holes before it are filled.
bool checkThisPelletCanActivate(const AttendantData& companion, int hole);
/// The hole to show first: the next one to fill, or the last open one. Its page is
/// `pelletIdToPageAndIdx(hole).page`.
int getNextSelectedPelletId(const AttendantData& companion);
/// The last open hole; the first one while none is open.
int getActivateMaxPelletId(const AttendantData& companion);
/// Whether the next hole to fill lies on an earlier or a later page.
struct PelletArrows {
  bool earlier = false;
  bool later = false;

  bool operator==(const PelletArrows&) const = default;
};
PelletArrows checkThisPagePelletCanActivate(const AttendantData& companion, int page);
/// 1 when an open hole waits, else 0.
int getPelletRedNum(const AttendantData& companion);
/// The first hole whose pellet is no better than this quality and can be washed; 0 for none.
int checkAttActivePelletQualityWash(const AttendantData& companion, int highestQuality);

// --- the quality of a page, that of its worst pellet ---
/// How many pellets of the page have each quality or a better one.
std::map<int, int> getThisPageQualityNumList(const AttendantData& companion, int page);
/// 0 while a hole is empty.
int getActivateQualityByPage(const AttendantData& companion, int page);

// --- how pellets look ---
const std::string& getPelletQualityIcon(int quality);
engine::Color getPelletQualityNameColor(int quality = 1);
std::string getPelletQualityName(int quality);
/// Of the effects around pellets, in the colour of the quality.
std::string getPelletAnimation(int quality);
std::string getPelletIconByRace(int race);
std::string getPelletTextIconByRace(int race);
