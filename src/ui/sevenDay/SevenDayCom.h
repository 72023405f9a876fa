#pragma once

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/sevenDay/SevenDayDB.h"

/// The event of a server's first days: each day brings two activities, a leaderboard and goods.
class SevenDayCom : public BaseCom {
 public:
  SevenDayCom();
  void clear() override { db_.clear(); }

  SevenDayDB& getDB() { return db_; }

  void reqToSevenDayData(Done done = {}) { request(Cmd::seven_days, {0}, std::move(done)); }
  void reqToGetSevenDayPointAward(int award) { request(Cmd::seven_days_award, {award}); }

  bool isSevenDayActOpen() const;
  /// Whether something waits for the player there.
  bool checkSevenDayRed() const { return db_.checkSevenDayRed(); }

  void openSevenDayUI();
  /// The awards for the player's points.
  void openSevenDayAwardUI();

 private:
  SevenDayDB db_;
};
