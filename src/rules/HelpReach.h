#pragma once

/// Whether a castle is near enough to another one to help it. Tiles go by their key.
bool isInHelpReach(int castle, int other);
