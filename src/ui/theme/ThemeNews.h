#pragma once

#include <vector>

#include "engine/core/Value.h"
#include "util/RichMessage.h"

/// Something that a player has done in a themed game.
struct ThemeNews {
  int id = 0;  // a key of `ActivityLogConfig`
  std::vector<RichParam> param;

  bool operator==(const ThemeNews&) const = default;
};

/// What players have done in one of the games of late, the latest first.
class ThemeLog {
 public:
  /// The news of all games come together; this one's have these keys.
  ThemeLog(int first, int last) : first_(first), last_(last) {}

  void add(const engine::Value& lines);
  void clear() { news_.clear(); }
  const std::vector<ThemeNews>& get() const { return news_; }

 private:
  int first_;
  int last_;
  std::vector<ThemeNews> news_;
};
