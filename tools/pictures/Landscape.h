#pragma once

#include <random>
#include <string>

#include "PlaceKit.h"

/// Landscapes of mountains, mist and cliffs, each composed by chance, but the same at every build.
class Landscape {
 public:
  /// `name` is what the chance comes from.
  Landscape(const PlaceKit& kit, int area, const std::string& name);

  /// A far view with a building on its cliff; `building` and `plant` may be empty.
  std::string drawView(engine::Size size, const std::string& building, const std::string& plant);
  /// Two ledges on which both sides of a battle stand. Wider and higher than the design, for other screens.
  std::string drawBattleground(const std::string& building, const std::string& plant);
  /// A chapter's way from cliff to cliff, one for each stage.
  std::string drawChapter(int stages, const std::string& building, const std::string& plant);
  /// What passes behind a walker: its right edge goes on at its left.
  std::string drawRoadside(const std::string& plant);

 private:
  double chance(double least, double most);
  void add(const std::string& piece, engine::Vec2 foot, double scale = 1);
  /// The sun stands at a share of the height; 0 leaves it out.
  void addSky(double sun = 0.2);
  /// Mountains of one distance, 1 to 4, side by side from edge to edge, with the mist before them.
  void addRange(int distance, double foot, double scale);
  /// A cliff with its top at a point, and what stands on it.
  void addCliff(engine::Vec2 top, double scale, const std::string& building, const std::string& plant);
  void addStage(engine::Vec2 top, const std::string& building, const std::string& plant);
  std::string finish() const;

  const PlaceKit& kit_;
  int area_;
  std::minstd_rand random_;
  engine::Size size_;
  bool repeats_ = false;
  std::string content_;
};
