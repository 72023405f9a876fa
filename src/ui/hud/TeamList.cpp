/*
 * Draws one row for each team widget in the panel; the row at place n stands for team n, counted
 * from 1. `updateTeamInfo` decides which rows show, sets their locks, marks and leaders, piles
 * them up and ends with `updateTeamTime`, which renews only the state icon and the words in the
 * bubble. No team data is kept here: both read it from `Game->slgCom` at each call, and the
 * leaders come from `Game->deployDB`.
 */
#include "ui/hud/TeamList.h"

#include <algorithm>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/TimeEx.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/DeployDB.h"
#include "ui/slg/SlgBaseCom.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

/// The bubble beside the leader is as wide as it must be.
void say(Widget& row, const std::string& words, bool isGood) {
  constexpr float kMargin = 12;
  Text& text = get<Text>(row, "imgbg2/txtTime");
  text.setString(words);
  setTextColor(text, isGood ? engine::Color(0x9e, 0xff, 0x61) : engine::Color(0xf3, 0xe7, 0xcf));
  Widget& bubble = get<Widget>(row, "imgbg2");
  // Measured only after the new words are set, as the text's width follows from them: a text at x
  // 30 that is 80 wide gives a bubble of 30 + 80 + 12 = 122.
  bubble.setContentWidth(text.getPositionX() + text.getContentWidth() + kMargin);
}

std::string describeState(const SlgTeam& team) {
  using namespace SLG_TEAM_STATE;
  switch (team.state) {
    case Gatter:
      return engine::formatText("%0.2f%%", team.progress.fPassPerCent);
    case FLDef:
      return stringCfgCom.content("slg_team_state_tips1");
    case Atk:
    case Back:
    case BackHome:
      return TimeEx::getChTime(team.progress.nTime);
    default:
      return stringCfgCom.content(team.state == Def ? "slg_team_desc_1" : "slg_team_desc_0");
  }
}

}  // namespace

TeamList::TeamList(Widget& panel) : rows_(engine::family<Widget>(panel, "team")) {
  for (int team = 1; team <= std::ssize(rows_); ++team) {
    // Takes the number by value, since the click comes long after the loop has ended.
    const auto open = [team] {
      const SlgBaseCom& world = *Game->slgCom;
      const bool isIdle = world.getTeamInfo(team).state == SLG_TEAM_STATE::Idle;
      const bool isEdited = isIdle || world.isTeamDeployRed(team);
      Game->slgCom->openSlgTeamMainView(isEdited ? SlgBaseCom::EDIT : SlgBaseCom::STATUS);
    };
    bindClickFunc(rowOf(team), {this, open});
  }
}

void TeamList::updateTeamInfo(bool isAtHome) {
  const SlgBaseCom& world = *Game->slgCom;
  std::vector<Widget*> shown;
  for (int team = 1; team <= std::ssize(rows_); ++team) {
    Widget& row = rowOf(team);
    const bool isOpen = world.checkTeamOpen(team);
    const bool isLocked = !isOpen && team == world.getDefTeamId();
    // Compares by the order of the enum: a state numbered above `Def` counts as out, so a new
    // state's place there matters.
    const bool isBusy = world.getTeamInfo(team).state > SLG_TEAM_STATE::Def || world.checkTeamBeAck(team);
    row.setVisible(isAtHome ? isOpen && isBusy : isOpen || isLocked);
    if (row.isVisible()) shown.push_back(&row);
    get<Widget>(row, "imgLock").setVisible(isLocked);
    get<Widget>(row, "imgbg2/imgStatus").setVisible(isOpen);
    get<Widget>(row, "imgRed").setVisible(isOpen && world.isTeamDeployRed(team));
    showEffect(get<Widget>(row, "panSpine"), "suffer_ack_head", isOpen && world.checkTeamBeAck(team));
    showLeader(row, isOpen ? team : 0);
    // Said here because `updateTeamTime` passes over teams that aren't open.
    if (isLocked) say(row, stringCfgCom.content("slg_team_locked"), false);
  }
  // From the last shown row to the first, so that hidden ones leave no gap: three rows of height
  // 60 get y 120, 60 and 0.
  float y = 0;
  for (auto row = shown.rbegin(); row != shown.rend(); ++row) {
    (*row)->setPositionY(y);
    y += (*row)->getContentHeight();
  }
  updateTeamTime();
}

/// Nobody for 0.
void TeamList::showLeader(Widget& row, int team) {
  const int leader = team == 0 ? 0 : Game->deployDB->getDeploySLGList(team).pos.front();
  const AttendantPtr companion = leader == 0 ? nullptr : Game->attendantDB->getAttendantDataByTid(leader);
  ImageView& face = get<ImageView>(row, "imgIcon");
  face.setVisible(companion != nullptr);
  if (companion) face.loadTexture(companion->icon);
  get<Widget>(row, "imgDeploy").setVisible(team != 0 && !Game->slgCom->checkTeamIsDeployed(team));
}

void TeamList::updateTeamTime() {
  for (int team = 1; team <= std::ssize(rows_); ++team) {
    if (Game->slgCom->checkTeamOpen(team)) showState(rowOf(team), Game->slgCom->getTeamInfo(team));
  }
}

void TeamList::showState(Widget& row, const SlgTeam& team) {
  // A state below `Idle` is drawn as `Idle`. The plus makes the enumerator an int, as `std::max`
  // wants two values of one type.
  const int state = std::max(team.state, +SLG_TEAM_STATE::Idle);
  get<ImageView>(row, "imgbg2/imgStatus")
      .loadTexture(engine::formatText("gameres/slg/icon_teamst_%d.png", state));
  say(row, describeState(team), state == SLG_TEAM_STATE::Idle);
}
