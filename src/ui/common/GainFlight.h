#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// Something gained that flies to the place where its amount stands: a widget with an icon, "imgIcon", and
/// the amount in "txt" or "labNum".
struct GainFlight {
  std::int64_t amount = 0;
  engine::Vec2 start;           // in world coordinates
  int count = 5;                // icons
  bool isFromBuilding = false;  // they leave it larger
};

/// Copies of the icon scatter and fly there through the layer. The place lights up while they arrive, and
/// then tells how much has come.
void flyGain(engine::Node& layer, engine::Widget& target, const GainFlight& gain);

/// Gains that fly away together spring apart first: the way of this one, counted from 1.
engine::Vec2 scatterOf(int number);
