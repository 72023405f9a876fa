#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/Triple.h"

struct AttrData;

/// The lowest rank.
inline constexpr int InitDhId = 1100;

/// The player's rank of cultivation, which is his level as well; a part of his record. A rank's id is its big
/// level × 1000 + its slot × 100. An id below the lowest rank counts as that one, and where an id may be left
/// out it is the player's own. Experience is counted in days, 360 to a year.
class DhRank {
 public:
  // --- the player's rank and how far the next one is ---
  int getCurDHId() const;
  std::int64_t getDHExp() const;
  struct Progress {
    std::int64_t done;
    std::int64_t span;  // from the player's rank to the next
  };
  Progress getCurDhExpProgress() const;
  bool checkDHCanUpgrade() const;
  /// What the next rank asks for, 0 for nothing.
  std::int64_t getDHUpgradeNeedRolePower() const;
  std::int64_t getDHUpgradeNeedExp() const;
  std::int64_t getDHUpgradeNeedDupLevel() const;

  // --- ranks ---
  struct Parts {
    int bigLevel;
    int slot;
  };
  static Parts splitCurDhId(int id) { return {id / 1000, id / 100 % 10}; }
  static int getMaxDHId();
  static bool isDHMax(int id);
  static std::vector<Triple> getDHCondition(int id);
  static std::vector<Triple> getNextDhCondition(int id);
  /// The experience at which the rank is reached, and that at which the next one is.
  static std::int64_t getDHConditionExpLimit(int id);
  static std::int64_t getDHExpLimit(int id);
  struct OpenSystem {
    int id;
    std::string des;
  };
  static std::vector<OpenSystem> getDHOpenSystemList(int id);
  static std::vector<AttrData> getDHWorshipData(int id);

  // --- how ranks show ---
  std::string getDHName(int id) const;
  std::string getDHName() const { return getDHName(getCurDHId()); }
  static int getDHQuality(int id);
  /// The colour of the names of players of that rank; the second one is for light grounds.
  static engine::Color getDHNameColor(int id, bool second = false);
  engine::Color getDHNameColor() const { return getDHNameColor(getCurDHId()); }
  static std::optional<engine::Color> getDHNameOutline(int id);
  /// Days, or years with two decimals.
  static std::string getDHDay(std::int64_t days);
  /// Days, or years and days.
  static std::string getDHYearAndDay(std::int64_t days);

  // --- the conditions of ranks in words ---
  /// One on all companions.
  struct ExtCondition {
    std::string text;
    std::int64_t current;
    int required;
  };
  static std::vector<ExtCondition> getDHExtCondition(int rank);
  struct Segment {
    std::string text;
    engine::Color color;
  };
  /// The stage that the next rank asks for and the one that the player has reached.
  std::vector<Segment> getDHConditionContent() const;
};
