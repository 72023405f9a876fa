#pragma once

#include <optional>
#include <vector>

/// How fast something moves over time: its speed at some moments, with even changes in between.
class VeloTimeModel {
 public:
  struct Vertex {
    std::optional<double> deltaTime;  // since the vertex before; one may be open until `solve`
    double velo = 0;                  // steps a second
  };

  VeloTimeModel() = default;
  /// It starts at rest; the vertices are what follows.
  explicit VeloTimeModel(const std::vector<Vertex>& vertices);
  /// Gives the open segment the time in which all of them together cover so many steps.
  void solve(double steps);

  /// How far it has moved at a time.
  double getStep(double time) const;
  double getAcceleration(double time) const;
  double getDuration() const { return moments_.back().time; }

 private:
  struct Moment {
    double velo = 0;
    double time = 0;
    double step = 0;
  };
  void add(const Vertex& vertex);
  /// The first segment that holds the time, by its end; that past the last when the time is over.
  std::size_t findSegment(double time) const;

  std::vector<Vertex> vertices_;
  std::vector<Moment> moments_{{}};
};
