/*
 * Simulates the order in which rows open and explains those that stay shut or open too late.
 * Progress::play stamps each row it reaches with a time, the round of guides, and with an order, a
 * running number over all rounds. Progress::report reads these stamps, so play has to run first.
 * To explain a row, it follows the need that was fulfilled last from row to row and turns the path
 * into one message.
 */
#include "Progress.h"

#include <fmt/format.h>

#include <algorithm>

#include "Goals.h"

namespace {

bool isMet(const Need& need) {
  std::size_t missing = need.count;
  for (auto row = need.rows.begin(); missing > 0 && row != need.rows.end(); ++row) {
    if ((*row)->time != Goal::kNever) --missing;
  }
  return missing == 0;
}

/// The row that fulfils a need: those that come first are taken. Null when there are too few.
const Goal* lastOf(const Need& need) {
  if (need.rows.size() < need.count) return nullptr;
  // A copy, because nth_element reorders. With a count of 2 and rows of the orders 5, 9 and 3, the
  // result is the row of order 5: by then two are there.
  std::vector<const Goal*> rows = need.rows;
  const auto last = rows.begin() + static_cast<std::ptrdiff_t>(need.count) - 1;
  std::nth_element(rows.begin(), last, rows.end(),
                   [](const Goal* one, const Goal* other) { return one->order < other->order; });
  return *last;
}

/// What keeps a row waiting longest. Null when nothing does.
const Need* findBarrier(const Goal& goal) {
  const auto orderOf = [](const Need& need) {
    const Goal* last = lastOf(need);
    // A need with too few rows ranks like one whose last row is never reached.
    return last ? last->order : Goal::kNever;
  };
  const auto barrier =
      std::max_element(goal.needs.begin(), goal.needs.end(),
                       [&](const Need& one, const Need& other) { return orderOf(one) < orderOf(other); });
  return barrier == goal.needs.end() ? nullptr : &*barrier;
}

std::string describe(const Goal& goal) {
  const auto name = goal.sheet->findColumn("name");
  const std::string text = name ? " " + goal.row->cells[*name].toText() : "";
  return fmt::format("{} {}{}", goal.sheet->getName(), goal.row->cells.front().print(), text);
}

class Progress {
 public:
  explicit Progress(const Sheets& sheets) : goals_(sheets) {}

  /// Goes with the guides, and each time over all that still waits until nothing more opens.
  void play() {
    std::vector<Goal*> waiting;
    for (auto& [name, table] : goals_.all()) {
      for (auto& [key, goal] : table) waiting.push_back(&goal);
    }
    int reached = 0;
    // One round more than there are guides: the last one opens rows whose ledTo equals the number
    // of guides, and checkAsk says of those that nobody leads there.
    for (int now = 0; now <= static_cast<int>(goals_.getGuides().size()); ++now) {
      const auto open = [&](Goal* goal) {
        if (goal->ledTo > now || !std::all_of(goal->needs.begin(), goal->needs.end(), isMet)) return false;
        goal->time = now;
        goal->order = ++reached;
        return true;
      };
      // The predicate stamps rows while it goes, so rows further on in the same pass already see
      // them. Rows further up need another pass: if A needs B and B stands behind it, the first
      // pass opens B, the second A, and the third removes nothing and ends the round.
      while (std::erase_if(waiting, open) > 0) {
      }
    }
  }

  void report(Findings& findings) {
    for (const auto& [name, table] : goals_.all()) {
      for (const auto& [key, goal] : table) {
        if (goal.time != Goal::kNever) {
          for (const Need& ask : goal.asks) checkAsk(goal, ask, findings);
        } else if (!goal.isThing) {
          checkBarrier(goal, *findBarrier(goal), findings);
        }
      }
    }
  }

 private:
  static void report(const Goal& goal, std::string_view text, Findings& findings) {
    goal.sheet->report(findings, *goal.row, goal.sheet->getColumns().front(), text);
  }

  /// Names the mistake itself, not all that waits behind it.
  static void checkBarrier(const Goal& goal, const Need& barrier, Findings& findings) {
    const Goal* next = lastOf(barrier);
    if (!next) {
      report(goal,
             barrier.reason.empty() ? "no row leads here" : "needs more than there are" + barrier.reason,
             findings);
      return;
    }
    std::string path;
    std::set<const Goal*> passed;
    bool isOthers = false;  // another row on the path tells of it
    // Ends at a need with too few rows, back at the row itself, or at a circle that doesn't
    // contain it; without the set, that last case would loop forever.
    while (next && next != &goal && passed.insert(next).second) {
      path += (path.empty() ? "" : ", which needs ") + describe(*next);
      isOthers = isOthers || !next->isThing;
      next = lastOf(*findBarrier(*next));
    }
    if (next == &goal) {
      report(goal, fmt::format("needs {}, which needs this row{}", path, barrier.reason), findings);
    } else if (!isOthers) {
      // Silent when the path holds a row that isn't a thing, since report visits that one as well.
      report(goal, fmt::format("needs {}, which nothing brings{}", path, barrier.reason), findings);
    }
  }

  /// What a player is asked for must be there by then.
  void checkAsk(const Goal& goal, const Need& ask, Findings& findings) const {
    const Goal* last = lastOf(ask);
    if (last && last->time <= goal.time) return;
    if (!last || last->time == Goal::kNever) {
      checkBarrier(goal, ask, findings);
      return;
    }
    const auto time = static_cast<std::size_t>(last->time);
    std::string path;
    // Follows only rows opened in the same round. The last of them had its needs met earlier and
    // was waiting for its guide, so the guide of that round is the one to name.
    while (last && last->time == static_cast<int>(time)) {
      path += (path.empty() ? "" : ", which needs ") + describe(*last);
      const Need* barrier = findBarrier(*last);
      last = barrier ? lastOf(*barrier) : nullptr;
    }
    const auto& guides = goals_.getGuides();
    const std::string guide = time < guides.size() ? "only " + describe(*guides[time]) : "nobody";
    report(goal, fmt::format("asks too early{}: {}, and {} leads there", ask.reason, path, guide), findings);
  }

  Goals goals_;
};

}  // namespace

void checkProgress(const Sheets& sheets, Findings& findings) {
  Progress progress(sheets);
  progress.play();
  progress.report(findings);
}
