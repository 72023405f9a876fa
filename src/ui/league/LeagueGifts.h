#pragma once

#include <cstdint>
#include <map>

#include "ui/league/LeagueRecord.h"

namespace engine {
class Value;
}

/// Gifts that wait for every member; a part of the league's record. They end by the clock.
class LeagueGifts {
 public:
  using List = std::map<std::int64_t, LeagueGiftData>;  // by their ids
  const List& getGiftList() const { return tgiftList_; }
  void delGiftById(std::int64_t id) { tgiftList_.erase(id); }

  /// What all of them were worth, which raises the gifts' level.
  std::int64_t getGiftScore() const { return giftScore_; }
  /// How far the league has filled its great gift, a row of `LeagueGiftConfig`.
  std::int64_t getGiftProgress() const { return giftProgress_; }
  int getMainGiftId() const { return main_gift_id_; }

  /// Lets go of those whose time is up; to be called every second. True when the red marks have changed.
  bool updateGiftList();
  bool isLeagueGiftRed() const { return canOpenGiftFlags_ && !tgiftList_.empty(); }

 protected:
  void onLeagueGiftInfo(const engine::Value& data);
  void onLeagueGiftUpdate(const engine::Value& data);
  void clearGifts() { *this = {}; }

 private:
  void readProgress(const engine::Value& data);
  void addGifts(const engine::Value& gifts);
  /// Who has left a league isn't told of gifts for a day. True when that has just ended.
  bool calcCanOpenGiftFlag(bool forced);

  double last_quit_time_ = 0;
  int main_gift_id_ = 0;
  std::int64_t giftScore_ = 0;
  std::int64_t giftProgress_ = 0;
  List tgiftList_;
  bool canOpenGiftFlags_ = false;
};
