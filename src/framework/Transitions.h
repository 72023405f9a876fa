#pragma once

#include "engine/scene/Scene.h"

/// What shows while one scene takes the place of another.
enum class Transition {
  None,
  Fade,  // through black
};

/// The running scene as it looks now, for another one to begin with; null when none runs.
engine::NodePtr captureScene();

/// The new scene has entered when these return; the transition is only a picture of the old one above it.
void runScene(const engine::ScenePtr& scene, Transition transition = Transition::None, double seconds = 0.2);
/// The running scene stays below and goes on when the new one is popped.
void pushScene(const engine::ScenePtr& scene, Transition transition = Transition::None, double seconds = 0.2);
