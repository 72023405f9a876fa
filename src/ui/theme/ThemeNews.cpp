/*
 * Filters a batch of news down to one game's range of keys, colours the balloon names in it and
 * puts it before the lines already held.
 */
#include "ui/theme/ThemeNews.h"

#include <algorithm>

#include "config/BallonConfig.h"

using engine::Value;

namespace {

/// A balloon's name has the colour of its kind.
void colour(RichParam& param) {
  if (param.value.size() != 1) return;
  for (const BallonConfigRow& row : BallonConfig.getRows()) {
    if (param.value.front() == row.name) param.type = E_CONTENT_TYPE::Bubble1 + static_cast<int>(row.id) - 1;
  }
}

}  // namespace

void ThemeLog::add(const Value& lines) {
  constexpr std::size_t kMost = 20;
  std::vector<ThemeNews> news;
  for (const Value& line : lines.items()) {
    const int id = line["id"].toInt<int>();
    if (id < first_ || id > last_) continue;
    news.push_back({.id = id, .param = richParamsOf(line["param"])});
    std::ranges::for_each(news.back().param, colour);
  }
  news.insert(news.end(), news_.begin(), news_.end());
  // The oldest lines stand last and are cut; without the minimum, `resize` would pad a short list
  // with empty news.
  news.resize(std::min(news.size(), kMost));
  news_ = std::move(news);
}
