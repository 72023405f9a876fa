#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// The root of what is on the screen: as large as the visible part of the design space.
class Scene : public Node {
 public:
  Scene();
};
using ScenePtr = std::shared_ptr<Scene>;

}  // namespace engine
