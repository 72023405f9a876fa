#pragma once

#include "NotBuilt.h"

/// Opens the editor of the world map's templates, for developers.
inline void openMapEditor() { NOT_BUILT(); }
