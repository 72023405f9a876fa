/*
 * Shows what the player's teams are doing as a list of cards, two to a row, with the buttons that
 * fit each state. listTeamStatus() supplies the records, and an event from the server or the game
 * redraws the list through showAll and showCard. Each card drawn is noted in shown_, and a timer
 * rewrites the words of those cards in between. Figures and buttons change only with a redraw. The
 * buttons lead to the functions of MarchActions, which look at the team again when tapped.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "ui/slg/slgTeam/TeamPages.h"
#include "ui/slg/slgTeam/TeamStatus.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// What goes on around the player's teams, with what he can do about it.
class CCSlgTeamStatusUI : public UIer {
 public:
  CCSlgTeamStatusUI();

 private:
  void showAll();
  void showCard(Widget& card, const TeamStatus& status);
  /// What changes while it lasts.
  static void showWords(Widget& card, const TeamStatus& status);
  static void showFigures(Widget& card, const TeamStatus& status);
  void showButtons(Widget& card, const TeamStatus& status);

  // The card is held weakly, so that this note doesn't keep it alive and has to be tested before
  // use. The status is a copy from the last redraw.
  struct Shown {
    engine::Weak<Widget> card;
    TeamStatus status;
  };
  // Holds at most one entry for a card; showCard keeps it so.
  std::vector<Shown> shown_;
  engine::Timer tick_;
  std::shared_ptr<engine::ScrollView> scvStatus_;
  std::shared_ptr<Widget> panItem_;
};

CCSlgTeamStatusUI::CCSlgTeamStatusUI() : UIer("CCSlgTeamStatusUI", Game->slgCom) {
  constexpr double kTick = 0.2;
  loadFullCsb("ui/slg/slgTeam/CCSlgTeamStatusUI.csb");
  bindWidgetList(*root_, {{"scvStatus", scvStatus_}, {"panItem", panItem_}});
  redrawOn({{{Cmd::my_map, Cmd::teams, Cmd::team_help, Cmd::attacks, GlobalEvent::SLG_BE_ACK_STATE_CHANGE},
             [this] { showAll(); }}});
  // Time passes without an event, so the words are worked out again here from the stored statuses.
  // Cards that are gone are skipped, and showCard clears them out later.
  const auto tick = [this](double) {
    for (const Shown& it : shown_) {
      if (Widget* const card = it.card.get()) showWords(*card, it.status);
    }
  };
  tick_ = schedule({this, tick}, kTick);
}

void CCSlgTeamStatusUI::showAll() {
  const auto show = [this](Widget& cell, const TeamStatus& status) {
    showCard(get<Widget>(cell, "panCard"), status);
  };
  showList(*scvStatus_, *panItem_, listTeamStatus(), {this, show}, {.perRow = 2});
}

void CCSlgTeamStatusUI::showCard(Widget& card, const TeamStatus& status) {
  // A card can be filled again with another status. If its old entry stayed, each tick would write
  // both statuses into the same card. Entries of cards that no longer exist go at the same time.
  std::erase_if(shown_, [&card](const Shown& it) { return !it.card || it.card.get() == &card; });
  shown_.push_back({&card, status});

  const bool isAttack = status.kind == TeamStatus::attack;
  showEffect(get<Widget>(card, "panAttack"), "suffer_ack_team", isAttack);
  // The second text stands for every kind but idle, yet it is written only where hasNote holds,
  // which leaves noDefence.
  const char* note = status.kind == TeamStatus::idle ? "slg_team_idle_tips2" : "slg_team_set_def";
  const bool hasNote = status.kind == TeamStatus::idle || status.kind == TeamStatus::noDefence;
  get<Widget>(card, "txtNote").setVisible(hasNote);
  get<Widget>(card, "imgIdle").setVisible(status.kind == TeamStatus::idle);
  if (hasNote) write(card, {{"txtNote", stringCfgCom.content(note)}});
  showWords(card, status);
  showFigures(card, status);
  showButtons(card, status);
}

// Runs with each full draw and again on each tick, so it touches only what describe() can change
// with time. It needs nothing of the screen but the card.
void CCSlgTeamStatusUI::showWords(Widget& card, const TeamStatus& status) {
  const StatusWords words = describe(status);
  write(card, {{"txtTitle", words.title}});
  // Lines count from 0 and their widgets from 1: the first entry fills "line1", the second
  // "line2". The card needs a widget for each entry.
  for (std::size_t i = 0; i < words.lines.size(); ++i) {
    const StatusWords::Line& line = words.lines[i];
    auto& shown = get<Widget>(card, "line" + std::to_string(i + 1));
    shown.setVisible(!line.text.empty());
    // A hidden line keeps its old icon and bar, which does no harm because they are written again
    // before it is next shown.
    if (line.text.empty()) continue;
    get<engine::ImageView>(shown, "img").loadTexture(line.icon);
    write(shown, {{"txt", line.text}});
    auto& bar = get<engine::LoadingBar>(shown, "bar");
    // A line without a percentage has no bar; the 0 only gives the hidden bar a value.
    bar.setVisible(line.percent.has_value());
    bar.setPercent(static_cast<float>(line.percent.value_or(0)));
  }
}

// --- who and what it is about: one figure, or two that face each other ---

void showPlace(Widget& figure, int pos) {
  // A position of 0 makes the tap do nothing, because showOnMap ignores it.
  bindClickFunc(figure, {&figure, [pos] { showOnMap(pos); }});
}

void showUnit(Widget& figure, const WorldUnit& unit) {
  updateWidgetByUnitInfo(figure, unit);
  showPlace(figure, unit.pos);
}

void showOwnCastle(Widget& figure) {
  updateWidgetByMyDongfuData(figure);
  showPlace(figure, Game->slgCom->getSelfPos());
}

// A defending team is shown as the castle itself, and this is settled before collect_state is
// looked at. With a collect_state the figure and the tap both take the place from there; without
// one they take it from the team.
void showTarget(Widget& figure, const SlgTeam& team) {
  if (team.state == SLG_TEAM_STATE::Def) return showOwnCastle(figure);
  if (!team.collect_state) {
    updateWidgetByTeamInfo(figure, team);
  } else {
    // This is a copy, so clearing player_id for the display leaves the team's record as it is.
    WorldUnit place = team.collect_state->opp_info;
    if (place.opp_type == SLG_UNIT_TYPE::Mine) place.player_id = 0;  // by its own name
    updateWidgetByUnitInfo(figure, place);
  }
  showPlace(figure, team.collect_state ? team.collect_state->pos : team.getTeamLocationPos());
}

/// Several players can come together.
void showAttacker(Widget& figure, const IncomingAttack& enemy) {
  // Has to come first, because the labels below replace the name and level it writes. With num 1
  // those stay; with num 3 the name goes into one text and the 3 into the other.
  showUnit(figure, enemy.unit_info);
  if (enemy.num <= 1) return;
  write(figure, {{"labName", stringCfgCom.contentfmt("slg_team_state_tips12", enemy.unit_info.name)},
                 {"labLv", stringCfgCom.contentfmt("slg_team_state_tips13", enemy.num)}});
}

// All three figures get their visibility each time, since the card may have shown another kind
// before. A pair hides "one", a single figure hides "left" and "right", and idle hides all three.
void CCSlgTeamStatusUI::showFigures(Widget& card, const TeamStatus& status) {
  auto& one = get<Widget>(card, "one");
  auto& left = get<Widget>(card, "left");
  auto& right = get<Widget>(card, "right");
  const bool isPair = status.kind == TeamStatus::attack || status.kind == TeamStatus::helpReceived;
  one.setVisible(!isPair && status.kind != TeamStatus::idle);
  left.setVisible(isPair);
  right.setVisible(isPair);
  const SlgTeam& team = Game->slgCom->getTeamInfo(status.team);
  switch (status.kind) {
    case TeamStatus::attack:
      showAttacker(left, status.enemy);
      // The right side is whoever is attacked. The helped castle is asked for first, then an enemy
      // id of 0 means the player's own castle, and otherwise it is the place where the team is.
      if (status.isOnHelped()) return showUnit(right, Game->slgCom->getMyHelpInfo());
      return status.enemy.id == 0 ? showOwnCastle(right) : showTarget(right, team);
    case TeamStatus::march:
      return showTarget(one, team);
    case TeamStatus::noDefence:
      return showOwnCastle(one);
    case TeamStatus::helpGiven:
      return showUnit(one, Game->slgCom->getMyHelpInfo());
    case TeamStatus::helpReceived:
      showOwnCastle(left);
      return showUnit(right, status.helper.unit_info);
    case TeamStatus::idle:
      return;
  }
}

// --- what can be done about it ---

std::vector<std::string> buttonsOf(const TeamStatus& status) {
  // The result names the buttons to show, and showButtons hides the rest, so an empty list leaves
  // the card without buttons. The names must match those in the layout.
  const int state = Game->slgCom->getTeamInfo(status.team).state;
  const std::vector<std::string> setDefence =
      Game->slgCom->checkDefTeamOpen() ? std::vector<std::string>{"btnSetDef"} : std::vector<std::string>();
  switch (status.kind) {
    case TeamStatus::attack:
      if (status.isUnmet()) return setDefence;
      // Tested after isUnmet(), so an attack that nobody meets offers only the setting of a
      // defence, whatever the team's state is.
      if (status.isOnHelped() || state == SLG_TEAM_STATE::Def) return {"btnCancle", "btnAddSoldier"};
      if (state == SLG_TEAM_STATE::Gatter && status.enemy.id > 0) return {"btnBack"};
      return {};
    case TeamStatus::march:
      // A team on its way out can turn back or hurry, one on its way home can only hurry, and a
      // defending one can be filled up. Any other march, such as gathering, can only be called
      // back.
      if (state == SLG_TEAM_STATE::Atk) return {"btnBack", "btnSpeed"};
      if (state == SLG_TEAM_STATE::Back) return {"btnSpeed"};
      if (state == SLG_TEAM_STATE::Def) return {"btnAddSoldier"};
      return {"btnBack"};
    case TeamStatus::noDefence:
      return setDefence;
    case TeamStatus::helpGiven:
    case TeamStatus::helpReceived:
      return {"btnEndHelp"};
    case TeamStatus::idle:
      break;
  }
  return {};
}

void CCSlgTeamStatusUI::showButtons(Widget& card, const TeamStatus& status) {
  const int team = status.team;
  // Copies the status, because the tap comes long after the reference has ended. Anything but
  // helpGiven ends the help of the helper in the status, which suits the two kinds that show this
  // button.
  const auto endHelp = [status] {
    status.kind == TeamStatus::helpGiven ? endHelpGiven()
                                         : endHelpReceived(status.helper.unit_info.player_id);
  };
  // Every button is bound on each draw, shown or not, so a refilled card acts for its new team and
  // not for the one before. btnCancle and btnSetDef both open the defence.
  bindWidgetList(card, {
                           {"panButtons/btnBack", {this, [team] { recallTeam(team); }}},
                           {"panButtons/btnCancle", {this, openDefence}},
                           {"panButtons/btnEndHelp", {this, endHelp}},
                           {"panButtons/btnSpeed", {this, [team] { hurryTeam(team); }}},
                           {"panButtons/btnAddSoldier", {this, [team] { fillTeam(team); }}},
                           {"panButtons/btnSetDef", {this, openDefence}},
                       });
  const std::vector<std::string> names = buttonsOf(status);
  for (const auto& button : get<Widget>(card, "panButtons").getChildren()) {
    ::changeVisible(*button, std::ranges::count(names, button->getName()) > 0);
  }
}

}  // namespace

/// Two teams set out first, so that there is something to see.
static void openTeamStatusSample() {
  SlgBaseCom& world = *Game->slgCom;
  // The march starts only when the search has replied, so unit, kind and team travel by value. A
  // team that is already out is left alone, and opening the sample again doesn't send it twice.
  const auto sendTo = [&world](int unit, int kind, int team) {
    const auto go = [&world, team](const engine::Value& found) {
      world.reqWar(found["pos"].toInt<int>(), team);
    };
    const bool isAtHome = world.getTeamInfo(team).state == SLG_TEAM_STATE::Idle;
    if (isAtHome) world.reqWorldSearch(unit, kind, 1, {&world, go});
  };
  sendTo(SLG_UNIT_TYPE::Monster, 1, 1);
  sendTo(SLG_UNIT_TYPE::Mine, 0, 2);
  world.openSlgTeamMainView(SlgBaseCom::STATUS);
}
static const ScreenEntry ccSlgTeamStatusUIEntry("ui.slg.slgTeam.CCSlgTeamStatusUI", "CCSlgTeamStatusUI",
                                                openTeamStatusSample);

void openTeamStatus(engine::Node& place) { std::make_shared<CCSlgTeamStatusUI>()->addToPage(place); }
