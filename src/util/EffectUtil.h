#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Node;
}

/// Two effects over time.
namespace effect_util {

/// A picture behind the scene flares up and fades; the picture stays.
void setBrightEffec(engine::Node& parent, engine::Callback done = {});
/// The node's picture starts blurred and clears up.
void blurEffect(engine::Node& node);

}  // namespace effect_util
