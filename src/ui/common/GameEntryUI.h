#pragma once

#include "NotBuilt.h"

/// Opens the update screen in a scene of its own. It leads on to the login scene.
inline void openGameEntry() { NOT_BUILT(); }
