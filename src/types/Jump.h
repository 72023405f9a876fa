#pragma once

/// A way to a system's screen: {39, 0} opens the shop. The system is a key of `GameSystemConfig`; the
/// argument is handed to its screen. Ways to obtain something are rated with up to five stars.
struct Jump {
  int system = 0;
  int argument = 0;
  int stars = 1;

  bool operator==(const Jump&) const = default;
};
