/*
 * Turns a tile of the square world into a point of the round mini map and back. Both ways rest on
 * makeRings(), which gives each area a share of the radius and a width in tiles; within a ring,
 * tiles and radius grow in proportion. A square around the middle becomes a circle, with its
 * corners a quarter turn apart. The two functions mirror each other and must change together, or a
 * point no longer leads back to its tile.
 */
#include "ui/slg/TinyMapRings.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <numbers>

#include "config/WorldAreaConfig.h"

namespace {

constexpr double kQuarter = std::numbers::pi / 2;

struct Ring {
  double share;   // of the radius
  double inside;  // the shares of those further in, with this one
  double width;   // in tiles
  double bound;   // its outer edge, in tiles from the middle
};

std::array<Ring, SpeicialAreaId> makeRings() {
  // These add up to 1, so `inside` goes 1, 0.8, 0.62 and on towards the middle. The loop takes one
  // for each ring, so there may not be more areas than shares.
  static constexpr std::array kShares = {0.2, 0.18, 0.16, 0.14, 0.12, 0.11, 0.09};
  std::array<Ring, SpeicialAreaId> rings{};
  double inside = 1;
  for (std::size_t i = 0; i < rings.size(); ++i) {
    const auto startOf = [](std::size_t area) {
      const auto& start = WorldAreaConfig.start_pos(static_cast<std::int64_t>(area) + 1);
      return start.empty() ? 1.0 : static_cast<double>(start.front());
    };
    const double bound = SlgMapGridCntHalf - (startOf(i) - 1);
    const double next = i + 1 < rings.size() ? SlgMapGridCntHalf - (startOf(i + 1) - 1) : 0;
    // At least 1 tile wide, as findInRings() divides by the width.
    rings[i] = {kShares[i], inside, std::max(bound - next, 1.0), bound};
    inside -= kShares[i];
  }
  return rings;
}

}  // namespace

engine::Vec2 findInRings(SlgGrid tile) {
  const auto rings = makeRings();
  const int dx = tile.x - SlgMapGridCntHalf;
  const int dy = tile.y - SlgMapGridCntHalf;
  const double distance = std::max(std::abs(dx), std::abs(dy));
  // Goes from the innermost outwards. The outermost isn't tested but is where the search ends, so
  // a tile beyond every bound still gets a ring.
  const auto ring = std::find_if(rings.rbegin(), rings.rend() - 1,
                                 [=](const Ring& each) { return each.bound >= distance; });
  // Halfway through the second ring this gives 0.8 - 0.18 × 0.5 = 0.71.
  const double radius = ring->inside - ring->share * (ring->bound - distance) / ring->width;
  const double angle = std::atan2(dy, dx) + 1.5 * kQuarter;  // clockwise from straight up
  return {static_cast<float>(radius * std::sin(angle)), static_cast<float>(radius * std::cos(angle))};
}

SlgGrid findByRings(engine::Vec2 point) {
  const double radius = point.length();
  if (radius == 0) return {SlgMapGridCntHalf, SlgMapGridCntHalf};
  const auto rings = makeRings();
  // The other way round, with the innermost as the last resort: 0.71 isn't above 0.8 but is above
  // 0.62, so it falls into the second ring.
  const auto ring = std::find_if(rings.begin(), rings.end() - 1,
                                 [=](const Ring& each) { return radius > each.inside - each.share; });
  const double distance = ring->bound + (radius - ring->inside) * ring->width / ring->share;
  // The edges of a square, each followed through a quarter of the circle.
  const double angle = std::fmod(std::atan2(point.x, point.y) + 4 * kQuarter, 4 * kQuarter);
  const int edge = static_cast<int>(angle / kQuarter);
  // Goes from -distance at one corner through 0 in the middle of the edge to distance at the next
  // corner.
  const double along = -std::cos(2 * (angle - edge * kQuarter)) * distance;
  const std::array<std::pair<double, double>, 4> edges = {
      {{along, -distance}, {distance, along}, {-along, distance}, {-distance, -along}}};
  // Rounding may bring an angle just short of the full turn to edge 4, hence the clamp.
  const auto [dx, dy] = edges[static_cast<std::size_t>(std::clamp(edge, 0, 3))];
  const auto toTile = [](double offset) {
    constexpr double kNoise = 1e-3;  // of the reckoning
    // Rounds up, yet 5.0004 stays 5 where plain rounding up would make it 6. Points outside the
    // disc end on the border of the map.
    return static_cast<int>(
        std::ceil(std::clamp(SlgMapGridCntHalf + offset, 1.0, 1.0 * SlgMapGridCnt) - kNoise));
  };
  return {toTile(dx), toTile(dy)};
}
