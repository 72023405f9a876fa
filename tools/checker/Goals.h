#pragma once

#include <limits>

#include "References.h"

struct Goal;

/// So many of these rows.
struct Need {
  std::vector<const Goal*> rows;
  std::size_t count = 1;
  std::string reason;  // what it was named by
};

/// A row on the way of a player.
struct Goal {
  /// Times are counted in the rows that guide players, such as core tasks.
  static constexpr int kNever = std::numeric_limits<int>::max();

  const Sheet* sheet = nullptr;
  const Sheet::Row* row = nullptr;
  std::vector<Need> needs;  // before it is reached
  std::vector<Need> asks;   // by the time that it is reached
  bool isThing = false;     // which others bring
  int ledTo = 0;            // players get here when their guide says so, not before
  int time = kNever;        // when it is reached
  int order = kNever;       // as the how manieth
};

/// All rows of all tables, and what their headers say of how players get on (res/config/README.md).
class Goals {
 public:
  explicit Goals(const Sheets& sheets);

  using Table = std::map<std::int64_t, Goal>;
  std::map<std::string, Table>& all() { return tables_; }
  /// The rows that lead players, in their order.
  const std::vector<Goal*>& getGuides() const { return guides_; }

 private:
  Goal* find(const Reference& reference);
  std::vector<Need> needsOf(const Sheet::Column& column, const engine::Value& cell);
  Need companions(std::string_view column, const Triple& triple);
  void addColumn(const Sheet& sheet, std::size_t index);
  void addChain(const Sheet& sheet, std::size_t index);
  void addSources(Goal& goal);
  void follow(Goal& guide, int time);

  std::map<std::string, Table> tables_;
  std::vector<Goal*> guides_;
  std::map<const Goal*, std::vector<const Goal*>> givers_;
  std::set<std::string> chains_;
  std::map<std::string, std::int64_t> asked_;  // the farthest row of a table that guides have asked for
};
