#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "types/Triple.h"

namespace engine {
class Widget;
}

/// A box that opens on a stage, and what flies out of it.
struct BoxShow {
  std::vector<Triple> rewards;
  std::string box = "travel15";           // its row of `EffMgrConfig`
  std::optional<engine::Vec2> from = {};  // where in the scene it flies in from
  engine::Callback onClosed = {};         // the box has gone again
  engine::Callback onTaken = {};          // and so have its rewards
};

/// The stage is a panel like `ui/common/boxShow.xml`: the box opens in "panBox", and its rewards come to rest
/// above it, side by side, before they go.
void playBoxShow(engine::Widget& stage, const BoxShow& show);
