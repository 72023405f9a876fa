#pragma once

/// Opens the editor of the world map's templates, for developers.
void openMapEditor();
