#include "Progress.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

/// A row and what must be reached before it.
struct Goal {
  const Sheet* sheet;
  const Sheet::Row* row;
  std::vector<Reference> needs;
  bool isReached = false;
};

class Progress {
 public:
  explicit Progress(const Sheets& sheets) {
    for (const auto& [name, sheet] : sheets) addGoals(sheet);
    for (Goal& goal : goals_) byKey_[{goal.sheet->getName(), keyOf(*goal.row)}] = &goal;
  }

  /// Goes over all goals until nothing more opens.
  void play() {
    for (bool opened = true; opened;) {
      opened = false;
      for (Goal& goal : goals_) {
        if (goal.isReached || findBarrier(goal)) continue;
        goal.isReached = opened = true;
      }
    }
  }

  void report(Findings& findings) const {
    for (const Goal& goal : goals_) {
      if (goal.isReached) continue;
      const Reference& barrier = *findBarrier(goal);
      goal.sheet->report(
          findings, *goal.row, goal.sheet->getColumns().front(),
          fmt::format("can't be reached before {} {}{}", barrier.table, barrier.key, barrier.reason));
    }
  }

 private:
  static std::string keyOf(const Sheet::Row& row) { return row.cells.front().print(); }

  /// Only tables whose headers speak of progress have goals.
  void addGoals(const Sheet& sheet) {
    const auto& columns = sheet.getColumns();
    const auto uses = [&](const char* word) {
      return std::any_of(columns.begin(), columns.end(),
                         [&](const auto& column) { return column.has(word); });
    };
    const bool hasLevels = uses("step");
    const bool isChain = uses("leads");
    if (!uses("needs") && !hasLevels && !isChain) return;

    std::map<std::int64_t, Goal> goals;
    for (const Sheet::Row& row : sheet.getRows()) goals[row.cells.front().toInt()] = {&sheet, &row, {}};
    std::set<std::int64_t> led{goals.empty() ? 0 : goals.begin()->first};
    for (auto& [key, goal] : goals) {
      const Reference self{sheet.getName(), keyOf(*goal.row), ""};
      const auto next = goals.find(key + 1);
      if (hasLevels && next != goals.end()) next->second.needs.push_back(self);
      for (std::size_t i = 0; i < columns.size(); ++i) {
        for (const Reference& reference : referencesOf(columns[i], goal.row->cells[i])) {
          if (columns[i].has("needs")) goal.needs.push_back(reference);
          if (columns[i].has("step") && next != goals.end()) next->second.needs.push_back(reference);
          if (!columns[i].has("leads")) continue;
          const std::int64_t follower = std::stoll(reference.key);
          if (led.insert(follower).second && goals.contains(follower)) goals[follower].needs.push_back(self);
        }
      }
    }
    for (auto& [key, goal] : goals) {
      if (isChain && !led.contains(key))
        goal.needs.push_back({sheet.getName(), keyOf(*goal.row), ", to which no row leads"});
      goals_.push_back(std::move(goal));
    }
  }

  /// What still keeps a goal from being reached. Rows without conditions are no barrier.
  const Reference* findBarrier(const Goal& goal) const {
    const auto barrier = std::find_if(goal.needs.begin(), goal.needs.end(), [&](const Reference& need) {
      const auto known = byKey_.find({need.table, need.key});
      return known != byKey_.end() && !known->second->isReached;
    });
    return barrier == goal.needs.end() ? nullptr : &*barrier;
  }

  std::vector<Goal> goals_;
  std::map<std::pair<std::string, std::string>, const Goal*> byKey_;
};

}  // namespace

void checkProgress(const Sheets& sheets, Findings& findings) {
  Progress progress(sheets);
  progress.play();
  progress.report(findings);
}
