/*
 * Sizes a new scene once; later visible sizes leave it unchanged.
 */
#include "engine/scene/Scene.h"

#include "engine/Engine.h"
#include "engine/scene/Director.h"

namespace engine {

Scene::Scene() { setContentSize(director().getVisibleSize()); }

}  // namespace engine
