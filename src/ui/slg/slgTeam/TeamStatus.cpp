/*
 * Builds the list of what goes on around the player's teams and puts each entry into words.
 * `listTeamStatus` reads the world map's records and decides what is listed and in which order;
 * `describe` takes one entry and picks the helper for its kind. An entry holds only its kind, a
 * team number and copies of the attack or helper, so `describe` looks the team up again and tells
 * its state at that moment, not at the time of listing.
 */
#include "ui/slg/slgTeam/TeamStatus.h"

#include <algorithm>

#include "GameClass.h"
#include "config/WorldMineConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Numbers.h"

using common_util::unitConvert;

namespace {

using Line = StatusWords::Line;

std::string stateIcon(int state) { return engine::formatText("gameres/slg/icon_teamst_%d.png", state); }

Line nameOf(const SlgTeam& team, int state) { return {stateIcon(state), team.name}; }

Line powerOf(const SlgTeam& team) { return {"gameres/slg/icon_49.png", unitConvert(team.power)}; }

// The icon is picture 5 of the numbered series that the states use too.
Line soldiersOf(const SlgTeam& team) {
  constexpr int kSoldiers = 5;
  return {stateIcon(kSoldiers),
          stringCfgCom.contentfmt("slg_team_state_tips8", team.soldier_num, team.max_soldier)};
}

Line timeOf(const TimeProgress& progress) {
  return {"gameres/common/icon_60.png", TimeEx::getChTime(progress.nTime, true), progress.fPassPerCent};
}

/// Precious mines don't say how much there will be.
Line gatheredBy(const SlgTeam& team) {
  // Without a collect state, or with a mine that has no row, the line comes back empty but keeps
  // its place among the three.
  const auto* mine = team.collect_state ? WorldMineConfig.find(team.collect_state->mine) : nullptr;
  if (!mine) return {};
  const std::string now = unitConvert(team.nCurCollectRes);
  return {Game->attrCom->getIcon(tripleOf(mine->base_speed)),
          mine->mine_type == SLG_MINE_TYPE::Precious ? now : now + "/" + unitConvert(team.nTotalCollectRes)};
}

// Team states and fixed messages share this series of texts: `tellTeamState` passes the state
// itself, other callers pass 96 to 99. A new state with one of those numbers would be told in the
// words of such a message.
std::string title(int key) { return stringCfgCom.content(engine::formatText("slg_team_state_tips%d", key)); }

StatusWords describeAttack(const TeamStatus& status) {
  const SlgTeam& team = Game->slgCom->getTeamInfo(status.team);
  // The time is that of the enemy's march, worked out afresh from its start and the current time,
  // not the progress of the player's team.
  const Line time = timeOf(
      calcMarchProgress(status.enemy.ack_start_time, status.enemy.ack_time, TimeUtil->getCurTimeStamp()));
  // With no defender there is no team to name, so the first line stays blank and the second says
  // so in place of power or soldiers.
  if (status.isUnmet()) return {title(96), {Line(), {stateIcon(SLG_TEAM_STATE::Def), title(14)}, time}};
  return {title(96),
          {nameOf(team, SLG_TEAM_STATE::Def), status.isOnHelped() ? powerOf(team) : soldiersOf(team), time}};
}

StatusWords describeTeam(const SlgTeam& team) {
  // `FLDef` is told just like `Def`, so that its icon, its words and the choice of lines below
  // agree.
  const int state = team.state == SLG_TEAM_STATE::FLDef ? SLG_TEAM_STATE::Def : team.state;
  const std::string words = tellTeamState(state);
  const Line name = nameOf(team, state);
  // Who defends isn't on a march, so soldiers take the place of the time.
  if (state == SLG_TEAM_STATE::Def) return {words, {name, powerOf(team), soldiersOf(team)}};
  const bool gathers = state == SLG_TEAM_STATE::Gatter;
  return {words, {name, gathers ? gatheredBy(team) : powerOf(team), timeOf(team.progress)}};
}

StatusWords describeHelp(int key, const SlgTeam& team) {
  return {title(key) + growingDots(), {nameOf(team, SLG_TEAM_STATE::Def), powerOf(team), soldiersOf(team)}};
}

}  // namespace

bool TeamStatus::isUnmet() const {
  // Here `enemy.id` 0 stands for the player's own castle. The defence is asked for at each call,
  // so the answer can change while the entry is kept.
  return kind == attack && enemy.id == 0 && Game->slgCom->getMyDefTeamAttInfo() == 0;
}

std::vector<TeamStatus> listTeamStatus() {
  const SlgBaseCom& world = *Game->slgCom;
  std::vector<TeamStatus> list;
  for (const IncomingAttack& enemy : world.getBeAckInfo()) {
    // An id above 0 names the attacked team, except for `SlgHelpTeamId`. That one and 0 mean a
    // castle, and the entry then gets the number of the defence team.
    const bool isOnTeam = enemy.id > 0 && enemy.id != SlgHelpTeamId;
    if (isOnTeam && world.getTeamInfo(enemy.id).state == SLG_TEAM_STATE::Idle) continue;
    list.push_back({TeamStatus::attack, isOnTeam ? enemy.id : world.getDefTeamId(), enemy});
  }
  // Idle teams are collected apart, so that they end up behind everything else.
  std::vector<TeamStatus> idle;
  bool isDefended = false;
  for (int team = 1; team <= world.getMaxTeamNum(); ++team) {
    const SlgTeam& record = world.getTeamInfo(team);
    if (!world.checkTeamOpen(team) || record.state < 0 || record.state == SLG_TEAM_STATE::BackHome) continue;
    if (record.state == SLG_TEAM_STATE::Idle) {
      idle.push_back({TeamStatus::idle, team});
    } else if (record.state == SLG_TEAM_STATE::Def) {
      // Skipping the team here leaves `isDefended` false, so `noDefence` can be listed below in
      // its stead.
      if (world.getMyDefTeamAttInfo() == 0) continue;
      isDefended = true;
      list.push_back({TeamStatus::march, team});
    } else if (record.state != SLG_TEAM_STATE::Back || record.progress.nTime > 1) {
      // A team in state `Back` gets here only while `nTime` is above 1: with 2 it is listed, with
      // 1 it is in neither list.
      list.push_back({TeamStatus::march, team});
    }
  }
  const int defence = world.getDefTeamId();
  if (world.checkDefTeamOpen() && !isDefended) list.push_back({TeamStatus::noDefence, defence});
  if (world.getMyHelpInfo().pos > 0) list.push_back({TeamStatus::helpGiven, defence});
  for (const LeagueHelper& helper : world.getHelpMeInfos()) {
    // `team` stays 0, as the helper's own team in `helper.queue` is what `describe` shows.
    list.push_back({TeamStatus::helpReceived});
    list.back().helper = helper;
  }
  list.insert(list.end(), idle.begin(), idle.end());
  return list;
}

std::string tellTeamState(int state) { return title(state) + growingDots(); }

StatusWords describe(const TeamStatus& status) {
  const SlgTeam& team = Game->slgCom->getTeamInfo(status.team);
  switch (status.kind) {
    case TeamStatus::attack:
      return describeAttack(status);
    case TeamStatus::march:
      return describeTeam(team);
    case TeamStatus::helpGiven:
      return describeHelp(99, team);
    case TeamStatus::helpReceived:
      return describeHelp(98, status.helper.queue);
    case TeamStatus::noDefence:
      return {title(97), {}};
    case TeamStatus::idle:
      // Leaves the switch for the return below, whose title has no growing dots.
      break;
  }
  return {title(0), {nameOf(team, SLG_TEAM_STATE::Idle)}};
}
