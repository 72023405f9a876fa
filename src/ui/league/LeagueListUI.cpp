/*
 * Lists leagues on one screen, either the general list or the invitations to the player, and opens
 * it in the wanted mode. mode_ decides which list showPage reads and which buttons the rows leave
 * visible. A search result arrives through notify, which switches to the general list, marks the
 * league found and jumps to its row. Changed items arrive through redraw, which asks for the list
 * again, while the commands given to redrawOn lead to showPage.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// All leagues, or those that have invited the player.
class LeagueListUI : public UIer {
 public:
  explicit LeagueListUI(LeagueCom::ListMode mode);

 private:
  void notify(const Value& command, const Value& data) override;
  void redraw(const Value& trigger) override;
  void showPage();
  void showLeague(Widget& cell, const LeagueListData& league, std::size_t index);
  void showApply(Widget& row, const LeagueListData& league);
  static void showAnswers(Widget& row, const LeagueListData& invitation);

  int mode_;
  RadioDecorator* tabs_;                           // of the layout
  std::int64_t found_ = 0;                         // the league that the player has looked for
  RecordList<LeagueListData>* leagues_ = nullptr;  // of the view
};

LeagueListUI::LeagueListUI(LeagueCom::ListMode mode) : UIer("LeagueListUI", Game->leagueCom), mode_(mode) {
  loadFullCsb("ui/league/leagueListUI.csb");
  bindWidgetList(*root_, {{"panMain/btnSearch",
                           {this, [] { Game->leagueCom->openLeagueSearchUI(LeagueCom::League); }}}});
  const auto choose = [this](engine::CheckBox& tab, bool) {
    // The tags of the tabs have to equal the values of LeagueCom::ListMode, as mode_ is compared
    // with those.
    mode_ = tab.getTag();
    showPage();
  };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panMain/panTabs"), {.callback = {this, choose}});
  tabs_->setRadioSelected(mode_, false);
  get<Widget>(*root_, "panMain/panTabs/tabInvited").setVisible(!Game->playerDB->isInLeague());
  redrawOn({{{Cmd::league_apply, Cmd::league_list, Cmd::league_undo_apply, Cmd::league_answer_invitation},
             [this] { showPage(); }}});
}

void LeagueListUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  if (command != Value(Cmd::league_search)) return;
  // Set before showPage, since showLeague compares each row's league with it to show panFound.
  found_ = data["league"].toInt();
  mode_ = LeagueCom::Leagues;
  tabs_->setRadioSelected(mode_, false);
  showPage();
  // Looked up only after showPage, which sets leagues_, null until the first drawing, and fills
  // the rows that the index refers to. A league that isn't in the list gives no jump.
  const auto& leagues = Game->leagueDB->getLeagueList();
  const auto found = std::ranges::find(leagues, found_, &LeagueListData::league_id);
  if (found != leagues.end()) leagues_->jumpToItem(static_cast<std::size_t>(found - leagues.begin()), 0.5F);
}

/// What has changed for the player or in his league changes the list as well.
void LeagueListUI::redraw(const Value& trigger) {
  UIer::redraw(trigger);
  // No opening is passed here, so unlike openLeagueListUI this doesn't create another screen.
  if (trigger == Value(Cmd::league_items) || trigger == Value(Cmd::my_league_items))
    Game->leagueCom->reqLeagueList();
}

void LeagueListUI::showPage() {
  const bool isInvited = mode_ == LeagueCom::Invitations;
  auto& hint = get<engine::Text>(*root_, "panMain/txtEmpty");
  hint.setString(stringCfgCom.content(isInvited ? "league_no_invitation" : "league_no_league"));
  const auto show = [this](Widget& cell, const LeagueListData& league, std::size_t index) {
    showLeague(cell, league, index);
  };
  // The pointer is taken anew at each drawing, so that notify jumps in the list that was just
  // filled.
  leagues_ =
      &showList(get<engine::ScrollView>(*root_, "panMain/scvLeagues"), get<Widget>(*root_, "panMain/league"),
                isInvited ? Game->leagueDB->getLeagueInviteList() : Game->leagueDB->getLeagueList(),
                {this, show}, {.hint = &hint});
}

void LeagueListUI::showLeague(Widget& cell, const LeagueListData& league, std::size_t index) {
  auto& row = get<Widget>(cell, "row");
  // The index counts from 0, the places shown from 1.
  write(row, {{"txtPlace", std::to_string(index + 1)},
              {"txtName", league.name},
              {"txtLevel", stringCfgCom.contentfmt("common_lv3", league.lv)},
              {"txtMembers", engine::formatText("%s/%s", league.member_num, league.member_limit)}});
  get<Widget>(row, "imgFit").setVisible(league.boOperator);
  get<Widget>(row, "imgUnfit").setVisible(!league.boOperator);
  get<Widget>(row, "panFound").setVisible(league.league_id == found_);
  bindClickFunc(
      get<Widget>(row, "btnCondition"),
      {this, [league] { Game->leagueCom->openLegaueConditionDetailUI(league.league_id, league.name); }});
  showApply(row, league);
  showAnswers(row, league);
  // The answers are bound in both modes but can be seen only among the invitations.
  for (const char* const button : {"btnAccept", "btnReject"}) {
    get<Widget>(row, button).setVisible(mode_ == LeagueCom::Invitations);
  }
}

void LeagueListUI::showApply(Widget& row, const LeagueListData& league) {
  const bool isInLeague = Game->playerDB->isInLeague();
  auto& apply = get<engine::Button>(row, "btnApply");
  // At most one of btnApply and btnUndo is visible. Without an application it is btnApply, enabled
  // only when the player has no league and boOperator is set. With one it is btnUndo, though not
  // for a player who is in a league. Among the invitations neither appears.
  apply.setVisible(mode_ == LeagueCom::Leagues && !league.isApply);
  changeEnabled(apply, !isInLeague && league.boOperator);
  bindClickFunc(apply, {this, [id = league.league_id] { Game->leagueCom->reqToJoinLeague(id); }});

  // The server tells the application's number a moment after it has taken it.
  auto& undo = get<engine::Button>(row, "btnUndo");
  // While the number is 0, btnUndo stays visible but disabled. The callback keeps the number read
  // at this drawing, so one that comes later takes effect with the next drawing of the row.
  const std::int64_t application = Game->leagueDB->getApplyId(league.league_id);
  undo.setVisible(mode_ == LeagueCom::Leagues && league.isApply && !isInLeague);
  changeEnabled(undo, application != 0);
  bindClickFunc(
      undo, {this, [application, id = league.league_id] { Game->leagueCom->reqUndoApply(application, id); }});
}

void LeagueListUI::showAnswers(Widget& row, const LeagueListData& invitation) {
  const auto bindAnswer = [&](const char* button, LeagueCom::Answer answer) {
    // The answer goes out with the invitation's own id, not with the league_id that applications
    // use. Both values are captured by copy, because the callback outlives this function and its
    // references.
    bindClickFunc(get<Widget>(row, button), {Game->leagueCom, [id = invitation.id, answer] {
                                               Game->leagueCom->reqToApprove(id, answer);
                                             }});
  };
  bindAnswer("btnAccept", LeagueCom::Accept);
  bindAnswer("btnReject", LeagueCom::Reject);
}

}  // namespace

static const ScreenEntry leagueListUIEntry("ui.league.LeagueListUI", "LeagueListUI",
                                           [] { Game->leagueCom->openLeagueListUI(); });

void LeagueCom::openLeagueListUI(ListMode mode) {
  // The mode is captured by value, since the callback may run after this function has returned.
  reqLeagueList(opening([mode] { std::make_shared<LeagueListUI>(mode)->addToScene(); }));
}
