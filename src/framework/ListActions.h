#pragma once

#include "engine/core/Handler.h"

namespace engine {
class ListView;
}

// How lists show their first items. The list takes no touches until the last of them has arrived.

/// Eight items fly in one after another.
void onAction(engine::ListView& list, const engine::Callback& onDone = {});
/// Five items rise into their places, each ground before what lies on it.
void onAction2(engine::ListView& list);
