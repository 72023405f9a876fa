#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

namespace server {

/// What the codes of a batch bring; nothing when there is no such batch.
std::vector<Triple> giftsOf(std::int64_t batch);

}  // namespace server
