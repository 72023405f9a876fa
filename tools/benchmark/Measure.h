#pragma once

#include <cstddef>
#include <functional>
#include <string>

/// Seconds, also while the engine's own clock stands still.
double wallTime();
/// Seconds that this program's threads have worked.
double processorTime();
/// What the program has asked for and not given back.
std::size_t allocatedBytes();
double residentMegabytes();

/// Plays one frame and waits until it is drawn. The engine's clock moves with it.
void playFrame(double dt = 1.0 / 60);
/// Prints what a frame costs on average once the scene has settled. `change` runs before each.
void measureFrames(
    const std::string& name, const std::function<void()>& change = [] {});
