/*
 * Carries out what the player does about marches, help and defence. What ends or costs something
 * goes to SlgBaseCom::ask, with the question, a condition, the request to send and mostly a key
 * for silencing the question. The conditions compare what held at the tap with what holds when
 * they run, because a march goes on while the player reads.
 */
#include "ui/slg/slgTeam/MarchActions.h"

#include <cmath>
#include <optional>
#include <string>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "ui/common/UIManager.h"
#include "ui/deploy/DeployCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

/// Whether the team still does what it did when the player tapped. If not, he learns that he is too late.
std::function<bool()> stillDoes(int team, int state, const char* tooLate = nullptr) {
  // Without a text of the caller's own, a team on its way out gets the first text and any other
  // state the second. Only the pointer is kept, so the text must outlive the question, as a
  // literal does.
  if (!tooLate) tooLate = state == SLG_TEAM_STATE::Atk ? "slg_team_tips1" : "slg_team_tips2";
  return [team, state, tooLate] {
    if (Game->slgCom->getTeamInfo(team).state == state) return true;
    Game->tipMsg(stringCfgCom.content(tooLate));
    return false;
  };
}

std::int64_t param(int id) { return SystemParamConfig.value(id).toInt(); }

}  // namespace

// The state at the tap picks the question. Teams that gather, hold a cave or are on their way out
// can be called back; for any other state nothing happens.
void recallTeam(int team, const char* tooLate) {
  const int state = Game->slgCom->getTeamInfo(team).state;
  const char* text = nullptr;
  std::optional<std::string> silencedAs;
  if (state == SLG_TEAM_STATE::Gatter) {
    text = "slg_team_state_tips11";
    silencedAs = "3";
  } else if (state == SLG_TEAM_STATE::FLDef) {
    text = "slg_team_state_tips15";
    silencedAs = "backfldef";
  } else if (state == SLG_TEAM_STATE::Atk) {
    // Sets no key, so silencedAs stays empty for a team on its way out.
    text = "slg_team_state_tips10";
  } else {
    return;
  }
  Game->slgCom->ask(Game->slgCom, {.check = stillDoes(team, state, tooLate),
                                   .text = [text] { return stringCfgCom.contentfmt(text, param(111)); },
                                   .send = [team] { Game->slgCom->reqWarBackNow(team); },
                                   .command = Cmd::recall_march,
                                   .silencedAs = silencedAs});
}

void hurryTeam(int team, const char* silencedAs) {
  constexpr double kAtCave = 30;
  constexpr double kMinute = 60;
  const SlgTeam& record = Game->slgCom->getTeamInfo(team);
  // A team without a line_state has no march to hurry, and the next line reads from it.
  if (!record.line_state) return;
  const bool isToCave = record.line_state->opp_info.opp_type == SLG_UNIT_TYPE::Cave;
  // Worked out anew at each call, as the time left shrinks. Each minute begun costs param(110):
  // 150 seconds left make 2.5 minutes and cost it 3 times, but on the way to a cave 30 come off
  // first, so 120 seconds cost it twice.
  const auto price = [team, isToCave] {
    const double left = Game->slgCom->getTeamInfo(team).progress.nTime - (isToCave ? kAtCave : 0);
    return param(110) * static_cast<std::int64_t>(std::ceil(std::max(left, 0.0) / kMinute));
  };
  // The state comes first, so the player gets one tip and not two. With 30 seconds or less to a
  // cave nothing is left to pay for, and the question is turned down.
  const auto check = [team, isToCave, isSame = stillDoes(team, record.state)] {
    if (!isSame()) return false;
    const bool isTooLate = isToCave && Game->slgCom->getTeamInfo(team).progress.nTime <= kAtCave;
    if (isTooLate) Game->tipMsg(stringCfgCom.content("slg_cave_speed_tips"));
    return !isTooLate;
  };
  // Caves use a key of their own, whatever the caller passes, since their question is silenced
  // apart from the ordinary one.
  Game->slgCom->ask(Game->slgCom,
                    {.check = check,
                     .text = [price] { return stringCfgCom.contentfmt("slg_team_state_tips9", price()); },
                     .send = [team] { Game->slgCom->reqWarSpeedUp(team); },
                     .command = Cmd::hurry_march,
                     .silencedAs = isToCave ? "linespeed2" : silencedAs,
                     .yes = isToCave ? stringCfgCom.content("slg_cave_speed_confirm") : ""});
}

// The full team is tested before the empty city, so nobody is asked to make soldiers for a team
// that can't take them.
void fillTeam(int team) {
  const SlgTeam& record = Game->slgCom->getTeamInfo(team);
  if (record.soldier_num >= record.max_soldier) {
    return Game->tipMsg(stringCfgCom.content("slg_team_soldier_full"));
  }
  if (Game->ccBuildingCom->getSoldierNum() <= 0) return Game->ccBuildingCom->askToMakeSoldiers();
  Game->deployCom->reqSLGAddSoldiers(team);
}

void endHelpGiven() {
  // The player helped at the tap is remembered. If the defence has since gone home or to someone
  // else, the ids differ and the condition fails, so the wrong help isn't ended.
  const std::int64_t player = Game->slgCom->getMyHelpInfo().player_id;
  // The tip waits for the reply and is left out when the request was refused.
  const auto onReply = [](const engine::Value& reply) {
    if (!isRefused(reply)) Game->tipMsg(stringCfgCom.content("slg_help_tips11"));
  };
  Game->slgCom->ask(Game->slgCom,
                    {.holds = [player] { return Game->slgCom->getMyHelpInfo().player_id == player; },
                     .text = [] { return stringCfgCom.content("slg_team_cancle_help"); },
                     .send =
                         [player, onReply] {
                           Game->slgCom->reqHelpLeagueBack(player, {Game->slgCom, onReply});
                         },
                     .command = Cmd::help_castle,
                     .silencedAs = "helpOther"});
}

void endHelpReceived(std::int64_t player) {
  // Looks through the helpers of the moment, so one who has left by now is not found, and an empty
  // list gives false.
  const auto helps = [player] {
    return std::ranges::any_of(Game->slgCom->getHelpMeInfos(), [player](const LeagueHelper& helper) {
      return helper.unit_info.player_id == player;
    });
  };
  Game->slgCom->ask(Game->slgCom, {.holds = helps,
                                   .text = [] { return stringCfgCom.content("slg_team_cancle_helpMe"); },
                                   .send = [player] { Game->slgCom->reqKickHelpLeague(player); },
                                   .command = Cmd::dismiss_helper,
                                   .silencedAs = "helpMe"});
}

void openDefence() { Game->slgCom->openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Def); }

void showOnMap(int pos, MapJump how) {
  // The closing of the screens is handed to the jump and not done here. For a position of 0 there
  // is no jump, and the screens stay open.
  const engine::Callback closeOthers{Game->slgMapCom, [] { Game->uiManager->closeAllView(); }};
  if (pos != 0) Game->slgMapCom->jumpToSlgMapPosByKey(pos, closeOthers, how);
}
