/*
 * Holds the moments of the cut-scene that plays and a cursor into them. play() fills the list and
 * opens the view, which reads the current moment and calls next() until the cursor passes the end
 * and stop() runs.
 */
#include "ui/movie/MovieCom.h"

#include <utility>

#include "GameClass.h"
#include "config/MovieConfig.h"
#include "data/tables/Index.h"
#include "engine/core/Log.h"
#include "ui/mainhall/HallCom.h"

static const GameModule movieComModule("ui.movie.MovieCom", &GameClass::movieCom);

namespace {

const Index<std::int64_t, std::vector<const MovieConfigRow*>> byStep([] {
  return groupBy(MovieConfig, &MovieConfigRow::step_id);
});

const std::vector<const MovieConfigRow*>& momentsOf(int row) { return byStep[MovieConfig.step_id(row)]; }

}  // namespace

void MovieCom::clear() {
  moments_.clear();
  cursor_ = 0;
  onEnd_ = {};
}

void MovieCom::play(int row, engine::Callback onEnd) {
  moments_ = momentsOf(row);
  cursor_ = 0;
  onEnd_ = std::move(onEnd);
  // A step without moments still goes through stop(), so the caller gets its onEnd and isn't left
  // waiting.
  if (!moments_.empty()) return openMovieView();
  engine::printError("There is no cut-scene %s", row);
  stop();
}

void MovieCom::next() {
  if (moments_.empty()) return;
  if (++cursor_ >= moments_.size()) return stop();
  refreshView("MovieView");
}

void MovieCom::stop() {
  // Taken out first, because clear() empties onEnd_.
  const engine::Callback onEnd = std::exchange(onEnd_, {});
  clear();
  onEnd();
  closeView("MovieView");
}

void MovieCom::applyChanges(int row) {
  for (const MovieConfigRow* moment : momentsOf(row)) Game->hallCom->playChange(moment->call_back);
}

const MovieConfigRow* MovieCom::getCurStepData() const {
  return cursor_ < moments_.size() ? moments_[cursor_] : nullptr;
}
