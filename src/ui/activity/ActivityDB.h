#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "lib/DailyCount.h"
#include "types/ActivityType.h"
#include "util/RichMessage.h"

/// An item of an activity, a row of `ActivityContentConfig`, as the server keeps it for the player.
struct ActContent {
  int id = 0;  // of the activity
  int content_id = 0;
  ActState::Type state = ActState::Got;
  std::int64_t progress = 0;   // of a gift: how often it has been bought
  double expire_time = 0;      // a time of the server; 0 for never
  double accept_time = 0;      // when it began
  std::int64_t left_time = 0;  // how often it can still be had
  int day = 0;                 // of the login days, which share one row

  bool isAlive(double now) const { return expire_time == 0 || expire_time > now; }
  bool operator==(const ActContent&) const = default;
};

/// What the player has paid in once comes back over seven days.
struct InvestmentData {
  int day = 0;  // since he paid in; 0 before
  std::set<int> got_awards;
  int round = 1;  // of the rewards

  /// Whether a day's reward waits for him.
  bool isWaiting() const;
};

/// Who else has won something, the latest first.
using ActivityLog = std::vector<std::vector<RichParam>>;

/// What the server tells of the activities. It belongs to `ActivityCom`.
class ActivityDB {
 public:
  void clear() { *this = {}; }
  void onProtocol(int command, const engine::Value& data);

  // --- items ---
  /// Works out anew what depends on the player's account. What is done with for good leaves.
  void refreshData();
  /// Of a type, an `E_ACT_CONTENT_TYPE`; null when the player takes part in none.
  const ActContent* findOfType(int type) const;
  /// Null when the player doesn't take part.
  const ActContent* getActContent(int content) const;
  /// The items of an activity: first what can be taken, last what has been.
  std::vector<ActContent> getActData(int activity) const;
  bool checkActiveContenCanSubmit(int activity) const;
  /// Of the activity's first item, an `E_ACT_CONTENT_TYPE`; -1 without one.
  static int getContentType(int activity);

  // --- whether something is open: as long as the server keeps it for the player ---
  bool isOpen(int activity) const;
  bool isContentOpen(int content) const;

  // --- what waits for the player ---
  std::int64_t getUnGotNum(int activity) const;
  /// Some activities, such as those that cost him something, only remind him until he has looked.
  void setActChecked(int activity);
  bool getActCheckRed(int activity) const;
  bool isRead(int activity) const { return read_.contains(activity); }
  void addReadAct(int activity) { read_.insert(activity); }

  // --- login days ---
  int getLoginCount() const { return logins_; }
  bool isSignIn(int day) const;
  /// The first seven, in their order.
  std::vector<ActContent> get7DayLst() const;

  // --- the fund ---
  bool isFundBought() const { return isFundBought_.value_or(false); }
  /// Nobody buys it before it is known whether he has it.
  bool canBuyFund() const { return isFundBought_ == false; }
  std::int64_t getFundTotal() const { return fundTotal_; }  // players who have bought it

  // --- the lottery ---
  std::int64_t getPoolData() const { return pool_; }
  std::int64_t getTdyLdTimes() const { return drawsToday_.get(); }
  const ActivityLog& getLog() const { return lotteryLog_; }

  // --- meals, counted from 1 ---
  bool hasGot(int meal) const { return meals_.contains(meal); }
  void addGotIdx(int meal) { meals_.insert(meal); }
  int getSpecialIndex() const { return specialMeal_; }

  // --- the cornucopia ---
  const ActivityLog& getJuLog() const { return castLog_; }
  std::int64_t getRemainTimes() const { return castsLeft_; }

  const InvestmentData& getInvestmentActData() const { return investment_; }

 private:
  void setActLst(const engine::Value& records);
  void updateActLst(const engine::Value& records);
  void setInvestmentActData(const engine::Value& data);
  ActContent dayOf(int day) const;

  std::map<int, ActContent> contents_;
  std::set<int> read_;
  std::set<int> checked_;
  std::string signs_;  // a character for each login day, the first one last
  int logins_ = 0;
  std::optional<bool> isFundBought_;
  std::int64_t fundTotal_ = 0;
  std::int64_t pool_ = 0;
  DailyCount drawsToday_;
  ActivityLog lotteryLog_;
  std::set<int> meals_;
  int specialMeal_ = 0;
  std::int64_t castsLeft_ = 0;
  ActivityLog castLog_;
  InvestmentData investment_;
};
