#pragma once

#include <optional>
#include <vector>

#include "engine/core/Object.h"
#include "util/RichMessage.h"

namespace engine {
class Widget;
}

/// How a line crosses the lanes.
struct Crossing {
  double seconds = 20;
  double speed = 0;  // in points a second, for lines that all go at the same pace
  float before = 0;  // how far beyond both ends its way begins and ends
  float after = 640;
  std::optional<int> lane = {};  // from above; otherwise a random one, which is free if any is
};

/// Lines of words that cross a panel from right to left, each in a lane.
class Lanes : public engine::Object {
 public:
  Lanes(engine::Widget& panel, float laneHeight) : panel_(panel), height_(laneHeight) {}

  /// In a copy of the model, whose "txt" takes the words, with as much room after as before them.
  void send(const engine::Widget& model, const std::vector<RichElement>& words, const Crossing& way = {});
  /// The one with the fewest lines, as soon as its last one has come in as a whole. Nothing until then.
  std::optional<int> findQuietLane() const;

 private:
  int countLanes() const;
  int chooseLane() const;
  /// Whether the last line there has come in as a whole.
  bool isFree(int lane) const;
  float placeOf(int lane) const;

  engine::Widget& panel_;
  float height_;
};
