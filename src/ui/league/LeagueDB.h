#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "ui/league/LeagueCp.h"
#include "ui/league/LeagueGifts.h"
#include "ui/league/LeagueHelp.h"
#include "ui/league/LeagueRecord.h"

/// The player's league, his membership in it, and the leagues that he could join.
class LeagueDB : public Module, public LeagueHelp, public LeagueGifts, public LeagueCp {
 public:
  void clear() override;
  /// Those of `Cmd::league_items` and `Cmd::my_league_items` have `ids_list`: which of their fields are new.
  void onProtocol(int command, const engine::Value& data);

  // --- the league ---
  const LeagueData& getLeagueData() const { return my_league_info_; }
  std::int64_t getMyLeagueId() const { return my_league_info_.id; }
  /// 0 while nothing is known.
  int getCurLeagueLv() const { return my_league_info_.lv; }
  /// A text for "none" outside one.
  std::string getLeagueName() const;
  /// Empty outside one.
  const std::string& getLeagueNameForSDK() const { return my_data_.name; }

  /// Those who are there come first.
  std::vector<LeagueMemberData> getSortMemberList(int sort = E_LEAGUE_SORT_TYPE::DEFAULT) const;
  std::vector<LeagueApplyData> getSortApplyList(int sort = E_LEAGUE_SORT_TYPE::DEFAULT) const;
  void updateApplyList(std::int64_t application);

  /// From the newest to the oldest.
  std::vector<LeagueRecordData> getLeagueRecordByType(int type) const;
  std::optional<LeagueRecordData> getNewRecord() const;

  // --- the player's membership ---
  const LeagueMyData& getMyData() const { return my_data_; }
  /// The player's job may answer applications, and some wait.
  bool checkHasApplyPlayer() const;
  std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> getPrivilegeToOther(int job, std::int64_t player) const;
  bool isCanDonate() const { return canDonate_; }
  void setIsCanDonate(bool canDonate);

  // --- the league's skills, rows of `LeagueSkillConfig` by `E_L_SKILL_TYPE` ---
  const std::map<int, int>& getLeagueSkillList() const { return league_skill_data_; }
  /// Its next level has its own price, so it shows before the server lists the skills anew.
  void raiseSkill(int kind);
  /// Whether the league has come far enough for the level after this one.
  bool checkCanUpgrade(int skillLevel) const;
  bool isShowLeagueSkillRed() const;

  // --- the way into a league ---
  const std::vector<LeagueListData>& getLeagueList() const { return league_list_; }
  void updateLeagueOp(std::int64_t league, bool isApply);
  /// 0 while it isn't known.
  std::int64_t getApplyId(std::int64_t league) const;
  const std::vector<LeagueListData>& getLeagueInviteList() const { return league_invite_list_; }
  void updateLeagueInviteList(std::int64_t invitation);

  /// What waits there for the player.
  int getRedNum() const;

  /// Whether the hall shows its buttons; kept until the client ends.
  bool getShowBtn() const { return is_show_btn_; }
  void setShowBtn(bool shows) { is_show_btn_ = shows; }

 private:
  void onLeagueItem(int item, const engine::Value& data);
  void onMyItem(int item, const engine::Value& data);
  void setExp(std::int64_t exp);
  void addRecord(const engine::Value& entry);
  void readSkills(const engine::Value& rows);

  LeagueData my_league_info_;
  LeagueMyData my_data_;
  std::vector<LeagueListData> league_list_;
  std::vector<LeagueListData> league_invite_list_;
  std::vector<LeagueRecordData> league_record_;
  std::map<int, int> league_skill_data_ = lowestSkills();
  bool canDonate_ = true;
  bool is_show_btn_ = false;

  static std::map<int, int> lowestSkills();
};
