#pragma once

#include "types/Triple.h"

namespace server {

/// What turns up by chance, by the keys of `DropConfig`; an amount of 0 for a key behind which nothing lies.
Triple drawDrop(int key);

}  // namespace server
