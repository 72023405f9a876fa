/*
 * Shows the teams as a scrolling list, either for editing or as a picker that reports the chosen
 * team. Server answers redraw the whole list, while a tick each second refreshes only states and
 * stamina in the rows that `rows_` knows. Drags begin in a cell, and on release the place is
 * matched against those same rows to find the receiving team. A picked team is first checked for
 * tired companions, unless the target is a cave, and is then passed to `choice_.choose`.
 */
#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "GameClass.h"
#include "config/GameSystemConfig.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "types/AttendantType.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/Clicks.h"
#include "ui/common/DragLayer.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "ui/slg/slgTeam/TeamLineup.h"
#include "ui/slg/slgTeam/TeamMoves.h"
#include "ui/slg/slgTeam/TeamPages.h"
#include "ui/slg/slgTeam/TeamStatus.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

using engine::family;
using engine::get;
using engine::Text;
using engine::Vec2;
using engine::Widget;

namespace {

/// The system that unlocks a team.
int systemOf(int team) {
  // The table leads from system to team, so it is searched by value. A team that isn't in it gives
  // 0.
  const auto found =
      std::ranges::find(SYS_TO_TEAM_DEPLOY_CNT, team, [](const auto& entry) { return entry.second; });
  return found == SYS_TO_TEAM_DEPLOY_CNT.end() ? 0 : found->first;
}

/// The teams of the world map with their lineups. Companions and talismans go from one to another by a
/// finger. As the body of a picker it shows those that could set out, each with a button that chooses it.
class CCSlgTeamEditUI : public UIer {
 public:
  explicit CCSlgTeamEditUI(TeamChoice choice);

 private:
  void onSecondEvent() override;

  bool isPicker() const { return static_cast<bool>(choice_.choose); }
  // A picker leaves out teams whose state is beyond idle; the editor lists them all.
  bool isListed(int team) const;
  void showTeams();
  void showTeam(Widget& cell, int team);
  void showForce(Widget& row, const SlgTeam& team);
  void showButtons(Widget& row, const SlgTeam& team);
  void showState(Widget& row, const SlgTeam& team);
  void showLineup(Widget& row, int team);
  void showLocked(Widget& cell, int team);

  void openLineup(int team);
  void fill(int team);
  void choose(int team);
  void checkStamina(int team);

  std::shared_ptr<Widget> lift(const char* place) const;
  engine::Callback dragOf(Widget& cell, const TeamPlace& from);
  engine::Callback dragOf(Widget& cell, int team, int slot);
  void move(const std::function<void()>& send);
  TeamPlace findPosition(Vec2 place) const;
  int findTalismans(Vec2 place) const;

  const TeamChoice choice_;
  // Settled when the screen is made; each drawing only filters it by state.
  std::vector<int> teams_;
  // Written by `showTeam`, and read by the tick and by the search for where a drag ended. The
  // references are weak, so readers must skip rows that no longer exist.
  std::map<int, engine::Weak<Widget>> rows_;  // of the teams that show now
  // Teams count from 1, so 0 marks none as selected.
  int chosen_ = 0;
  std::shared_ptr<DragLayer> drag_ = std::make_shared<DragLayer>();
  std::shared_ptr<engine::ScrollView> scvTeams_;
  std::shared_ptr<Widget> panTeam_;
  std::shared_ptr<Widget> panLocked_;
  std::shared_ptr<Widget> panNone_;
};

/// The teams that are unlocked; the player who edits them also sees the next one, and the defence.
std::vector<int> listTeams(bool isPicker) {
  const SlgBaseCom& world = *Game->slgCom;
  std::vector<int> open;
  std::vector<int> locked;
  for (int team = 1; team <= world.getMaxTeamNum(); ++team) {
    (world.checkTeamOpen(team) ? open : locked).push_back(team);
  }
  // With teams 1 and 2 open out of 4 and team 4 as the defence, a picker gets 1 and 2, and the
  // editor gets 1, 2, 3 and 4. If team 3 were the defence, the editor would get 1, 2 and 3, as the
  // count below keeps it from being added twice.
  if (isPicker || locked.empty()) return open;
  open.push_back(locked.front());
  if (std::ranges::count(open, world.getDefTeamId()) == 0) open.push_back(world.getDefTeamId());
  return open;
}

// `isPicker` reads `choice_` while `teams_` is being set up, so `choice_` has to stay declared
// before `teams_`.
CCSlgTeamEditUI::CCSlgTeamEditUI(TeamChoice choice)
    : UIer("CCSlgTeamEditUI", Game->slgCom), choice_(std::move(choice)), teams_(listTeams(isPicker())) {
  setRepeat(true);
  loadFullCsb("ui/slg/slgTeam/CCSlgTeamEditUI.csb");
  bindWidgetList(*root_, {
                             {"scvTeams", scvTeams_},
                             {"panTeam", panTeam_},
                             {"panLocked", panLocked_},
                             {"panNone", panNone_},
                             {"panNone/btnTeams", {this, [] { Game->slgCom->openSlgTeamMainView(); }}},
                         });
  // Above the list, so that what is being dragged isn't covered by rows.
  root_->addChild(drag_, 1);
  redrawOn({{{Cmd::teams, Cmd::lineup, Cmd::fill_soldiers, Cmd::move_between_troops, Cmd::companion_spirit,
              GlobalEvent::SLG_TEAM_DEPLOY_RED_DOT},
             [this] { showTeams(); }}});
  scheduleUpdate();
}

/// The dots behind a state grow, and stamina comes back.
void CCSlgTeamEditUI::onSecondEvent() {
  for (const auto& [team, weak] : rows_) {
    Widget* const row = weak.get();
    if (!row) continue;
    showState(*row, Game->slgCom->getTeamInfo(team));
    // Positions count from 1 in the order of the cells, as they do in `showLineup`; both must
    // agree, or stamina would show on the wrong companion.
    int position = 0;
    for (Widget* cell : family<Widget>(*row, "position")) {
      const AttendantPtr companion = getTeamCompanion(team, ++position);
      if (companion) showStamina(*cell, *companion, choice_.target != SLG_UNIT_TYPE::Cave);
    }
  }
}

// --- the list ---

bool CCSlgTeamEditUI::isListed(int team) const {
  // In no state while the server hasn't told of it.
  return !isPicker() || Game->slgCom->getTeamInfo(team).state <= SLG_TEAM_STATE::Idle;
}

void CCSlgTeamEditUI::showTeams() {
  std::vector<int> listed;
  std::ranges::copy_if(teams_, std::back_inserter(listed), [this](int team) { return isListed(team); });
  panNone_->setVisible(listed.empty());
  // Open and locked teams use different models with different children, so `show` must decide by
  // the same test as `model`.
  const auto model = [this](int team) { return Game->slgCom->checkTeamOpen(team) ? panTeam_ : panLocked_; };
  const auto show = [this](Widget& cell, int team) {
    Game->slgCom->checkTeamOpen(team) ? showTeam(cell, team) : showLocked(cell, team);
  };
  showList(*scvTeams_, {this, model}, listed, {this, show});
}

void CCSlgTeamEditUI::showTeam(Widget& cell, int team) {
  const SlgBaseCom& world = *Game->slgCom;
  const SlgTeam& record = world.getTeamInfo(team);
  const bool isDeployed = world.checkTeamIsDeployed(team);
  auto& row = get<Widget>(cell, "panRow");
  // A cell can be used again for another team. If a row that showed team 1 now shows team 3, the
  // old entry has to go, or a drop on it would be taken for team 1.
  std::erase_if(rows_, [&row](const auto& entry) { return entry.second.get() == &row; });
  rows_[team] = &row;

  get<Widget>(row, "panSelected").setVisible(team == chosen_);
  get<Widget>(row, "imgDef").setVisible(team == world.getDefTeamId());
  // A negative state, before the server has told of the team, uses the picture of state 0.
  get<engine::ImageView>(row, "imgState")
      .loadTexture(engine::formatText("gameres/slg/icon_teamst_%d.png", std::max(record.state, 0)));
  write(row, {{"txtName", record.name}});
  bindClickFunc(row, {this, [this, team] { openLineup(team); }});
  showForce(row, record);
  showState(row, record);
  showButtons(row, record);
  showLineup(row, team);
  // `findTalismans` passes over hidden panels, so hiding this one also keeps talismans from being
  // dropped here.
  get<Widget>(row, "panTalismans").setVisible(isDeployed && Game->deployDB->checkThisPosOpen(5));
}

/// How strong it is; soldiers that it lacks show in red.
void CCSlgTeamEditUI::showForce(Widget& row, const SlgTeam& team) {
  auto& text = get<Text>(row, "txtForce");
  if (!Game->slgCom->checkTeamIsDeployed(team.id)) {
    // An empty team shows no strength but the number of listed teams that are open and still
    // empty, so all empty rows give the same number.
    const auto isEmpty = [](int it) {
      return Game->slgCom->checkTeamOpen(it) && !Game->slgCom->checkTeamIsDeployed(it);
    };
    return text.setString(
        stringCfgCom.contentfmt("slg_team_empty_tips", std::ranges::count_if(teams_, isEmpty)));
  }
  const std::string soldiers = common_util::unitConvert(team.soldier_num);
  // With 800 of 1000 soldiers the first number is red; with 1000 of 1000 it is plain.
  text.setRichText(stringCfgCom.contentfmt(
      "slg_team_force", common_util::unitConvert(team.power),
      team.soldier_num < team.max_soldier ? "<font color='#D0341F'>" + soldiers + "</font>" : soldiers,
      common_util::unitConvert(team.max_soldier)));
}

void CCSlgTeamEditUI::showButtons(Widget& row, const SlgTeam& team) {
  const int id = team.id;
  const bool isDeployed = Game->slgCom->checkTeamIsDeployed(id);
  const bool lacksSoldiers = team.soldier_num < team.max_soldier;
  const auto show = [&row, id](const char* name, bool isShown, const engine::Callback& click) {
    auto& button = get<engine::Button>(row, std::string("panButtons/") + name);
    button.setVisible(isShown);
    // The tag is the same in every row, so the team is added to tell the buttons apart: a tag of
    // 100 gives 102 for team 2.
    button.setExData(guideKey, button.getTag() + id);
    bindClickFunc(button, click);
  };
  // In the editor the lineup button is always on, and the one for soldiers as soon as the team has
  // a lineup. In a picker an empty team offers only its lineup, and a filled one offers battle,
  // with soldiers beside it only while some are lacking.
  show("btnDeploy", !isPicker() || !isDeployed, {this, [this, id] { openLineup(id); }});
  show("btnBattle", isPicker() && isDeployed, {this, [this, id] { choose(id); }});
  show("btnAddSoldiers", isDeployed && (!isPicker() || lacksSoldiers), {this, [this, id] { fill(id); }});
  // The dots are children of their buttons, so they show only where the button does. The one for
  // soldiers also needs some in reserve, as there would be nothing to add otherwise.
  showDot(get<Widget>(row, "panButtons/btnDeploy/dot"), Game->slgCom->isTeamDeployRed(id));
  showDot(get<Widget>(row, "panButtons/btnAddSoldiers/dot"),
          lacksSoldiers && Game->ccBuildingCom->getSoldierNum() > 0);
}

/// Whoever is out says where, in place of the buttons.
void CCSlgTeamEditUI::showState(Widget& row, const SlgTeam& team) {
  // Called with each drawing and again each second, so it sets both sides every time. A team
  // without a lineup never counts as out and keeps its buttons.
  const bool isOut = Game->slgCom->checkTeamIsDeployed(team.id) && !team.isEditable();
  get<Widget>(row, "panButtons").setVisible(!isOut);
  get<Widget>(row, "txtState").setVisible(isOut);
  if (isOut) write(row, {{"txtState", tellTeamState(team.state)}});
}

void CCSlgTeamEditUI::showLineup(Widget& row, int team) {
  const bool needsStamina = choice_.target != SLG_UNIT_TYPE::Cave;
  int position = 0;
  for (Widget* cell : family<Widget>(row, "position")) {
    showTeamPosition(*cell, team, ++position, needsStamina);
    // The same area serves both gestures: a tap opens the lineup, and the start of a touch may
    // begin a drag. `dragOf` gives an empty callback where there is nothing to drag.
    bindClickFunc(get<Widget>(*cell, "panTouch"), {this, [this, team] { openLineup(team); }},
                  {.touchBegan = dragOf(*cell, {team, position})});
  }
  int slot = 0;
  for (Widget* cell : family<Widget>(row, "panTalismans/slot")) {
    showTeamSlot(*cell, team, ++slot);
    // A tap on a talisman does nothing; only the drag matters here.
    bindClickFunc(get<Widget>(*cell, "panTouch"), {this, [] {}}, {.touchBegan = dragOf(*cell, team, slot)});
  }
}

void CCSlgTeamEditUI::showLocked(Widget& cell, int team) {
  const int system = systemOf(team);
  write(cell,
        {{"panRow/txtName", stringCfgCom.content(engine::formatText("team_vip_unlock_tips_%d", system))},
         {"panRow/txtCondition", Game->gameSystemCom->getSystemOpenConditionStr(system)}});
  const auto lead = [system] {
    // Only the first condition decides where the button leads. A technology opens the tech tree at
    // its id, with one less than the required amount, so 3 is passed as 2. Anything else is left
    // to the system's own way.
    const auto* row = GameSystemConfig.find(system);
    const Triple first = row && !row->condition.empty() ? row->condition.front() : Triple();
    if (first.type != E_ROLE_ATTR_TYPE::SLG_TECH) return Game->gameSystemCom->gotoById(system);
    Game->ccBuildingCom->openTechTreePanel(1, first.id, static_cast<int>(first.amount) - 1);
  };
  bindClickFunc(get<Widget>(cell, "panRow/btnGo"), {this, lead});
}

// --- what the buttons do ---

void CCSlgTeamEditUI::openLineup(int team) {
  // Taps on a row arrive here for any team, so those that are locked or out are dropped without a
  // message.
  if (!Game->slgCom->checkTeamOpen(team) || !Game->slgCom->getTeamInfo(team).isEditable()) return;
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::SLG_TROOP, .troop_id = team});
}

void CCSlgTeamEditUI::fill(int team) {
  // The state is looked up at the time of the tap, as the team may have set out since the row was
  // drawn.
  if (!Game->slgCom->getTeamInfo(team).isEditable())
    return Game->tipMsg(stringCfgCom.content("slg_team_tips_1"));
  fillTeam(team);
}

void CCSlgTeamEditUI::choose(int team) {
  // Set before the list is drawn again, because `showTeam` compares each team with it to mark the
  // selected row.
  chosen_ = team;
  showTeams();
  if (choice_.target == SLG_UNIT_TYPE::Cave) return choice_.choose(team);
  checkStamina(team);
}

/// Nobody sets out tired: the player is asked for one companion after another.
void CCSlgTeamEditUI::checkStamina(int team) {
  // A default `DeployList` is made only to learn how many positions a lineup has. The walk ends at
  // the first empty one.
  for (int position = 1; position <= std::ssize(DeployList().pos); ++position) {
    const AttendantPtr companion = getTeamCompanion(team, position);
    if (!companion) break;
    // Points are worked out for the present moment, since stamina comes back with time.
    if (spiritOf(*companion, TimeUtil->getCurTimeStamp()).points > 0) continue;
    // The text is a function, so the number of items in it is counted when it is asked for and not
    // when the question is set up.
    const auto text = [tid = companion->tid] {
      return stringCfgCom.contentfmt("slg_team_tips_5", getAttendantName(tid, 0),
                                     Game->toolDB->getToolNum(SpitetItemId));
    };
    const auto refill = [this, team, tid = companion->tid] {
      // The answer starts the check from the first position again. If the companions at 1 and 3
      // are tired, the player is asked for 1, then the new walk passes 1 and asks for 3, and the
      // third walk reaches `choose`. Without an answer the team isn't chosen.
      Game->attendantCom->reqAddAttSpirit(tid, 1,
                                          {this, [this, team](const engine::Value&) { checkStamina(team); }});
    };
    return Game->slgCom->ask(this, {.text = text,
                                    .cost = [] { return std::vector{tools(SpitetItemId)}; },
                                    .send = refill,
                                    .command = Cmd::companion_spirit});
  }
  choice_.choose(team);
}

// --- drags; rows may be drawn anew meanwhile, so they know team and place, and no widget ---

/// A copy of a place, on paper of its own.
std::shared_ptr<Widget> CCSlgTeamEditUI::lift(const char* place) const {
  // Copied from the model and not from a row, so it doesn't depend on what a row shows at that
  // moment; the caller fills in the companion or talisman.
  auto lifted = cloneAndBind(get<Widget>(*panTeam_, place));
  lifted->setAnchorPoint({0.5F, 0.5F});
  get<Widget>(*lifted, "panLifted").setVisible(true);
  get<Widget>(*lifted, "panLock").setVisible(false);
  return lifted;
}

engine::Callback CCSlgTeamEditUI::dragOf(Widget& cell, const TeamPlace& from) {
  const AttendantPtr companion = getTeamCompanion(from.team, from.position);
  // Decided when the row is drawn, so it holds until the next drawing. An empty place, or a team
  // that is out, gets no drag at all.
  if (!companion || !Game->slgCom->getTeamInfo(from.team).isEditable()) return {};
  const auto copy = [this, companion]() -> std::shared_ptr<engine::Node> {
    const auto lifted = lift("panRow/position1");
    showTeamCompanion(*lifted, *companion);
    showStamina(*lifted, *companion, choice_.target != SLG_UNIT_TYPE::Cave);
    return lifted;
  };
  // The companion's id and the starting place are copied, so the drop still knows them after the
  // rows have changed. A team of 0 means that no position was hit, and nothing is sent.
  const auto drop = [this, tid = companion->tid, from](Vec2 place) {
    const TeamPlace to = findPosition(place);
    if (to.team != 0) move([=] { moveCompanion(tid, from, to); });
  };
  // `cell` is held by reference; the callback is bound to a child of that same cell. The other
  // values are copies.
  return {this, [=, this, &cell] {
            drag_->pick(cell, {.copy = {this, copy}, .drop = {this, drop}, .staysInList = true});
          }};
}

engine::Callback CCSlgTeamEditUI::dragOf(Widget& cell, int team, int slot) {
  // Slots count from 1 and the list from 0, so slot 1 reads entry 0. A talisman of 0 is an empty
  // slot.
  const std::int64_t talisman =
      Game->deployDB->getDeploySLGList(team).talisman_list[static_cast<std::size_t>(slot - 1)];
  if (talisman == 0 || !Game->slgCom->getTeamInfo(team).isEditable()) return {};
  const auto copy = [this, talisman]() -> std::shared_ptr<engine::Node> {
    const auto lifted = lift("panRow/panTalismans/slot1");
    showTeamTalisman(*lifted, talisman);
    return lifted;
  };
  // Unlike a companion, a talisman goes to a team and not to a certain slot, so any point of the
  // panel will do.
  const auto drop = [this, talisman, team](Vec2 place) {
    const int to = findTalismans(place);
    if (to != 0) move([=] { moveTalisman(talisman, team, to); });
  };
  return {this, [=, this, &cell] {
            drag_->pick(cell, {.copy = {this, copy}, .drop = {this, drop}, .staysInList = true});
          }};
}

/// One after another: the server only hears of places, and who stands there changes with each move.
void CCSlgTeamEditUI::move(const std::function<void()>& send) {
  // A drop made while an earlier move is unanswered is ignored, not kept for later; the player has
  // to drag again.
  if (!TapRequest::isUnanswered(Cmd::move_between_troops)) TapRequest::click(*scvTeams_, {this, send});
}

TeamPlace CCSlgTeamEditUI::findPosition(Vec2 place) const {
  for (const auto& [team, weak] : rows_) {
    Widget* const row = weak.get();
    // Whole rows are tested first, so the positions are searched only in a row that contains the
    // point. A point between positions ends with the default place, whose team is 0.
    if (!row || !row->contains(place)) continue;
    int position = 0;
    for (const Widget* cell : family<Widget>(*row, "position")) {
      ++position;
      if (cell->contains(place)) return {team, position};
    }
  }
  return {};
}

int CCSlgTeamEditUI::findTalismans(Vec2 place) const {
  for (const auto& [team, weak] : rows_) {
    Widget* const row = weak.get();
    if (!row) continue;
    const auto& panel = get<Widget>(*row, "panTalismans");
    // The panel is tested on its own, without the row around it. A hidden one still has its area,
    // so visibility has to be checked too.
    if (panel.isShow() && panel.contains(place)) return team;
  }
  return 0;
}

}  // namespace

// Opening the screen by name goes through `slgCom` to the main view of the teams; only
// `openTeamEditor` creates this class directly.
static const ScreenEntry ccSlgTeamEditUIEntry("ui.slg.slgTeam.CCSlgTeamEditUI", "CCSlgTeamEditUI",
                                              [] { Game->slgCom->openSlgTeamMainView(); });

// No reference is kept here, so the screen lives on only through the page it is added to.
void openTeamEditor(engine::Node& place, const TeamChoice& choice) {
  std::make_shared<CCSlgTeamEditUI>(choice)->addToPage(place);
}
