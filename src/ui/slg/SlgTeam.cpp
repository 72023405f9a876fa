/*
 * Builds a team from the server's record and works out what changes with time. `readSlgTeam`
 * copies the plain fields, reads march and stay as optionals, picks a name and then computes
 * progress and gathered amount once, so a new team is current at once. Later calls of `calcurTime`
 * and `calCurCollectRes` renew only those derived values. The tile getters choose between march
 * and stay by the state.
 */
#include "ui/slg/SlgTeam.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "ui/deploy/DeployDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

namespace {

std::string nameOf(const SlgTeam& team) {
  // The defending team's fixed name wins even over one from the server. Next comes the server's
  // name, then the leader's, and with an empty first position the team's number.
  if (team.id == Game->slgCom->getDefTeamId()) return stringCfgCom.content("slg_team_def_name");
  if (!team.name.empty()) return team.name;
  const int leader = Game->deployDB->getDeploySLGList(team.id).pos.front();
  return leader == 0 ? stringCfgCom.contentfmt("slg_team_default_name", team.id)
                     : stringCfgCom.contentfmt("slg_team_att_name", BaseAttendantConfig.name(leader));
}

std::optional<TeamMarch> readMarch(const Value& record) {
  if (!record.isRecord()) return {};
  return TeamMarch{.start_time = record["start_time"].toReal(),
                   .end_time = record["end_time"].toReal(),
                   .opp_info = readWorldUnit(record["opp_info"])};
}

std::optional<TeamStay> readStay(const Value& record) {
  if (!record.isRecord()) return {};
  TeamStay stay;
  stay.start_time = record["start_time"].toReal();
  stay.end_time = record["end_time"].toReal();
  stay.speed = record["speed"].toReal();
  stay.owns = record["owns"].toInt();
  stay.pos = record["pos"].toInt<int>();
  stay.opp_info = readWorldUnit(record["opp_info"]);
  // The id comes from the unit, so `opp_info` has to be read before.
  stay.mine = stay.opp_info.id;
  return stay;
}

}  // namespace

SlgTeam readSlgTeam(const Value& record) {
  SlgTeam team{.id = record["id"].toInt<int>(),
               .state = record["state"].toInt<int>(),
               .name = record["name"].toText(),
               .power = record["power"].toInt(),
               .soldier_num = record["soldier_num"].toInt(),
               .max_soldier = record["max_soldier"].toInt(),
               .line_state = readMarch(record["line_state"][0]),
               .collect_state = readStay(record["collect_state"][0])};
  for (const Value& member : record["att_queue"].items()) {
    team.att_queue.push_back(member["att_id"].toInt<int>());
  }
  // This needs `id` and the server's name in place, and it looks into the stored lineup, which
  // must be up to date by then.
  team.name = nameOf(team);
  team.calcurTime(TimeUtil->getCurTimeStamp());
  team.calCurCollectRes(TimeUtil->getCurTimeStamp());
  return team;
}

void SlgTeam::calcurTime(double now) {
  using namespace SLG_TEAM_STATE;
  // An editable team keeps the progress it has.
  if (isEditable()) return;
  if (state == Atk || state == Back) {
    if (line_state) progress = calcMarchProgress(line_state->start_time, line_state->end_time, now);
  } else if (state == Gatter) {
    if (!collect_state) return;
    const double end = collect_state->end_time;
    // The arguments are the whole time and what is left: a stay from 100 to 400 gives 300 and 250
    // at 150.
    progress = calcTimeProgress(end - collect_state->start_time, end - now);
  } else {
    progress = calcTimeProgress(0, 0);
  }
}

void SlgTeam::calCurCollectRes(double now) {
  if (!collect_state) return;
  nTotalCollectRes = collect_state->getTotal();
  nCurCollectRes = collect_state->getAmount(now);
}

bool SlgTeam::isEditable() const { return std::ranges::count(SLG_TEAM_MODIFY_ST, state) > 0; }

bool SlgTeam::checkAttendentInTeam(int companion) const {
  return std::ranges::count(att_queue, companion) > 0;
}

int SlgTeam::getTeamAckPos() const {
  // A team on its way back still has a march, but counts as attacking no tile.
  return state == SLG_TEAM_STATE::Atk && line_state ? line_state->opp_info.pos : 0;
}

int SlgTeam::getTeamCollectPos() const {
  return state == SLG_TEAM_STATE::Gatter && collect_state ? collect_state->pos : 0;
}

int SlgTeam::getTeamLocationPos() const {
  if (state == SLG_TEAM_STATE::Gatter) return getTeamCollectPos();
  // For a team that isn't gathering this is the march's other end, also on the way back, where
  // `getTeamAckPos` gives 0.
  return line_state ? line_state->opp_info.pos : 0;
}
