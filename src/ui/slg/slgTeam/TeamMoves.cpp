/*
 * Turns the move of a companion or talisman between places into a request to DeployCom. Both moves
 * first ask whether the teams can be edited, which tells the player if not; other moves that can't
 * be made end silently. The deploy lists are only read here.
 */
#include "ui/slg/slgTeam/TeamMoves.h"

#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

// Gives 0 for an empty position; positions count from 1.
int companionAt(const TeamPlace& place) {
  return Game->deployDB->getDeploySLGList(place.team).pos[static_cast<std::size_t>(place.position - 1)];
}

bool areEditable(int from, int to) {
  const bool can = Game->slgCom->getTeamInfo(from).isEditable() && Game->slgCom->getTeamInfo(to).isEditable();
  if (!can) Game->tipMsg(stringCfgCom.content("slg_team_tips_4"));
  return can;
}

}  // namespace

void moveCompanion(int companion, const TeamPlace& from, const TeamPlace& to) {
  if (!areEditable(from.team, to.team)) return;
  if (companionAt(from) != companion) return;  // he has left since he was lifted
  TeamPlace target = to;
  if (from.team == to.team) {
    // Within a team only two filled positions can change places.
    if (from.position == to.position || companionAt(to) == 0) return;
  } else {
    if (from.position == to.position && !Game->deployDB->checkThisPosOpen(to.position)) return;
    // Moves the target up past empty positions: dropped on 4 with 2 and 3 empty and 1 filled, he
    // lands on 2. The loop tests for position 1 first, so position 0 is never read.
    const auto isFreeBefore = [&] { return companionAt({target.team, target.position - 1}) == 0; };
    while (target.position > 1 && isFreeBefore()) --target.position;
  }
  Game->deployCom->reqSlgChangeAttendantPos(from.team, target.team, from.position, target.position);
}

void moveTalisman(std::int64_t talisman, int from, int to) {
  if (!areEditable(from, to) || from == to) return;
  const auto& slots = Game->deployDB->getDeploySLGList(from).talisman_list;
  // The slot is found by the talisman's id, and one that has left the team sends nothing. Slots
  // are sent counting from 1, so index 2 goes out as 3.
  const auto slot = std::ranges::find(slots, talisman);
  if (slot == slots.end()) return;
  Game->deployCom->reqSlgChangeTalismanPos(from, to, static_cast<int>(slot - slots.begin()) + 1);
}
