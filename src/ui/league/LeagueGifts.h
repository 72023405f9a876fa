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
  const List& getGiftList() const { return m_tgiftList; }
  void delGiftById(std::int64_t id) { m_tgiftList.erase(id); }

  /// What all of them were worth, which raises the gifts' level.
  std::int64_t getGiftScore() const { return m_giftScore; }
  /// How far the league has filled its great gift, a row of `LeagueGiftConfig`.
  std::int64_t getGiftProgress() const { return m_giftProgress; }
  int getMainGiftId() const { return m_main_gift_id; }

  /// Lets go of those whose time is up; to be called every second. True when the red marks have changed.
  bool updateGiftList();
  bool isLeagueGiftRed() const { return m_canOpenGiftFlags && !m_tgiftList.empty(); }

 protected:
  void onLeagueGiftInfo(const engine::Value& data);
  void onLeagueGiftUpdate(const engine::Value& data);
  void clearGifts() { *this = {}; }

 private:
  void readProgress(const engine::Value& data);
  void addGifts(const engine::Value& gifts);
  /// Who has left a league isn't told of gifts for a day. True when that has just ended.
  bool calcCanOpenGiftFlag(bool forced);

  double m_last_quit_time = 0;
  int m_main_gift_id = 0;
  std::int64_t m_giftScore = 0;
  std::int64_t m_giftProgress = 0;
  List m_tgiftList;
  bool m_canOpenGiftFlags = false;
};
