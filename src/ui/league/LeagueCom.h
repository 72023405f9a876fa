#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/LeagueType.h"

struct HallPlace;
struct LeagueCondition;
struct LeagueMemberData;

/// The league's controller.
class LeagueCom : public BaseCom {
 public:
  LeagueCom();

  // --- the league and the player's membership ---
  /// By default the player's own.
  void reqLeagueData(std::int64_t league = 0, Done done = {}) {
    request(Cmd::league, {league}, std::move(done));
  }
  /// Asks whether the player is in a league.
  void reqPlayerLeagueData(Done done = {}) { request(Cmd::my_league, {0}, std::move(done)); }
  using Items = std::vector<E_LEAGUE_UPDATE_ID::Type>;
  void reqToUpdateLeagueData(const Items& changed, Done done = {});
  void reqToUpdatePlayerLeagueData(const Items& changed);
  void reqToRecord(Done done = {}) { request(Cmd::league_log, {0}, std::move(done)); }

  // --- the way into a league, and out of it ---
  void reqToCreateLeague(const std::string& name, Done done = {}) {
    request(Cmd::league_found, {name}, std::move(done));
  }
  void reqLeagueList(Done done = {});
  void reqLeagueCondition(std::int64_t league, Done done = {}) {
    request(Cmd::league_condition, {league}, std::move(done));
  }
  /// Open screens are told of the league that was found.
  void reqToSearchLeague(const std::string& name, Done done = {}) {
    request(Cmd::league_search, {name}, std::move(done));
  }
  void reqToJoinLeague(std::int64_t league) { request(Cmd::league_apply, {league}); }
  void reqUndoApply(std::int64_t application, std::int64_t league);
  enum Answer { Accept = 0, Reject = 1 };
  void reqToApprove(std::int64_t invitation, Answer answer) {
    request(Cmd::league_answer_invitation, {invitation, answer});
  }
  void reqToQuitLeague() { request(Cmd::league_quit, {0}); }

  // --- for those whose job allows it ---
  void inviteToJoinLeague(const std::vector<std::int64_t>& players);
  void approveJoinLeague(const std::vector<std::int64_t>& applications, Answer answer);
  void reqToChangeLeagueSetting(const LeagueCondition& condition, Done done = {});
  /// An `E_LEAGUE_PRIVILEGE_TYPE`, or 0 to hand the league over.
  void appointLeagueJob(std::int64_t player, int operation, Done done = {});
  void reqToChangeAnnouncement(const std::string& text, Done done = {});

  // --- donations and the league's skills ---
  /// A row of `LeagueExchangeConfig`.
  void reqToDonate(int exchange) { request(Cmd::league_donate, {exchange}); }
  void reqToUpgradeLeagueSkill(int kind) { request(Cmd::league_raise_skill, {kind}); }
  void reqToGetLeagueSkill(Done done = {}) { request(Cmd::league_skills, {0}, std::move(done)); }

  // --- companions that members lend to each other ---
  void reqGetLeagueHelpInfo(Done done = {}) { request(Cmd::league_help, {0}, std::move(done)); }
  /// Lends one of the player's. The callback also hears of a refusal.
  void reqLeagueHelp(int companion, Done done = {}) {
    request(Cmd::lend_companion, {companion}, std::move(done));
  }

  // --- gifts to all members ---
  void reqLeagueGiftInfo() { request(Cmd::league_gifts, {0}); }
  /// With id 0 all of them.
  void reqOpenLeagueGift(std::int64_t gift) { request(Cmd::league_open_gift, {gift}); }

  // --- the league's ground, and two members who sit together there ---
  void openLeagueEnterUI();
  /// From whatever is open there back to the city.
  void leaveLeagueEnterUI();
  void reqLeagueCpInfo(Done done = {}) { request(Cmd::league_pair, {0}, std::move(done)); }
  void inviteToLeagueCp(std::int64_t player);
  /// With a seat for each.
  void acceptLeagueCp(std::int64_t inviter, const HallPlace& own, const HallPlace& other);
  void stopLeagueCp(const engine::Callback& settled = {});
  /// Who stops early is asked first.
  void askToStopLeagueCp();
  /// One of the awards on the way, from 1 on. The callback also hears of a refusal.
  void reqLeagueGetAward(int award, Done done, engine::Callback timeout);
  /// Asks whether something happens.
  void reLeagueCpEventtri() { request(Cmd::league_pair_event, {0}); }
  void reqLeagueCpEventOper(int answer, Done done) {
    request(Cmd::league_pair_answer, {answer}, std::move(done));
  }
  /// Opens what has happened.
  void clickCpEvent();

  // --- screens ---
  /// The hall for members, for all others the way into a league.
  enum HallMode { Notice = 1, Buttons = 2 };
  void openLeague(std::optional<HallMode> mode = {});
  void openLeagueUI();
  void openLegaueMainUI(std::optional<HallMode> mode = {});
  void openLeagueCreateUI();
  enum ListMode { Leagues = 1, Invitations = 2 };
  void openLeagueListUI(ListMode mode = Leagues);
  /// Looks for leagues or players by their names.
  enum Sought { League = 1, Players = 2 };
  void openLeagueSearchUI(Sought sought);
  void openLeagueInfoUI();
  void openLeagueSettingUI();
  void openLeagueApplyListUI();
  void openLeagueMemberDetailUI(const LeagueMemberData& member);
  void openLegaueConditionDetailUI(std::int64_t league, const std::string& name);
  void openLeagueDonateUI();
  void openLeagueSkillUI();
  void openLeagueGiftUI();
  void openLeagueGiftLogUI();
  /// Moves the player's castle to where his league gathers, once he has agreed.
  void openMoveCastle();

 private:
  void update(double dt) override;
  void onLeagueItems(const Reply& reply);
  void onMyItems(const Reply& reply);
  void onLeagueChange();
  void openAnew();

  void listenToLeagueCp();
  enum CpStep { Ask = 0, Agree = 1, Part = 2 };
  void reqLeagueCpOper(CpStep step, std::int64_t player, const engine::Value::List& seat,
                       const engine::Value::List& otherSeat, Done done = {}, engine::Callback timeout = {});
};
