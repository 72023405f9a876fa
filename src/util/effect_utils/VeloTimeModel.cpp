/*
 * Turns speeds at given moments into distance and acceleration at a time. `add` sums up time and
 * distance per moment; the queries find the segment and reckon from its start. `solve` fills in
 * the open segment and rebuilds the sums.
 */
#include "util/effect_utils/VeloTimeModel.h"

#include <algorithm>

VeloTimeModel::VeloTimeModel(const std::vector<Vertex>& vertices) : vertices_(vertices) {
  for (const Vertex& vertex : vertices_) add(vertex);
}

void VeloTimeModel::add(const Vertex& vertex) {
  const Moment last = moments_.back();
  const double seconds = vertex.deltaTime.value_or(0);
  // The speed changes evenly, so its average counts: from 0 to 10 in 3 seconds covers 15 steps.
  moments_.push_back({vertex.velo, last.time + seconds, last.step + (last.velo + vertex.velo) * seconds / 2});
}

void VeloTimeModel::solve(double steps) {
  const double left = steps - moments_.back().step;  // the open segment counts nothing so far
  double before = 0;
  for (Vertex& vertex : vertices_) {
    const double average = (before + vertex.velo) / 2;
    before = vertex.velo;
    if (vertex.deltaTime) continue;
    // With 40 steps asked, 10 covered by the other segments and an average speed of 10, the open
    // one gets 3 seconds. If the others already go further, it gets 0.
    vertex.deltaTime = average > 0 ? std::max(left / average, 0.0) : 0;
    *this = VeloTimeModel(std::vector(vertices_));
    // The assignment has replaced the vector being looped over, so the loop can't go on.
    return;
  }
}

std::size_t VeloTimeModel::findSegment(double time) const {
  std::size_t end = 1;
  while (end < moments_.size() && time > moments_[end].time) ++end;
  return end;
}

double VeloTimeModel::getStep(double time) const {
  const std::size_t end = findSegment(time);
  if (end >= moments_.size()) return moments_.back().step;
  const Moment& start = moments_[end - 1];
  const double passed = time - start.time;
  return start.step + (start.velo + getAcceleration(time) * passed / 2) * passed;
}

double VeloTimeModel::getAcceleration(double time) const {
  const std::size_t end = findSegment(time);
  if (end >= moments_.size()) return 0;
  const double seconds = moments_[end].time - moments_[end - 1].time;
  // A segment of no length, such as one still open, would divide by zero.
  return seconds > 0 ? (moments_[end].velo - moments_[end - 1].velo) / seconds : 0;
}
