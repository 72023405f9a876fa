#include <algorithm>

#include "GameClass.h"
#include "config/LeagueJobConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/MemberScreen.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

namespace {

using Privilege = E_LEAGUE_PRIVILEGE_TYPE::Type;

/// What the button for a privilege says.
const char* titleOf(Privilege privilege, const LeagueMemberData& member) {
  const bool isElder = member.job_id == E_LEAGUE_JOB::MANAGER;
  if (privilege == E_LEAGUE_PRIVILEGE_TYPE::PROMOTION) return isElder ? "league_tips_11" : "league_tips_12";
  if (privilege == E_LEAGUE_PRIVILEGE_TYPE::DEMOTION) return "league_tips_13";
  return Game->playerDB->isPlayerSelf(member.player_id) ? "league_tips_15" : "league_tips_14";
}

/// One member, and what the player may do to him.
class LeagueMemberDetailUI : public MemberScreen {
 public:
  explicit LeagueMemberDetailUI(const LeagueMemberData& member);

 private:
  void showMember();
  void showButtons();
  void askFor(Privilege privilege);
  void askToQuit();

  const LeagueMemberData member_;
};

LeagueMemberDetailUI::LeagueMemberDetailUI(const LeagueMemberData& member)
    : MemberScreen("LeagueMemberDetailUI"), member_(member) {
  loadCsb("ui/league/leagueMemberDetailUI.csb");
  showMember();
  showButtons();
  setViewType(ViewType::partScr);
}

void LeagueMemberDetailUI::showMember() {
  showPlayerLine(get<Widget>(*root_, "panMain/line"), {.id = member_.player_id,
                                                       .name = member_.name,
                                                       .dh = member_.dh_id,
                                                       .avatar = member_.avatar,
                                                       .pendant = member_.pendant});
  write(*root_, {{"panMain/panFacts/txtLeague", Game->leagueDB->getLeagueName()},
                 {"panMain/panFacts/txtJob", LeagueJobConfig.name(member_.job_id)},
                 {"panMain/panFacts/txtPower", std::to_string(member_.ss_power)},
                 {"panMain/panFacts/txtGender", Game->playerDB->getGenderName(member_.gender)},
                 {"panMain/panFacts/txtVip", stringCfgCom.contentfmt("chat_tips_1", member_.vip)}});
}

void LeagueMemberDetailUI::showButtons() {
  using namespace E_LEAGUE_PRIVILEGE_TYPE;
  const std::vector<Privilege> privileges =
      Game->leagueDB->getPrivilegeToOther(member_.job_id, member_.player_id);
  const std::pair<Privilege, const char*> buttons[] = {
      {PROMOTION, "btnPromote"}, {DEMOTION, "btnDemote"}, {FIRE, "btnFire"}};
  for (const auto& [privilege, name] : buttons) {
    auto& button = get<engine::Button>(get<Widget>(*root_, "panMain/panButtons"), name);
    button.setVisible(std::ranges::count(privileges, privilege) > 0);
    setTitleString(button, stringCfgCom.content(titleOf(privilege, member_)));
    const bool quits = Game->playerDB->isPlayerSelf(member_.player_id);
    bindClickFunc(button, {this, [this, privilege, quits] { quits ? askToQuit() : askFor(privilege); }});
  }
}

void LeagueMemberDetailUI::askToQuit() {
  Game->leagueCom->ask(this, {.text = [] { return stringCfgCom.content("league_quit"); },
                              .send = [] { Game->leagueCom->reqToQuitLeague(); },
                              .command = Cmd::league_quit});
}

void LeagueMemberDetailUI::askFor(Privilege privilege) {
  constexpr int kHandOver = 0;
  const bool handsOver =
      privilege == E_LEAGUE_PRIVILEGE_TYPE::PROMOTION && member_.job_id == E_LEAGUE_JOB::MANAGER;
  const auto isAsBefore = [this, privilege] {
    const auto& members = Game->leagueDB->getLeagueData().member_list;
    const auto now = std::ranges::find(members, member_.player_id, &LeagueMemberData::player_id);
    if (now == members.end() || now->job_id != member_.job_id) return false;
    return std::ranges::count(Game->leagueDB->getPrivilegeToOther(now->job_id, now->player_id), privilege) >
           0;
  };
  const auto send = [this, operation = handsOver ? kHandOver : static_cast<int>(privilege)] {
    Game->leagueCom->appointLeagueJob(member_.player_id, operation,
                                      {this, [this](const engine::Value&) { destroy(); }});
  };
  Game->leagueCom->ask(this, {.holds = isAsBefore,
                              .text = [] { return stringCfgCom.content("league_kick_off"); },
                              .send = send,
                              .command = Cmd::league_appoint});
}

}  // namespace

static const ScreenEntry leagueMemberDetailUIEntry("ui.league.LeagueMemberDetailUI", "LeagueMemberDetailUI",
                                                   [] {
                                                     Game->leagueCom->openLeagueMemberDetailUI(
                                                         {.player_id = 1,
                                                          .name = "听雨楼主",
                                                          .dh_id = 5300,
                                                          .job_id = E_LEAGUE_JOB::FOLLOWER,
                                                          .avatar = 1002});
                                                   });

void LeagueCom::openLeagueMemberDetailUI(const LeagueMemberData& member) {
  std::make_shared<LeagueMemberDetailUI>(member)->addToScene();
}
