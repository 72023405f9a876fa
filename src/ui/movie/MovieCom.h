#pragma once

#include <vector>

#include "data/BaseCom.h"

struct MovieConfigRow;

/// Plays cut-scenes, small scenes before the home view. Each is a list of moments, the rows of `MovieConfig`
/// that belong to one step of a story.
class MovieCom : public BaseCom {
 public:
  void clear() override;

  /// Plays the cut-scene to which the row belongs, from its first moment on.
  void play(int row, engine::Callback onEnd = {});
  /// The next moment, or the end.
  void next();
  void stop();
  /// What the whole cut-scene does to the city, for a player who skips it.
  void applyChanges(int row);
  /// Null while none plays.
  const MovieConfigRow* getCurStepData() const;

 private:
  static void openMovieView();

  std::vector<const MovieConfigRow*> moments_;
  std::size_t cursor_ = 0;
  engine::Callback onEnd_;
};
