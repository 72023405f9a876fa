#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/LeagueType.h"

struct HallPlace;

/// The league's controller.
class LeagueCom : public BaseCom {
 public:
  LeagueCom();

  // --- companions that members lend to each other ---
  void reqGetLeagueHelpInfo(Done done = {}) { request(27100, {0}, std::move(done)); }
  /// Lends one of the player's. The callback also hears of a refusal.
  void reqLeagueHelp(int companion, Done done = {}) { request(27101, {companion}, std::move(done)); }

  void reqToGetLeagueSkill() { NOT_BUILT(); }

  // --- the league's ground, and two members who sit together there ---
  void openLeagueEnterUI();
  /// For the hall's button: nothing while the player isn't there.
  void leaveLeagueEnterUI();
  void reqLeagueCpInfo(Done done = {}) { request(27050, {0}, std::move(done)); }
  void inviteToLeagueCp(std::int64_t player);
  /// With a seat for each.
  void acceptLeagueCp(std::int64_t inviter, const HallPlace& own, const HallPlace& other);
  void stopLeagueCp(const engine::Callback& settled = {});
  /// Who stops early is asked first.
  void askToStopLeagueCp();
  /// One of the awards on the way, from 1 on. The callback also hears of a refusal.
  void reqLeagueGetAward(int award, Done done, engine::Callback timeout);
  /// Asks whether something happens.
  void reLeagueCpEventtri() { request(27053, {0}); }
  void reqLeagueCpEventOper(int answer, Done done) { request(27054, {answer}, std::move(done)); }
  /// Opens what has happened.
  void clickCpEvent();

  void openLegaueMainUI() { NOT_BUILT(); }
  void openLeagueInfoUI() { NOT_BUILT(); }
  void openLeagueSkillUI() { NOT_BUILT(); }
  void openLeague() { NOT_BUILT(); }
  void openLeagueDonateUI() { NOT_BUILT(); }
  /// Moves the player's castle to where his league gathers, once he has agreed.
  void openMoveCastle() { NOT_BUILT(); }
  /// Looks for leagues or players by their names.
  enum Sought { Leagues = 1, Players = 2 };
  void openLeagueSearchUI(int /*sought*/) { NOT_BUILT(); }
  void inviteToJoinLeague(const std::vector<std::int64_t>& /*players*/) { NOT_BUILT(); }
  /// Asks whether the player is in a league.
  void reqPlayerLeagueData(engine::Callback done = {}) { NOT_BUILT(, done); }
  /// Asks for the player's own league.
  void reqLeagueData() { NOT_BUILT(); }
  void reqToUpdateLeagueData(const std::vector<E_LEAGUE_UPDATE_ID::Type>& /*changed*/, Done = {}) {
    NOT_BUILT();
  }

 private:
  void listenToLeagueCp();
  enum CpStep { Invite = 0, Accept = 1, Stop = 2 };
  void reqLeagueCpOper(CpStep step, std::int64_t player, const engine::Value::List& seat,
                       const engine::Value::List& otherSeat, Done done = {}, engine::Callback timeout = {});
};
