#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/Value.h"

/// How far the player is in the event of a server's first days. It belongs to `SevenDayCom`. The days of
/// `ActivitySevenConfig` with one `act_flag` are a round, and each round has its own points.
class SevenDayDB {
 public:
  void clear() { *this = {}; }
  void onProtocol(int command, const engine::Value& data);

  // --- days ---
  /// How many days the server is open, up to the last one of the event.
  static int getOpenDay();
  static bool checkDayOpen(int day);
  /// The present round; nothing once its days are over.
  static std::optional<std::int64_t> getActFlag();
  static std::vector<int> getActIds();

  // --- points, and the awards for them ---
  std::int64_t getSevenDayPoint() const { return seven_day_point_; }
  static std::int64_t getMaxPoint();
  static std::vector<int> getActAwardIds();
  bool checkSevenDayAwardIsGot(int award) const { return seven_day_got_list_.contains(award); }

  // --- what waits for the player ---
  bool getSevenDayPointRed() const;
  /// Whether he can take something of an activity.
  static bool checkActCanGetAward(int day, int activity);
  /// Whether the day's goods are left, until he has looked at any day's.
  bool checkShopCanBuy(int day) const;
  void setSevenShopCheck() { shop_red_check_ = true; }
  bool getDayRedShow(int day) const;
  bool checkSevenDayRed() const;

 private:
  std::int64_t seven_day_point_ = 0;
  std::set<int> seven_day_got_list_;
  bool shop_red_check_ = false;
};
