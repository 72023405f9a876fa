#pragma once

#include <memory>
#include <string>

#include "engine/Engine.h"
#include "engine/core/Clock.h"

namespace engine {

struct DeviceOptions {
  std::string resources = resourcesBesideProgram();  // what is installed
  std::string data;                                  // what the client keeps
  bool sound = true;

  static std::string resourcesBesideProgram();
};

/// This device as a platform. Whoever starts the engine adds the screen.
Platform makeDevicePlatform(const DeviceOptions& options,
                            std::unique_ptr<Clock> clock = std::make_unique<SystemClock>());

}  // namespace engine
