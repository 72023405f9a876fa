#pragma once

#include <cstdint>

// What changes in a home city while nobody does anything. The local server reckons it so, and the client
// shows it in between its messages. Times are seconds since the epoch.

/// How the castle stands. What raiders have taken of its prosperity comes back, a point a minute.
struct Prosperity {
  std::int64_t total = 0;
  std::int64_t lost = 0;  // at that time:
  double since = 0;

  std::int64_t getCurrent(double now) const;
  /// When all of it will be back.
  double getFullTime() const { return since + static_cast<double>(lost) * 60; }
  /// At a share of its prosperity or below, the castle lies in ruins.
  bool isRuins(double now) const { return now < getRuinsEnd(); }
  /// When it rises from them; 0 when it doesn't lie in ruins.
  double getRuinsEnd() const;
};

/// What a building has stored by itself: so much at a time, which is 0 while nothing is added.
struct CityStore {
  std::int64_t amount = 0;
  double since = 0;
};

struct CityOutput {
  std::int64_t stored = 0;
  std::int64_t most = 0;
};

/// Springs, trees, grass and crystals.
bool isProducing(int buildingType);

/// For a key of `SlgBuildLvConfig`. `factor` is what technologies and privileges make of its output; while
/// the castle lies in ruins it's half of that.
CityOutput calcCityOutput(std::int64_t level, const CityStore& store, double factor, const Prosperity& castle,
                          double now);

/// How much the warehouse hides from raiders; a high VIP level hides more.
std::int64_t getHiddenStock(std::int64_t amount, std::int64_t vip);
