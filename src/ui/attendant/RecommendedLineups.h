#pragma once

#include <set>
#include <string>
#include <vector>

/// A lineup that the game recommends.
struct RecommendedLineup {
  int id = 0;
  int type = 0;
  bool is_recommend = false;  // above the others of its type
  std::string name;
  std::string desc;
  std::vector<int> attendant_list;
  std::vector<int> talisman_tid_list;
};

/// The recommended lineups, and which of them the player has just completed; a part of the companions' store.
class RecommendedLineups {
 public:
  /// Empty when there is no such lineup.
  static RecommendedLineup parseRecommendData(int id);
  static std::vector<RecommendedLineup> getRecommendListByType(int type);
  /// Names the race that the player has trained most.
  static std::string getRecommendTips();

  /// The player has gained a companion or a talisman; 0 for none.
  void addAttendantRecommendSatisfy(int companion, int talisman = 0);
  /// He has completed it and not looked at it since.
  bool checkRecommendIdShowRed(int id) const { return completed_.contains(id); }
  bool checkRecommendShowRedByType(int type) const;
  bool checkRecommendShowRed() const { return !completed_.empty(); }
  void clearRecommendIdRed(int id);

 private:
  std::set<int> completed_;
};
