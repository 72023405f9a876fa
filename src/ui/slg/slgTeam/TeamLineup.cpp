/*
 * Draws a team's lineup, one companion or talisman to a cell. showTeamPosition and showTeamSlot
 * read the deploy list of the team and choose between a lock, an empty place and a card. The
 * functions that fill the card take no team, so other places can use them too.
 */
#include "ui/slg/slgTeam/TeamLineup.h"

#include <cstddef>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "rules/CompanionGrowth.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/deploy/DeployDB.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanDB.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

// Places count from 1 and the lists from 0, so place 1 reads entry 0. A place of 0 would turn into
// a huge index, so callers must pass at least 1.
template <class Places>
auto at(const Places& places, int place) {
  return places[static_cast<std::size_t>(place - 1)];
}

}  // namespace

AttendantPtr getTeamCompanion(int team, int position) {
  // A tid of 0 marks an empty position.
  const int tid = at(Game->deployDB->getDeploySLGList(team).pos, position);
  return tid == 0 ? nullptr : Game->attendantDB->getAttendantDataByTid(tid);
}

void showTeamPosition(Widget& cell, int team, int position, bool needsStamina) {
  // A locked position counts as empty, even if the list names somebody there.
  const bool isOpen = Game->deployDB->checkThisPosOpen(position);
  const AttendantPtr companion = isOpen ? getTeamCompanion(team, position) : nullptr;
  get<Widget>(cell, "panLock").setVisible(!isOpen);
  write(cell, {{"panLock/labLock", DeployDB::getSlgPosOpenCondStr(position)}});
  get<Widget>(cell, "panCard").setVisible(companion != nullptr);
  // The hidden card keeps its old content, and nothing below can do without a companion.
  if (!companion) return;
  showTeamCompanion(cell, *companion);
  showStamina(cell, *companion, needsStamina);
}

void showTeamCompanion(Widget& cell, const AttendantData& companion) {
  auto& card = get<Widget>(cell, "panCard");
  showCompanionCard(card, companion, {.isMarked = false});
  write(card, {{"panShow/labPower", common_util::unitConvert(DeployDB::getAttendBaseDeloyPower(companion))}});
}

void showStamina(Widget& cell, const AttendantData& companion, bool needsStamina) {
  constexpr engine::Color kInk{0x2B, 0x23, 0x20};
  constexpr engine::Color kRed{0xD0, 0x34, 0x1F};
  // The points are worked out for this moment, so the label stands still until it is drawn again.
  const int points = spiritOf(companion, TimeUtil->getCurTimeStamp()).points;
  // With 0 points the label is a red "0" and the icon grey, but only where stamina counts;
  // elsewhere it is "∞" in the usual ink. Both looks are set on every draw, so a refilled cell
  // keeps nothing of the one before.
  const bool isTired = needsStamina && points <= 0;
  auto& count = get<Text>(cell, "panCard/labSpirit");
  count.setString(needsStamina ? std::to_string(points) : "∞");
  count.changeLabel([&](engine::Label& letters) { letters.setTextColor(isTired ? kRed : kInk); });
  get<Widget>(cell, "panCard/imgSpirit").setGray(isTired);
}

void showTeamSlot(Widget& cell, int team, int slot) {
  const bool isOpen = Game->deployDB->checkThisTalismanPosOpen(slot);
  const std::int64_t talisman = at(Game->deployDB->getDeploySLGList(team).talisman_list, slot);
  // An id of 0 is an empty slot, and a locked slot hides what the list holds.
  const bool isShown = isOpen && talisman != 0;
  get<Widget>(cell, "panLock").setVisible(!isOpen);
  write(cell, {{"panLock/labLock", Game->deployDB->getTalismanConditionStr(slot)}});
  get<Widget>(cell, "panCard").setVisible(isShown);
  if (isShown) showTeamTalisman(cell, talisman);
}

void showTeamTalisman(Widget& cell, std::int64_t id) {
  // An id that the player doesn't own is taken as a tid, and the card is made from that. The owned
  // ones have to be tried first.
  const TalismanData* owned = Game->talismanDB->getTailsmanDataById(id);
  showTalisman(get<Widget>(cell, "panCard"),
               owned ? *owned : TalismanDB::parseMaxTalismanDataByTid(static_cast<int>(id)));
}
