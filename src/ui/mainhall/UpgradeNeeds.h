#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "types/Triple.h"

namespace engine {
class Widget;
}

/// Something that stands between a building or technology and its next level.
struct UpgradeNeed {
  int type = 0;  // an `E_BUILDING_CONDTION_TYPE`
  /// {RESOURCE, resource, amount}, {BUILDING, type, level}, {SLG_TECH, technology, level} or another
  /// condition.
  Triple what;
  /// In place of it, another upgrade that is on its way.
  int job = 0;
};

/// By an `E_UPGRADE_KIND`, from this level on: what runs in the queue, what must be there first, and the
/// resources.
std::vector<UpgradeNeed> getUpgradeNeeds(int kind, int id, int level);

/// Shows one in a copy of `ui/mainhall/need.xml`, with the way to what is missing. `leave` runs when this
/// leads to another building or technology.
void showUpgradeNeed(engine::Widget& cell, int kind, const UpgradeNeed& need, const engine::Callback& leave);
