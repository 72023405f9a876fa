#pragma once

#include <string>

#include "engine/core/Handler.h"

namespace engine {
class Node;
}
class Spine;

struct EffectOptions {
  std::string ani = {};  // usually the effect's own
  float scale = 1;
  int z = 999;  // above the other children
};

/// Plays an effect of `EffMgrConfig` once in the middle of a node. It leaves at its end, and then the
/// function runs.
void playEffect(engine::Node& place, const std::string& effect, const EffectOptions& options = {},
                const engine::Callback& onEnd = {});
/// Lets an effect play on in the middle of a node, which shows while it does. Called again it only begins or
/// ends it.
void showEffect(engine::Node& place, const std::string& effect, bool isShown,
                const EffectOptions& options = {});
