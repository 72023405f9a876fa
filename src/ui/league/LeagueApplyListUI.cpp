/*
 * Lists those who have applied to the player's league and sends the answers to them. The rows come
 * from LeagueDB, and both the buttons in a row and those at the foot end in
 * LeagueCom::approveJoinLeague. The screen doesn't remove rows itself: LeagueCom updates LeagueDB
 * when the reply comes, and the notice after that redraws the list.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Who wants to join the player's league.
class LeagueApplyListUI : public MemberScreen {
 public:
  LeagueApplyListUI();

 private:
  void showApplicants(int sort = E_LEAGUE_SORT_TYPE::DEFAULT);
  void sortByPower();
  static void showApplicant(Widget& cell, const LeagueApplyData& applicant);
  static void answerAll(LeagueCom::Answer answer);

  int sort_ = E_LEAGUE_SORT_TYPE::POWER;  // what the next tap on the column's head gives
};

LeagueApplyListUI::LeagueApplyListUI() : MemberScreen("LeagueApplyListUI") {
  loadFullCsb("ui/league/leagueApplyListUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/btnPower", {this, [this] { sortByPower(); }}},
                             {"panMain/panFoot/btnAccept", {this, [] { answerAll(LeagueCom::Accept); }}},
                             {"panMain/panFoot/btnReject", {this, [] { answerAll(LeagueCom::Reject); }}},
                             {"panMain/btnSetting", {this, [] { Game->leagueCom->openLeagueSettingUI(); }}},
                         });
  // The reply to an answer first drops the applications from LeagueDB and then notifies, so this
  // redraw no longer finds them.
  redrawOn({{{Cmd::league_answer_applicants, Cmd::league_items, Cmd::my_league_items},
             [this] { showApplicants(); }}});
}

void LeagueApplyListUI::sortByPower() {
  using namespace E_LEAGUE_SORT_TYPE;
  // The list is drawn before sort_ flips: the first tap gives POWER, the second POWER_ADVERSE, the
  // third POWER again.
  showApplicants(sort_);
  sort_ = sort_ == POWER ? POWER_ADVERSE : POWER;
}

void LeagueApplyListUI::showApplicants(int sort) {
  showList(get<engine::ScrollView>(*root_, "panMain/scvPlayers"), get<Widget>(*root_, "panMain/player"),
           Game->leagueDB->getSortApplyList(sort), {this, &showApplicant},
           {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
}

void LeagueApplyListUI::showApplicant(Widget& cell, const LeagueApplyData& applicant) {
  write(cell, {{"row/txtName", applicant.name},
               {"row/txtRank", Game->playerDB->getDHName(applicant.dh_id)},
               {"row/txtPower", std::to_string(applicant.power)}});
  changeColor(get<engine::Text>(cell, "row/txtName"), PlayerDB::getDHNameColor(applicant.dh_id),
              ColorMode::C2);
  // The id is copied into the callbacks, because the applicant is only a reference into a list
  // that may have changed by the time a button is tapped.
  const auto answerBy = [id = applicant.id](LeagueCom::Answer answer) {
    return engine::Callback{Game->leagueCom,
                            [id, answer] { Game->leagueCom->approveJoinLeague({id}, answer); }};
  };
  bindWidgetList(
      cell, {{"row/btnAccept", answerBy(LeagueCom::Accept)}, {"row/btnReject", answerBy(LeagueCom::Reject)}});
}

/// As many as there is room for, those who came first.
void LeagueApplyListUI::answerAll(LeagueCom::Answer answer) {
  const LeagueData& league = Game->leagueDB->getLeagueData();
  std::vector<std::int64_t> applications;
  for (const LeagueApplyData& applicant : league.apply_list) applications.push_back(applicant.id);
  if (answer == LeagueCom::Accept) {
    // Clamped at 0, since a negative number would turn into a huge size in the cast below. With a
    // limit of 30 and 28 members room is 2, so of five applications the first two are sent; with
    // 30 members only the tip appears.
    const int room = std::max(league.member_limit - league.member_num(), 0);
    if (room == 0) return Game->tipMsg(stringCfgCom.content("league_tips_19"));
    applications.resize(std::min(applications.size(), static_cast<std::size_t>(room)));
  }
  // A rejection skips the cut above and goes to all applicants. An empty list sends no request.
  if (!applications.empty()) Game->leagueCom->approveJoinLeague(applications, answer);
}

}  // namespace

static const ScreenEntry leagueApplyListUIEntry("ui.league.LeagueApplyListUI", "LeagueApplyListUI",
                                                [] { Game->leagueCom->openLeagueApplyListUI(); });

void LeagueCom::openLeagueApplyListUI() { std::make_shared<LeagueApplyListUI>()->addToScene(); }
