#pragma once

#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/Triple.h"

/// How a day of the monthly sign-in stands.
namespace E_DAILY_SIGN_STATE {
enum Type {
  NOT_YET = 0,
  GOT = 1,
  GET_AGAIN = 2,  // taken once; after a top-up of the day it can be taken again
  GET_ONE = 3,
};
}  // namespace E_DAILY_SIGN_STATE

/// The sign-in that rewards every day of a month.
class DailySignCom : public BaseCom {
 public:
  DailySignCom();
  void clear() override;

  void reqDailySignInfo(Done done = {}) { request(Cmd::daily_sign, {0}, std::move(done)); }
  void reqToGetDailySign(Done done = {}) { request(Cmd::daily_sign_award, {0}, std::move(done)); }

  /// The day of the month's list whose reward is today's.
  int getCurSignDay() const { return day_; }
  E_DAILY_SIGN_STATE::Type getCurState() const { return state_; }
  bool checkDailySignRed() const;

  struct Day {
    int id = 0;
    E_DAILY_SIGN_STATE::Type state = E_DAILY_SIGN_STATE::NOT_YET;
    Triple award;

    bool operator==(const Day&) const = default;
  };
  /// The days of this month.
  std::vector<Day> getDataList() const;
  /// The player has tapped on a day.
  void onSignGetClicked(int day);

 private:
  int day_ = 1;
  E_DAILY_SIGN_STATE::Type state_ = E_DAILY_SIGN_STATE::GET_AGAIN;
  bool hasToppedUp_ = false;
};
