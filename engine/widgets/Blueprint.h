#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/widgets/Attributes.h"

namespace engine {

/// A widget with its children as a layout file describes it, after styles and fragments have been put in.
struct Blueprint {
  std::string kind;
  Attributes::Texts attributes;
  std::vector<std::shared_ptr<const Blueprint>> children;
  /// File, line and element, for the log.
  std::string place;
};

}  // namespace engine
