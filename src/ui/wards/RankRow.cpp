/*
 * Builds and fills the list of companions who can be recruited by rank. listRankRows flattens
 * gradations, ranks and companions into rows of one type, and showRankRow tells the three kinds
 * apart by which fields are set. What a rank or companion looks like depends on the player's
 * present rank through isReached, read when a cell is filled and not stored in the row.
 */
#include "ui/wards/RankRow.h"

#include <algorithm>
#include <array>

#include "GameClass.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetEffects.h"
#include "ui/role/PlayerDB.h"
#include "ui/wards/CardRows.h"
#include "ui/wards/TavernDB.h"

using engine::Color;
using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// How ranks of a quality show, from 1 on.
struct RankLook {
  const char* board;
  Color name;
};
constexpr std::array<RankLook, 6> kLooks{{
    {"gameres/common/board_dk140.png", {0xe5, 0xff, 0xd5}},
    {"gameres/common/board_dk140.png", {0xe5, 0xff, 0xd5}},
    {"gameres/common/board_dk139.png", {0xd6, 0xf9, 0xfd}},
    {"gameres/common/board_dk138.png", {0xff, 0xe4, 0xfc}},
    {"gameres/common/board_dk105.png", {0xff, 0xf2, 0xb8}},
    {"gameres/common/board_dk130.png", {0xff, 0xf2, 0xb8}},
}};

// Ranks are compared by id, so this relies on higher ranks having higher ids; the player's own
// rank counts as reached.
bool isReached(int dh) { return dh <= Game->playerDB->getCurDHId(); }

void showRank(Widget& cell, int dh) {
  // Keeps the index within the table: a quality of 0 looks like 1, and one of 9 like 6, which is
  // index 5.
  const int quality = std::clamp(PlayerDB::getDHQuality(dh), 1, static_cast<int>(kLooks.size()));
  const RankLook& look = kLooks[static_cast<std::size_t>(quality) - 1];
  get<engine::ImageView>(cell, "imgBoard").loadTexture(look.board);
  auto& name = get<Text>(cell, "labName");
  name.setString(Game->playerDB->getDHName(dh));
  setTextColor(name, look.name);
  get<Widget>(cell, "imgLock").setVisible(!isReached(dh));
}

/// Those who are rare and can be recruited now stand in a light.
void showRecruit(Widget& cell, int tid, int dh) {
  // Works for companions the player doesn't own as well, so the card can be shown either way.
  const AttendantPtr companion = Game->attendantDB->getAttendantWithBaseInfoIfNotGot(tid);
  const auto open = [companion, dh] { openOrObtain(*companion, {.needDh = dh}); };
  // The card is darkened by rank alone, so an owned companion of a rank not yet reached is dark
  // too.
  showCompanionCard(get<Widget>(cell, "card"), *companion,
                    {.line = getLevelStr(*companion), .isDark = !isReached(dh), .tap = {&cell, open}});
  const bool isOwned = Game->attendantDB->isHaveAttendant(tid);
  // Owning a companion or lacking the rank each rule out the light.
  const bool isOffered = isReached(dh) && !isOwned;
  get<Widget>(cell, "imgOwned").setVisible(isOwned);
  constexpr float kScale = 1.45F;
  // Both effects are addressed for every companion, with the condition passed along, so a cell
  // filled anew also reports the light it should no longer have. At most one condition holds, as
  // the rarity is either 3 or 4.
  showEffect(get<Widget>(cell, "rare3"), "tavern_11", isOffered && companion->rarity == 3,
             {.ani = "kuang1", .scale = kScale});
  showEffect(get<Widget>(cell, "rare4"), "tavern_11", isOffered && companion->rarity == 4,
             {.ani = "kuang2", .scale = kScale});
}

}  // namespace

std::vector<RankRow> listRankRows() {
  std::vector<RankRow> rows;
  for (const DhRecruits& group : TavernDB::getAllDhAttList()) {
    // Leaves dh at 0, which marks the title; a rank with the id 0 would be taken for one.
    rows.push_back({.gradation = group.gradation});
    for (const DhRecruits::Rank& rank : group.ranks) {
      rows.push_back({.gradation = group.gradation, .dh = rank.dh});
      // A rank's companions follow its own row directly, cut to the width of the list. A gradation
      // with one rank whose companions fill two rows gives four rows: title, rank and two of
      // companions.
      for (const auto& companions : splitIntoRows(rank.companions)) {
        rows.push_back({.gradation = group.gradation, .dh = rank.dh, .companions = companions});
      }
    }
  }
  return rows;
}

void showRankRow(Widget& cell, const RankRow& row) {
  // The order matters: a title has no companions either, so it has to be ruled out before the
  // empty list can mean a rank.
  if (row.dh == 0) {
    get<Text>(cell, "labTitle").setString(getGradationStr(row.gradation));
  } else if (row.companions.empty()) {
    showRank(cell, row.dh);
  } else {
    fillPlaces(cell, "cell", row.companions, [&](Widget& card, int tid) { showRecruit(card, tid, row.dh); });
  }
}
