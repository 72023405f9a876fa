#pragma once

/// The second of the day, beyond midnight for the next one, at which caves yield next. Those that are fought
/// over don't before midnight.
double nextCaveYield(double secondOfDay, bool isContested = false);
