#pragma once

#include "engine/core/Object.h"

/// The server's clock: the last time stamp that the server gave plus the time that has passed since.
class TimeEx : public engine::Object {
 public:
  TimeEx();

  /// Seconds since the epoch, with fractions.
  void setCurTimeStamp(double stamp);
  double getCurTimeStamp() const { return _stamp; }
  void update(double dt);

 private:
  double _stamp = 0;
  double _lastStamp = 0;
  double _preOSTime = 0;
};

/// The one clock; `Game` makes it with the frame modules.
extern TimeEx* TimeUtil;
